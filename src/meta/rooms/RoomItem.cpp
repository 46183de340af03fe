#include "meta/rooms/RoomItem.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "config/home_tables/DataVisiter.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomNode.h"

using Ferrunkit::DebugUtil;

RoomItem::RoomItem(Home::Core::RoomItemCfg viewConfig, RoomNode& node)
    : _node(node), _graphicConfig(std::move(viewConfig)), _config(DataVisiter::Instance().GetItemConfig(GraphicId())) {
    if (IsOld()) return;
    if (!_config) {
        DebugUtil::LogWarning("room item config is null:{0}", GraphicId());
        DebugUtil::LogError("room item configc is null :{0}", GraphicId());
        return;
    }
    for (const std::string& entry : SplitList(_config->Item_Price, ';')) _price.push_back(ItemData::Parse(entry));
}

bool RoomItem::IsDissolution() const { return _node.Config().changeType == RoomNode::LastAtalsReplace; }

SpritePtr RoomItem::Icon() const {
    if (IsOld()) return nullptr;
    int resId = _node.Room().ResId();
    std::string names[] = {GraphicId().substr(GraphicId().rfind('#') + 1) + "_2d_256", _config->beijzhu6};
    if (resId == 6006 || resId == 6008) std::swap(names[0], names[1]);  // rooms whose rows know their icons better
    auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
    for (const std::string& name : names) {
        if (SpritePtr icon = resources.GetSpriteVariant(Format("Icon{0}", resId), name, true)) return icon;
    }
    return nullptr;
}

RoomItem::Status RoomItem::ItemStatus() const {
    return Status(_node.Room().Data().GetItemStatus(_node.Id(), GraphicId()));
}

void RoomItem::SetItemStatus(Status status) {
    _node.Room().Data().GetItemStorage(_node.Id(), GraphicId()).Status = int(status);
}

void RoomItem::SaveSelection() { _node.Room().SetSelectedItem(_node.Id(), GraphicId()); }

void RoomItem::PendingReceived() {
    _node.SetItem(GraphicId(), true, true, false);
    _graphic.OnChangeDifferentAni(nullptr, true);
}

// Where it stands may depend on the style of another node; the last place that applies is taken.
void RoomItem::UpdateSpriteAndOffset() {
    Vec2 offset;
    for (const auto& place : _graphicConfig.offsetItemCfg->pos) {
        if (!place->key.empty()) _node.ParentId = NodeOfStyle(place->key);
        if (place->key.empty() || _node.Room().IsShown(place->key)) offset = {place->value.x, place->value.y};
    }
    _graphic.SetItemSprite(offset);
    CheckTriggeredSubPart();
}

// The old furniture undoes what a style has changed that was only tried on.
void RoomItem::CheckTriggeredSubPart() {
    bool isFurnished = !IsOld();
    for (const auto& part : _node.Relations().PartShowByOtherNode) ToggleSubPart(part.Node, part.Path, isFurnished);
    for (const auto& part : _node.Relations().PartHideByOtherNode) ToggleSubPart(part.Node, part.Path, !isFurnished);
}

void RoomItem::ToggleSubPart(int64_t nodeId, const std::string& path, bool active) {
    Ref<RoomNode> node = _node.Room().FindNode(nodeId);
    if (!node || !_node.Room().Data().IsNodeOwned(nodeId)) return;
    Ref<RoomItem> item = nodeId == _node.Id() ? this : node->CurrentItem();
    if (item) item->Graphic().ToggleSubPart(path, active);
}
