/*
 * Sells the shop's products for real money and grants what is paid. Purchase hands a row's product
 * to the payment service, whose answer comes back to OnPurchased, as do unanswered purchases,
 * delivered once the home screen is there. A success runs through GetIPAReward, which counts it,
 * tells the listeners and grants the goods through each ProductGrant registered for their type; a
 * failure goes to the listeners for failures. A product at a lower price is noted before it is
 * ordered, so that the grant can find the ordinary row it stands for.
 */
#include "services/store/StoreModel.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "config/core/HotelConfigManager.h"
#include "engine/data/Preferences.h"
#include "level/ClientMgr.h"
#include "meta/home/UIMainGroupController.h"
#include "net/APIManager.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/DebtsModel.h"
#include "save/Save.h"
#include "services/ads/AdLogicManager.h"
#include "services/store/catalogue/Catalogue.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/WaitingManager.h"

using Ferrunkit::DebugUtil;

static void TellPlayer(const char* key) { CommonUtils::OpenCommonConfirmWindow({.DescString = Localized(key)}); }
static const Rows<HotelShopConfig>& ShopRows() { return HotelConfigManager::Instance().HotelShopConfigs; }

// --- Products at a lower price --------------------------------------------------------------------------------------

// Its sale may be over or unknown by the time that such a product is paid, so what it stands for is noted beforehand.

static bool IsSaleProduct(const HotelShopConfig& cfg) { return cfg.ProductType == int(StoreModel::eProductType::Sale); }
static std::string SaleNoteKey(const HotelShopConfig& cfg) { return Format("SALE_PRODUCT_{0}", cfg.Id); }

// The ordinary row whose sale names this product in StoreSaleData3: if the sale of row 12 holds 40
// there, product 40 leads back to row 12.
static Row<HotelShopConfig> OnSaleAs(const HotelShopConfig& cfg) {
    return ShopRows().First([&](const HotelShopConfig& row) {
        auto sale = Store::Model::Instance().GetSaleConfigByShopId(row.Id);
        return sale && sale->StoreSaleData3 == cfg.Id;
    });
}

static void NoteSale(const HotelShopConfig& cfg) {
    if (auto row = OnSaleAs(cfg)) Preferences::Instance().SetInt(SaleNoteKey(cfg), row->Id);
}

// The note comes first, as it survives the end of the sale; the running sale is asked only if the
// note leads to no row. With 12 noted for product 40, row 12 is granted, by its own type.
static void GrantSale(const HotelShopConfig& cfg) {
    auto row = StoreModel::GetShopConfigById(Preferences::Instance().GetInt(SaleNoteKey(cfg)));
    if (!row) row = OnSaleAs(cfg);
    if (!row) return TellPlayer("&key.UI_notice_order_resend_contactus");
    DebugUtil::LogWarning("发放折扣商品 {0}", row->Id);
    StoreModel::Instance().ForRewards(*row, ItemChangeReason::Iap);
}

// --- Buying ---------------------------------------------------------------------------------------------------------

void StoreModel::Purchase(int purchaseId) {
    constexpr float timeOut = 30;
    PaymentService& payments = PaymentService::OfDevice();
    if (payments.GetAllProductInfo().empty()) {
        TellPlayer("&key.UI_cannot_connect_to_google_play");
        CommonEvent::DispatchEvent(EventEnum::OnPurchaseFailOrCancel);
        return;
    }
    if (purchaseId < 1) return;
    auto cfg = GetShopConfigById(purchaseId);
    if (!cfg) {
        DebugUtil::LogError("product {0} can't be bought: it has no row", purchaseId);
        CommonEvent::DispatchEvent(EventEnum::OnPurchaseFailOrCancel);
        return;
    }
    if (IsSaleProduct(*cfg)) NoteSale(*cfg);
    Store::Model::Instance().NoteOrder(purchaseId);
    // Opened before the order, because OnPurchased closes it and the answer may come at any time
    // after.
    WaitingManager::OpenWindow(timeOut, 0);
    AdLogicManager::Instance().SetSpecialOrder();
    // Doubled braces stand for single ones, so at level 25 this is {"currentLevelId":25}.
    std::string attribution = Format("{{\"currentLevelId\":{0}}}", ClientMgr::Instance().MaxLevel());
    payments.PurchaseProduct(cfg->Product_Id, {this, &StoreModel::OnPurchased}, attribution,
                             std::to_string(purchaseId));
    DebugUtil::Log("Purchase Id : {0}", purchaseId);
}

void StoreModel::PurchaseOffer(int purchaseId) {
    if (CheckOnlineForOffer()) Purchase(purchaseId);
}

// Like CheckOnline, but its message has no close button.
bool StoreModel::CheckOnlineForOffer() {
    if (Ferrunkit::Network::API::APIManager::Instance().HasNetwork()) return true;
    CommonUtils::OpenCommonConfirmWindow(
        {.DescString = Localized("&key.UI_store_common_offlineerr_text"), .HasCloseButton = false});
    return false;
}

// The features that grant things have started by then, and there is a screen to show them on.
static Routine DeliverAtHome() {
    constexpr float settleSeconds = 1;
    co_await Until([] { return bool(UIMainGroupController::Instance()); });
    co_await RealSeconds(settleSeconds);
    // The same handler as for a fresh order, so what was paid earlier is granted in the same way.
    PaymentService::OfDevice().DeliverUnanswered({&StoreModel::Instance(), &StoreModel::OnPurchased});
}

void StoreModel::ListenForPurchases() { Routines::Start(DeliverAtHome()); }

static Row<HotelShopConfig> RowBoughtAs(const std::string& productId) {
    // The order carried the row's id as its payload, which tells rows apart that share a store
    // product. If that leads to no row, the first one with this Product_Id stands in.
    int id = CommonUtils::ToInt32(PaymentService::OfDevice().GetPayload(productId), 0);
    auto row = StoreModel::GetShopConfigById(id);
    return row ? row : ShopRows().First(&HotelShopConfig::Product_Id, productId);
}

void StoreModel::OnPurchased(bool success, const std::string& productId, const StoreProduct* product,
                             PurchaseFailureReason failureReason) {
    DebugUtil::Log("OnPurchased {0} productId = {1}", success, productId);
    WaitingManager::CloseWindow();
    auto cfg = RowBoughtAs(productId);
    if (!cfg) return DebugUtil::LogWarning("shop Config not found in OnPurchased");
    // A success that brings no product is treated as a failure, as the transaction id comes from
    // it.
    if (success && product) return GetIPAReward(*cfg, product->TransactionId);

    CommonEvent::DispatchEvent(EventEnum::OnPurchaseFailOrCancel);
    DebugUtil::Log("OnPurchased failed with reason = {0}", NameOf(failureReason));
    if (failureReason == PurchaseFailureReason::UserCancelled) {
        TellPlayer("UI_purchase_failed_desc_05");
        DebugUtil::Log("PurchaseFailedController: [:{0}]", Localized("UI_purchase_failed_desc_05"));
    }
    // Listeners to this type hear it before those to any type; one on both lists is called twice.
    for (int type : {cfg->ProductType, AnyProductType}) {
        InvokeIPARewardCallback(false, type, *cfg, product ? product->TransactionId : "");
    }
}

bool StoreModel::CheckOnline() {
    if (Ferrunkit::Network::API::APIManager::Instance().HasNetwork()) return true;
    TellPlayer("&key.UI_no_internet_tips");
    return false;
}

// --- Granting -------------------------------------------------------------------------------------------------------

void StoreModel::GetIPAReward(const HotelShopConfig& cfg, const std::string& transID) {
    ZovuzAD::SendGameEvent("GAME_EVENT_IAP_SHOP_ID", std::to_string(cfg.Id), Format("{0}", cfg.Price));
    Store::Model::Instance().AddItemCount(cfg.Id);
    Store::Model::Instance().AddBuyCount(cfg.Id);
    // The counts and the listeners come before the grant, so a listener can't yet rely on the
    // goods being there.
    for (int type : {cfg.ProductType, AnyProductType}) InvokeIPARewardCallback(true, type, cfg, transID);
    if (IsSaleProduct(cfg)) {
        GrantSale(cfg);
    } else {
        ForRewards(cfg, ItemChangeReason::Iap);
    }
    // Zero means that nothing has been paid yet, so later purchases leave the time alone.
    if (Save::Hotel().FirstRevenueTime == 0) Save::Hotel().FirstRevenueTime = Ferrunkit::Utils::GetTimeStamp();
    // Carries the id of the paid product even for a sale, where OnPurchaseOrReward has given the
    // id of the ordinary row.
    CommonEvent::DispatchEvent(EventEnum::HOTEL_PURCHASE_SUCCESS, cfg.Id);
}

static bool TryGrant(const HotelShopConfig& cfg, ItemChangeReason reason) {
    int rows = 0, granted = 0;
    for (const ProductGrant& row : Registered<ProductGrant>::All()) {
        if (int(row.Type) != cfg.ProductType) continue;
        ++rows;
        Guarded("a product's grant", [&] {
            row.Grant(cfg, reason);
            // Reached only when Grant returns, so a grant that throws isn't counted as done.
            ++granted;
        });
    }
    if (rows == 0) DebugUtil::LogError("product {0} is paid, but nothing grants its type {1}", cfg.Id, cfg.ProductType);
    // Without the check for rows, a type that nobody grants would pass as 0 == 0.
    return rows > 0 && granted == rows;
}

void StoreModel::ForRewards(const HotelShopConfig& cfg, ItemChangeReason reason) {
    Debts::Model::Instance().OnPurchase();
    if (!TryGrant(cfg, reason)) TellPlayer("&key.UI_notice_order_resend_contactus");
    // The event goes out whether or not the grant succeeded.
    CommonEvent::DispatchEvent(EventEnum::OnPurchaseOrReward, cfg.ProductType, cfg.Id);
    DebugUtil::Log("发奖励 {0}", cfg.Id);
}

// --- Who wants to know ----------------------------------------------------------------------------------------------

static void PutLast(std::vector<StoreModel::Callback>& list, StoreModel::Callback callback) {
    if (!callback) return;
    // Adding a callback again moves it to the end of its list, where it is still called once.
    std::erase(list, callback);
    list.push_back(std::move(callback));
}

void StoreModel::AddOnGetIPARewardCallback(Callback callback, int productType) {
    PutLast(_onGetIPAReward[productType], std::move(callback));
}

void StoreModel::AddOnIPARewardFailedCallback(Callback callback, int productType) {
    PutLast(_onIPARewardFailed[productType], std::move(callback));
}

void StoreModel::InvokeIPARewardCallback(bool success, int productType, const HotelShopConfig& shopConfig,
                                         const std::string& transactionID) {
    constexpr const char* weightKey = "RFMWeight";
    // Runs once for each list, so a purchase told to its type and to any type adds 2.
    if (success) Preferences::Instance().SetInt(weightKey, Preferences::Instance().GetInt(weightKey) + 1);
    // A copy, since a listener may add another while it runs, which could move the vector's
    // elements under the loop.
    const std::vector<Callback> callbacks = (success ? _onGetIPAReward : _onIPARewardFailed)[productType];
    for (const Callback& callback : callbacks) {
        Guarded("a listener to purchases", [&] { callback(shopConfig, transactionID); });
    }
}

// --- Prices ---------------------------------------------------------------------------------------------------------

Row<HotelShopConfig> StoreModel::GetShopConfigById(int shopConfigId) {
    return HotelConfigManager::Instance().GetShopConfig(shopConfigId);
}

std::optional<StoreProduct> StoreModel::GetProductInfo(int shopItemId) const {
    const auto& products = PaymentService::OfDevice().GetAllProductInfo();
    auto cfg = GetShopConfigById(shopItemId);
    // An empty list only gives a warning, while a product that a filled list lacks is logged as an
    // error. All three misses return nothing.
    if (products.empty()) {
        DebugUtil::LogWarning("products is null");
    } else if (!cfg) {
        DebugUtil::LogWarning("shopConfig is null {0}", shopItemId);
    } else if (auto found = std::ranges::find(products, cfg->Product_Id, &StoreProduct::StoreSpecificId);
               found != products.end()) {
        return *found;
    } else {
        DebugUtil::LogError("cant find product in store:{0}", cfg->Product_Id);
    }
    return std::nullopt;
}

std::string StoreModel::GetPriceString(int id) const {
    auto cfg = GetShopConfigById(id);
    if (!cfg) {
        DebugUtil::LogWarning("配置表错误：{0}", id);
        return Format("error:{0}", id);
    }
    auto product = GetProductInfo(id);
    DebugUtil::Log(product ? "价格从平台获取" : "价格从配置表获取");
    // The store's own text, else the table's price in dollars: 4.99 becomes $4.99.
    return product ? product->LocalizedPriceString : Format("${0}", cfg->Price);
}

// An unknown id gives empty text here, where GetPriceString would return error: and the id.
std::string CommonUtils::GetLocalizedPriceString(int shopId) {
    return StoreModel::GetShopConfigById(shopId) ? StoreModel::Instance().GetPriceString(shopId) : "";
}

void StoreModel::DEBUG_PrintIAP() const {
    PaymentService& payments = PaymentService::OfDevice();
    size_t count = payments.GetAllProductInfo().size();
    DebugUtil::Log("IsInitialized = {0}", payments.IsInitialized());
    DebugUtil::Log("Products = {0}", count > 0 ? std::to_string(count) : " Null");
}
