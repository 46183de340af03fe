/*
 * Plays the part of a store: it offers the rows of the shop's table, asks the player and reports
 * the outcome through a callback. PurchaseProduct starts Sell, which refuses, or books a paid
 * order and delivers it after a short delay. The books are kept in the preferences.
 * InitImmediately reads back what an earlier run left there, and DeliverUnanswered reports it, so
 * it must run after that.
 */
#include "services/store/payments/PretendStore.h"

#include <cmath>

#include "app/util/TimeUtils.h"
#include "bi.pb.h"
#include "config/core/HotelConfigManager.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "engine/scene/World.h"
#include "net/APIManager.h"
#include "net/BIManager.h"
#include "save/Save.h"
#include "save/StorageManager.h"
#include "services/plugins/Providers.h"
#include "services/plugins/SDK.h"
#include "services/store/payments/IAPUtils.h"
#include "services/store/payments/PaymentSheet.h"
#include "ui/texts/LocalizationManager.h"

using Ferrunkit::Network::API::Protocol::BiEventCommon;
using Ferrunkit::Network::BI::BIManager;

static constexpr const char *BooksKey = "PretendStore.Unanswered", *TransactionsKey = "PretendStore.Transactions";
static std::string PayloadKey(const std::string& productId) { return "PretendStore.Payload." + productId; }

// --- Products -------------------------------------------------------------------------------------------------------

static std::string PriceTag(const HotelShopConfig& row) {
    std::string amount = Format("{0:F2}", row.Price);
    // Relies on the point that F2 writes, as replace would throw without one. With a comma as the
    // local decimal sign, 4.99 becomes 4,99 before it goes into the price pattern.
    return Localized("UI_common_price", amount.replace(amount.find('.'), 1, Localized("UI_common_decimal")));
}

const std::vector<StoreProduct>& PretendStore::GetAllProductInfo() {
    bool isReachable = Ferrunkit::Network::API::APIManager::Instance().HasNetwork();
    // Without a network the table is none and the products are cleared. IsInitialized is then
    // false, and Sell refuses with PurchasingUnavailable.
    Rows<HotelShopConfig> table = isReachable ? HotelConfigManager::Instance().HotelShopConfigs : nullptr;
    const std::string& language = LocalizationManager::Instance().GetCurrentLocale();
    // Prices are texts in the current language, so a new language rebuilds them just as a new
    // table does. Rebuilding clears the vector, so pointers to its products don't last beyond it.
    if (table.IsSame(_table) && language == _language) return _products;
    _table = table;
    _language = language;
    _products.clear();
    for (auto& row : table) _products.push_back({row->Product_Id, PriceTag(*row), "", float(row->Price)});
    // The flag is touched only once there are products, and the currency is set just the first
    // time; a later rebuild leaves it alone.
    if (auto& currency = Ferrunkit::IAPUtils::Instance(); !table.empty() && !std::exchange(currency.Has_Inited, true)) {
        currency.DeviceCurrencyCode = "USD";
        currency.DeviceCurrencySymbol = "$";
    }
    return _products;
}

Row<HotelShopConfig> PretendStore::RowOf(const std::string& productId) const {
    return HotelConfigManager::Instance().HotelShopConfigs.First(&HotelShopConfig::Product_Id, productId);
}

std::string PretendStore::GetPayload(const std::string& productId) const {
    return Preferences::Instance().GetText(PayloadKey(productId));
}

// --- A purchase -----------------------------------------------------------------------------------------------------

void PretendStore::PurchaseProduct(const std::string& productId, Result onResult, const std::string& attribution,
                                   const std::string& payload) {
    Preferences::Instance().SetText(PayloadKey(productId), payload);
    StartRoutine(Sell({productId, attribution, payload}, std::move(onResult)));
}

Routine PretendStore::Sell(Order order, Result onResult) {
    using enum PurchaseFailureReason;
    // Even a refusal waits a frame, so the callback isn't run from within the call to
    // PurchaseProduct.
    co_await NextFrame();
    Row<HotelShopConfig> row = RowOf(order.ProductId);
    if (!IsInitialized()) co_return Refuse(order, PurchasingUnavailable, onResult);
    if (!row) co_return Refuse(order, ProductUnavailable, onResult);
    // One sheet at a time. The flag falls before the answer's delay, so a new purchase may begin
    // while the last one is still to be delivered.
    if (_isAsking) co_return Refuse(order, ExistingPurchasePending, onResult);

    // As on a phone, the game is put aside while the store has the screen.
    _isAsking = true;
    World::Instance().TellPause(true);
    auto choice = PaymentSheet::Choice::Cancel;
    co_await PaymentSheet::Ask(row, PriceTag(*row), choice);
    // Booked before the game resumes and before the delay: if the game ends in between, the order
    // is on file for the next run.
    if (choice == PaymentSheet::Choice::Buy) Book(order);
    World::Instance().TellPause(false);
    _isAsking = false;

    co_await RealSeconds(AnswerDelay);
    if (choice == PaymentSheet::Choice::Buy) co_return Deliver(order, onResult);
    Refuse(order, choice == PaymentSheet::Choice::Cancel ? UserCancelled : PaymentDeclined, onResult);
}

static void CountRevenue(const HotelShopConfig& row) {
    if (auto social = Tivlet::SDK::Instance().loginService) social->LogPurchaseEvent(row.Price, "USD", row.Product_Id);
    // Rounded, because 19.99 * 100 can fall just below 1999 in binary and would be cut to 1998.
    auto cents = uint64_t(std::lround(row.Price * 100));
    StorageCommon& common = Save::Common();
    common.RevenueCount = common.RevenueCount + 1;
    common.RevenueUSDCents = common.RevenueUSDCents + cents;
    common.ActiveData.ActiveRevenueUSDCents = common.ActiveData.ActiveRevenueUSDCents + cents;
    common.LastRevenueTime = uint64_t(Ferrunkit::Utils::GetTimeStamp());
}

void PretendStore::Deliver(const Order& order, const Result& onResult) {
    // Struck off by transaction, not by product, since the same product may be on the books twice.
    std::erase_if(_unanswered, [&](const Order& one) { return one.TransactionId == order.TransactionId; });
    KeepBooks();
    // Written again because a later attempt at the same product may have replaced it. The callback
    // can then ask GetPayload and get the payload of this order.
    Preferences::Instance().SetText(PayloadKey(order.ProductId), order.Payload);
    Row<HotelShopConfig> row = RowOf(order.ProductId);
    // A product that has left the table since it was paid for is still delivered, but with no
    // price and without counting as revenue.
    if (row) CountRevenue(*row);
    BIManager::Instance().SendCommonMonetizationIAPEvent(BiEventCommon::COMMON_MONETIZATION_EVENT_IAP_PURCHASE_SUCCESS,
                                                         "", {}, order.ProductId, order.TransactionId,
                                                         {order.Attribution});
    StoreProduct product{order.ProductId, row ? PriceTag(*row) : "", order.TransactionId};
    // The product lives on this stack, so the callback must copy what it wants to keep.
    Guarded("a purchase", [&] { onResult(true, order.ProductId, &product, PurchaseFailureReason::Unknown); });
    // Saved after the callback, so that what it granted is stored along with the books that no
    // longer hold the order.
    StorageManager::Instance().SaveToLocal();
    Preferences::Instance().Flush();
}

// Has no books to correct, as an order is booked only once it is paid. The statistics tell a
// cancellation from the rest, while the callback gets the exact reason.
void PretendStore::Refuse(const Order& order, PurchaseFailureReason reason, const Result& onResult) {
    bool isCancelled = reason == PurchaseFailureReason::UserCancelled;
    BIManager::Instance().SendCommonMonetizationIAPEvent(
        BiEventCommon::COMMON_MONETIZATION_EVENT_IAP_PURCHASE_NOT_SUCCESS, "",
        isCancelled ? BiEventCommon::COMMON_MONETIZATION_EVENT_REASON_IAP_CANCEL
                    : BiEventCommon::COMMON_MONETIZATION_EVENT_REASON_IAP_NONE,
        order.ProductId, "", {order.Attribution});
    onResult(false, order.ProductId, nullptr, reason);
}

// --- The books ------------------------------------------------------------------------------------------------------

void PretendStore::InitImmediately() {
    for (const Json& one : Json::Parse(Preferences::Instance().GetText(BooksKey))) {
        _unanswered.push_back(
            {one["product"].Text(), one["attribution"].Text(), one["payload"].Text(), one["transaction"].Text()});
    }
    // Kept apart from the orders of this run, which Sell delivers itself. Otherwise
    // DeliverUnanswered could deliver one that is merely waiting out its delay, and Sell would do
    // it again.
    _ofEarlierRuns = _unanswered;
}

void PretendStore::Book(Order& order) {
    Preferences& preferences = Preferences::Instance();
    // The counter is stored, so ids don't repeat in later runs: after 7 comes "pretend-8". The id
    // goes into the caller's order too, where Deliver needs it to strike the order off.
    int number = preferences.GetInt(TransactionsKey) + 1;
    preferences.SetInt(TransactionsKey, number);
    order.TransactionId = Format("pretend-{0}", number);
    _unanswered.push_back(order);
    KeepBooks();
    preferences.Flush();
}

// Writes the whole list anew each time. InitImmediately reads the same four keys, so the two must
// change together.
void PretendStore::KeepBooks() const {
    Json books = Json::Array();
    for (const Order& order : _unanswered) {
        books.Add(Json::Object({{"product", order.ProductId},
                                {"attribution", order.Attribution},
                                {"payload", order.Payload},
                                {"transaction", order.TransactionId}}));
    }
    Preferences::Instance().SetText(BooksKey, books.Write());
}

void PretendStore::DeliverUnanswered(Result onResult) {
    // Takes the list away before delivering, so a second call finds nothing and no order is
    // reported twice.
    for (const Order& order : std::exchange(_ofEarlierRuns, {})) Deliver(order, onResult);
}
