/*
 * Reads and changes the coin balances in the save, one per converted world id. Calls without a
 * world pass the current one on, and gains and costs both end in SetCoinByWorldId, which stores
 * the balance and can raise CHANGE_GOLD. Analytics are told after the balance is stored.
 */
#include "player/wallet/HotelCoinModel.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "player/HotelUtils.h"
#include "player/Whereabouts.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/ItemData.h"
#include "save/Save.h"

static int CurrentWorld() { return Whereabouts::Instance().CurWorldId(); }

int HotelCoinModel::ConvertWorldId(int worldId) { return HotelUtils::ConvertWorldId(worldId); }

CurrencyType HotelCoinModel::GetCurrWorldCoinEmenuType(int worldId) {
    // The enum's values double as world ids, 1 to 3; a converted id of 5 falls back to
    // WORLD1_COIN.
    auto type = CurrencyType(ConvertWorldId(worldId));
    return type <= CurrencyType::WORLD3_COIN ? type : CurrencyType::WORLD1_COIN;
}

int HotelCoinModel::CoinNumber() const { return CoinNumberByWorldId(CurrentWorld()); }

int HotelCoinModel::CoinNumberByWorldId(int worldId) const {
    if (worldId < 1) return -1;
    auto coins = Save::Hotel().CoinData.Get(ConvertWorldId(worldId));
    return coins ? coins->GetValue() : 0;
}

void HotelCoinModel::SetCoin(int count) { SetCoinByWorldId(CurrentWorld(), count); }

bool HotelCoinModel::SetCoinByWorldId(int worldId, int count, bool disEvent) {
    if (worldId < 1) return false;
    worldId = ConvertWorldId(worldId);
    // A negative count is stored as 0, and the change is measured from that: 30 coins set to -5
    // give a change of -30.
    count = std::max(count, 0);
    auto coins = Save::Hotel().CoinData.GetOrAdd(worldId);
    int change = count - coins->GetValue();
    coins->SetValue(count);
    if (disEvent) CommonEvent::DispatchEvent(EventEnum::CHANGE_GOLD, worldId, count, change, true, true);
    return true;
}

bool HotelCoinModel::AddCoin(int count, const ItemChangeReasonArgs& reason, bool disEvent) {
    return AddCoinByWorldId(CurrentWorld(), count, reason, disEvent);
}

bool HotelCoinModel::AddCoinByWorldId(int worldId, int count, const ItemChangeReasonArgs& reason, bool disEvent) {
    if (worldId < 1 || count < 1) return false;
    int balance = AddCapped(CoinNumberByWorldId(worldId), count);
    SetCoinByWorldId(worldId, balance, disEvent);
    ZovuzAD::SendItemChangeEvent("Coin", count, balance, reason);
    return true;
}

bool HotelCoinModel::CostCoin(int count, const ItemChangeReasonArgs& reason) {
    return CostCoinByWorldId(CurrentWorld(), count, reason);
}

bool HotelCoinModel::CostCoinByWorldId(int worldId, int count, ItemChangeReasonArgs reason) {
    int before = CoinNumberByWorldId(worldId);
    // A world below 1 has the balance -1, so it fails here as well, before anything is stored.
    if (count < 1 || before < count) return false;
    SetCoinByWorldId(worldId, before - count);

    // Analytics are told the world first.
    if (!reason.Data2.empty()) reason.Data3 = reason.Data2;
    // Data2 has to move up first, or Data1 would overwrite it: "a", "b" become the world, "a",
    // "b".
    if (!reason.Data1.empty()) reason.Data2 = reason.Data1;
    reason.Data1 = std::to_string(ConvertWorldId(worldId));
    ZovuzAD::SendItemChangeEvent("Coin", -count, before - count, reason);
    CommonEvent::DispatchEvent(EventEnum::CostCoin, count);
    return true;
}
