#pragma once
#include "config/core/GuestTables.h"
#include "engine/core/Singleton.h"
#include "save/records/StorageMaps.h"

// Runs over a group of levels, to be won in a row before a deadline. No level takes part at present.
class HotelKeepWinModel : public Singleton<HotelKeepWinModel> {
public:
    bool IsKeepWinLevel(int /*levelId*/) const { return false; }
    bool IsKeepWinBeginLevel(int levelId) const;  // of its group
    bool IsKeepWinEndLevel(int levelId) const;
    std::string TimeStr() const { return ""; }

    Row<KeepWinConfig> GetKeepWinConfigByLevelId(int levelId) const;
    Rows<KeepWinConfig> GetKeepWinConfigListByGroup(int groupId) const;
    Shared<StorageKeepWin> GetStorageKeepWin(int mapId, int groupId, bool& isNewStorage);  // made when there is none
};
