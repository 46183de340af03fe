#pragma once
#include "GameWindows.h"
#include "config/core/HotelConfigManager.h"
#include "config/world/WorldConfigManager.h"
#include "player/wallet/HotelItemModel.h"
#include "save/StorageManager.h"
#include "save/records/StorageHotel.h"

// The game's windows, its tables, and a player who has nothing yet.
struct GameWallet : GameWindows {
    GameWallet() {
        StorageManager::Instance().Init({StorageRoot::Of<StorageCommon>(), StorageRoot::Of<StorageHotel>()});
        HotelConfigManager::Instance().InitGameConfigs();
        Tamberlo::ConfigHub::World::WorldConfigManager::Instance().InitConfig();
    }
    static int Owned(int itemId) { return HotelItemModel::Instance().ItemNumber(itemId); }
    static void Grant(int itemId, int count) { HotelItemModel::Instance().AddItem(itemId, count); }
};
