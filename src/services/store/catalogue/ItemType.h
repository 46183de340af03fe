#pragma once
#include "config/core/GameTables.h"
#include "config/hub/StoreModules.h"
#include "player/analytics/ItemChangeReason.h"

namespace Store {

using Tamberlo::ConfigHub::BundleStore::Bundle;
using Tamberlo::ConfigHub::Store::DailyGift;
using Tamberlo::ConfigHub::Store::StoreItem;
using Tamberlo::ConfigHub::Store::StoreItemType;

enum class eStorePage { Home = 1, Main = 2 };
enum class eStoreItemStyle { Small = 1, Big = 2 };
enum class eStoreItemTag { Like = 1, Hot = 2 };

// A kind of wares: where it finds the product and the contents of an item, which cell shows it, and how it is
// delivered.
struct ItemType {
    enum class Source { Item, ShopBundles, EventBundles };
    enum class Cell { Single, Bundle, DailyGift, ThanksGiving };

    static const ItemType* Find(std::string_view name);

    bool IsAvailable(const StoreItem& config) const;
    void Sort(eStorePage page, Rows<StoreItem>& configs) const;
    std::string GetResPath(const StoreItem& config) const { return "UI/Store/" + config.Templet; }
    Row<StoreItem> GetStoreItemByIapId(int iapID) const;
    // An item that lacks its bundle has no product and holds nothing.
    int GetIapId(const StoreItem& config) const { return ContentsOf(config).IapId; }
    List<int> GetItems(const StoreItem& config) const { return ContentsOf(config).Items; }
    List<int> GetItemsCount(const StoreItem& config) const { return ContentsOf(config).ItemsCount; }
    int GetDiscount(const StoreItem& config) const;
    int GetDiamonds(const StoreItem& config) const;

    // The wallet has it at once; the shop steps aside while it flies to the counters.
    void SendDiamond(const HotelShopConfig& cfg, ItemChangeReason reason) const;
    void SendBundle(const HotelShopConfig& cfg, ItemChangeReason reason) const;
    void SendBundle(const StoreItem& storeCfg, ItemChangeReason reason) const;

    std::string_view Name;
    Source From;
    Cell ShownBy;
    bool IsRankedAtHome = false;  // there its items go by their Order, the highest first

private:
    Rows<Bundle> Bundles() const;
    Bundle ContentsOf(const StoreItem& config) const;
    Bundle ContentsOf(const HotelShopConfig& cfg) const;
};

}  // namespace Store
