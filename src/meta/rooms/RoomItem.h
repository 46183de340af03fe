#pragma once
#include <memory>
#include <string>
#include <vector>

#include "config/home_tables/HomeTables.h"
#include "config/home_tables/HomeViewConfig.h"
#include "engine/core/Delegate.h"
#include "engine/draw/Sprite.h"
#include "meta/rooms/view/RoomItemGraphic.h"
#include "player/wallet/ItemData.h"

class RoomNode;

// One style of furniture for a node, or the old piece that stands there at first.
class RoomItem : public Object {
public:
    enum Status { Lock = -1, UnBuy, Pending, Received, RedPoint };

    RoomItem(Home::Core::RoomItemCfg viewConfig, RoomNode& node);

    const std::string& GraphicId() const { return _graphicConfig.id; }  // "300101_2"
    RoomNode& Node() const { return _node; }
    bool IsOld() const { return _graphicConfig.oldFurItemCfg->isOld; }
    bool IsInitOk() const { return _config || IsOld(); }
    bool IsDissolution() const;
    const Home::Core::AnimItemCfg& Motion() const { return *_graphicConfig.animItemCfg; }

    // Old furniture has none of these.
    const TableRoom_Item& Config() const { return *_config; }
    int Id() const { return _config->id; }
    int Exp() const { return _config->Item_Exp; }
    int SortOrder() const { return _config->SortOrder; }
    bool WatchVideo() const { return _config->Watch_Vedio; }
    bool IsExhibitionItemShow() const { return _config->isShow; }
    const std::vector<ItemData>& Price() const { return _price; }
    bool IsFree() const { return _price.empty(); }
    SpritePtr Icon() const;
    bool IsMagicWandItem = false;

    Status ItemStatus() const;
    void SetItemStatus(Status status);
    bool IsPurchased() const { return ItemStatus() == Received || ItemStatus() == Pending; }
    void CheckRedPoint() { SetItemStatus(Received); }
    void SaveSelection();
    void PendingReceived();  // just bought: it takes its place with a show

    // Its picture and all that moves it: item.Graphic().OnTap(). Empty until the style is first shown.
    RoomItemGraphic& Graphic() { return _graphic; }
    void UpdateSpriteAndOffset();
    void CheckTriggeredSubPart();
    bool TouchTest(Vec2 screen) const { return !IsOld() && _graphic.TouchTest(screen); }

private:
    void ToggleSubPart(int64_t nodeId, const std::string& path, bool active);

    RoomNode& _node;
    Home::Core::RoomItemCfg _graphicConfig;
    Row<TableRoom_Item> _config;
    std::vector<ItemData> _price;
    RoomItemGraphic _graphic{*this};
};
