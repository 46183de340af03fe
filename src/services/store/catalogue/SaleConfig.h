#pragma once
#include <cstdint>
#include <string>

namespace Ferrunkit::Network::API::Protocol {
class ShopSaleConfig;
}

namespace Store {

enum class StoreSaleGemType { Normal, HandselMultiples, SecondDiscount, BuyGetFree, BuyGetSpin };
enum class StoreSaleGemDisplayStyle { None, Button, RedPoint };
const char* NameOf(StoreSaleGemType type);

// A product that the server has put on sale for a time.
//   SecondDiscount: the product Data3 is sold in its place, at Data2 percent less.
//   BuyGetFree: who buys it Data1 times gets it Data2 times more.
struct SaleConfig {
    static SaleConfig From(const Ferrunkit::Network::API::Protocol::ShopSaleConfig& row);  // a faulty one is Normal

    // Normal, unless it is in force: it has begun, hasn't ended, and the player meets its conditions.
    StoreSaleGemType GetStoreSaleType(bool ignoreEndTime) const;
    StoreSaleGemType StoreSaleType() const { return GetStoreSaleType(false); }

    int ShopItemId = 0;
    StoreSaleGemType StoredType = StoreSaleGemType::Normal;
    int StoreSaleData1 = 0, StoreSaleData2 = 0, StoreSaleData3 = 0;
    StoreSaleGemDisplayStyle DisplayStyle = StoreSaleGemDisplayStyle::None;
    std::string Config, OpenType, OpenTypeParam;
    std::string StoreSaleInsId;           // purchases are counted under it
    uint64_t StartTime = 0, EndTime = 0;  // milliseconds since 1970
    bool ManualEnd = false;
};

}  // namespace Store
