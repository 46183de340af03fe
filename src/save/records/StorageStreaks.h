#pragma once
#include "save/StorageContainers.h"

// Times are in milliseconds unless a field says otherwise.

// The first win streak. Unused by itself.
struct StorageActivityWinStreak : StorageBase {
    Saved<int> WinLevelContinuousAmount{this, "winLevelContinuousAmount"};
    Saved<int> WinLevelRewardMax{this, "winLevelRewardMax"};  // the longest, up to which boxes are reached
    Saved<int> WinLevelReward{this, "winLevelReward"};
    Saved<int64_t> LastAutoOpenTime{this, "lastAutoOpenTime", DeviceSince};  // ms
    Saved<bool> Valid{this, "valid"};                                        // it was found open once
};

// The win streak. What it counts is 0 while a level runs, so that leaving the level breaks it.
struct StorageActivityWinStreak2 : StorageActivityWinStreak {
    Saved<int> LastRewardStage{this, "lastRewardStage"};
    Saved<int> LevelFailAmount{this, "levelFailAmount"};
    Saved<bool> IsOpened{this, "isOpened"};
};

// The win streak in rounds.
struct StorageWinStreakPlus : StorageBase {
    Saved<int> RoundViewed{this, "roundViewed"};
    Saved<int> ProgressViewed{this, "progressViewed"};
    Saved<int> Round{this, "round"};  // from 1
    Saved<int> Progress{this, "progress"};
    Saved<int> MaxRound{this, "maxRound"};        // unused
    Saved<int> MaxProgress{this, "maxProgress"};  // the highest that was rewarded
    Saved<int> Reached{this, "reached"};          // the most wins in this round, before the last level
    Saved<int> LevelFailAmount{this, "levelFailAmount"};
    Saved<int64_t> LastAutoOpenTime{this, "lastAutoOpenTime", ServerSince};
};

// Unused.
struct StorageEventWinStreakLocal : StorageBase {
    Saved<int> WinStreakGroup{this, "winStreakGroup"};
    Saved<bool> IsGameOver{this, "isGameOver"};
    Saved<int> WinLevelContinuousAmount{this, "winLevelContinuousAmount"};
    Saved<int> LastWinStreakLevelId{this, "lastWinStreakLevelId"};
    Saved<int> GetRewardAmount{this, "getRewardAmount"};
    Saved<int> LastRewardLevel{this, "lastRewardLevel"};
    Saved<int64_t> LastAutoOpenTime{this, "lastAutoOpenTime", ServerSince};
};

// What was spent of one item.
struct StorageEventConsumeEntry : StorageBase {
    Saved<int> ItemId{this, "itemId"};
    Saved<int> ConsumeCount{this, "consumeCount"};
    Saved<int> ViewedConsumeCount{this, "viewedConsumeCount"};
    Saved<int> RewardStage{this, "rewardStage"};  // the highest that was claimed
};

// An event that rewards spending boosters or money.
struct StorageEventConsume : StorageBase {
    Saved<int64_t> LastOpenTime{this, "lastOpenTime", ServerSince};
    StorageDictionary<int, StorageEventConsumeEntry> Info{this, "info"};  // by item
};

// Tokens from levels open tiles with rewards.
struct StorageActivityThanksgiving : StorageBase {
    Saved<int64_t> LastAutoOpenTime{this, "lastAutoOpenTime", ServerSince};
    Saved<int> TokenCount{this, "tokenCount"};
    Saved<int> TokenByLevel{this, "tokenByLevel"};
    Saved<int64_t> OpenTime{this, "openTime", ServerSince};
    StorageDictionary<int, int> RewardUnlocked{this,
                                               "rewardUnlocked"};  // tile to its place in the order of opening, from 1
    Saved<int> BundleBuyTimes{this, "bundleBuyTimes"};             // unused
    Saved<int> LastUnlockedOrder{this, "lastUnlockedOrder"};
    Saved<int> LevelLoopIndex{this, "levelLoopIndex"};  // place in the list of tokens for each level
    Saved<int> AdPlayedTimes{this, "adPlayedTimes"};
    Saved<int> DebugDayPast{this, "debugDayPast"};
    Saved<int> CostTokenAmount{this, "costTokenAmount"};
    Saved<int> BundlePurchased{this, "bundlePurchased"};
    Saved<int> AddTokenAmount{this, "addTokenAmount"};
};
