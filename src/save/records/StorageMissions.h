#pragma once
#include "save/StorageContainers.h"

// Times are in milliseconds unless a field says otherwise.

struct StorageActiveSubMission : StorageBase {
    Saved<int> Progress{this, "progress"};
    Saved<int> State{this, "state"};  // 0 running, 2 complete, 3 rewarded
};

// A main mission with its current batch of smaller ones.
struct StorageActiveMainMission : StorageBase {
    Saved<int> Id{this, "id"};
    Saved<int> State{this, "state"};  // 0 none, 1 open, 2 complete, 3 claimed
    Saved<int> CompleteCount{this, "completeCount"};
    StorageDictionary<int, StorageActiveSubMission> CurrentSubMission{this, "currentSubMission"};  // by mission
    Saved<int64_t> StartTime{this, "startTime", ServerSince};
};

// The daily missions.
struct StorageActiveMission : StorageBase {
    Saved<StorageActiveMainMission> CurrentMission{this, "currentMission"};
    Saved<int> Token{this, "token"};  // energy gathered for the main mission
    Saved<int> CurrentMissionIndex{this, "currentMissionIndex"};
    Saved<int64_t> RefreshTime{this, "refreshTime", ServerSince};
    Saved<bool> CanRrefresh{this, "canRrefresh"};
    Saved<bool> IsPop{this, "isPop"};
};

// A mission that counts what happens in the game, for any feature.
struct StorageGeneralRuntimeGameMission : StorageBase {
    Saved<std::string> GroupTag{this, "groupTag"};
    Saved<uint32_t> RuntimeId{this, "runtimeId"};
    Saved<int> ProgressValue{this, "progressValue"};
    Saved<int> State{
        this,
        "state"};  // 1 frozen, 2 running, 3 paused, 7 complete, 8 failed, 10 finished, 15 dismissed, 100 not active
    Saved<int> PrototypeCfgId{this, "prototypeCfgId"};
    Saved<std::string> MissionTag{this, "missionTag"};
};

// The task of one day.
struct StorageLevelRushActivityData : StorageBase {
    Saved<int> Day{this, "day"};  // of the event, from 0
    Saved<int> Id{this, "id"};
    Saved<int> GetNum{this, "getNum"};
    Saved<int> TargetNum{this, "targetNum"};
    Saved<bool> IsGetReward{this, "isGetReward"};
    Saved<int64_t> EndTime{this, "endTime", ServerUntil};  // 0: not begun
    Saved<int> NumIdx{this, "numIdx"};                     // place in the list of amounts for each level
};
using StorageLevelRushActivityLocalData = StorageLevelRushActivityData;

// The level rush: one task a day.
struct StorageLevelRushActivity : StorageBase {
    StorageList<StorageLevelRushActivityData> Data{this, "data"};
    Saved<bool> IsPassLevel{this, "isPassLevel"};
    Saved<int> LastDayIdx{this, "lastDayIdx"};  // from 0
    Saved<bool> Valid{this, "valid"};           // it was found open once
};
