/*
 * Looks up the rows of win runs by level or by group, and finds or makes the saved record of a
 * run, which is keyed by map and group.
 */
#include "player/progress/HotelKeepWinModel.h"

#include "config/core/HotelConfigManager.h"
#include "save/Save.h"

Row<KeepWinConfig> HotelKeepWinModel::GetKeepWinConfigByLevelId(int levelId) const {
    return HotelConfigManager::Instance().KeepWinConfigs.First(&KeepWinConfig::LevelId, levelId);
}

Rows<KeepWinConfig> HotelKeepWinModel::GetKeepWinConfigListByGroup(int groupId) const {
    return HotelConfigManager::Instance().KeepWinConfigs.Where([&](auto& row) { return row.GroupId == groupId; });
}

bool HotelKeepWinModel::IsKeepWinBeginLevel(int levelId) const {
    auto level = GetKeepWinConfigByLevelId(levelId);
    // The order of the table decides: the group's first row is its beginning and its last row its
    // end. A level without a row is neither.
    return level && GetKeepWinConfigListByGroup(level->GroupId).front() == level;
}

bool HotelKeepWinModel::IsKeepWinEndLevel(int levelId) const {
    auto level = GetKeepWinConfigByLevelId(levelId);
    return level && GetKeepWinConfigListByGroup(level->GroupId).back() == level;
}

Shared<StorageKeepWin> HotelKeepWinModel::GetStorageKeepWin(int mapId, int groupId, bool& isNewStorage) {
    isNewStorage = false;
    for (auto run : Save::Hotel().KeepWinData) {
        if (run->MapId == mapId && run->GroupId == groupId) return run;
    }
    // Only the two keys are filled in below; the flag tells the caller that the run is new.
    isNewStorage = true;
    auto run = Shared<StorageKeepWin>::New();
    run->MapId = mapId;
    run->GroupId = groupId;
    Save::Hotel().KeepWinData.Add(run);
    return run;
}
