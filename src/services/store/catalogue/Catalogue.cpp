/*
 * Builds the lists of wares for the shop's two pages and counts what has been bought today. Init
 * loads the tables once and drops the kinds that the code doesn't know; GetItems then goes through
 * the big kinds and the small ones, filtering each through OnOffer and its ItemType. The home page
 * fills numbered places by bids, while the main page lists everything on offer. Purchase counts
 * live in the hotel save and are reset when they are next touched on another day.
 */
#include "services/store/catalogue/Catalogue.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/util/TimeUtils.h"
#include "level/LevelListener.h"
#include "save/Save.h"

namespace Store {

using Ferrunkit::DebugUtil;

static const Registered<StartStep> NAMELESS{{"Store.Model", [] { Model::Instance().Init(); }}};
static const Registered<LevelListener> NAMELESS{{.OnQuit = [] { Model::Instance().RequestActivityInfosFromServer(); }}};

void Model::Init() {
    auto& tables = Tamberlo::ConfigHub::Store::StoreConfigManager::Instance();
    _kinds = tables.GetConfig<StoreItemType>().Where([](const StoreItemType& kind) {
        // OnOffer dereferences ItemType::Find for the kinds kept here without a test, so a kind
        // that has no entry in ItemTypes must not get through.
        if (ItemType::Find(kind.Id)) return true;
        DebugUtil::LogWarning("the class type:Store.ItemType{0} cannot be found", kind.Id);
        return false;
    });
    _items = tables.GetConfig<StoreItem>();
    _gifts = tables.GetConfig<DailyGift>();
}

const ItemType* Model::GetProxy(std::string_view itemType) const {
    return GetStoreItemTypeConfig(itemType) ? ItemType::Find(itemType) : nullptr;
}

Row<StoreItemType> Model::GetStoreItemTypeConfig(std::string_view itemType) const {
    return _kinds.First([&](const StoreItemType& kind) { return kind.Id == itemType; });
}

Row<StoreItem> Model::GetStoreItemConfig(int id) const {
    auto rows = _items.Where([&](const StoreItem& item) { return item.Id == id; });
    // If an id occurs more than once, the last row wins.
    return rows.empty() ? nullptr : rows.back();
}

Rows<Bundle> Model::GetBundleStore() {
    using namespace Tamberlo::ConfigHub;
    if (!_bundles.IsNull()) return _bundles;
    auto& tables = BundleStore::BundleStoreConfigManager::Instance();
    auto groups = tables.GetConfig<BundleStore::UserGroupMap>(CacheOperate::UseCache);
    // Nothing is stored in this case, so the next call looks for the group again. Once _bundles is
    // filled, it is returned without another look at the group.
    if (groups.empty()) return nullptr;
    _bundles =
        tables.GetConfig<Bundle>().Where([&](const Bundle& one) { return one.GroupId == groups[0]->BundleGroup; });
    return _bundles;
}

// --- Pages ----------------------------------------------------------------------------------------------------------

Rows<StoreItem> Model::GetItems(eStorePage page) const {
    if (page != eStorePage::Home && page != eStorePage::Main) throw std::invalid_argument("page");
    Rows<StoreItem> shown;
    for (auto style : {eStoreItemStyle::Big, eStoreItemStyle::Small}) {
        auto kinds = _kinds.Where([&](const StoreItemType& kind) { return kind.Style == int(style); });
        if (page == eStorePage::Home) {
            AddHomeItems(kinds, shown);
        } else {
            AddMainItems(kinds, shown);
        }
    }
    return shown;
}

Rows<StoreItem> Model::OnOffer(const StoreItemType& kind, eStorePage page) const {
    auto items = _items.Where([&](const StoreItem& item) {
        // Area lists the page numbers on which the item may stand, 1 for Home and 2 for Main.
        bool isThere = item.ItemType == kind.Id && std::ranges::count(item.Area, int(page)) > 0;
        return isThere && ItemType::Find(kind.Id)->IsAvailable(item);
    });
    ItemType::Find(kind.Id)->Sort(eStorePage::Main, items);  // the first page picks in the order of the whole list
    return items;
}

// Each place goes to the kind that bids most for it and still has an item that isn't shown.
void Model::AddHomeItems(const Rows<StoreItemType>& kinds, Rows<StoreItem>& shown) const {
    auto isNew = [&](const StoreItem& item) { return !shown.First(&StoreItem::Id, item.Id); };
    // Say kind A has HomeOrder {5, 1} and kind B {3, 4}: place 0 goes to A and place 1 to B. If A
    // has nothing new for place 0, B gets that one too. Place 2 has no bidder, which ends the
    // loop, since no later place can have one either.
    for (size_t place = 0;; ++place) {
        auto bidders = kinds.Where([&](const StoreItemType& kind) { return place < kind.HomeOrder.size(); });
        if (bidders.empty()) return;
        // The sort is stable, so equal bids go in the order of the table.
        std::ranges::stable_sort(bidders, std::greater(), [&](auto& kind) { return kind->HomeOrder[place]; });
        for (auto& kind : bidders) {
            auto item = OnOffer(*kind, eStorePage::Home).First(isNew);
            // When no bidder has a new item, the place is passed over and the next one follows
            // directly in the list.
            if (!item) continue;
            shown.push_back(item);
            break;
        }
    }
}

void Model::AddMainItems(Rows<StoreItemType> kinds, Rows<StoreItem>& shown) const {
    std::ranges::stable_sort(kinds, std::greater(), &StoreItemType::MainOrder);
    for (auto& kind : kinds) {
        for (auto& item : OnOffer(*kind, eStorePage::Main)) shown.push_back(item);
    }
}

// --- Today's purchases ----------------------------------------------------------------------------------------------

static StorageStoreItem& TodaysRecord(int shopID) {
    auto& records = Save::Hotel().StoreItems;
    // Has must be asked before GetOrAdd, which creates the record. Even reading a count therefore
    // leaves a record in the save.
    if (!records.Has(shopID)) DebugUtil::Log("新增商品存档 {0}", shopID);
    StorageStoreItem& record = *records.GetOrAdd(shopID);
    bool isOld = !Ferrunkit::Utils::IsSameDay(record.BuyTime / 1000, Ferrunkit::Utils::GetTimeStampSeconds());
    // A new record has a count of 0 and needs no reset. BuyTime stays as it is here; AddItemCount
    // renews it.
    if (isOld && record.BuyCount != 0) {
        DebugUtil::Log("商品存档隔天数量重置 {0}", shopID);
        record.BuyCount = 0;
    }
    return record;
}

int Model::GetTodayBuyCount(int shopID) { return TodaysRecord(shopID).BuyCount; }

void Model::AddItemCount(int shopID) {
    StorageStoreItem& record = TodaysRecord(shopID);
    // TodaysRecord has already cleared an old count, so 3 from yesterday becomes 0 and then 1.
    // BuyTime has to move along with it, or the next read would take the new count for an old one
    // and reset it.
    record.BuyCount = record.BuyCount + 1;
    record.BuyTime = Ferrunkit::Utils::GetTimeStamp();
}

void Model::DEBUG_ResetStore() { Save::Hotel().StoreItems.Clear(); }

}  // namespace Store
