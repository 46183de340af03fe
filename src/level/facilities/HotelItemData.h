#pragma once
#include "config/core/FacilityTables.h"
#include "engine/draw/Sprite.h"
#include "level/facilities/FacilityEnums.h"

// Something that a facility makes or needs, a guest asks for, staff carry. It is passed as a Row, which may be none.
struct HotelItemData {
    static constexpr int CleaningType = 2, UnthrowableType = 3, LaundryType = 5;  // of ItemCfg

    int ItemId = 0;  // 0 among what is needed: it can be done without
    Row<ItemsConfig> ItemCfg;
    Row<HotelUpgradeConfig> UpgradeCfg;  // at the level that holds for it

    static Row<HotelItemData> Of(int itemId);  // at the level that it has now; none, with an error, when it is unknown
    bool IsLaundry() const { return ItemCfg && ItemCfg->Type == LaundryType; }
    std::string GetImage(bool isForUI = false) const;
    SpritePtr GetSprite(bool isForUI = false) const;
    SpritePtr GetVirtualSprite() const;  // its outline
};

// A facility that a guest asks for as a service.
struct HotelServiceData {
    Row<ToolsAreaConfig> ToolCfg;

    static Row<HotelServiceData> Of(int toolId);
    std::string GetImage() const { return ToolCfg ? ToolCfg->ServiceIcon : ""; }
    SpritePtr GetSprite() const;
    float GetTimeCost() const;
    SpecialServiceType ServiceType() const;
    int RelateAreaId() const { return ToolCfg ? ToolCfg->Image : 0; }  // where the service is given
};
