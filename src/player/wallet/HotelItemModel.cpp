/*
 * Answers what the player holds and carries out grants and costs, by looking up an item's config
 * row and its kind. Diamonds and coins are read from their own models, other items from the save.
 * AddItem and CostItem check the count, let ItemKeeper make the change and then raise events with
 * the new balance; the list, fragment and exchange methods are built on them. CheckKeepsakes tests
 * the item table itself, apart from the player.
 */
#include "player/wallet/HotelItemModel.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/core/Registered.h"
#include "config/ContentCheck.h"
#include "config/core/HotelConfigManager.h"
#include "engine/data/Format.h"
#include "player/HotelUtils.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/ItemKind.h"
#include "save/Save.h"

using Ferrunkit::DebugUtil;

HotelItemModel::HotelItemModel() = default;

// --- Items and their kinds ------------------------------------------------------------------------------------------

Row<HotelItemConfig> HotelItemModel::GetItemConfigByID(int itemId) {
    return HotelConfigManager::Instance().GetData_ItemsConfig(itemId);
}

eBoosterType HotelItemModel::GetItemTypeById(int itemId) {
    auto item = GetItemConfigByID(itemId);
    return item ? Type2Booster(item->Type) : eBoosterType::None;
}

eBoosterType HotelItemModel::Type2Booster(int type) { return ItemKind::OfType(type).Kind; }
const char* HotelItemModel::GetItemBIType(int itemId) { return ItemKind::Of(GetItemTypeById(itemId)).Analytics; }

bool HotelItemModel::IsUnlock(int itemId) {
    auto item = GetItemConfigByID(itemId);
    // An item without an unlock level is open from the start; an unknown id counts as locked.
    return item && (item->UnlockLevel < 1 || HotelUtils::IsArrivedLevel(item->UnlockLevel));
}

// --- Balances -------------------------------------------------------------------------------------------------------

int HotelItemModel::ItemNumber(int itemId) const {
    switch (GetItemTypeById(itemId)) {
        case eBoosterType::Diamond: return HotelDiamondModel::Instance().DiamondNumber();
        case eBoosterType::Coin: return HotelCoinModel::Instance().CoinNumber();
        default: return Save::Hotel().ItemData.Get(itemId);
    }
}

int HotelItemModel::ItemNumberTotal(int itemId) const {
    return GetItemTypeById(itemId) == eBoosterType::Coin ? 0 : Save::Hotel().ItemDataTotal.Get(itemId);
}

void HotelItemModel::SetItemNumber(int itemId, int count) {
    if (GetItemTypeById(itemId) == eBoosterType::Coin) return HotelCoinModel::Instance().SetCoin(count);
    StorageHotel& hotel = Save::Hotel();
    int gained = std::max(0, count - hotel.ItemData.Get(itemId));
    // The total grows by rises alone: going from 5 to 8 adds 3, going back to 2 takes nothing
    // away.
    hotel.ItemDataTotal.Set(itemId, AddCapped(hotel.ItemDataTotal.Get(itemId), gained));
    hotel.ItemData.Set(itemId, count);
}

bool HotelItemModel::AddItem(int itemId, int count, const Reason& reason, bool disEvent, Action onShown,
                             bool showReward) {
    if (count < 1) return false;
    ItemKeeper::GrantAny({itemId, count, GetItemConfigByID(itemId), reason, disEvent, showReward, std::move(onShown)});
    // The balance is read after the grant, so the event carries the new one.
    if (disEvent) OnItemIncreased(itemId, ItemNumber(itemId), count);
    return true;
}

bool HotelItemModel::CostItem(int itemId, int count, const Reason& reason, bool disEvent) {
    if (count < 1 || ItemNumber(itemId) < count) return false;
    ItemKeeper::SpendAny({itemId, count, GetItemConfigByID(itemId), reason, disEvent});
    if (disEvent) OnItemDecreased(itemId, ItemNumber(itemId), count);
    // This event and the next are sent even when disEvent is false.
    CommonEvent::DispatchEvent(EventEnum::CHANGE_ITEM_USE, itemId);
    CommonEvent::DispatchEvent(EventEnum::ConsumeItem, itemId, count);
    DebugUtil::Log("Cost item id={0},addnum={1}", itemId, count);
    return true;
}

// The pairs of two lists, without the items that the table lacks. They may stand in for another item.
static std::vector<ItemData> KnownItems(const List<int>& itemIds, const List<int>& counts, int instead = 0) {
    std::vector<ItemData> items;
    // Stops at the end of the shorter list; an id or a count without a partner is ignored.
    for (size_t i = 0; i < std::min(itemIds.size(), counts.size()); ++i) {
        if (HotelItemModel::GetItemConfigByID(itemIds[i])) {
            items.push_back({itemIds[i], counts[i]});
        } else if (instead) {
            DebugUtil::LogError("ExchangeItemCfg itemCfg is Null id : {0} exchangeItemId : {1}", instead, itemIds[i]);
        } else {
            DebugUtil::LogError("itemCfg is Null {0}", itemIds[i]);
        }
    }
    return items;
}

void HotelItemModel::AddItems(const List<int>& itemIds, const List<int>& counts, const Reason& reason, bool showReward,
                              const Action& onShown) {
    for (auto [id, count] : KnownItems(itemIds, counts)) {
        bool isOutfit = GetItemTypeById(id) == eBoosterType::Fashion;
        // Once onShown is given, events are off for the whole list, yet it is handed on just with
        // outfits. In a list without an outfit nobody receives it.
        AddItem(id, count, reason.For(id), !onShown, isOutfit ? onShown : nullptr, showReward);
    }
}

bool HotelItemModel::ChanageItem(int itemId, int by) {
    return by < 0 ? CostItem(itemId, -by, ItemChangeReason::Debug) : AddItem(itemId, by, ItemChangeReason::Debug);
}

void HotelItemModel::UnlockItem(int itemId, const Reason& reason) {
    bool isNew = ItemNumber(itemId) == 0;
    SetItemNumber(itemId, 1);
    // Reported when the balance was 0; a repeat leaves it at 1 and sends nothing.
    if (isNew) ZovuzAD::SendItemChangeEvent("Boost", 1, 1, reason.For(itemId));
}

void HotelItemModel::ProcessFragmentsComposite(int itemId) {
    auto item = GetItemConfigByID(itemId);
    if (!item || item->CompositeAmount < 1) return;
    // Whole sets: 7 fragments at 3 a set cost 6, add 2 of SubId and leave 1. With less than a set
    // the cost is 0, which CostItem refuses, so nothing is added.
    int sets = ItemNumber(itemId) / item->CompositeAmount;
    if (CostItem(itemId, sets * item->CompositeAmount, ItemChangeReason::FragmentComposite)) {
        AddItem(item->SubId, sets, ItemChangeReason::FragmentComposite);
    }
}

void HotelItemModel::OnItemIncreased(int itemId, int balance, int added) {
    CommonEvent::DispatchEvent(EventEnum::CHANGE_ITEM, itemId, balance, added);
}

// --- Holding limits -------------------------------------------------------------------------------------------------

// What one has once is worth something when it comes again.
static void CheckKeepsakes(ContentCheck& check) {
    using enum eBoosterType;
    constexpr int forGood = -1;
    for (auto& item : HotelConfigManager::Instance().HotelItemConfigs) {
        eBoosterType kind = HotelItemModel::Type2Booster(item->Type);
        // An outfit that lasts for a limited time is left out.
        bool isKeepsake = kind == CustomGuest || kind == Portrait || kind == PortraitFrame ||
                          (kind == Fashion && item->Duration == forGood);
        // A limit of exactly 1 plus something to exchange is what lets
        // PreviewItemsWithExchangeable turn a second copy into other items.
        if (!isKeepsake || (item->HoldingLimit == 1 && !item->ExchangeItemIds.empty())) continue;
        check.Say("Configs/CommonConfig/game", Format("items: who owns {0} gets nothing for another", item->Id));
    }
}
static const Registered<ContentCheck::Feature> NAMELESS{&CheckKeepsakes};

static void Merge(std::vector<ItemData>& items, const ItemData& more) {
    // Drops empty entries, so an item that is exchanged in full doesn't appear with a count of 0.
    if (more.Count < 1) return;
    auto same = std::ranges::find(items, more.Id, &ItemData::Id);
    if (same == items.end()) return items.push_back(more);
    same->Count += more.Count;
}

std::vector<ItemData> HotelItemModel::PreviewItemsWithExchangeable(const List<int>& itemIds,
                                                                   const List<int>& counts) const {
    std::vector<ItemData> gains;
    for (auto [id, count] : KnownItems(itemIds, counts)) {
        auto item = GetItemConfigByID(id);
        auto earlier = std::ranges::find(gains, id, &ItemData::Id);
        // HasAny raises what is held to at least 1 even if the balance is 0. What this same list
        // has already granted is added, so that duplicates share one limit. This must come before
        // Merge, which may grow the vector and invalidate the iterator.
        int held =
            std::max(ItemNumber(id), int(ItemKeeper::HasAny(*item))) + (earlier == gains.end() ? 0 : earlier->Count);
        // A limit below 1 means no limit. With limit 3, 2 held and 4 coming, 1 is kept and 3 are
        // exchanged; at 10 each that gives 30 of the other item.
        int kept = item->HoldingLimit < 1 ? count : std::min(count, std::max(0, item->HoldingLimit - held));
        Merge(gains, {id, kept});
        if (kept == count) continue;
        for (auto [other, each] : KnownItems(item->ExchangeItemIds, item->ExchangeItemCounts, id)) {
            Merge(gains, {other, (count - kept) * each});
        }
    }
    return gains;
}

std::vector<ItemData> HotelItemModel::AddItemsWithExchangeable(const List<int>& itemIds, const List<int>& counts,
                                                               const Reason& reason) {
    std::vector<ItemData> gains = PreviewItemsWithExchangeable(itemIds, counts);
    // The plan is complete before the first grant, because grants change the balances it is made
    // from. Events and showReward are off, so showing the gains is left to the caller.
    for (auto [id, count] : gains) AddItem(id, count, reason.For(id), false, nullptr, false);
    return gains;
}
