#pragma once
#include "save/records/StorageCarnivals.h"
#include "save/records/StorageGifts.h"
#include "save/records/StorageLeaderboards.h"
#include "save/records/StorageMissions.h"
#include "save/records/StoragePasses.h"
#include "save/records/StorageRaces.h"
#include "save/records/StorageStreaks.h"
#include "save/records/StorageThemedEvents.h"

// Times are in milliseconds unless a field says otherwise.

// Which event holds a type of activity.
struct StorageActivityMain : StorageBase {
    Saved<std::string> Id{this, "id"};
    Saved<int64_t> Endtime{this, "endtime", ServerUntil};  // of the rewards
    Saved<int> ActivityMode{this, "activityMode"};         // 0 from the server's list, 1 run by the game
    Saved<bool> IsTest{this, "isTest"};
};

// A step of a chain of events that the game runs by itself.
struct StorageActivityCustomItem : StorageBase {
    Saved<int> Id{this, "id"};
    Saved<std::string> ActivityType{this, "activityType"};
    Saved<std::string> ActivityId{this, "activityId"};
    Saved<std::string> UserData{this, "userData"};  // its configuration as text, which names the record of its event
    Saved<uint64_t> StartTime{this, "startTime", ServerSince};
    Saved<bool> NaturalEnd{this, "naturalEnd"};
    Saved<uint64_t> NaturalEndTime{this, "naturalEndTime", ServerUntil};
    Saved<bool> ManualEnd{this, "manualEnd"};
    Saved<uint64_t> ManualEndTime{this, "manualEndTime", ServerSince};
};

// The chains of events that the game runs by itself.
struct StorageActivityCustom : StorageBase {
    Saved<int> Status{this, "status"};  // 0 not decided yet, 1 novice, 2 not a novice
    Saved<uint64_t> LastLoginTime{this, "lastLoginTime", ServerSince};
    Saved<int> LoginTime{this, "loginTime"};
    StorageList<StorageActivityCustomItem> CustomList{this, "customList"};
    StorageDictionary<std::string, StorageActivityMain> MainActivity{this, "mainActivity"};  // by type of activity
};

// What is paid for an event, and waits for a run that can use it.
struct StoragePaidOrder : StorageBase {
    Saved<std::string> ActivityType{this, "activityType"};
    Saved<int> Mark{this, "mark"};  // what else the event must know
    StorageDictionary<int, int> Items{this, "items"};
    Saved<bool> IsTold{this, "isTold"};  // the player has read that it will come
};

// What the live events remember. Each event has its own record, under "Activity_" and the event's id; those of events
// that are over stay.
struct StorageHotelActivity : StorageBase {
    StorageHotelActivity() noexcept;
    ~StorageHotelActivity() override;

    Saved<StorageActivityCustom> Custom{this, "custom"};
    StorageDictionary<std::string, StorageActivityPiggyBank> ActivityPiggyBank{this, "activityPiggyBank"};
    StorageDictionary<std::string, int> ActivityPiggyBankUserGroup{this, "activityPiggyBankUserGroup"};
    StorageDictionary<std::string, StorageActivityWinStreak> ActivityWinStreak{this, "activityWinStreak"};  // unused
    StorageDictionary<std::string, StorageActivityWinStreak2> ActivityWinStreak2{this, "activityWinStreak2"};
    StorageDictionary<std::string, StorageWinStreakPlus> ActivityWinStreakPlus{this, "activityWinStreakPlus"};
    StorageDictionary<std::string, StorageSimplePass> ActivitySimplePass{this, "activitySimplePass"};
    StorageDictionary<std::string, StorageEaster2022> ActivityEaster2022{this, "activityEaster2022"};
    StorageDictionary<std::string, StorageBattlePassActivity> ActivityBattlePass{this, "activityBattlePass"};  // unused
    StorageDictionary<std::string, StorageLevelRushActivity> ActivityLevelRush{this, "activityLevelRush"};
    StorageDictionary<std::string, StorageSakura> ActivitySakura{this, "activitySakura"};  // unused
    StorageDictionary<std::string, StorageSpeedRaceActivity> ActivitySpeedRace{this, "activitySpeedRace"};
    Saved<int> JoinSpeedRaceTime{this, "joinSpeedRaceTime"};                                           // unused
    StorageDictionary<std::string, StorageSummerActivity> ActivitySummer{this, "activitySummer"};      // unused
    StorageDictionary<std::string, StorageAutumn> ActivityAutumn{this, "activityAutumn"};              // unused
    StorageDictionary<std::string, StorageWinter> ActivityWinter{this, "activityWinter"};              // unused
    StorageDictionary<std::string, StorageBPXmas2021> ActivityBPXmas2021{this, "activityBPXmas2021"};  // unused
    StorageDictionary<std::string, StorageBPValentine2022> ActivityBPValentine2022{this, "activityBPValentine2022"};
    StorageDictionary<std::string, StorageActivityThanksgiving> ActivityThanksgiving{this, "activityThanksgiving"};
    StorageDictionary<std::string, StorageActivityChristmasCarnival> ActivityChristmasCarnival{
        this, "activityChristmasCarnival"};
    StorageDictionary<std::string, StorageBPMarch2022> ActivityBPMarch2022{this, "activityBPMarch2022"};
    StorageDictionary<std::string, StorageEventColor> ActivityEventColor{this, "activityEventColor"};
    StorageDictionary<std::string, StorageBPEaster2022> ActivityBPEaster2022{this, "activityBPEaster2022"};
    StorageDictionary<std::string, StorageBPMayParty2022> ActivityBPMayParty2022{this, "activityBPMayParty2022"};
    StorageDictionary<std::string, StorageBPFarm2022> ActivityBPFarm2022{this, "activityBPFarm2022"};
    StorageDictionary<std::string, StorageBPCamp2022> ActivityBPCamp2022{this, "activityBPCamp2022"};
    StorageDictionary<std::string, StorageBPForest2022> ActivityBPForest2022{this, "activityBPForest2022"};
    StorageDictionary<std::string, StorageMagicGift> ActivityMagicGift{this, "activityMagicGift"};
    StorageDictionary<std::string, StorageStageGift> ActivityStageGift{this, "activityStageGift"};
    StorageDictionary<int, StorageCookingRank> ActivityCookingRankData{this, "activityCookingRankData"};  // 1, 2, 3 ...
    StorageDictionary<std::string, StorageMarchCooking2022> ActivityMarchCooking2022{this, "activityMarchCooking2022"};
    StorageDictionary<std::string, StorageAmbassadorActivity> ActivityAmbassadorData{this, "activityAmbassadorData"};
    StorageDictionary<std::string, StorageBPParis2022> ActivityBPParis2022{this, "activityBPParis2022"};
    StorageDictionary<std::string, StorageBPCircus2022> ActivityBPCircus2022{this, "activityBPCircus2022"};
    StorageDictionary<std::string, StorageBPHalloween2022> ActivityBPHalloween2022{this, "activityBPHalloween2022"};
    StorageDictionary<std::string, StorageEventGarden> ActivityGarden{this, "activityGarden"};
    StorageDictionary<std::string, StorageEventHalloween2022> ActivityHalloween2022{this, "activityHalloween2022"};
    StorageDictionary<std::string, StorageBPAnimal2022> ActivityBPAnimal2022{this, "activityBPAnimal2022"};
    Saved<StorageEventCollectFish> ActivityCollectFish{this, "activityCollectFish"};
    StorageDictionary<std::string, StorageBPChristmas2022> ActivityBPChristmas2022{this, "activityBPChristmas2022"};
    StorageDictionary<std::string, StorageBPFashionprom2023> ActivityBPFashionprom2023{this,
                                                                                       "activityBPFashionprom2023"};
    StorageDictionary<std::string, StorageEventFashionGift> ActivityFashionGift{this, "activityFashionGift"};
    StorageDictionary<std::string, StorageBPSuperBowl2023> ActivityBPSuperBowl2023{this, "activityBPSuperBowl2023"};
    StorageDictionary<std::string, StorageBPSpringStage2023> ActivityBPSpringStage2023{this,
                                                                                       "activityBPSpringStage2023"};
    StorageDictionary<std::string, StorageEventConsume> ActivityConsume{this, "activityConsume"};
    // What the events owe, by run and reward; without rewards: handed over at home.
    StorageDictionary<std::string, StorageRewardSendCenter> OwedRewards{this, "owedRewards"};
    StorageList<StoragePaidOrder> PaidOrders{this, "paidOrders", SaveAndSendNow};
};
