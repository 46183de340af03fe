#pragma once
#include "config/hub/ConfigManagerBase.h"

// The gift chest that a video opens after a level.
namespace Tamberlo::ConfigHub::AdBox {

struct Mapping {
    int Id = 0;
    int UserGroup = 0;
    int AdBundle = 0;  // the GroupId of its bundles
    FIELDS(Mapping, Id, UserGroup, AdBundle)
};

struct AdBundle {
    int Id = 0;
    int BundleId = 0;  // not read
    int GroupId = 0;
    List<int> Times;                         // the first and last chest that it is for, from 1; none: all others
    List<int> Items, ItemsCount, ItemsRate;  // one of them is drawn, by its rate
    int DailyMaxNum = 0;                     // offers a day
    int CD = 0;                              // s after an offer
    FIELDS(AdBundle, Id, BundleId, GroupId, Times, Items, ItemsCount, ItemsRate, DailyMaxNum, CD)
};

struct AdBoxConfigManager : SegmentedModule<AdBoxConfigManager, Mapping, AdBundle> {
    static constexpr ModuleInfo Info{"AdBox", 53, 50};
};

}  // namespace Tamberlo::ConfigHub::AdBox

// The ladder of videos, each with its reward.
namespace Tamberlo::ConfigHub::AdTask {

struct Mapping {
    int Id = 0;
    int UserGroup = 0;
    int AdTask = 0;  // the GroupId of its ladder
    FIELDS(Mapping, Id, UserGroup, AdTask)
};

struct AdTask {
    int Id = 0;
    int GroupId = 0;
    bool AnimActive = false;    // not read
    List<int> IsSpecialReward;  // 1: that step stands out
    List<int> WaitTime;         // s before each step but the first; the last one holds for all that follow
    List<int> RewardIDs, RewardNums;
    FIELDS(AdTask, Id, GroupId, AnimActive, IsSpecialReward, WaitTime, RewardIDs, RewardNums)
};

struct AdTaskConfigManager : SegmentedModule<AdTaskConfigManager, Mapping, AdTask> {
    static constexpr ModuleInfo Info{"AdTask", 53, 50};
};

}  // namespace Tamberlo::ConfigHub::AdTask

// The second ladder, which begins anew each day.
namespace Tamberlo::ConfigHub::AdTaskV2 {

struct Base {
    int ResetTime = 0;  // s after midnight UTC
    FIELDS(Base, ResetTime)
};

struct AdTask {
    int Id = 0;
    int UserGroup = 0;
    bool AnimActive = false;    // not read, as is WaitTimeB
    List<int> IsSpecialReward;  // 1: that step stands out
    List<int> WaitTime;         // s after each step; none after those beyond the list
    List<int> WaitTimeB;
    List<int> RewardIDs, RewardNums;
    FIELDS(AdTask, Id, UserGroup, AnimActive, IsSpecialReward, WaitTime, WaitTimeB, RewardIDs, RewardNums)
};

struct AdTaskV2ConfigManager : SegmentedModule<AdTaskV2ConfigManager, Base, AdTask> {
    static constexpr ModuleInfo Info{"AdTaskV2", 47, 44};
};

}  // namespace Tamberlo::ConfigHub::AdTaskV2
