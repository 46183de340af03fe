#pragma once
#include "save/StorageContainers.h"

// Times are in milliseconds unless a field says otherwise.

// A simulated cook.
struct StorageRankAIRuntime : StorageBase {
    Saved<int> GlobalID{this, "globalID"};
    Saved<int> ConfigID{this, "configID"};
    Saved<int> MyRank{this, "myRank"};
    Saved<int> MyScore{this, "myScore"};
    Saved<std::string> MyName{this, "myName"};
    Saved<int> MyPortrait{this, "myPortrait"};
    Saved<int> CompleteRate{this, "completeRate"};              // chance in 10,000 that an interval scores
    Saved<int> CompletionInterval{this, "completionInterval"};  // s
    Saved<int64_t> AccumulateInterval{this, "accumulateInterval", NoMoment};  // ms
    Saved<int64_t> LastTime{this, "lastTime", ServerSince};                   // ms
    Saved<int> CompletionIntervalCount{this, "completionIntervalCount"};
};

// The leaderboard of the cooking event.
struct StorageRank : StorageBase {
    Saved<int> ActivityID{this, "activityID"};   // unused
    Saved<bool> HaveReward{this, "haveReward"};  // unused
    Saved<int> Win1stCount{this, "win1stCount"};
    Saved<int> PlayerRank{this, "playerRank"};          // from 1
    Saved<int> PlayerLastRank{this, "playerLastRank"};  // as last shown
    Saved<int> PlayerLastActivityRank{this, "playerLastActivityRank"};
    Saved<int> CombowWinCount{this, "combowWinCount"};
    Saved<int> PlayerLastScore{this, "playerLastScore"};  // as last shown
    Saved<int> PlayerLastActivityScore{this, "playerLastActivityScore"};
    Saved<int> PlayerScore{this, "playerScore"};
    Saved<bool> NotFirstPlay{this, "notFirstPlay"};
    StorageDictionary<int, StorageRankAIRuntime> RunTimeAIList{this, "runTimeAIList"};  // by their number
    Saved<int> SubActivityId{this, "subActivityId"};                                    // unused
    Saved<int64_t> CompleteTime{this, "completeTime", NoMoment};
    Saved<int> GetRewardRank{this, "getRewardRank"};      // unused
    Saved<int> GetRewardPoints{this, "getRewardPoints"};  // goals claimed
};

// How one cooking event ended.
struct StorageCookingRank : StorageBase {
    Saved<int> Id{this, "id"};
    Saved<std::string> ActivityId{this, "activityId"};
    Saved<int> Rank{this, "rank"};
    Saved<int> Score{this, "score"};
};

// The cooking event.
struct StorageMarchCooking2022 : StorageBase {
    StorageDictionary<int, int> FoodList{this, "foodList"};  // by ingredient
    Saved<int> PlayerScores{this, "playerScores"};           // unused
    Saved<int> CurrentLevel{this, "currentLevel"};
    Saved<StorageRank> RankData{this, "rankData"};
    Saved<int64_t> LastAutoOpenTime{this, "lastAutoOpenTime", ServerSince};  // unused
    Saved<int> FoodBag{this, "foodBag"};
    StorageList<std::string> CanClaimRewards{this, "canClaimRewards"};  // the place that the board comes to
    Saved<int64_t> ActivityStartTime{this, "activityStartTime", ServerSince};
};

// A simulated racer.
struct StorageRacer : StorageBase {
    Saved<int> AIRank{this, "aIRank"};  // from 1
    Saved<int> AICompleteCount{this, "aICompleteCount"};
    Saved<int> AICompletionCount{this, "aICompletionCount"};
    Saved<int> AICurentCompletionTime{this, "aICurentCompletionTime"};  // s spent on the current attempt
    Saved<std::string> AIName{this, "aIName"};
    Saved<int> AIHeadID{this, "aIHeadID"};
};

struct StorageSpeedAIRuntime : StorageRacer {
    StorageList<int> AIListBuffTime{this, "aIListBuffTime"};
};

struct StorageAmbassadorAIRuntime : StorageRacer {
    Saved<std::string> AIOssa{this, "aIOssa"};
    Saved<int> AISingleNumber{this, "aISingleNumber"};
    StorageList<int> AIListBuffTime{this, "aIListBuffTime"};
};

// A race over two days.
template <class Racer>
struct StorageRace : StorageBase {
    Saved<int> TotalCompletcOunt{this, "totalCompletcOunt"};
    Saved<int> PlayerCompeleteCount{this, "playerCompeleteCount"};
    Saved<bool> GetHalfRewards{this, "getHalfRewards"};
    Saved<bool> GetRewards{this, "getRewards"};
    Saved<int> PlayerRank{this, "playerRank"};                     // from 1
    StorageDictionary<int, Racer> AIRuntimes{this, "aIRuntimes"};  // by their number
    Saved<bool> Finished{this, "finished"};
    Saved<bool> PopLoginUI{this, "popLoginUI"};
    Saved<bool> PopMainUI{this, "popMainUI"};
    Saved<int> PopMainUICount{this, "popMainUICount"};
    Saved<bool> Started{this, "started"};
    Saved<bool> Valid{this, "valid"};                           // unused
    Saved<uint64_t> StartTime{this, "startTime", ServerSince};  // 0: not started
    Saved<int> RaceType{this, "raceType"};                      // 0 reads as 1
    Saved<bool> FirstShowMain{this, "firstShowMain"};
    Saved<int> RaceDay{this, "raceDay"};  // from 1
};

struct StorageSpeedRaceActivity : StorageRace<StorageSpeedAIRuntime> {};
struct StorageAmbassadorActivity : StorageRace<StorageAmbassadorAIRuntime> {};
