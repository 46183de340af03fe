// The sales that the server runs in the shop.
#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/util/TimeUtils.h"
#include "assets/versions/VersionManager.h"
#include "bi.pb.h"
#include "config/core/HotelConfigManager.h"
#include "engine/data/Codec.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "meta/home/HomeRows.h"
#include "net/APIManager.h"
#include "net/BIManager.h"
#include "save/KeepLast.h"
#include "save/Save.h"
#include "services/store/StoreModel.h"
#include "services/store/catalogue/Catalogue.h"
#include "services/store/window/UIStoreSaleNotice.h"
#include "shop.pb.h"
#include "ui/common/CommonUtils.h"
#include "ui/tasks/TaskEntity.h"

namespace Store {

using Ferrunkit::DebugUtil;
using Ferrunkit::Network::BI::BIManager;
using Protocol::BiEventCommon;
using Protocol::SGetShopConfig;

static const Registered<StartStep> NAMELESS{
    {"Store.Model.RequestActivityInfosFromServer", [] { Model::Instance().RequestActivityInfosFromServer(); }}};
// Gifts of sales that ended in the meantime are paid when the home opens. This needs no list from
// the server, as PayEndedSales goes by the saved records.
static const Registered<HomeListener> NAMELESS{{.OnOpen = [](auto&) { Model::Instance().PayEndedSales(); }}};

static const Registered<TaskSystem::TaskEntity> NAMELESS{
    {UIStoreSaleNotice::Task, [] { return Model::Instance().TryPopDiscount(); }, &TaskSystem::AlreadyShown}};

// --- The list -------------------------------------------------------------------------------------------------------

static void OnNoSales(Protocol::ErrorCode code, const std::string& text, const SGetShopConfig* reply) {
    DebugUtil::LogWarning("获取商城打折礼包数据 error, error code : {0}, string : {1}, message : {2}", int(code), text,
                          Messages::LogText(reply));
}

void Model::RequestActivityInfosFromServer() {
    int coolDown = HotelConfigManager::Instance().HotelGlobalConfig->SeverActivityDataFetchCD;
    // Asks again only when the last fetch no longer counts as valid under the configured
    // cool-down.
    if (CommonUtils::IsLocalConfigValid(_salesFetchedAt, coolDown)) return;
    Protocol::CGetShopConfig request;
    request.set_platform(Protocol::PLATFORM_GOOGLE);
    request.set_version(uint64_t(Ferrunkit::Asset::VersionManager::GetVersionCode()));
    Ferrunkit::Network::API::APIManager::Instance().Send<Protocol::CGetShopConfig, SGetShopConfig>(
        request, {this, &Model::OnSales}, &OnNoSales);
}

// The time is noted for a reply alone. OnNoSales leaves it as it was, so a failed request doesn't
// start the cool-down anew.
void Model::OnSales(const SGetShopConfig& reply) {
    ParseActivityServerData(reply);
    _salesFetchedAt = std::to_string(Ferrunkit::Utils::TotalSeconds());
}

// Tells one list from another by which sales it holds and when they run; "" without any.
static std::string FingerprintOf(const SGetShopConfig& reply) {
    // The rows are joined in the order of the reply, so the same sales in another order give
    // another fingerprint.
    std::string all;
    for (auto& sale : reply.shop_sale_configs()) {
        all += Format("{0}{1}{2}{3}", sale.shop_sale_ins_id(), sale.start_time(), sale.end_time(),
                      sale.manual_end() ? "True" : "False");
    }
    return all.empty() ? "" : UpperCase(Codec::Hex(Codec::Sha256(all)));
}

void Model::ParseActivityServerData(const SGetShopConfig& reply) {
    constexpr const char* fingerprintKey = "SALE_ACTIVITY_INFO_HASH";
    const std::string fingerprint = FingerprintOf(reply);
    bool isNew = fingerprint != Preferences::Instance().GetText(fingerprintKey);
    // A known fingerprint ends the work only if there is nothing to fill in. When the stored one
    // matches but _sales is still empty, as after a restart, the list is built all the same, and
    // isNew stays false so that the notice isn't raised a second time.
    if (!isNew && (fingerprint.empty() || !_sales.empty())) return;

    // Starting from nothing drops the sales that the server no longer names.
    _sales = nullptr;
    for (auto& row : reply.shop_sale_configs()) {
        SaleConfig sale = SaleConfig::From(row);
        // A product has one sale at most: a later row for the same product overwrites the earlier
        // one in its place.
        if (auto earlier = GetSaleConfigByShopId(sale.ShopItemId)) {
            *earlier = sale;
        } else {
            _sales.push_back(Row(sale));
        }
    }
    // A reply without sales is also new if the last one had some: its empty fingerprint is stored,
    // and the same sales coming back later will be announced again.
    if (isNew) {
        if (HasDiscount()) _needPopDiscountUI = true;
        Preferences::Instance().SetText(fingerprintKey, fingerprint);
    }
    CommonEvent::DispatchEvent(EventEnum::STORE_SALE_UPDATE);
}

// Takes the first match in the order of the server's list. Sales that aren't in force come out as
// Normal and are passed over.
Row<SaleConfig> Model::GetDiscountOne() const {
    return _sales.First([](const SaleConfig& sale) {
        StoreSaleGemType type = sale.StoreSaleType();
        return type == StoreSaleGemType::SecondDiscount || type == StoreSaleGemType::BuyGetFree;
    });
}

bool Model::TryPopDiscount() {
    // The flag stays up when the notice can't be shown now, so a later call can still show it. It
    // is lowered only together with opening the window.
    if (!AnnouncesSales || !_needPopDiscountUI || !HasDiscount()) return false;
    _needPopDiscountUI = false;
    UIStoreSaleNotice::Open();
    return true;
}

// --- Buy some, get some more ----------------------------------------------------------------------------------------

// What has been earned outlasts the sale, and the list in which the server names it.
static void KeepTerms(StorageStoreSaleItem& record, const SaleConfig& sale) {
    // PayFree reads the terms from the record alone. A sale "buy 3, get 1" gives Needed 3 and
    // FreeCount 1, and a FreeCount above 0 is also how PayEndedSales knows records of this type.
    record.Needed = sale.StoreSaleData1;
    record.FreeCount = sale.StoreSaleData2;
    record.EndTime = sale.EndTime;
}

// Pays a record's gift once and tells whether it did. With Needed 3 and FreeCount 2, a BuyCount of
// 2 gives nothing, while 3 gives the product's rewards twice.
static bool PayFree(int shopItemID, StorageStoreSaleItem& record) {
    auto product = StoreModel::GetShopConfigById(shopItemID);
    if (!product || record.BuyCount < record.Needed || record.IsClaimCard) return false;
    // Marked before the rewards are handed out, so that a call coming back here from them finds
    // the gift already taken.
    record.IsClaimCard = true;
    for (int i = 0; i < record.FreeCount; ++i) StoreModel::Instance().ForRewards(*product, ItemChangeReason::ShopSale);
    return true;
}

void Model::PayEndedSales() {
    const auto now = uint64_t(Ferrunkit::Utils::GetTimeStamp());
    for (auto [shopItemID, sales] : Save::Hotel().StoreSaleData) {
        for (auto [id, record] : sales->BuyInfo) {
            // Takes over at the very millisecond at which GetStoreSaleType stops, since that one
            // asks for now < EndTime. A record with too few purchases is left alone by PayFree.
            if (record->FreeCount > 0 && record->EndTime <= now) PayFree(shopItemID, *record);
        }
    }
}

// Finds the purchase record of the product's current sale. Though const, it writes to the save: it
// adds a missing record and renews the terms, and so do GetBuyCount and IsClaim, which go through
// it. The result is null without a sale or for a Normal one. It goes by StoredType, so a sale
// outside its time still has its record.
StorageStoreSaleItem* Model::GetSaleItem(int shopItemID) const {
    auto sale = GetSaleConfigByShopId(shopItemID);
    if (!sale) return nullptr;
    if (sale->StoredType == StoreSaleGemType::Normal) {
        DebugUtil::LogWarning("商城打折礼包: 普通活动不应该获得购买信息");
        return nullptr;
    }
    // Records lie under the product and then under the sale's own id, so the next sale of the same
    // product counts from its own start.
    auto& sales = Save::Hotel().StoreSaleData.GetOrAdd(shopItemID)->BuyInfo;
    StorageStoreSaleItem& record = *sales.GetOrAdd(sale->StoreSaleInsId);
    // Renewed at each call, so terms that the server changed during the sale reach the record.
    if (sale->StoredType == StoreSaleGemType::BuyGetFree) KeepTerms(record, *sale);
    // The current id is handed over because its record must outlive the tidying: it is returned
    // right after.
    KeepLastRounds(sales, {sale->StoreSaleInsId});
    return &record;
}

int Model::GetBuyCount(int shopItemID) const {
    auto* record = GetSaleItem(shopItemID);
    return record ? int(record->BuyCount) : 0;
}

bool Model::IsClaim(int shopItemID) const {
    auto* record = GetSaleItem(shopItemID);
    return record && record->IsClaimCard;
}

static std::string OrderKey(int shopItemID) { return Format("SALE_ORDER_{0}", shopItemID); }

// Remembers which sale a product was ordered under. The list may change or the sale may end before
// the payment is confirmed, and AddBuyCount then still finds the right record.
void Model::NoteOrder(int shopItemID) {
    // Deleted first, so that an order without a sale doesn't inherit the note of an earlier one.
    Preferences::Instance().Delete(OrderKey(shopItemID));
    if (!GetSaleItem(shopItemID)) return;
    Preferences::Instance().SetText(OrderKey(shopItemID), GetSaleConfigByShopId(shopItemID)->StoreSaleInsId);
}

// Counts a purchase for the sale noted by NoteOrder, or for the product's current sale if that
// note leads to no record.
void Model::AddBuyCount(int shopItemID) {
    auto* record = GetSaleItem(shopItemID);
    // Looks up with Get, which works even when the product is no longer in the list of sales.
    if (auto sales = Save::Hotel().StoreSaleData.Get(shopItemID)) {
        auto begun = sales->BuyInfo.Get(Preferences::Instance().GetText(OrderKey(shopItemID)));
        if (begun) record = &*begun;
    }
    if (!record) return;
    Preferences::Instance().Delete(OrderKey(shopItemID));
    record->BuyCount = record->BuyCount + 1;
    CommonEvent::DispatchEvent(EventEnum::STORE_SALE_UPDATE);
    // Comes after the counting, because the sale may have ended while the player was paying. With
    // Needed 3, a third purchase that arrives late brings the count from 2 to 3, and the gift is
    // paid here at once.
    PayEndedSales();
    auto sale = GetSaleConfigByShopId(shopItemID);
    // The end time is ignored so that such a late purchase is still reported, unless its gift has
    // been paid by now.
    if (!sale || sale->GetStoreSaleType(true) != StoreSaleGemType::BuyGetFree || record->IsClaimCard) return;
    BIManager::Instance().SendCommonOpsEvent("BuyGetFree", sale->StoreSaleInsId,
                                             BiEventCommon::COMMON_OPS_EVENT_ACTION_PURCHASE,
                                             {std::to_string(shopItemID)});
}

// True while a gift is on offer and not yet taken, however few purchases there are; GiftCanClaim
// adds the count.
bool Model::GiftHas(int shopItemID) const {
    auto sale = GetSaleConfigByShopId(shopItemID);
    return sale && sale->StoreSaleType() == StoreSaleGemType::BuyGetFree && !IsClaim(shopItemID);
}

bool Model::GiftCanClaim(int shopItemID) const {
    // GiftHas has already made sure that there is a sale, so the pointer can be followed.
    return GiftHas(shopItemID) && GetBuyCount(shopItemID) >= GetSaleConfigByShopId(shopItemID)->StoreSaleData1;
}

void Model::ClaimFree(int shopItemID) {
    auto* record = GetSaleItem(shopItemID);
    if (!record) return DebugUtil::LogError("配置异常，领取免费奖励失败");
    // PayFree checks the count and the claim itself, so the event goes out only for a gift that
    // was really paid.
    if (PayFree(shopItemID, *record)) CommonEvent::DispatchEvent(EventEnum::HOTEL_CLAIM_FREE_SUCCESS, shopItemID);
}

void Model::SendActivityBI() const {
    for (auto& sale : _sales) {
        if (!GiftHas(sale->ShopItemId)) continue;
        BIManager::Instance().SendCommonOpsEvent("BuyGetFree", sale->StoreSaleInsId,
                                                 BiEventCommon::COMMON_OPS_EVENT_ACTION_SHOW_ENTRY);
    }
}

// --- For developers -------------------------------------------------------------------------------------------------

static Rows<SaleConfig> InForce(const Rows<SaleConfig>& sales, StoreSaleGemType type) {
    return sales.Where([&](const SaleConfig& sale) { return sale.StoreSaleType() == type; });
}

static void PrintSales(const char* heading, const Rows<SaleConfig>& sales,
                       Delegate<std::string(const SaleConfig&)> describe) {
    DebugUtil::Log(heading);
    for (auto& sale : sales) DebugUtil::Log("商品ID:{0}{1}", sale->ShopItemId, describe(*sale));
    DebugUtil::Log("共 {0}", sales.size());
}

void Model::DEBUG_PrintDiscount() const {
    PrintSales("-------打折-------", InForce(_sales, StoreSaleGemType::SecondDiscount), [](const SaleConfig& sale) {
        return Format(" data1 {0} data2 {1} data3 {2}", sale.StoreSaleData1, sale.StoreSaleData2, sale.StoreSaleData3);
    });
}

void Model::DEBUG_PrintBuyGetFree() const {
    // Printing can change the save, as GetBuyCount adds a record where there is none.
    PrintSales("-------买N送N-------", InForce(_sales, StoreSaleGemType::BuyGetFree), [this](const SaleConfig& sale) {
        return Format(" 买{0}赠{1}, 已买{2},是否领取：{3}", sale.StoreSaleData1, sale.StoreSaleData2,
                      GetBuyCount(sale.ShopItemId), IsClaim(sale.ShopItemId));
    });
}

void Model::DEBUG_PrintALL() const {
    // Shows the type in force now, so a sale that hasn't begun or is over is listed as Normal.
    PrintSales("-------打印所有-------", _sales,
               [](const SaleConfig& sale) { return Format(" 类型{0}", NameOf(sale.StoreSaleType())); });
}

// Forgets purchases and claims, but neither the list of sales nor its fingerprint: the records
// come back empty when asked for, and the notice isn't raised again.
void Model::DEBUG_ResetSale() { Save::Hotel().StoreSaleData.Clear(); }

}  // namespace Store
