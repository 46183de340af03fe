#include "meta/rooms/RoomNode.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/draw/Camera.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomItem.h"
#include "player/wallet/UserData.h"

RoomNode::RoomNode(Home::Core::RoomNodeCfg graphicConfig, Row<TableRoom_Node> config, class Room& room)
    : _graphicConfig(std::move(graphicConfig)),
      _config(std::move(config)),
      _relations(*_config),
      _room(room),
      _transform(room.Transform()->AddChild(Format("Node_{0}", Id()))) {
    for (const Home::Core::RoomItemCfg& entry : _graphicConfig.ItemCfgs) {
        auto item = std::make_unique<RoomItem>(entry, *this);
        if (!item->IsInitOk()) continue;
        if (!item->IsOld()) _offeredItems.push_back(*item);
        _itemList.push_back(std::move(item));
    }
    if (_itemList.empty()) Ferrunkit::DebugUtil::LogError("initItems error,node id is {0}", Id());
    std::ranges::stable_sort(_offeredItems, {}, [](auto& item) { return item->SortOrder(); });
}

RoomNode::~RoomNode() = default;

int RoomNode::RenderQueue() const { return _graphicConfig.baseNodeCfg->renderQueue + ::Room::QUEUE_BASE_ITEM; }

// --- What the player has of it --------------------------------------------------------------------------------------

int RoomNode::NodeStatus() const { return _room.Data().GetNodeStatus(Id()); }

void RoomNode::RefreshNodeStatus() {
    if (_room.Data().IsExhibitionRoom()) return;
    auto isReceived = [](auto& item) { return item->ItemStatus() == RoomItem::Received; };
    if (std::ranges::all_of(_offeredItems, isReceived)) {
        _room.Data().SetNodeStatus(Id(), AllItemPurchased);
    } else if (std::ranges::any_of(_offeredItems, isReceived)) {
        _room.Data().SetNodeStatus(Id(), HaveItemPurchased);
    }
}

int RoomNode::CurrentEarnedExp() const { return _room.Data().GetNodeStorage(Id()).EarnedExp; }

void RoomNode::SetCurrentEarnedExp(int exp) { _room.Data().GetNodeStorage(Id()).EarnedExp = exp; }

bool RoomNode::PreviewGreen() const {
    return std::ranges::all_of(
        _offeredItems, [](auto& item) { return (item->IsFree() && !item->WatchVideo()) || item->IsPurchased(); });
}

bool RoomNode::HaveRedPointItem() const {
    return std::ranges::any_of(_offeredItems, [](auto& item) { return item->ItemStatus() == RoomItem::RedPoint; });
}

bool RoomNode::HaveItemCanDecorByWand() const {
    using Gameplay::UserData;
    for (auto& item : _offeredItems) {
        if (item->IsFree() || item->ItemStatus() != RoomItem::UnBuy) continue;
        const ItemData& price = item->Price().front();
        if (price.Id == UserData::MagicWand && UserData::CanAfford(price)) return true;
    }
    return false;
}

bool RoomNode::HaveMagicWandItem() const {
    return std::ranges::any_of(_offeredItems, [](auto& item) { return item->IsMagicWandItem; });
}

// --- The style that it shows ----------------------------------------------------------------------------------------

Ref<RoomItem> RoomNode::FocusTargetItem() const {
    return _currentItem || _itemList.empty() ? _currentItem : Ref<RoomItem>(*_itemList.front());
}

Ref<RoomItem> RoomNode::GetItem(const std::string& itemId) const {
    auto found = std::ranges::find(_itemList, itemId, &RoomItem::GraphicId);
    return found == _itemList.end() ? nullptr : found->get();
}

Ref<RoomItem> RoomNode::OldItem() const {
    auto found = std::ranges::find_if(_itemList, &RoomItem::IsOld);
    return found == _itemList.end() ? nullptr : found->get();
}

void RoomNode::SetItem(const std::string& itemId, bool onSelectEffect, bool onConfirm, bool onFirstShowUp) {
    if (itemId.empty()) {
        ShowOldItem();
        return _room.UpdateNodeIfParentIs(Id(), onConfirm);
    }
    if (Ref<RoomItem> item = GetItem(itemId)) {
        SwitchTo(*item, onConfirm);
        if (onFirstShowUp) {
            item->Graphic().OnFirstShowUp();
        } else if (onSelectEffect) {
            item->Graphic().OnSelected();
        }
    }
    CheckPartAlongWith();
    _room.ChangeAlongWithNodeGraphic(Id());
    _room.UpdateNodeIfParentIs(Id(), onConfirm);
}

void RoomNode::SwitchTo(RoomItem& item, bool onConfirm) {
    std::vector<SpritePtr> before;
    if (_currentItem) {
        before = _currentItem->Graphic().GetSprites();
        if (!_tempTransSprites) _tempTransSprites = before;
        _currentItem->Graphic().Clear();
    }
    _currentItem = item;
    item.UpdateSpriteAndOffset();
    if (!onConfirm) return;
    if (item.IsDissolution() && !before.empty()) {
        item.Graphic().SetLastRender(*_tempTransSprites);
        if (_room.Type() == ::Room::RoomType::Exhibition) item.Graphic().OnChangeDifferentAni(nullptr, false);
    }
    _tempTransSprites.reset();
}

void RoomNode::ShowOldItem() {
    if (Ref<RoomItem> old = OldItem()) return SetItem(old->GraphicId(), false, false, false);
    if (_currentItem) _currentItem->Graphic().Clear();
}

void RoomNode::resetDefault() {
    std::string installed = _room.Data().GetNodeSelectedItemId(Id());
    SetItem(installed, true, false, false);
    if (Ref<RoomItem> item = GetItem(installed)) item->Graphic().OnDeSelect(nullptr);
}

void RoomNode::UpdateItemOffset(bool setEffectSprite) {
    if (_currentItem) SetItem(_currentItem->GraphicId(), false, setEffectSprite, false);
}

void RoomNode::CheckPartAlongWith() {
    if (!_currentItem) return;
    for (const NodeRelations::PartAlongWithItem& part : _relations.PartAlongWithItems) {
        if (_room.Data().IsNodeOwned(part.Node) && _room.IsShown(part.Item)) {
            _currentItem->Graphic().OnlyShowPart(part.Path);
        }
    }
}

void RoomNode::CheckTriggeredSubPart() {
    if (_currentItem) _currentItem->CheckTriggeredSubPart();
}

void RoomNode::SwitchLight(bool lightOn) {
    if (_currentItem) _currentItem->Graphic().SwitchLight(lightOn);
}

void RoomNode::ShowNodeBubble(bool show) {
    if (Bubble) Bubble->SetActive(show);
}

void RoomNode::HideNode() { _transform->SetActive(false); }

void RoomNode::AnimateHideNode() {
    if (_room.Type() == ::Room::RoomType::Exhibition || !_currentItem) return;
    _currentItem->Graphic().PLayAppear({this, &RoomNode::HideNode});
}

std::vector<Ref<RoomItem>> RoomNode::AnimatedOthers() const {
    std::vector<Ref<RoomItem>> items;
    for (int64_t nodeId : _relations.AnimateOtherNodes) {
        Ref<RoomNode> other = _room.FindNode(nodeId);
        if (other && other->NodeStatus() > Own && other->CurrentItem()) items.push_back(other->CurrentItem());
    }
    return items;
}

void RoomNode::StartNormalAnimateOtherNodes() {
    if (_relations.AnimateOtherNodes.empty()) return;
    if (_currentItem) _currentItem->Graphic().PlayNormal();
    for (auto& item : AnimatedOthers()) item->Graphic().PlayNormal();
}

void RoomNode::StartAnimateOtherNodes() {
    for (auto& item : AnimatedOthers()) item->Graphic().PlaySpecial();
}

void RoomNode::ClearToOriginGraphic() {
    _completeShowTempRoomItem = _currentItem;
    Ref<RoomItem> old = OldItem();
    SetItem(old ? old->GraphicId() : "", false, true, false);
}

void RoomNode::BackToNormalGraphic() {
    SetItem(_completeShowTempRoomItem ? _completeShowTempRoomItem->GraphicId() : "", false, true, false);
    AnimateOldItem();
}

void RoomNode::AnimateOldItem() {
    for (auto& item : _itemList) {
        if (!item->IsOld()) continue;
        item->Graphic().Toggle(true);
        item->Graphic().Disappear();
    }
}

// --- Where it is ----------------------------------------------------------------------------------------------------

Vec2 RoomNode::Offset() const {
    if (_currentItem) return _currentItem->Graphic().Offset();
    for (const Home::Core::RoomItemCfg& entry : _graphicConfig.ItemCfgs) {
        if (auto& places = entry.offsetItemCfg->pos; !places.empty()) return {places[0]->value.x, places[0]->value.y};
    }
    return {};
}

Vec2 RoomNode::ScreenPos() const { return _room.ConvertOffsetToScreenPos(Offset()); }

Vec3 RoomNode::WorldPos() const { return _room.Camera->ScreenToWorld(ScreenPos()); }

bool RoomNode::TouchTest(Vec2 screen) const { return _currentItem && _currentItem->TouchTest(screen); }

bool RoomNode::IsReady() const { return !_currentItem || _currentItem->Graphic().IsReady(); }
