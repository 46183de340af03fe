#pragma once
#include "save/StorageContainers.h"

// Times are in milliseconds unless a field says otherwise.

// A bundle on offer in a pass.
struct StorageBattlePassSpecialOffer : StorageBase {
    Saved<int> BundleId{this, "bundleId"};
    Saved<int> Status{this, "status"};                     // 0 on sale, 1 ended, 2 bought
    Saved<int64_t> TimeEnd{this, "timeEnd", ServerUntil};  // -1: with the event
    Saved<int64_t> LastAutoOpenTime{this, "lastAutoOpenTime", ServerSince};
};

// How far a pass has come, and what was claimed: the time by route.
struct StorageBattlePass : StorageBase {
    Saved<int> Status{this, "status"};          // 0 normal, 1 golden
    Saved<int> StatusView{this, "statusView"};  // as last shown
    Saved<int> Level{this, "level"};
    Saved<int> LevelViewed{this, "levelViewed"};  // as last shown
    Saved<int> Exp{this, "exp"};
    StorageDictionary<int, int64_t> ClaimedNormal{this, "claimedNormal", ServerSince};
    StorageDictionary<int, int64_t> ClaimedGolden{this, "claimedGolden", ServerSince};
    StorageDictionary<int, int64_t> ClaimedAdNormal{this, "claimedAdNormal", ServerSince};
    StorageDictionary<int, int64_t> ClaimedAdGolden{this, "claimedAdGolden", ServerSince};
    Saved<int> Chests{this, "chests"};  // for levels beyond the last
    StorageDictionary<int, StorageBattlePassSpecialOffer> SpecialOffers{this, "specialOffers"};  // by bundle
};

// One task.
struct StorageBattleTaskData : StorageBase {
    Saved<int> Guid{this, "guid"};  // counts the tasks of the event
    Saved<int> Id{this, "id"};
    Saved<int> Status{this, "status"};  // 1 empty, 2 locked, 3 waiting, 4 running, 5 expired, 6 over
    Saved<int> CurValue{this, "curValue"};
    Saved<int64_t> UnlockTime{this, "unlockTime", ServerUntil};
    Saved<int64_t> CreateTime{this, "createTime", ServerSince};
    Saved<int64_t> DestroyTime{this, "destroyTime", ServerUntil};  // 0: never
};

// The tasks of one type.
struct StorageBattleTasks : StorageBase {
    Saved<int> Total{this, "total"};
    StorageList<StorageBattleTaskData> TasksSnapshot{this, "tasksSnapshot"};  // as last shown
    StorageList<StorageBattleTaskData> Tasks{this, "tasks"};
    StorageDictionary<std::string, int> GenerateTimes{this, "generateTimes"};  // by the name of the reason
};

// The tasks of a pass.
struct StorageBattleTask : StorageBase {
    StorageDictionary<int, StorageBattleTasks> TaskByType{this, "taskByType"};  // 1 daily, 2 season, 3 special
    Saved<int> Total{this, "total"};
};

// One player of a simulated leaderboard, or its director.
struct StorageTinyGameAgentCore : StorageBase {
    Saved<int> AgentRuntimeId{this, "agentRuntimeId"};
    Saved<int> AgentCfgId{this, "agentCfgId"};
    Saved<int> AiCfgId{this, "aiCfgId"};
};

// A simulated leaderboard.
struct StorageTinyGameCore : StorageBase {
    Saved<int> CoreRandomSeed{this, "coreRandomSeed"};
    Saved<int> StateFlag{this, "stateFlag"};                     // 0 before it has players
    Saved<int64_t> CreateTime{this, "createTime", ServerSince};  // 0: not made yet
    Saved<int64_t> LastUpdateTime{this, "lastUpdateTime", ServerSince};
    Saved<int64_t> RunningTime{this, "runningTime", NoMoment};  // simulated ms
    Saved<StorageTinyGameAgentCore> DirectorAgentCorePersistentInfo{this, "directorAgentCorePersistentInfo"};
    StorageDictionary<int, StorageTinyGameAgentCore> AllPlayerAgentPersistentInfos{this,
                                                                                   "allPlayerAgentPersistentInfos"};
};

// A row of a simulated leaderboard.
struct StorageTinyGameRankPlayerAddition : StorageBase {
    Saved<int> AgentRuntimeId{this, "agentRuntimeId"};
    Saved<int> PlayerPortrait{this, "playerPortrait"};
    Saved<std::string> PlayerName{this, "playerName"};
    Saved<int> PlayerRank{this, "playerRank"};  // from 1
    Saved<int> PlayerScore{this, "playerScore"};
    Saved<int64_t> LastUpdateScoreTime{this, "lastUpdateScoreTime", NoMoment};  // simulated ms
};

// A pass that is driven by decorating a room.
struct StorageBPHome : StorageBase {
    Saved<int64_t> LastAutoOpenTime{this, "lastAutoOpenTime", ServerSince};
    Saved<int> DaywatchADcount{this, "daywatchADcount"};
    Saved<int64_t> LastwatchADtime{this, "lastwatchADtime", DeviceSince};  // s
    Saved<StorageBattlePass> BattlePass{this, "battlePass"};
    Saved<StorageBattleTask> BattleTask{this, "battleTask"};
};

// A pass without a leaderboard.
struct StorageBPSimple : StorageBPHome {
    Saved<bool> IsJoinGame{this, "isJoinGame"};
};

// A pass with a simulated leaderboard.
struct StorageBPRank : StorageBPSimple {
    Saved<StorageTinyGameCore> RankTinyGame{this, "rankTinyGame"};
    StorageDictionary<int, StorageTinyGameRankPlayerAddition> RankPlayerAdditions{this,
                                                                                  "rankPlayerAdditions"};  // by agent
    Saved<int> LastUserScore{this, "lastUserScore"};  // as last shown
    Saved<int> LastUserRank{this, "lastUserRank"};    // as last shown
    Saved<int> UserAgentId{this, "userAgentId"};
    Saved<int64_t> RobotUpdateCD{this, "robotUpdateCD", NoMoment};  // ms
    Saved<bool> GainUserRankReward{this, "gainUserRankReward"};
};

using StorageBPMarch2022 = StorageBPHome;
using StorageBPValentine2022 = StorageBPHome;
using StorageBPEaster2022 = StorageBPHome;
using StorageBPMayParty2022 = StorageBPHome;
using StorageBPXmas2021 = StorageBPHome;
using StorageBPFarm2022 = StorageBPSimple;
using StorageBPCamp2022 = StorageBPSimple;
using StorageBPForest2022 = StorageBPSimple;
using StorageBPChristmas2022 = StorageBPRank;
using StorageBPParis2022 = StorageBPRank;
using StorageBPCircus2022 = StorageBPRank;
using StorageBPHalloween2022 = StorageBPRank;
using StorageBPAnimal2022 = StorageBPRank;
using StorageBPFashionprom2023 = StorageBPRank;
using StorageBPSuperBowl2023 = StorageBPRank;
using StorageBPSpringStage2023 = StorageBPRank;

// A pass that counts levels won.
struct StorageSimplePass : StorageBase {
    Saved<int> ProgressViewed{this, "progressViewed"};
    Saved<int> Progress{this, "progress"};
    Saved<int64_t> LastAutoOpenTime{this, "lastAutoOpenTime", ServerSince};
};

// An older pass. Unused.
struct StorageAutumn : StorageBase {
    Saved<int64_t> LastAutoOpenTime{this, "lastAutoOpenTime", ServerSince};
    Saved<StorageBattlePass> BattlePass{this, "battlePass"};
    Saved<StorageBattleTask> BattleTask{this, "battleTask"};
};
using StorageWinter = StorageAutumn;

// An older pass. Unused.
struct StorageBattlePassActivity : StorageBase {
    Saved<int> Level{this, "level"};
    Saved<int> Coins{this, "coins"};
    Saved<int> TotalCoins{this, "totalCoins"};
    Saved<int> GoldenTicketState{this, "goldenTicketState", SaveNow};
    StorageList<int> ClaimedRewards{this, "claimedRewards"};
    StorageList<int> ClaimedGoldenRewards{this, "claimedGoldenRewards"};
    Saved<int> NextGoldenChest{this, "nextGoldenChest"};
    StorageList<int> Guides{this, "guides"};
    StorageList<int> Levels{this, "levels"};
    Saved<int> Valid{this, "valid"};
    Saved<bool> IsOpenedLoginUI{this, "isOpenedLoginUI"};
    Saved<bool> IsOpenedMainUI{this, "isOpenedMainUI"};
    Saved<bool> IsOpenedVIPBuyUI{this, "isOpenedVIPBuyUI"};
    Saved<bool> IsBoughtVIP{this, "isBoughtVIP"};
    Saved<bool> IsOpenedLevelBuyUI{this, "isOpenedLevelBuyUI"};
    Saved<bool> IsBoughtLevel{this, "isBoughtLevel"};
};

// Unused.
struct StorageSakura : StorageBase {
    Saved<StorageBattlePassActivity> Battlepass{this, "battlepass"};
    Saved<int> Valid{this, "valid"};
};

// Unused.
struct StorageSummerActivity : StorageSakura {
    Saved<int> DaywatchADcount{this, "daywatchADcount"};
    Saved<int64_t> LastwatchADtime{this, "lastwatchADtime", DeviceSince};
    Saved<bool> BuyEggPack{this, "buyEggPack"};
    Saved<int> TotalEggs{this, "totalEggs"};
};
