/*
 * Reads a module's text into one table without asking for a group, and fetches a product's price.
 * A failure in either is logged and not thrown, so callers go on.
 */
#include "events/common/offers/SoldBundles.h"

#include "app/core/DebugUtil.h"
#include "config/ConfigText.h"
#include "ui/common/CommonUtils.h"

namespace Activity::SoldBundles {

void LoadAllGroups(const Module& module, const ConfigTable& table) {
    if (!LoadTables(LoadText(module.Path), {table})) Ferrunkit::DebugUtil::LogError("Load {0} error!", module.Path);
}

std::string Price(int shopId) {
    std::string price = CommonUtils::GetLocalizedPriceString(shopId);
    if (price.empty()) Ferrunkit::DebugUtil::LogError("商品配置错误 {0}", shopId);
    return price;
}

}  // namespace Activity::SoldBundles
