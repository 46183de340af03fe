/*
 * Decides what happens when an item is granted or spent. GrantAny and SpendAny take the type from
 * the item's config row, find its kind, and let KeeperOf choose the handler: a registered
 * ItemKeeper comes first, then the row in AllKinds, then plain counting in the wallet. The
 * handlers pass the change on to the model of the currency, energy or timed booster, or change the
 * number in HotelItemModel themselves and report it to analytics or by an event. The same table
 * also holds how and where an item's picture flies.
 */
#include "player/wallet/ItemKind.h"

#include <algorithm>
#include <span>

#include "app/buses/EventDispatcher.h"
#include "config/world/WorldConfigModel.h"
#include "engine/core/Log.h"
#include "player/Whereabouts.h"
#include "player/analytics/ZovuzAD.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/flights/FlyPlaces.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/HotelEnergyModel.h"

namespace {

// --- What the wallet counts itself: the sign is 1 for a grant and -1 for a cost --------------------------------------

int Recount(const ItemChange& change, int sign) {
    // Changes the stored number and returns the new balance. With 10 in the wallet, a count of 3
    // gives 13 for sign 1 and 7 for sign -1. AddCapped stops a grant at INT_MAX but sets no lower
    // bound, so a cost has to be covered before it gets here.
    HotelItemModel& wallet = HotelItemModel::Instance();
    int balance = AddCapped(wallet.ItemNumber(change.ItemId), sign * change.Count);
    wallet.SetItemNumber(change.ItemId, balance);
    return balance;
}

constexpr const char* Boost = "Boost";  // what analytics call whatever has no name of its own there

template <int Sign>
void CountBooster(const ItemChange& change) {
    // Recount is an argument of the call, so the new balance is stored before the event is sent.
    ZovuzAD::SendItemChangeEvent(Boost, Sign * change.Count, Recount(change, Sign), change.Reason.For(change.ItemId));
}

template <int Sign>
void CountToken(const ItemChange& change) {
    // The change is const, so the reason is copied before the item's id is written into it.
    ItemChangeReasonArgs reason = change.Reason;
    reason.Data1 = std::to_string(change.ItemId);
    const char* kind = HotelItemModel::GetItemBIType(change.ItemId);
    ZovuzAD::SendItemChangeEvent(kind, Sign * change.Count, Recount(change, Sign), reason);
}

template <int Sign>
void CountCupToken(const ItemChange& change) {
    // Listeners get the new balance first and then the signed difference, -5 for a cost of 5.
    CommonEvent::DispatchEvent(EventEnum::DECOCOIN_CHANGED, Recount(change, Sign), Sign * change.Count);
}

// The first outfits have the ids 700 to 799, and name the outfit by their type.
void GrantPlainItem(const ItemChange& change) {
    // This handler serves every kind without a Grant of its own, so the outfits have to be told
    // apart by their id. Ids outside the range are counted like boosters.
    constexpr int firstOldOutfit = 700, lastOldOutfit = 799;
    if (change.ItemId < firstOldOutfit || change.ItemId > lastOldOutfit) return CountBooster<1>(change);
    // An outfit isn't counted in the wallet. Without a config row its type is unknown, and nothing
    // is granted.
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
    // Each world may have its own coin, so the id decides whose balance grows. A coin that belongs
    // to no world goes to the current one.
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
    // Item is read without a check here and in the handlers below. That holds because they are
    // reached through the table only: KeeperOf picks their row by the item's own type, and a
    // change without an item ends up at kind None.
    HotelEnergyModel::Instance().UpperLimitAdd(change.Item->SubId, change.Count, true);
}

// The whole bonus of that SubId is cleared, whatever the count.
void SpendEnergyBonus(const ItemChange& change) { HotelEnergyModel::Instance().UpperLimitClear(change.Item->SubId); }

// The count is widened first, so that the product is worked out in 64 bits: 1000 items of 3600
// seconds make 3,600,000,000 milliseconds, more than an int holds.
int64_t MillisecondsOf(const ItemChange& change) { return int64_t(change.Count) * change.Item->Duration * 1000; }

template <int Sign>
void ChangeUnlimitedEnergy(const ItemChange& change) {
    // A cost is passed on as a negative time.
    HotelEnergyModel::Instance().SetEnergyUnlimitedTime(Sign * MillisecondsOf(change), change.Reason);
}

void GrantBoosterTime(const ItemChange& change) {
    // The end of the time is kept per kind in the save, by AddInfinityBoosterTime. The item's type
    // is turned into that kind first.
    HotelItemModel::Instance().AddInfinityBoosterTime(HotelItemModel::Type2Booster(change.Item->Type),
                                                      MillisecondsOf(change), change.Reason.For(change.ItemId));
}

// --- What one has once ----------------------------------------------------------------------------------------------

void GrantFurniture(const ItemChange& change) {
    // The item is unlocked before the event goes out, so whoever handles the event finds it owned.
    // The event carries the SubId here, but the item's own id for a deco effect.
    HotelItemModel::Instance().UnlockItem(change.ItemId, change.Reason);
    CommonEvent::DispatchEvent(EventEnum::OnRewardRoomItem, change.Item->SubId);
}

void GrantDecoEffect(const ItemChange& change) {
    HotelItemModel::Instance().UnlockItem(change.ItemId, change.Reason);
    CommonEvent::DispatchEvent(EventEnum::OnRewardDecoEffect, change.ItemId);
}

// --- All kinds ------------------------------------------------------------------------------------------------------

std::span<const ItemKind> AllKinds() {
    using enum eBoosterType;
    using namespace FlyPlaces;
    // Scales of the flying picture; 0 leaves the size to whoever starts the flight.
    constexpr float tiny = 0.15f, small = 0.5f, large = 0.7f, asAsked = 0;

    // The values stand in the order of ItemKind's fields, so a new field belongs at the end or
    // every row shifts. The None row has to stay first, because FindKind falls back on it. Rows
    // without a Grant are counted by GrantPlainItem unless a keeper is registered for their kind.
    // The array is static because the returned span only points at it.
    static constexpr ItemKind kinds[] = {
        {None},
        {Diamond, 1, "Diamond", &GrantDiamonds, &SpendDiamonds},
        {Coin, 2, "Coin", &GrantCoins, &SpendCoins},
        {Energy, 3, "Energy", &GrantEnergy, &SpendEnergy, tiny},
        {EnergyInfinite, 4, "EnergyInfinite", &ChangeUnlimitedEnergy<1>, &ChangeUnlimitedEnergy<-1>, tiny},
        {AutoConvertCoin, 5, Boost, &GrantHighestCoins},
        {ActivityToken, 6, "ActivityToken"},
        {EnergyUpperLimit, 7, Boost, &GrantEnergyBonus, &SpendEnergyBonus, tiny},
        {MoveSpeedAddition, 10, Boost, nullptr, nullptr, small, LevelBooster1, GoToGame, InfinityFlyShoes},
        {WorkTimeAddition, 11, Boost, nullptr, nullptr, small, LevelBooster2, GoToGame, InfinitySandglass},
        {CoinAddition, 12, Boost, nullptr, nullptr, small, LevelBooster3, GoToGame, InfinityDoublecoins},
        {ResetPatient, 13, Boost, nullptr, nullptr, small, GameBooster2, GoToGame},
        {FinishNow, 14, Boost, nullptr, nullptr, small, GameBooster1, GoToGame},
        {InfinityFlyShoes, 15, Boost, &GrantBoosterTime, nullptr, small, LevelBooster1, GoToGame},
        {InfinitySandglass, 16, Boost, &GrantBoosterTime, nullptr, small, LevelBooster2, GoToGame},
        {InfinityDoublecoins, 17, Boost, &GrantBoosterTime, nullptr, small, LevelBooster3, GoToGame},
        {Fashion, 20, "Fashion"},
        {Star, 99, "Star", &GrantStars},
        {Furniture, 102, Boost, &GrantFurniture},
        {DecoEffect, 103, Boost, &GrantDecoEffect},
        {Portrait, 104, "Portrait"},
        {StarAutumn, 105, Boost, &CountBooster<1>},
        {StarWinter, 106, Boost, &CountBooster<1>},
        {ThanksgivingToken, 107},
        {TokenBPXmas2021, 108, Boost, &CountBooster<1>},
        {XmasCanivalToken, 109, Boost, nullptr, nullptr, large},
        {ChallengeCupToken, 110, Boost, &CountCupToken<1>, &CountCupToken<-1>, large},
        {TokenBPValentine2022, 111, Boost, &CountBooster<1>},
        {TokenBPMarch2022, 112, Boost, &CountBooster<1>},
        {TokenBPEaster2022, 113, Boost, &CountBooster<1>},
        {TokenColor, 114, "Color", &CountToken<1>, &CountToken<-1>},
        {Easter2022Tickets, 116, "EasterReviveTicket", nullptr, nullptr, asAsked, EggHunt},
        {TokenBP, 117, "ActivityToken", &CountToken<1>, &CountToken<-1>},
        {PortraitFrame, 118},
        {Shell, 119, "ActivityToken", &CountToken<1>, &CountToken<-1>},
        {ItemFragments, 201, Boost, &CountBooster<1>, nullptr, small},
        {ExhibitionFurniture, 300, Boost, nullptr, nullptr, large},
        {CustomGuest, 400, "Guest", nullptr, nullptr, asAsked, FlyPlaces::CustomGuest},
        {CustomGuestMaterial, 401, "Guest", &ItemKeeper::CountGuestItem, nullptr, asAsked, FlyPlaces::CustomGuest},
        {FishPoolItem, 500, Boost, nullptr, nullptr, asAsked, Aquarium},
        {FishPool, 501, Boost, nullptr, nullptr, asAsked, Aquarium},
    };
    return kinds;
}

// Searches the table by either column, Kind or Type. The first match wins, so both have to be
// unique among the rows.
template <class Value>
const ItemKind& FindKind(Value ItemKind::* column, Value value) {
    auto kinds = AllKinds();
    auto row = std::ranges::find(kinds, value, column);
    // An unknown value gets the None row instead of an error: an item of type 9999 is then granted
    // as a plain item.
    return row == kinds.end() ? kinds[0] : *row;
}

// A missing item counts as type 0, which is the type of None.
ItemKeeper KeeperOf(const HotelItemConfig* item) {
    const ItemKind& kind = ItemKind::OfType(item ? item->Type : 0);
    for (const ItemKeeper& row : Registered<ItemKeeper>::All()) {
        // A registered row replaces the one in the table as a whole. If it names no Spend, the
        // Spend in the table isn't used either, and SpendAny counts the item as a booster.
        if (row.Kind == kind.Kind) return row;
    }
    // Grant is filled in here, so GrantAny can call it unchecked; a registered row must therefore
    // bring one. Spend may stay null and is settled in SpendAny.
    return {kind.Kind, kind.Grant ? kind.Grant : &GrantPlainItem, kind.Spend};
}

}  // namespace

const ItemKind& ItemKind::Of(eBoosterType kind) { return FindKind(&ItemKind::Kind, kind); }
const ItemKind& ItemKind::OfType(int type) { return FindKind(&ItemKind::Type, type); }

void ItemKeeper::CountGuestItem(const ItemChange& change) {
    ZovuzAD::SendItemChangeEvent("Guest", change.Count, Recount(change, 1), change.Reason.For(change.ItemId));
}

void ItemKeeper::GrantAny(const ItemChange& change) { KeeperOf(change.Item.get()).Grant(change); }

void ItemKeeper::SpendAny(const ItemChange& change) {
    // The keeper is needed as a copy, because Spend is both tested and called.
    ItemKeeper keeper = KeeperOf(change.Item.get());
    (keeper.Spend ? keeper.Spend : &CountBooster<-1>)(change);
}

bool ItemKeeper::HasAny(const HotelItemConfig& item) {
    ItemKeeper keeper = KeeperOf(&item);
    // Kinds that only the table knows have no Has, so the answer for them is false; their
    // ownership has to be asked for elsewhere.
    return keeper.Has && keeper.Has(item.SubId);
}
