#pragma once
#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"
#include "services/store/catalogue/ItemType.h"
#include "services/store/catalogue/SaleConfig.h"

struct StorageStoreSaleItem;
namespace Ferrunkit::Network::API::Protocol {
class SGetShopConfig;
}

namespace Store {

// What a live event answers for the bundles that it sells through the shop. Unanswered, there are none.
struct EventWares {
    Delegate<bool()> IsActivityActive, BundleCanBuy;
    Delegate<Rows<Bundle>()> GetBundleStore;
    Delegate<std::string()> GetActivityLeftTimeStringReal;
};

// What the shop has on offer, what has been bought of it today, its free gift and its sales. A shop id is a product's.
class Model : public Singleton<Model> {
public:
    EventWares ThanksGiving;
    bool AnnouncesSales = true;  // false: their notice never comes

    // --- Pages (Catalogue.cpp) --------------------------------------------------------------------------------------
    void Init();
    Rows<StoreItem> GetItems(eStorePage page) const;  // as they stand there: the big ones first
    const Rows<StoreItem>& Items() const { return _items; }
    const ItemType* GetProxy(std::string_view itemType) const;  // null for a kind that the table lacks
    Row<StoreItemType> GetStoreItemTypeConfig(std::string_view itemType) const;
    Row<StoreItem> GetStoreItemConfig(int id) const;
    Rows<Bundle> GetBundleStore();  // of the player's group; they stay for this run
    int GetTodayBuyCount(int shopID);
    void AddItemCount(int shopID);

    // --- The free gift, by the server's clock (FreeGift.cpp) --------------------------------------------------------
    Row<StoreItem> FreeItem() const { return _items.First(&StoreItem::ItemType, "DailyGift"); }
    Row<DailyGift> CfgFree() const;  // the next one
    int CurIdx() const;
    bool CanClaimFree() const;
    int64_t FreeTimeRemain() const;  // seconds until there is another one
    void Claim();

    // --- Sales (Sales.cpp) ------------------------------------------------------------------------------------------
    void RequestActivityInfosFromServer();  // unless its last answer is still fresh
    void ParseActivityServerData(const Ferrunkit::Network::API::Protocol::SGetShopConfig& reply);
    Row<SaleConfig> GetSaleConfigByShopId(int shopID) const { return _sales.First(&SaleConfig::ShopItemId, shopID); }
    Row<SaleConfig> GetDiscountOne() const;  // the first in force that has a lower price or a gift
    bool HasDiscount() const { return bool(GetDiscountOne()); }
    bool TryPopDiscount();  // the notice comes once for each new list of sales

    // Buy some, get some more: by the shop's button, or at home once the sale is over.
    void PayEndedSales();
    void NoteOrder(int shopItemID);  // it counts for the sale in which it began
    int GetBuyCount(int shopItemID) const;
    void AddBuyCount(int shopItemID);
    bool IsClaim(int shopItemID) const;
    bool GiftHas(int shopItemID) const;
    bool GiftCanClaim(int shopItemID) const;
    void ClaimFree(int shopItemID);
    void SendActivityBI() const;

    void DEBUG_PrintFree() const;
    void DEBUG_ClearFree();
    void DEBUG_PrintDiscount() const;
    void DEBUG_PrintBuyGetFree() const;
    void DEBUG_PrintALL() const;
    void DEBUG_ResetSale();
    void DEBUG_ResetStore();

private:
    Rows<StoreItem> OnOffer(const StoreItemType& kind, eStorePage page) const;
    void AddHomeItems(const Rows<StoreItemType>& kinds, Rows<StoreItem>& shown) const;
    void AddMainItems(Rows<StoreItemType> kinds, Rows<StoreItem>& shown) const;
    void OnSales(const Ferrunkit::Network::API::Protocol::SGetShopConfig& reply);
    StorageStoreSaleItem* GetSaleItem(int shopItemID) const;

    Rows<StoreItemType> _kinds;
    Rows<StoreItem> _items;
    Rows<Bundle> _bundles;
    Rows<DailyGift> _gifts;
    Rows<SaleConfig> _sales;            // in the server's order
    std::string _salesFetchedAt = "0";  // seconds since 1970
    bool _needPopDiscountUI = false;
};

}  // namespace Store
