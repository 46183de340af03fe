/*
 * Turns item and tool ids into data that can be drawn, timed and compared, by joining config rows
 * with the levels held in the upgrade model. The item's pictures all come from its upgrade row, so
 * they follow the level at which the item was built. The service data keeps only its tool row and
 * asks for the time cost anew at each call.
 */
#include "level/facilities/HotelItemData.h"

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "level/ClientMgr.h"
#include "player/HotelUtils.h"
#include "player/upgrades/HotelUpgradeModel.h"

using Ferrunkit::DebugUtil;

// Both rows are required, and lacking either gives null after an error. A missing picture is only
// logged, and the item is still returned, so callers can get one without a sprite.
Row<HotelItemData> HotelItemData::Of(int itemId) {
    HotelConfigManager& tables = HotelConfigManager::Instance();
    int level = ClientMgr::Instance().UpgradeModel->GetItemLevelByID(itemId);
    HotelItemData item{itemId, tables.GetItemConfigByID(itemId), tables.GetUpgradeConfigByIDAndLevel(itemId, level)};
    if (!item.ItemCfg) {
        DebugUtil::LogError("获取itemId = {0}物品配置信息为null", itemId);
        return nullptr;
    }
    if (!item.UpgradeCfg) {
        DebugUtil::LogError("获取itemId = {0}物品升级配置信息为null", itemId);
        return nullptr;
    }
    if (!item.GetSprite()) DebugUtil::LogError("获取itemId = {0}物品图片为null", itemId);
    return Row(std::move(item));
}

// A combined item has its picture chosen by the upgrade model. Others use ImageUI for the UI when
// it is filled in, and fall back on the map's Image.
std::string HotelItemData::GetImage(bool isForUI) const {
    if (!UpgradeCfg) return "";
    if (UpgradeCfg->IsCombine) return ClientMgr::Instance().UpgradeModel->GetCombineImage(UpgradeCfg->ItemId, isForUI);
    return isForUI && !UpgradeCfg->ImageUI.empty() ? UpgradeCfg->ImageUI : UpgradeCfg->Image;
}

SpritePtr HotelItemData::GetSprite(bool isForUI) const { return HotelUtils::GetMapSprite(GetImage(isForUI)); }

SpritePtr HotelItemData::GetVirtualSprite() const {
    return HotelUtils::GetMapSprite(UpgradeCfg ? UpgradeCfg->ImageVirtual : "");
}

Row<HotelServiceData> HotelServiceData::Of(int toolId) {
    return Row(HotelServiceData{HotelConfigManager::Instance().GetToolsAreaConfigById(toolId)});
}

SpritePtr HotelServiceData::GetSprite() const {
    return ToolCfg ? HotelConfigManager::Instance().GetToolsAreaIconById(ToolCfg->Id) : nullptr;
}

// Without a tool or an upgrade config the service costs no time.
float HotelServiceData::GetTimeCost() const {
    Row<HotelUpgradeConfig> upgrade =
        ToolCfg ? ClientMgr::Instance().UpgradeModel->GetConfigByID(ToolCfg->Id) : nullptr;
    return upgrade ? upgrade->TimeCost : 0;
}

SpecialServiceType HotelServiceData::ServiceType() const {
    return ToSpecialServiceType(ToolCfg ? ToolCfg->SpecialServiceType : 0);
}
