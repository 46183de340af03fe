/*
 * Turns a row of the server's shop list into a SaleConfig and decides, each time it is asked,
 * whether that sale counts. From looks up the sale's type in one table, which also tells how many
 * of its numbers must be filled, and makes a row that fails the check Normal. GetStoreSaleType
 * then weighs the stored type against the clock and the opening conditions, so its answer can
 * change while the config stays the same.
 */
#include "services/store/catalogue/SaleConfig.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "meta/progress/OpenConditions.h"
#include "shop.pb.h"

namespace Store {

namespace {

struct SaleTypeRow {
    const char *Name, *OnWire;
    int DataNeeded;  // how many of its three numbers mustn't be 0
};

// In the order of StoreSaleGemType.
constexpr SaleTypeRow SaleTypes[] = {{"Normal", "", 1},
                                     {"HandselMultiples", "HANDSEL_MULTIPLES", 1},
                                     {"SecondDiscount", "SECOND_DISCOUNT", 3},
                                     {"BuyGetFree", "BUY_GET_FREE", 2},
                                     {"BuyGetSpin", "BUY_GET_SPIN", 2}};

// A row's index is its enum value: "BUY_GET_FREE" is found at 3, which is BuyGetFree. A name that
// isn't in the table becomes 0, Normal.
StoreSaleGemType SaleTypeNamed(const std::string& name) {
    auto found = std::ranges::find(SaleTypes, name, &SaleTypeRow::OnWire);
    return StoreSaleGemType(found == std::end(SaleTypes) ? 0 : found - SaleTypes);
}

bool HasItsData(const SaleConfig& sale) {
    const SaleTypeRow& type = SaleTypes[int(sale.StoredType)];
    const int data[] = {sale.StoreSaleData1, sale.StoreSaleData2, sale.StoreSaleData3};
    bool hasAll = true;
    // Goes on after the first 0, so that each missing number is logged: BuyGetSpin with 0 and 0
    // gives two warnings, and its Data3 isn't looked at.
    for (int i = 0; i < type.DataNeeded; ++i) {
        if (data[i] != 0) continue;
        Ferrunkit::DebugUtil::LogWarning("商城打折礼包: 打折类型{0}Data{1}不应该为空", type.Name, i + 1);
        hasAll = false;
    }
    return hasAll;
}

}  // namespace

const char* NameOf(StoreSaleGemType type) { return SaleTypes[int(type)].Name; }

SaleConfig SaleConfig::From(const Ferrunkit::Network::API::Protocol::ShopSaleConfig& row) {
    // The enum has no value beyond 2, so other styles are shown as None.
    bool isKnownStyle = row.display_style() == 1 || row.display_style() == 2;
    SaleConfig sale{.ShopItemId = int(row.shop_item_id()),
                    .StoredType = SaleTypeNamed(row.shop_sale_type()),
                    .StoreSaleData1 = row.shop_sale_data1(),
                    .StoreSaleData2 = row.shop_sale_data2(),
                    .StoreSaleData3 = row.shop_sale_data3(),
                    .DisplayStyle = StoreSaleGemDisplayStyle(isKnownStyle ? row.display_style() : 0),
                    .Config = row.config(),
                    .OpenType = row.open_type(),
                    .OpenTypeParam = row.open_param(),
                    .StoreSaleInsId = row.shop_sale_ins_id(),
                    .StartTime = row.start_time(),
                    .EndTime = row.end_time(),
                    .ManualEnd = row.manual_end()};
    // The row stays in use with its id and times; just its type is lost.
    if (!HasItsData(sale) || sale.ManualEnd) {
        Ferrunkit::DebugUtil::LogWarning("商城打折礼包  数据不合法{0} type = {1}", sale.ShopItemId,
                                         row.shop_sale_type());
        sale.StoredType = StoreSaleGemType::Normal;
    }
    return sale;
}

StoreSaleGemType SaleConfig::GetStoreSaleType(bool ignoreEndTime) const {
    auto now = uint64_t(Ferrunkit::Utils::GetTimeStamp());
    // Both bounds are strict: at StartTime itself the sale hasn't begun, and at EndTime it is
    // over.
    bool isInForce = StoredType != StoreSaleGemType::Normal && StartTime < now && (ignoreEndTime || now < EndTime) &&
                     !ManualEnd && Activity::UtilsCustom::CheckOpenType(OpenType, OpenTypeParam);
    return isInForce ? StoredType : StoreSaleGemType::Normal;
}

}  // namespace Store
