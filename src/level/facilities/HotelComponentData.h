#pragma once
#include "level/facilities/HotelItemData.h"

// All that the tables say of one facility at its present level.
struct HotelComponentData {
    HotelComponentData() = default;
    HotelComponentData(Row<ResponseAreaConfig> area, Row<ToolsAreaConfig> tool, Row<HotelUpgradeConfig> upgrade,
                       bool unlock);

    void Upgrade(Row<HotelUpgradeConfig> config);
    void UpdateOutput();    // each at the level of the upgrade that it goes with; not while locked
    void UpdateItemNeed();  // each at the level at which its maker makes it

    Row<ResponseAreaConfig> AreaCfg;
    Row<ToolsAreaConfig> ToolCfg;
    Row<HotelUpgradeConfig> UpgradeCfg;
    Rows<HotelItemData> Output, ItemNeed;
    bool IsUnlock = false;
};
