/*
 * Spends what the player owns on two things: raising the tree by a level, and trading items by the
 * rows of the exchange table. Both ways check the full price against HotelItemModel before they
 * take anything, then cost the items and hand over what was bought. A trade goes from an index in
 * the table through OfferAt to OwnsAll and TryToExchangeItems. How often an offer can still be
 * taken plays no part here; UIExchange keeps that count.
 */
#include "app/core/DebugUtil.h"
#include "events/giftdrop/Model.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/HotelItemModel.h"

namespace ChristmasCarnival {

// --- The tree -------------------------------------------------------------------------------------------------------

int Model::GetTreeLevel() const {
    // A stored 0 is turned into level 1 for good, so this getter can write to the data although it
    // is const.
    if (GetData().TreeLevel == 0) GetData().TreeLevel = 1;
    return GetData().TreeLevel;
}

void Model::SetTreeLevel(int level) {
    // A level without a row in the table is dropped, and the stored level stays as it was.
    if (GetTreeConfigByLevel(level)) GetData().TreeLevel = level;
}

Row<Config::TreeLevel> Model::GetTreeConfigByLevel(int level) {
    const auto& levels = Tables().TreeLevelList;
    // Levels count from 1 and rows from 0: with five rows, level 5 reads row 4, while levels 0 and
    // 6 give null.
    return level >= 1 && level <= int(levels.size()) ? levels[size_t(level - 1)] : nullptr;
}

int Model::GetLeftCountLevelUpTree() const {
    auto next = NextTreeLevel();
    // Goes below zero when the player owns more than is needed: a price of 10 with 12 owned gives
    // -2.
    return next ? next->UnlockCostCount - HotelItemModel::Instance().ItemNumber(next->UnlockCostItem) : 0;
}

std::optional<Rewards::Items> Model::UpgradeTree() {
    auto next = NextTreeLevel();
    // Without a next level the count is 0 too, so the row needs its own test.
    if (!next || GetLeftCountLevelUpTree() > 0) return std::nullopt;
    // Worked out before SetTreeLevel, so that both reasons and the game event name the level being
    // reached.
    std::string level = std::to_string(GetTreeLevel() + 1);
    HotelItemModel::Instance().CostItem(next->UnlockCostItem, next->UnlockCostCount,
                                        {ItemChangeReason::Christmas2022Use, "upgrade", level});
    SetTreeLevel(GetTreeLevel() + 1);
    ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_GRADE", AnalyticsName, level);
    return Rewards::Grant(Rewards::Of(next->RewardItems, next->RewardCounts),
                          {ItemChangeReason::Christmas2022Reward, level}, false);
}

// --- The exchange ---------------------------------------------------------------------------------------------------

static Row<Config::ExchangeData> OfferAt(int index) {
    auto offers = Model::GetExchangeDatas();
    if (index >= 0 && index < int(offers.size())) return offers[size_t(index)];
    Ferrunkit::DebugUtil::LogError("Exchange Data配置错误或 index  = {0} 错误", index);
    return nullptr;
}

// An item that the price names twice is needed twice.
static bool OwnsAll(const List<int>& items, const List<int>& counts) {
    std::map<int, int> needed;
    for (auto [id, count] : Rewards::Of(items, counts)) {
        // The sum starts at 0 and grows with each mention: 3 and then 2 of one item asks for 3,
        // then for 5.
        if (HotelItemModel::Instance().AffordItem(id, needed[id] += count)) continue;
        Ferrunkit::DebugUtil::Log("item id = {0}数量不足", id);
        return false;
    }
    return true;
}

bool Model::CheckCanExchangeByIndex(int index) const {
    auto offer = OfferAt(index);
    return offer && OwnsAll(offer->ItemsFrom, offer->CountsFrom);
}

bool Model::CheckCanExchange() const {
    if (GetExchangeDatas().empty()) Ferrunkit::DebugUtil::LogError("Exchange Data配置错误");
    return bool(GetExchangeDatas().First([](auto& offer) { return OwnsAll(offer.ItemsFrom, offer.CountsFrom); }));
}

std::optional<ItemData> Model::TryToExchange(int index, int id) {
    auto offer = OfferAt(index);
    if (!offer || !TryToExchangeItems(offer->ItemsFrom, offer->CountsFrom, {offer->ItemsTo}, {offer->CountsTo}, id)) {
        return std::nullopt;
    }
    return ItemData{offer->ItemsTo, offer->CountsTo};
}

bool Model::TryToExchangeItems(const List<int>& itemsFrom, const List<int>& countsFrom, const List<int>& itemsTo,
                               const List<int>& countsTo, int id) {
    auto arePaired = [](auto& items, auto& counts) { return !items.empty() && items.size() == counts.size(); };
    if (!arePaired(itemsFrom, countsFrom) || !arePaired(itemsTo, countsTo)) {
        Ferrunkit::DebugUtil::LogError("TryToExchangeItems params error");
        return false;
    }
    // The whole price is checked before the first cost, so a trade that cannot be paid in full
    // takes nothing.
    if (!OwnsAll(itemsFrom, countsFrom)) return false;
    HotelItemModel& wallet = HotelItemModel::Instance();
    for (auto [item, count] : Rewards::Of(itemsFrom, countsFrom)) {
        wallet.CostItem(item, count, {ItemChangeReason::Christmas2022Use, "redeem"}, false);
    }
    wallet.AddItems(itemsTo, countsTo, ItemChangeReason::Christmas2022Redeem, false);
    // Only the report depends on the activity; the trade itself has gone through by now.
    if (IsActivityActive()) Report(OpsAction::Reward, {std::to_string(id)});
    return true;
}

}  // namespace ChristmasCarnival
