#pragma once
#include "save/StorageContainers.h"

// How far a facility of a map is upgraded.
struct StorageMapUpgradeItem : StorageBase {
    Saved<int> Id{this, "id"};
    Saved<int> Level{this, "level"};
    Saved<int64_t> Lasttime{this, "lasttime", DeviceSince};  // s when the delivery started; 0: none is running
    Saved<bool> IsPlayAnim{this, "isPlayAnim"};
    Saved<int> WatchRvTimes{this, "watchRvTimes"};
};

// The player's progress on one map. Levels are numbered map * 1000 + 1, 2, 3 ...
struct StorageMap : StorageBase {
    Saved<bool> Unlock{this, "unlock"};
    Saved<int> MapId{this, "mapId"};
    StorageList<StorageMapUpgradeItem> Upgrades{this, "upgrades", SaveNow};
    Saved<bool> UnLockUpgradeAcceleratePack{this, "unLockUpgradeAcceleratePack"};
    Saved<int> TempUpgradeCount{this, "tempUpgradeCount"};
    Saved<int64_t> LastPopUpAcceleratePackTime{this, "lastPopUpAcceleratePackTime", DeviceSince};  // s
    Saved<int> TempPopUpAcceleratePackCount{this, "tempPopUpAcceleratePackCount"};
    Saved<int> LevelId{this, "levelId"};                        // the level to play next
    Saved<int> CurrentChapter{this, "currentChapter"};          // of the level rewards; 0: not set yet
    StorageList<int> LevelRewardsGot{this, "levelRewardsGot"};  // levels
    Saved<int64_t> BeginTime{this, "beginTime", DeviceSince};   // ms when the timed reward started
    Saved<bool> GetMapFinishedReward{this, "getMapFinishedReward"};
    StorageList<int> FilterRecommendUpgradeID{this, "filterRecommendUpgradeID"};  // facilities
    StorageDictionary<int, int> EnterLevelCnt{this, "enterLevelCnt"};             // by level
    StorageDictionary<int, int> LevelFailureCount{this, "levelFailureCount"};     // by level
    Saved<bool> IsPlayTicket{this, "isPlayTicket"};
    Saved<bool> AlreadyShowDialog{this, "alreadyShowDialog"};
    Saved<int> GotStartNumber{this, "gotStartNumber"};
    Saved<bool> IsCleanLevel{this, "isCleanLevel"};     // all levels have been passed
    Saved<int> OverLevelCount{this, "overLevelCount"};  // passes of the last level
};

// Whether the background of a map has changed.
struct StorageMapDeco : StorageBase {
    Saved<bool> UnlockBg{this, "unlockBg"};
    Saved<int> MapId{this, "mapId"};
    Saved<bool> IsPlayChangeAnima{this, "isPlayChangeAnima"};
};

// The experience of one decoration room.
struct StorageRoomReputation : StorageBase {
    Saved<int> RoomId{this, "roomId"};
    StorageDictionary<std::string, int> NodeReputationData{
        this, "nodeReputationData"};  // by node, or by room and source; only ever raised
};

// The reputation of one map.
struct StorageReputation : StorageBase {
    Saved<int> MapId{this, "mapId"};
    StorageDictionary<int, StorageRoomReputation> RoomReputationData{this, "roomReputationData"};  // by room
    Saved<int> Level{this, "level"};
};

// A winning streak of one group of levels on a map.
struct StorageKeepWin : StorageBase {
    Saved<int> MapId{this, "mapId"};
    Saved<int> GroupId{this, "groupId"};
    Saved<bool> IsInActivity{this, "isInActivity"};
    Saved<int> GoldOrderCout{this, "goldOrderCout"};       // unused
    Saved<int64_t> EndTime{this, "endTime", DeviceUntil};  // s
};
