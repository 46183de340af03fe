/*
 * Gathers what the hotel game remembers about the player into one root record of the save. Each
 * saved member hands its owner and a key to its own constructor, so the declarations are also the
 * layout of the save. Plain values, nested records, dictionaries and lists hang below the root,
 * which callers get from StorageManager::GetStorage. Trailing tags tell how urgent a change is and
 * which clock a moment was read from. The keys belong to the format, odd spellings included:
 * renaming one cuts the field off from values already saved.
 */
#pragma once
#include "save/records/StorageAdverts.h"
#include "save/records/StorageCounters.h"
#include "save/records/StorageHotelActivity.h"
#include "save/records/StorageLeaderboards.h"
#include "save/records/StorageMaps.h"
#include "save/records/StoragePlayer.h"
#include "save/records/StorageShop.h"

// The hotel game: progress, wallet, settings, and what each feature remembers.
struct StorageHotel : StorageBase {
    // StorageManager finds the root by this name and casts the result without a check, so no other
    // root may carry the same one.
    static constexpr const char* TypeName = "StorageHotel";

    // Defined in the .cpp, so that files including this header call it instead of generating the
    // construction of all members themselves. Members are built in the order of their declaration,
    // and because of noexcept an exception from one of them ends the program.
    StorageHotel() noexcept;
    ~StorageHotel() override;

    Saved<bool> IsDeleteAccount{this, "isDeleteAccount"};
    // SaveNow marks a change that should not wait for the next regular save, which comes after one
    // second unless the interval was set otherwise.
    Saved<bool> Privacy_agreed{this, "privacy_agreed", SaveNow};
    Saved<int> UserDebts{this, "userDebts"};
    Saved<int> UserDebtsStatus{this, "userDebtsStatus"};           // 0 before the first purchase, then 1
    Saved<StorageUserGroup> UserGroupData{this, "userGroupData"};  // unused
    Saved<StorageLikeUs> LikeUsData{this, "likeUsData"};
    Saved<StorageRateUs> RateUsData{this, "rateUsData"};
    Saved<StorageFashion> FashionData{this, "fashionData"};
    Saved<StorageHotelActivity> HotelActivityData{this, "hotelActivityData"};
    StorageDictionary<int, StorageSpecialOfferTypeData> SpecialOfferData{this, "specialOfferData"};  // by type
    Saved<bool> HasGotStarterPack{this, "hasGotStarterPack"};
    StorageDictionary<int, StorageSpecialOffer> SpecialOffers{this, "specialOffers"};  // unused
    StorageDictionary<int, StorageStoreSale> StoreSaleData{this, "storeSaleData"};     // by shop item
    // The order carries meaning: the first entry is the highest map, so a newly reached higher one
    // has to go to the front, not to the end.
    StorageList<StorageMap> Maps{this, "maps"};                                        // the highest first
    // Coins have a balance for each world, whereas diamonds, stars, magic wands and energy have a
    // single one each.
    StorageDictionary<int, StorageCoin> CoinData{this, "coinData", SaveNow};           // by world
    // Needs no SaveNow of its own, since StorageProtectedInt::SetValue asks for an urgent save
    // itself. It also turns a negative balance into 0: taking 50 from 30 stores 0 and reports
    // nothing, so check the balance before subtracting.
    Saved<StorageDiamond> DiamondData{this, "diamondData"};
    // StorageStar, StorageCoin, StorageDiamond and StorageMagicWand are aliases of one type, so
    // the compiler doesn't notice when one currency is passed for another.
    Saved<StorageStar> StarData{this, "starData"};
    Saved<StorageMagicWand> MagicWandData{this, "magicWandData"};
    Saved<StorageEnergy> EnergyData{this, "energyData"};
    StorageDictionary<int, int> ItemData{this, "itemData", SaveNow};              // by item
    StorageDictionary<int, int> ItemDataTotal{this, "itemDataTotal", SaveNow};    // all that was ever gained
    StorageDictionary<std::string, int> BoostsData{this, "boostsData", SaveNow};  // by resource
    StorageList<StorageKeepWin> KeepWinData{this, "keepWinData"};
    StorageList<int> GuiderStepArray{this, "guiderStepArray"};                         // steps that are done
    Saved<int> WatchFreeRVCount{this, "watchFreeRVCount"};                             // unused
    Saved<int64_t> LastFreeRVTime{this, "lastFreeRVTime", DeviceSince};                // unused
    Saved<int> WatchFreeLifeRVCount{this, "watchFreeLifeRVCount"};                     // unused
    Saved<int64_t> LastFreeLifeRVTime{this, "lastFreeLifeRVTime", DeviceSince};        // unused
    StorageDictionary<std::string, int> AdVideoWatchCount{this, "adVideoWatchCount"};  // today, by placement
    // Uses the same placement keys as AdVideoWatchCount, so the count and the time of one
    // placement are found under one key.
    StorageDictionary<std::string, int64_t> AdVideoWatchTime{this, "adVideoWatchTime", DeviceSince};  // s, by placement
    Saved<int64_t> AdResetTime{this, "adResetTime", DeviceUntil};                                     // s
    Saved<int> AdSettingWatchCount{this, "adSettingWatchCount"};                                      // unused
    Saved<int64_t> LastAddEnergyTime{this, "lastAddEnergyTime", DeviceSince};  // ms from which the next refill counts
    Saved<int> LastLoginDay{this, "lastLoginDay"};                             // unused
    Saved<int> ConsecutiveLoginDays{this, "consecutiveLoginDays"};             // unused
    Saved<int> LastClaimDailyBonusDay{this, "lastClaimDailyBonusDay"};         // unused
    Saved<int> LastDailyBonusDay{this, "lastDailyBonusDay"};                   // unused
    Saved<int> CurDailyBonusDay{this, "curDailyBonusDay"};                     // unused
    // In seconds, while LastAddEnergyTime and LastAcceptEnergyTime are in milliseconds; convert
    // before comparing them.
    Saved<int64_t> UnlimitEnergyEndUTCTimeInSeconds{this, "unlimitEnergyEndUTCTimeInSeconds", DeviceUntil};
    Saved<int> FragmentCount{this, "fragmentCount", SaveNow};                        // unused
    Saved<int> TotalFragmentCount{this, "totalFragmentCount", SaveNow};              // unused
    Saved<int64_t> LastAcceptEnergyTime{this, "lastAcceptEnergyTime", DeviceSince};  // ms
    Saved<int> LastAcceptEnergyCount{this, "lastAcceptEnergyCount"};
    Saved<int> LastLevel{this, "lastLevel"};  // the last one entered
    // Moves on passing a level, while LastLevel moves on entering one. With level 7 passed and 8
    // just entered, this is 7 and LastLevel is 8.
    Saved<int> MaxLevel{this, "maxLevel"};    // the highest outside of events; 0: none passed yet
    Saved<bool> MusicClose{this, "musicClose"};
    Saved<bool> SoundEffectClose{this, "soundEffectClose"};
    Saved<bool> ShakeEnable{this, "shakeEnable"};
    StorageDictionary<std::string, bool> GameGuideData{this, "gameGuideData", SaveNow};           // by guide
    Saved<int64_t> FacebookLoginLastPopTime{this, "facebookLoginLastPopTime", DeviceSince};       // ms
    Saved<int> StarterPackBuyCount{this, "starterPackBuyCount", SaveNow};                         // unused
    Saved<int64_t> StarterPackBeginTime{this, "starterPackBeginTime", DeviceSince, SaveNow};      // unused
    Saved<int64_t> StarterPackLastPopTime{this, "starterPackLastPopTime", DeviceSince, SaveNow};  // unused
    Saved<bool> IsSentBeInvited{this, "isSentBeInvited"};
    Saved<int64_t> LastOpenRemoveAdsWindowTime{this, "lastOpenRemoveAdsWindowTime", DeviceSince};  // unused
    Saved<int> TodayOpenRemoveAdsWindowCount{this, "todayOpenRemoveAdsWindowCount"};               // unused
    Saved<int64_t> LastRemoveAdPopUpShowAdTime{this, "lastRemoveAdPopUpShowAdTime", DeviceSince};  // unused
    Saved<int> RemoveAdPopUpShowAdCount{this, "removeAdPopUpShowAdCount"};                         // unused
    Saved<int> StarterPackSelectId{this, "starterPackSelectId"};                                   // unused
    Saved<int64_t> BuyEnergyBundleBuyTime{this, "buyEnergyBundleBuyTime", DeviceSince};            // unused
    // A count and not a time, hence NoMoment: the 64-bit values in this record either name their
    // clock or say that they have none.
    Saved<int64_t> BuyEnergyBundleBuyCount{this, "buyEnergyBundleBuyCount", NoMoment};             // unused
    Saved<bool> IsNewPirce{this, "isNewPirce"};                                                    // unused
    StorageDictionary<int, bool> FteBiMap{this, "fteBiMap"};                                       // by type of event
    StorageDictionary<int, StorageReputation> MapReputationData{this, "mapReputationData"};        // by map
    Saved<StorageAdTask> AdTaskData{this, "adTaskData"};
    // Its times are in seconds except AdsTaskCacheCD, whereas those in AdTaskData are all in
    // milliseconds, so values can't be carried over unconverted.
    Saved<StorageAdTaskV2> AdTaskDataV2{this, "adTaskDataV2"};
    // Has the same clock and unit as LastRevenueTime in StorageCommon, so the two can be
    // subtracted directly.
    Saved<int64_t> FirstRevenueTime{this, "firstRevenueTime", DeviceSince, SaveNow};  // ms
    StorageDictionary<int, bool> TriggeredDialogue{this, "triggeredDialogue"};        // by chapter
    StorageDictionary<int, StorageMapDeco> MapDecoData{this, "mapDecoData"};          // by map
    Saved<bool> IsReputationUnlock{this, "isReputationUnlock", SaveNow};
    Saved<bool> ShouldShowLevelReward{this, "shouldShowLevelReward", SaveNow};
    Saved<std::string> LastBattlePassInfo{this, "lastBattlePassInfo"};      // unused
    Saved<int> BuyBattlePassGift{this, "buyBattlePassGift"};                // unused
    Saved<uint64_t> LastPopGiftDate{this, "lastPopGiftDate", DeviceSince};  // unused
    Saved<bool> CanGetNewVersionReward{this, "canGetNewVersionReward"};
    StorageList<int> VersionRewardGots{this, "versionRewardGots"};               // versions
    Saved<int64_t> Day30LastClaimTime{this, "day30LastClaimTime", ServerSince};  // ms
    Saved<int> Day30count{this, "day30count"};
    Saved<bool> Day30Finish{this, "day30Finish"};
    Saved<int> Day30GiftProgress{this, "day30GiftProgress"};
    Saved<bool> IsDisposableFashionSignBonusCreated{this, "isDisposableFashionSignBonusCreated"};
    StorageList<StorageSignBonusSubModule> SubSignBonus{this, "subSignBonus"};
    Saved<int64_t> Day30LastGiftProgressTime{this, "day30LastGiftProgressTime", ServerSince};  // ms
    Saved<int64_t> LevelRushResetTime{this, "levelRushResetTime", ServerSince};                // ms
    // In seconds, unlike the server times just above. A difference of 86400 is a whole day here,
    // but less than a minute and a half in LevelRushResetTime.
    Saved<uint64_t> GotShopFreeTime{this, "gotShopFreeTime", ServerSince};                     // s; 0: never
    Saved<int> CurFreeShopIdx{this, "curFreeShopIdx"};
    // Holds an end, not a start: a boost of 30 minutes given at server time 5,000,000 is stored as
    // 6,800,000. The keys are numbers, so they don't match the resource names that BoostsData
    // uses.
    StorageDictionary<int, int64_t> InfinityBoosts{this, "infinityBoosts", ServerUntil};  // end in ms, by booster
    StorageDictionary<int, StorageStoreItem> StoreItems{this, "storeItems"};              // by shop item
    // Its Tasks count days from 0, so the third day is under key 2.
    Saved<StorageEventRecall> RecallData{this, "recallData"};
    Saved<StorageGameProfile> GameProfileData{this, "gameProfileData"};
    // StorageAmbassadorShare has four fields with these same names. They are separate values,
    // stored under "ambassadorShare", and changing one set leaves the other as it was.
    Saved<int> RaceWin1stCount{this, "raceWin1stCount"};
    Saved<int> RaceCombowWinCount{this, "raceCombowWinCount"};
    Saved<int> RacePlayerLastRank{this, "racePlayerLastRank"};
    Saved<int> RacePlayerLastComplete{this, "racePlayerLastComplete"};
    // The leading :: is needed because the member has the same name as its type, and inside the
    // record the plain name would mean the member. The other members named after their types do
    // the same.
    Saved<::StorageBoosterTip> StorageBoosterTip{this, "storageBoosterTip"};
    Saved<::StorageDiamondPack> StorageDiamondPack{this, "storageDiamondPack"};
    Saved<::StorageUserTag> StorageUserTag{this, "storageUserTag"};
    Saved<int64_t> LastOpenNotifyGuideTime{this, "lastOpenNotifyGuideTime", DeviceSince};  // s
    // Done is 2 and not 1, here and in Day30Get2DayClaim, so a comparison with 1 would never
    // match.
    Saved<int> Day30Get2DayGift{this, "day30Get2DayGift"};                                 // 0 not granted, 2 granted
    Saved<int> Day30Get2DayClaim{this, "day30Get2DayClaim"};                               // 0 not claimed, 2 claimed
    Saved<StorageAdBox> StorageAdsBox{this, "storageAdsBox"};
    Saved<int> LastUpgradeLevel{this, "lastUpgradeLevel"};
    Saved<int> InviteFBFinishCount{this, "inviteFBFinishCount"};
    StorageList<int> InviteFBChestOpenList{this, "inviteFBChestOpenList"};
    // In seconds, like FirstOpenInviteShareTime, but FacebookLoginLastPopTime keeps milliseconds
    // of the same device clock.
    Saved<int64_t> LastOpenInviteShareTime{this, "lastOpenInviteShareTime", DeviceSince};    // s
    Saved<int64_t> FirstOpenInviteShareTime{this, "firstOpenInviteShareTime", DeviceSince};  // s
    Saved<::StorageChallengeCup> StorageChallengeCup{this, "storageChallengeCup"};
    Saved<StorageEventPrivilegeCard> PrivilegeCardData{this, "privilegeCardData"};
    StorageDictionary<int, StorageLevelRushActivityLocalData> LevelRushLocal{this, "levelRushLocal"};  // unused
    StorageDictionary<int, StorageEventWinStreakLocal> WinStreakLocal{this, "winStreakLocal"};         // unused
    Saved<::StorageGrowthFound> StorageGrowthFound{this, "storageGrowthFound"};
    StorageList<int> NeedToshowInBagExhibitionItemIds{this, "needToshowInBagExhibitionItemIds"};
    StorageDictionary<std::string, StorageRewardSendCenter> RewardSendCenter{this, "rewardSendCenter"};  // by event
    StorageList<StorageGeneralRuntimeGameMission> GeneralGameMissions{this, "generalGameMissions"};
    Saved<StorageSevenDaysCarnival> SevenDaysCarnival{this, "sevenDaysCarnival"};
    Saved<StorageAmbassadorShare> AmbassadorShare{this, "ambassadorShare"};
    // State numbers differ between features: 2 means dismissed here, but complete in
    // SevenDaysCarnival, where dismissed is 3.
    Saved<StorageRVShop> RvShop{this, "rvShop"};
    Saved<StorageActiveMission> ActiveMission{this, "activeMission"};
    Saved<StorageCustomGuestSystem> CustomGuest{this, "customGuest"};
    StorageDictionary<std::string, int> TaskGoal{this, "taskGoal"};                                    // by task
    StorageDictionary<std::string, StorageLeaderboardGroup> LeaderboardInfo{this, "leaderboardInfo"};  // by type
    // Both of its lists hold levels, so StageRewards is not to be read as a list of stage numbers.
    Saved<StorageSaveDog> SaveDog{this, "saveDog"};
};
