#include "player/wallet/ItemKind.h"

#include "app/buses/EventDispatcher.h"
#include "config/world/WorldConfigModel.h"
#include "engine/core/Log.h"
#include "player/Whereabouts.h"
#include "player/analytics/ZovuzAD.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/HotelEnergyModel.h"

namespace {

// --- What the wallet counts itself: the sign is 1 for a grant and -1 for a cost --------------------------------------

int Recount(const ItemChange& change, int sign) {
    HotelItemModel& wallet = HotelItemModel::Instance();
    int balance = AddCapped(wallet.ItemNumber(change.ItemId), sign * change.Count);
    wallet.SetItemNumber(change.ItemId, balance);
    return balance;
}

template <int Sign>
void CountBooster(const ItemChange& change) {
    ZovuzAD::SendItemChangeEvent("Boost", Sign * change.Count, Recount(change, Sign), change.Reason.For(change.ItemId));
}

template <int Sign>
void CountToken(const ItemChange& change) {
    ItemChangeReasonArgs reason = change.Reason;
    reason.Data1 = std::to_string(change.ItemId);
    const char* kind = HotelItemModel::GetItemBIType(change.ItemId);
    ZovuzAD::SendItemChangeEvent(kind, Sign * change.Count, Recount(change, Sign), reason);
}

template <int Sign>
void CountCupToken(const ItemChange& change) {
    CommonEvent::DispatchEvent(EventEnum::DECOCOIN_CHANGED, Recount(change, Sign), Sign * change.Count);
}

// The first outfits have the ids 700 to 799, and name the outfit by their type.
void GrantPlainItem(const ItemChange& change) {
    constexpr int firstOldOutfit = 700, lastOldOutfit = 799;
    if (change.ItemId < firstOldOutfit || change.ItemId > lastOldOutfit) return CountBooster<1>(change);
    if (change.Item) HotelFashionModel::Instance().AddFashion(change.Item->Type, change.Item->Duration, change.Reason);
}

// --- Currencies -----------------------------------------------------------------------------------------------------

void GrantDiamonds(const ItemChange& change) {
    HotelDiamondModel::Instance().AddDiamond(change.Count, change.Reason, change.DisEvent);
}

void SpendDiamonds(const ItemChange& change) {
    HotelDiamondModel::Instance().CostDiamond(change.Count, change.Reason, change.DisEvent);
}

void GrantCoins(const ItemChange& change) {
    auto world = WorldConfigModel::GetConfigWorldByCoinId(change.ItemId);
    int worldId = world ? world->WorldId : Whereabouts::Instance().CurWorldId();
    HotelCoinModel::Instance().AddCoinByWorldId(worldId, change.Count, change.Reason, change.DisEvent);
}

void GrantHighestCoins(const ItemChange& change) {
    int worldId = std::max(Whereabouts::Instance().MaxWorldID(), 1);  // before any map is open
    HotelCoinModel::Instance().AddCoinByWorldId(worldId, change.Count, change.Reason, change.DisEvent);
}

void SpendCoins(const ItemChange& change) { HotelCoinModel::Instance().CostCoin(change.Count, change.Reason); }

void GrantStars(const ItemChange& change) { StarModel::Instance().AddStar(change.Count, change.Reason); }

// --- Energy, and what lasts for a time ------------------------------------------------------------------------------

void GrantEnergy(const ItemChange& change) { HotelEnergyModel::Instance().AddEnergy(change.Count, change.Reason); }
void SpendEnergy(const ItemChange& change) { HotelEnergyModel::Instance().CostEnergy(change.Count, change.Reason); }

void GrantEnergyBonus(const ItemChange& change) {
    HotelEnergyModel::Instance().UpperLimitAdd(change.Item->SubId, change.Count, true);
}

void SpendEnergyBonus(const ItemChange& change) { HotelEnergyModel::Instance().UpperLimitClear(change.Item->SubId); }

int64_t MillisecondsOf(const ItemChange& change) { return int64_t(change.Count) * change.Item->Duration * 1000; }

template <int Sign>
void ChangeUnlimitedEnergy(const ItemChange& change) {
    HotelEnergyModel::Instance().SetEnergyUnlimitedTime(Sign * MillisecondsOf(change), change.Reason);
}

void GrantBoosterTime(const ItemChange& change) {
    HotelItemModel::Instance().AddInfinityBoosterTime(HotelItemModel::Type2Booster(change.Item->Type),
                                                      MillisecondsOf(change), change.Reason.For(change.ItemId));
}

// --- What one has once ----------------------------------------------------------------------------------------------

void GrantFurniture(const ItemChange& change) {
    HotelItemModel::Instance().UnlockItem(change.ItemId, change.Reason);
    CommonEvent::DispatchEvent(EventEnum::OnRewardRoomItem, change.Item->SubId);
}

void GrantDecoEffect(const ItemChange& change) {
    HotelItemModel::Instance().UnlockItem(change.ItemId, change.Reason);
    CommonEvent::DispatchEvent(EventEnum::OnRewardDecoEffect, change.ItemId);
}

constexpr ItemKind s_ownKinds[] = {
    {eBoosterType::Diamond, &GrantDiamonds, &SpendDiamonds},
    {eBoosterType::Coin, &GrantCoins, &SpendCoins},
    {eBoosterType::AutoConvertCoin, &GrantHighestCoins},
    {eBoosterType::Star, &GrantStars},
    {eBoosterType::Energy, &GrantEnergy, &SpendEnergy},
    {eBoosterType::EnergyUpperLimit, &GrantEnergyBonus, &SpendEnergyBonus},
    {eBoosterType::EnergyInfinite, &ChangeUnlimitedEnergy<1>, &ChangeUnlimitedEnergy<-1>},
    {eBoosterType::InfinityFlyShoes, &GrantBoosterTime},
    {eBoosterType::InfinitySandglass, &GrantBoosterTime},
    {eBoosterType::InfinityDoublecoins, &GrantBoosterTime},
    {eBoosterType::Furniture, &GrantFurniture},
    {eBoosterType::DecoEffect, &GrantDecoEffect},
    {eBoosterType::ItemFragments, &CountBooster<1>},
    {eBoosterType::StarAutumn, &CountBooster<1>},
    {eBoosterType::StarWinter, &CountBooster<1>},
    {eBoosterType::TokenBPXmas2021, &CountBooster<1>},
    {eBoosterType::TokenBPValentine2022, &CountBooster<1>},
    {eBoosterType::TokenBPMarch2022, &CountBooster<1>},
    {eBoosterType::TokenBPEaster2022, &CountBooster<1>},
    {eBoosterType::ChallengeCupToken, &CountCupToken<1>, &CountCupToken<-1>},
    {eBoosterType::TokenColor, &CountToken<1>, &CountToken<-1>},
    {eBoosterType::TokenBP, &CountToken<1>, &CountToken<-1>},
    {eBoosterType::Shell, &CountToken<1>, &CountToken<-1>},
    {eBoosterType::CustomGuestMaterial, &ItemKind::CountGuestItem},
};

const ItemKind* FindKind(const ItemChange& change) {
    if (!change.Item) return nullptr;
    eBoosterType kind = HotelItemModel::Type2Booster(change.Item->Type);
    for (const ItemKind& row : Registered<ItemKind>::All()) {
        if (row.Kind == kind) return &row;
    }
    for (const ItemKind& row : s_ownKinds) {
        if (row.Kind == kind) return &row;
    }
    return nullptr;
}

}  // namespace

void ItemKind::CountGuestItem(const ItemChange& change) {
    ZovuzAD::SendItemChangeEvent("Guest", change.Count, Recount(change, 1), change.Reason.For(change.ItemId));
}

void ItemKind::GrantAny(const ItemChange& change) {
    const ItemKind* kind = FindKind(change);
    if (!kind) return GrantPlainItem(change);
    kind->Grant(change);
}

void ItemKind::SpendAny(const ItemChange& change) {
    const ItemKind* kind = FindKind(change);
    if (!kind || !kind->Spend) return CountBooster<-1>(change);
    kind->Spend(change);
}
