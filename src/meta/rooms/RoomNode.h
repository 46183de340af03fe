#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "config/home_tables/HomeTables.h"
#include "config/home_tables/HomeViewConfig.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"
#include "meta/rooms/NodeRelations.h"
#include "player/wallet/ItemData.h"

class RoomItem;

// A place in the room that is shown. It owns the styles of furniture that can stand there, and shows one of them.
class RoomNode : public Object {
public:
    enum Status { Lock, Unlock, Own, HaveItemPurchased, AllItemPurchased };
    enum ChangeType { LastAtalsReplace = 1 };  // walls and floors: a new style dissolves out of the last

    RoomNode(Home::Core::RoomNodeCfg graphicConfig, Row<TableRoom_Node> config, class Room& room);
    ~RoomNode() override;

    int Id() const { return _config->id; }
    const TableRoom_Node& Config() const { return *_config; }
    const NodeRelations& Relations() const { return _relations; }
    class Room& Room() const { return _room; }
    Ref<Node> Transform() const { return _transform; }
    int RenderQueue() const;
    ItemData UnlockCost() const { return ItemData::Parse(_config->Unlock_Cost); }
    ItemData Price() const { return UnlockCost(); }
    int64_t ParentId = 0;  // the node on which its style stands
    Ref<Node> Bubble;      // set by the decoration window

    int NodeStatus() const;
    void RefreshNodeStatus();  // after a style has been bought
    int CurrentEarnedExp() const;
    void SetCurrentEarnedExp(int exp);
    bool PreviewGreen() const;  // nothing is left to pay or watch for
    bool HaveRedPointItem() const;
    bool HaveItemCanDecorByWand() const;
    bool HaveMagicWandItem() const;

    Ref<RoomItem> CurrentItem() const { return _currentItem; }
    Ref<RoomItem> FocusTargetItem() const;
    Ref<RoomItem> GetItem(const std::string& itemId) const;
    const std::vector<Ref<RoomItem>>& ItemListWithOutOld() const { return _offeredItems; }  // as the panel lists them

    // Shows a style; "": the old furniture.
    void SetItem(const std::string& itemId, bool onSelectEffect, bool onConfirm, bool onFirstShowUp);
    void ShowOldItem();
    void resetDefault();  // back to the style that is saved
    void UpdateItemOffset(bool setEffectSprite);
    void CheckPartAlongWith();
    void CheckTriggeredSubPart();
    void SwitchLight(bool lightOn);
    void ShowNodeBubble(bool show);
    void HideNode();
    void AnimateHideNode();
    void StartNormalAnimateOtherNodes();
    void StartAnimateOtherNodes();

    void ClearToOriginGraphic();  // for the celebration: the old furniture once more,
    void BackToNormalGraphic();   // and then the new
    void AnimateOldItem();

    Vec2 Offset() const;  // from the room's middle
    Vec2 ScreenPos() const;
    Vec3 WorldPos() const;
    bool TouchTest(Vec2 screen) const;
    bool IsReady() const;

private:
    void SwitchTo(RoomItem& item, bool onConfirm);
    Ref<RoomItem> OldItem() const;
    std::vector<Ref<RoomItem>> AnimatedOthers() const;

    Home::Core::RoomNodeCfg _graphicConfig;
    Row<TableRoom_Node> _config;
    NodeRelations _relations;
    class Room& _room;
    Ref<Node> _transform;
    std::vector<std::unique_ptr<RoomItem>> _itemList;
    std::vector<Ref<RoomItem>> _offeredItems;
    Ref<RoomItem> _currentItem, _completeShowTempRoomItem;
    std::optional<std::vector<SpritePtr>> _tempTransSprites;  // of what stood there before any style was tried on
};
