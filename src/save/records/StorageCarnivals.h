#pragma once
#include "save/StorageContainers.h"

// Times are in milliseconds unless a field says otherwise.

// Somebody throws gifts in levels; they grow a tree and are exchanged.
struct StorageActivityChristmasCarnival : StorageBase {
    Saved<bool> PoppedNotice{this, "poppedNotice"};
    Saved<int64_t> LastAutoOpenTime{this, "lastAutoOpenTime", ServerSince};
    Saved<int64_t> OpenTime{this, "openTime", ServerSince};
    StorageDictionary<int, int> ExchangeTimes{this, "exchangeTimes"};  // left, by item
    Saved<int> TreeLevel{this, "treeLevel"};
    Saved<bool> HasMagnet{this, "hasMagnet"};
    StorageDictionary<int, uint64_t> BundleRecords{this, "bundleRecords", ServerSince};  // last purchase, by bundle
    Saved<int> BuyBundleTimes{this, "buyBundleTimes"};
    Saved<int> GuideLeftTimes{this, "guideLeftTimes"};
    Saved<int> LevelSuccSingleDay{this, "levelSuccSingleDay"};
    Saved<int> LevelContinuousSanta{this, "levelContinuousSanta"};
    Saved<int> LevelContinuousNoSanta{this, "levelContinuousNoSanta"};
    Saved<int> LevelContinuousNoBounusTime{this, "levelContinuousNoBounusTime"};
    Saved<int> SantaAmount{this, "santaAmount"};  // 0 always
    Saved<int> DayPast{this, "dayPast"};          // by a debug action
    Saved<int> GiftThrowIndex{this, "giftThrowIndex"};
};

// The first seven days of a new player.
struct StorageSevenDaysCarnival : StorageBase {
    Saved<int> State{this, "state"};  // 0 not launched, 1 launched, 2 complete, 3 dismissed
    Saved<uint64_t> LaunchTimeSecStamp{this, "launchTimeSecStamp", ServerSince};              // s
    Saved<int> ArrivedRouteNodeId{this, "arrivedRouteNodeId"};                                // -1 at the start
    Saved<uint64_t> LastNewUnlockBuidingTime{this, "lastNewUnlockBuidingTime", ServerSince};  // s
    StorageList<int> ViewedMissionCfgIds{this, "viewedMissionCfgIds"};
};

// The task of one day.
struct StorageEventRecallTask : StorageBase {
    Saved<uint64_t> TaskStartTime{this, "taskStartTime", ServerSince};    // unused
    Saved<uint64_t> TaskFinishTime{this, "taskFinishTime", ServerSince};  // 0: not done
    Saved<int> TaskProgressViewed{this, "taskProgressViewed"};
    Saved<int> TaskProgressViewed2{this, "taskProgressViewed2"};
    Saved<int> TaskProgress{this, "taskProgress"};
};

// The welcome for players who were away.
struct StorageEventRecall : StorageBase {
    Saved<int> OpenTimes{this, "openTimes"};
    Saved<uint64_t> OpenTime{this, "openTime", ServerSince};
    Saved<uint64_t> LoginBonusTime{this, "loginBonusTime", ServerSince};
    Saved<int> LoginBonusTimes{this, "loginBonusTimes"};
    Saved<uint64_t> TaskPopTime{this, "taskPopTime", ServerSince};        // 0: never
    StorageDictionary<int, StorageEventRecallTask> Tasks{this, "tasks"};  // by day, from 0
    Saved<uint64_t> BundleBuyTime{this, "bundleBuyTime", ServerSince};    // unused
    Saved<int> BundleBuyTimes{this, "bundleBuyTimes"};
};

// The challenge cup: a hotel drawn each day, and rooms of its own.
struct StorageChallengeCup : StorageBase {
    Saved<bool> IsUnlockChallengeCup{this, "isUnlockChallengeCup"};
    Saved<int> CupNumber{this, "cupNumber"};
    Saved<int64_t> LastInitTime{this, "lastInitTime", ServerSince};  // s of the last draw
    Saved<int> CurrentHotelId{this, "currentHotelId"};
    Saved<int> YesterdayHotelId{this, "yesterdayHotelId"};
    Saved<int> EnterTime{this, "enterTime"};  // how many times
    Saved<int> TodaySuccessCount{this, "todaySuccessCount"};
    Saved<bool> TodayHotelShowed{this, "todayHotelShowed"};
    Saved<int> CurRealRoomId{this, "curRealRoomId"};
};

// Shielding the dog.
struct StorageSaveDog : StorageBase {
    StorageList<int> FinishedLevel{this, "finishedLevel"};  // levels
    StorageList<int> StageRewards{this, "stageRewards"};    // levels
};

// What one race of two days hands on to the next.
struct StorageAmbassadorShare : StorageBase {
    Saved<int> RaceWin1stCount{this, "raceWin1stCount"};
    Saved<int> RaceCombowWinCount{this, "raceCombowWinCount"};
    Saved<int> RacePlayerLastRank{this, "racePlayerLastRank"};
    Saved<int> RacePlayerLastComplete{this, "racePlayerLastComplete"};
};
