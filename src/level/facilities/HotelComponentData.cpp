/*
 * Joins the config tables with the player's upgrades to tell what a facility makes and needs.
 * Construction fills both lists; a later Upgrade swaps the upgrade row and rebuilds only the
 * output, so needs stay as they were until UpdateItemNeed is called. ToolCfg has to be set before
 * either list is built, as both read it unchecked.
 */
#include "level/facilities/HotelComponentData.h"

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "level/ClientMgr.h"
#include "player/upgrades/HotelUpgradeModel.h"

static Row<HotelItemData> ItemAtLevel(int itemId, int level) {
    HotelConfigManager& tables = HotelConfigManager::Instance();
    return Row(
        HotelItemData{itemId, tables.GetItemConfigByID(itemId), tables.GetUpgradeConfigByIDAndLevel(itemId, level)});
}

// The level at which the first station that makes an item does so.
static int LevelOfProduct(int itemId) {
    HotelConfigManager& tables = HotelConfigManager::Instance();
    HotelUpgradeModel& upgrades = *ClientMgr::Instance().UpgradeModel;
    for (const auto& row : tables.HotelConfigsUpgrade) {
        Row<ToolsAreaConfig> maker = tables.GetToolsAreaConfigById(row->ItemId);
        // Output and RelateID are read as pairs by position, so a maker whose lists differ in
        // length is passed over, as is one that the player's upgrades do not hold.
        if (!maker || !upgrades.GetUpgradeItemByID(maker->Id) || maker->Output.size() != maker->RelateID.size())
            continue;
        auto output = std::ranges::find(maker->Output, itemId);
        if (output == maker->Output.end()) continue;
        // With Output {7, 9} and RelateID {21, 22}, item 9 is at position 1 and takes the level of
        // 22. The first maker found decides, even if its related upgrade is missing and the answer
        // is 0.
        auto related = upgrades.GetUpgradeItemByID(maker->RelateID[size_t(output - maker->Output.begin())]);
        return related ? related->Level() : 0;
    }
    return 0;
}

HotelComponentData::HotelComponentData(Row<ResponseAreaConfig> area, Row<ToolsAreaConfig> tool,
                                       Row<HotelUpgradeConfig> upgrade, bool unlock)
    : AreaCfg(std::move(area)), ToolCfg(std::move(tool)), IsUnlock(unlock) {
    UpdateItemNeed();
    Upgrade(std::move(upgrade));
}

void HotelComponentData::Upgrade(Row<HotelUpgradeConfig> config) {
    UpgradeCfg = std::move(config);
    UpdateOutput();
}

void HotelComponentData::UpdateOutput() {
    const List<int>&ids = ToolCfg->Output, &related = ToolCfg->RelateID;
    // A locked facility, or one with nothing to pair, keeps the Output it had.
    if (!IsUnlock || ids.empty() || related.empty()) return;
    if (ids.size() != related.size()) {
        return Ferrunkit::DebugUtil::LogError("{0} 配置错误，产出物数量和关联物数量不匹配 {1} != {2}", ToolCfg->Id,
                                              ids.size(), related.size());
    }
    const Rows<HotelUpgradeConfig>& rows = HotelConfigManager::Instance().HotelConfigsUpgrade;
    // Started over, so that repeated upgrades do not pile up items.
    Output = nullptr;
    for (size_t i = 0; i < ids.size(); ++i) {
        // Ids below 1 and items with no upgrade row are left out, so Output can be shorter than
        // the configured list and its positions need not match RelateID.
        if (ids[i] < 1 || !rows.First(&HotelUpgradeConfig::ItemId, ids[i])) continue;
        auto upgrade = ClientMgr::Instance().UpgradeModel->GetUpgradeItemByID(related[i]);
        Output.push_back(ItemAtLevel(ids[i], upgrade ? upgrade->Level() : 1));
    }
}

void HotelComponentData::UpdateItemNeed() {
    const List<int>& ids = ToolCfg->ItemNeed;
    if (ids.empty()) return;
    ItemNeed = nullptr;
    for (int id : ids) {
        if (id > 0) ItemNeed.push_back(ItemAtLevel(id, LevelOfProduct(id)));
        // A 0 among several ids becomes a blank item: {5, 0} gives item 5 and a blank one. A lone
        // 0 adds nothing, which leaves the list empty.
        if (id == 0 && ids.size() > 1) ItemNeed.push_back(Row(HotelItemData()));
    }
}
