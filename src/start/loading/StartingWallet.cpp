/*
 * Fills a new player's wallet from the config tables, then sets the current level and whether this
 * is the first time in the game. Balances are overwritten, not added to, so a second run would
 * reset them.
 */
#include "start/loading/StartingWallet.h"

#include "config/core/HotelConfigManager.h"
#include "engine/scene/Clock.h"
#include "level/ClientMgr.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/HotelMapModel.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"

static constexpr ItemChangeReason s_reason = ItemChangeReason::CreateProfile;

// The amount is sent both as the change and as the new balance, which are equal for a wallet that
// starts from nothing.
static void Grant(StorageProtectedInt& balance, int amount, const char* item) {
    balance.SetValue(amount);
    ZovuzAD::SendItemChangeEvent(item, amount, amount, s_reason);
}

void GrantStartingWallet() {
    ClientMgr& client = ClientMgr::Instance();
    StorageHotel& hotel = Save::Hotel();
    const HotelConfigManager& config = HotelConfigManager::Instance();
    const HotelGlobalConfig& global = *config.HotelGlobalConfig;
    Grant(hotel.DiamondData, global.GemInitialAmount, "Diamond");
    Grant(*hotel.CoinData.GetOrAdd(client.CurWorldId()), global.CoinInitialAmount, "Coin");
    Grant(hotel.EnergyData, global.MaxUserEnergy, "Energy");
    Grant(hotel.StarData, 0, "Star");
    hotel.LastAddEnergyTime = Clock::Instance().UtcMilliseconds();
    for (auto& item : config.HotelItemConfigs) {
        HotelItemModel::Instance().AddItem(item->Id, item->InitAmount, s_reason);
    }
    hotel.IsNewPirce = true;
    // Must come before the next line, which reads the level back to decide FirstEnterGame.
    client.SetCurLevelId(HotelMapModel::Instance().GetLatestLevelId());
    client.FirstEnterGame = client.CurLevelId() == ClientMgr::FirstLevelId;
}
