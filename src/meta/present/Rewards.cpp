#include "meta/present/Rewards.h"

#include <algorithm>
#include <utility>

#include "app/core/DebugUtil.h"
#include "engine/ui/Graphic.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/HotelUtils.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIManager.h"

namespace Rewards {

static bool IsCurrency(int itemId) {
    using enum eBoosterType;
    static constexpr eBoosterType currencies[] = {Diamond, Coin,           AutoConvertCoin,
                                                  Energy,  EnergyInfinite, EnergyUpperLimit};
    return std::ranges::count(currencies, HotelItemModel::GetItemTypeById(itemId)) > 0;
}

static bool IsReal(const ItemData& item) { return item.Count > 0 && HotelItemModel::GetItemConfigByID(item.Id); }

Items Of(const List<int>& itemIds, const List<int>& counts) {
    Items items;
    for (size_t i = 0; i < std::min(itemIds.size(), counts.size()); ++i) items.push_back({itemIds[i], counts[i]});
    return items;
}

void Show(Node& cells, const Items& items) {
    for (const Ref<Node>& cell : cells.Children()) {
        cell->SetActive(cell->Index() < items.size());
        if (!cell->IsOn()) continue;
        const ItemData& item = items[cell->Index()];
        if (!HotelItemModel::GetItemConfigByID(item.Id)) {
            Ferrunkit::DebugUtil::LogError("the config of item:{0} cannot be found", item.Id);
            continue;
        }
        cell->Get<Image>("Image")->SetSprite(HotelItemModel::GetItemSprite(item.Id));
        cell->Get<Label>("Text")->SetText(CommonUtils::GetItemText(item.Id, item.Count));
    }
}

Items Grant(const Items& items, const ItemChangeReasonArgs& reason, bool showsOutfits) {
    HotelItemModel& wallet = HotelItemModel::Instance();
    Items granted;
    for (auto [item, count] : items) {
        if (!HotelItemModel::GetItemConfigByID(item)) {
            Ferrunkit::DebugUtil::LogError("item {0} can't be granted: it has no row", item);
            continue;
        }
        for (const ItemData& gain : wallet.PreviewItemsWithExchangeable({item}, {count})) {
            wallet.AddItem(gain.Id, gain.Count, reason.For(gain.Id), false, nullptr, showsOutfits);
            granted.push_back(gain);
        }
    }
    return granted;
}

Flights Fly(const Items& items, const RewardFlight& how) {
    EffectManager& effects = EffectManager::Instance();
    effects.SetEndCallback(how.Seconds, how.OnLanded);  // of calls that are due together, the oldest comes last
    Flights flights;
    bool isFirstOther = true;
    for (size_t i = 0; i < items.size(); ++i) {
        const ItemData& item = items[i];
        if (!IsReal(item)) continue;
        Vec2 from = i < how.FromEach.size() ? how.FromEach[i] : how.From;
        bool hasFeedback = IsCurrency(item.Id) || std::exchange(isFirstOther, false);
        FlightOptions options{.Scale = how.Scale, .PlayFeedback = how.PlayFeedback && hasFeedback};
        Action land = [id = item.Id] { Announce(id); };
        if (auto flight = effects.FlyRewards(item.Id, item.Count, from, how.To, how.Seconds, land, options)) {
            flights.push_back(flight);
        } else {
            land();
        }
    }
    return flights;
}

Flights GrantAndFly(const Items& items, const ItemChangeReasonArgs& reason, const RewardFlight& how) {
    return Fly(Grant(items, reason), how);
}

void GrantInChest(const Items& items, const ItemChangeReasonArgs& reason, ChestType chest, Action onClosed) {
    std::vector<int> ids, counts;
    for (auto [id, count] : Grant(items, reason, false)) {
        ids.push_back(id);
        counts.push_back(count);
    }
    GiftBagOpenController::Open(chest, ids, counts, [ids, onClosed] { ShowOutfits(ids, onClosed); });
}

void ShowOutfits(const std::vector<int>& itemIds, Action onSeen) {
    for (int id : itemIds) {
        if (HotelItemModel::GetItemTypeById(id) != eBoosterType::Fashion) continue;
        UIManager::Instance().OpenWindow(UINameConst::UIPurchaseFashion, {id, std::exchange(onSeen, nullptr)});
    }
    onSeen();  // there was none
}

void Announce(int itemId) {
    using enum eBoosterType;
    HotelUtils::SendItemChangeEventOnFlyEnd(itemId);
    // That has covered currencies, and the boosters that are counted.
    static constexpr eBoosterType boosters[] = {MoveSpeedAddition, WorkTimeAddition, CoinAddition, ResetPatient,
                                                FinishNow};
    if (IsCurrency(itemId) || std::ranges::count(boosters, HotelItemModel::GetItemTypeById(itemId)) > 0) return;
    HotelItemModel::OnItemIncreased(itemId, HotelItemModel::Instance().ItemNumber(itemId), 0);
}

}  // namespace Rewards
