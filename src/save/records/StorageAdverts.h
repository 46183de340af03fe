#pragma once
#include "save/StorageContainers.h"

// The advert gift box of the home screen.
struct StorageAdBox : StorageBase {
    Saved<int> TotalCount{this, "totalCount", SaveNow};  // showings; clicks are opened chests
    Saved<int> TotalClickCount{this, "totalClickCount", SaveNow};
    Saved<int> TodayCount{this, "todayCount", SaveNow};
    Saved<int> TaodayClickCount{this, "taodayClickCount"};
    Saved<uint64_t> OccurTime{this, "occurTime", ServerSince, SaveNow};  // s of the last showing
};

// The first ladder of rewards for watching adverts.
struct StorageAdTask : StorageBase {
    Saved<int> TaskUserClass{this, "taskUserClass"};  // 0 before it started, then 1
    Saved<int> WatchCnt{this, "watchCnt"};
    Saved<int64_t> LastResetTime{this, "lastResetTime", DeviceSince};      // ms
    Saved<int64_t> LastWatchAdTime{this, "lastWatchAdTime", DeviceSince};  // ms; below 1000: none
};

// The second ladder.
struct StorageAdTaskV2 : StorageBase {
    Saved<int> AdsTaskCount{this, "adsTaskCount"};
    Saved<int64_t> AdsTaskResetTime{this, "adsTaskResetTime", DeviceSince};        // s; 0: never started
    Saved<int64_t> AdsTaskCDFinishTime{this, "adsTaskCDFinishTime", DeviceUntil};  // s; 0: no wait is running
    Saved<int64_t> AdsTaskFinishTime{this, "adsTaskFinishTime", DeviceSince};      // s
    Saved<int64_t> AdsTaskCacheCD{this, "adsTaskCacheCD",
                                  DeviceUntil};  // ms until which a new configuration has to wait; 0: none does
};

// The shop that is paid by watching adverts, and its VIP pass.
struct StorageRVShop : StorageBase {
    Saved<int> State{this, "state"};  // 0 not launched, 1 launched, 2 dismissed
    Saved<bool> RedPointState{this, "redPointState"};
    Saved<uint64_t> LastRefreshTime{this, "lastRefreshTime", ServerSince};  // s
    Saved<bool> VipFlag{this, "vipFlag"};
    Saved<int> VipRemainderDays{this, "vipRemainderDays"};
    StorageDictionary<int, int> SlotState{this, "slotState"};  // taken today, by slot
    Saved<int> CurUserGroupMappingId{this, "curUserGroupMappingId"};
    StorageDictionary<int, int> SlotTallyMap{this, "slotTallyMap"};  // taken ever, by slot
};
