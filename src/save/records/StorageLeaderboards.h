#pragma once
#include "save/records/StorageCounters.h"

// One place of a leaderboard.
struct StorageLeaderboardEntry : StorageBase {
    Saved<uint64_t> Score{this, "score", NoMoment};
    Saved<int> Rank{this, "rank"};  // from 1; 0: no entry
    Saved<std::string> Extra{this, "extra"};
};

// Unused.
struct StorageLeaderboardReward : StorageBase {
    Saved<int> Id{this, "id"};
    StorageList<int> RankRange{this, "rankRange"};
    Saved<int> BoxType{this, "boxType"};
    StorageList<int> RewardIds{this, "rewardIds"};
    StorageList<int> RewardCounts{this, "rewardCounts"};
};

// A leaderboard of the server, as the player knows it.
struct StorageLeaderboard : StorageBase {
    Saved<std::string> LeaderboardType{this, "leaderboardType"};
    Saved<std::string> BoardSubId{this, "boardSubId"};
    Saved<std::string> Extra{this, "extra"};
    Saved<uint64_t> RewardTime{this, "rewardTime", ServerUntil};  // ms
    Saved<uint64_t> EndTime{this, "endTime", ServerUntil};        // ms
    Saved<bool> ManualEnd{this, "manualEnd"};                     // the player has quit
    Saved<bool> RewardTag{this, "rewardTag"};                     // the rewards have been handed out
    Saved<int> HistoryRank{this, "historyRank"};                  // unused
    Saved<StorageProtectedInt> LocalScore{this, "localScore"};
    Saved<StorageLeaderboardEntry> ViewedRank{this, "viewedRank"};  // as last shown
    Saved<StorageLeaderboardEntry> Rank{this, "rank"};
    Saved<int> RewardConfigGroupId{this, "rewardConfigGroupId"};     // unused
    StorageList<StorageLeaderboardReward> Rewards{this, "rewards"};  // unused
    StorageList<int> GainedRewards{this, "gainedRewards"};
};

// All leaderboards of one type.
struct StorageLeaderboardGroup : StorageBase {
    StorageDictionary<std::string, StorageLeaderboard> Leaderboards{this, "leaderboards"};  // by board
    Saved<std::string> Current{this, "current"};                                            // the board that runs
};

// A reward that an event owes the player.
struct StorageRewardSendCenter : StorageBase {
    Saved<std::string> EventType{this, "eventType"};
    Saved<std::string> EventId{this, "eventId"};
    StorageList<int> RewardIds{this, "rewardIds"};
    StorageList<int> RewardCounts{this, "rewardCounts"};
    Saved<std::string> BiReason{this, "biReason"};
    StorageList<std::string> BiReasonParams{this, "biReasonParams"};
    Saved<std::string> Content{this, "content"};
    StorageList<std::string> ContentParams{this, "contentParams"};
    Saved<std::string> SendTime{this, "sendTime", ServerUntil};  // ms as text, from which on it is due
    Saved<int> BoxType{this, "boxType"};
    Saved<std::string> BiEvent{this, "biEvent"};
    StorageList<std::string> BiEventParams{this, "biEventParams"};
};
