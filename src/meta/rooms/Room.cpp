/*
 * Runs one room: it joins the saved progress in _data with the picture and the nodes that exist
 * only between InitGraphic and ClearGraphic. InitGraphic builds the picture, finds the camera,
 * makes the nodes and dresses them from the save. Later changes come in two halves, one that
 * writes the save and one that changes what is seen, and callers combine them. Camera moves keep
 * _centerPosition in step, so that offsets can be turned into screen positions. The longer shows
 * run as effects or routines and report back through callbacks.
 */
#include "meta/rooms/Room.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "assets/resources/PathManager.h"
#include "assets/resources/ResourcesManager.h"
#include "config/home_tables/DataVisiter.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Tween.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomNode.h"
#include "meta/rooms/view/RoomGraphic.h"
#include "meta/rooms/view/RoomScenery.h"

using Ferrunkit::DebugUtil;

Room::Room(int roomId, int resId, RoomType roomType)
    : _roomId(roomId), _roomResId(resId), _roomType(roomType), _data(roomId) {}

Room::~Room() = default;

void Room::Unlock() {
    if (!IsToBeContinuedRoomLevel()) _data.GetStorageRoom().Unlocked = true;
}

// Clear alone would leave no node on offer; Open writes the id again and unlocks the first ones.
// Nodes that are already on the screen aren't touched.
void Room::Reset() {
    _data.Clear();
    _data.Open();
}

// Asking can change the save: GetItemStorage makes a missing record, and it may unlock a style
// whose outside item the player owns, which is what sets the red point.
bool Room::HaveRedPoint() {
    for (auto& [nodeId, row] : _data.GetAllNode()) {
        for (const auto& style : DataVisiter::Instance().GetItemConfigContaisId(std::to_string(nodeId))) {
            if (int(_data.GetItemStorage(nodeId, style->itemId).Status) == RoomItem::RedPoint) return true;
        }
    }
    return false;
}

// --- Its picture ----------------------------------------------------------------------------------------------------

void Room::PreloadRoomCfg() {
    DataVisiter::Instance().GetRoomNodeViewConfig(_roomResId);
    DataVisiter::Instance().GetRoomNodeCfg(_roomId);
}

// The order matters: InitCamera looks for the camera under the new graphic, and
// InitItemFromStorage walks the nodes that InitNodes makes.
void Room::InitGraphic() {
    _graphic = std::make_unique<RoomGraphic>(*this);
    InitCamera();
    InitNodes();
    InitItemFromStorage();
}

// A place becomes a node only with both an entry in the view and a row in the table. An entry
// without a row is logged; a row without an entry is passed over in silence.
void Room::InitNodes() {
    auto view = DataVisiter::Instance().GetRoomNodeViewConfig(_roomResId);
    auto rows = DataVisiter::Instance().GetRoomNodeCfg(_roomId);
    if (rows.empty()) return DebugUtil::LogError("_roomId:{0} nodeGameConfigList is null ", _roomId);
    if (!view) return;
    for (const Home::Core::RoomNodeCfg& entry : view->roomNodes) {
        if (auto row = rows.First(&TableRoom_Node::id, int(entry.id))) {
            _nodes.push_back(std::make_unique<RoomNode>(entry, row, *this));
        } else {
            DebugUtil::LogError("gameconfig is null:{0}", entry.id);
        }
    }
}

void Room::InitItemFromStorage() {
    // In an exhibition room with nothing installed, the default styles are saved first, so that
    // the loop below finds them like any other choice.
    if (_roomType == RoomType::Exhibition && _data.GetAllFinishedNodeItems().empty()) {
        for (auto& node : _nodes) SetSelectedItem(node->Id(), node->Config().defaultRoomItem);
    }
    for (auto& node : _nodes) {
        std::string installed = _data.GetNodeSelectedItemId(node->Id());
        if (!node->GetItem(installed)) {
            node->ShowOldItem();
            continue;
        }
        node->RefreshNodeStatus();  // the game may have ended right after the purchase
        SetItem(node->Id(), installed, false, false);
        node->StartNormalAnimateOtherNodes();
    }
    // A pass of its own, after the loop above has refreshed the statuses that are tested here. A
    // node at Own or below hides nothing yet.
    for (auto& node : _nodes) {
        if (_roomType != RoomType::Normal || node->NodeStatus() <= RoomNode::Own) continue;
        for (auto& hidden : NodesHiddenBy(*node)) hidden->HideNode();
    }
}

bool Room::IsCurrentRoomReady() const {
    return _graphic && _graphic->IsReady() && std::ranges::all_of(_nodes, &RoomNode::IsReady);
}

void Room::InitAlongWithNodeGraphic() {
    for (auto& node : _nodes) ChangeAlongWithNodeGraphic(node->Id());
}

// The nodes go together with the picture, so afterwards Transform answers null and FindNode finds
// nothing, while _data stays. A second call returns at once.
void Room::ClearGraphic() {
    if (!_graphic) return;
    _graphic->Dispose();
    _graphic.reset();
    _nodes.clear();
    // For resource id 7 these are the atlases "Icon7" and "7".
    for (const char* atlas : {"Icon{0}", "{0}"}) {
        Ferrunkit::Asset::ResourcesManager::Instance().UnloadSpriteAtlasImmediateExist(Format(atlas, _roomResId));
    }
}

Ref<Node> Room::Transform() const { return _graphic ? _graphic->Transform() : nullptr; }

// --- Nodes and styles -----------------------------------------------------------------------------------------------

Ref<RoomNode> Room::FindNode(int64_t nodeId) const {
    auto found = std::ranges::find(_nodes, nodeId, &RoomNode::Id);
    return found == _nodes.end() ? nullptr : found->get();
}

Ref<RoomNode> Room::GetNode(int64_t nodeId) const {
    Ref<RoomNode> node = FindNode(nodeId);
    if (!node) DebugUtil::Log("Node not found:{0}", nodeId);
    return node;
}

// The style's id leads to its node: for "300101_2" node 300101 is looked up, and its current style
// must have exactly that id.
bool Room::IsShown(const std::string& itemId) const {
    Ref<RoomNode> node = FindNode(NodeOfStyle(itemId));
    return node && node->CurrentItem() && node->CurrentItem()->GraphicId() == itemId;
}

Room::Nodes Room::GetAllNodes() const {
    Nodes nodes;
    for (auto& node : _nodes) nodes.push_back(*node);
    return nodes;
}

Room::Nodes Room::GetAllPurchasedNode() const {
    Nodes nodes = GetAllNodes();
    std::erase_if(nodes, [](auto& node) { return node->NodeStatus() != RoomNode::HaveItemPurchased; });
    return nodes;
}

Room::Items Room::GetDisplayedItems() const {
    Items items;
    for (auto& node : _nodes) {
        if (node->CurrentItem()) items.push_back(node->CurrentItem());
    }
    return items;
}

Room::Items Room::GetAllItemsOfRoom() const {
    Items items;
    for (auto& node : _nodes) std::ranges::copy(node->ItemListWithOutOld(), std::back_inserter(items));
    return items;
}

Vec2 Room::GetRoomNodeScreenPos(int64_t nodeId) const {
    Ref<RoomNode> node = GetNode(nodeId);
    return node ? node->ScreenPos() : Vec2();
}

// Among the nodes under the finger the highest render queue wins, and on a tie the earlier one in
// _nodes stays. The queue is compared first, so a node behind the present hit isn't touch-tested
// at all.
Ref<RoomNode> Room::TapTest(Vec2 screenPos) const {
    Ref<RoomNode> hit;
    for (auto& node : _nodes) {
        bool isInFront = !hit || node->RenderQueue() > hit->RenderQueue();
        if (isInFront && node->TouchTest(screenPos)) hit = *node;
    }
    return hit;
}

void Room::SetItem(int64_t nodeId, const std::string& itemId, bool change, bool firstShowUp) {
    if (auto node = GetNode(nodeId)) node->SetItem(itemId, change, _roomType == RoomType::Exhibition, firstShowUp);
}

void Room::SetSelectedItem(int64_t nodeId, const std::string& itemId) {
    _data.GetNodeStorage(nodeId).SelectedItemId = itemId;
}

// Only a style at UnBuy goes through. With any other status, RedPoint among them, the call logs
// and leaves both the status and the selection as they were.
void Room::BuyItem(int64_t nodeId, const std::string& itemId) {
    StorageItem& item = _data.GetItemStorage(nodeId, itemId);
    if (int(item.Status) != RoomItem::UnBuy) return DebugUtil::Log("已购买家具,不重复解锁");
    SetSelectedItem(nodeId, itemId);
    item.Status = int(RoomItem::Received);
}

void Room::AutoInstallNode(const std::string& additionNodes) {
    for (int64_t nodeId : ReadNodeIds(additionNodes, ',')) {
        Ref<RoomNode> node = GetNode(nodeId);
        // Nodes past Own are skipped, so running the same list again doesn't count those as
        // purchases twice.
        if (!node || node->NodeStatus() > RoomNode::Own) continue;
        _data.BuyNodeSuccess(nodeId);
        const Items& styles = node->ItemListWithOutOld();
        // Each BuyItem that goes through also selects its style, so the last one would remain the
        // saved choice. That is why the first style saves its selection after this loop and not
        // before.
        for (auto& style : styles) BuyItem(nodeId, style->GraphicId());
        if (!styles.empty()) {
            styles.front()->SaveSelection();
            SetItem(nodeId, styles.front()->GraphicId(), true, false);
            styles.front()->Graphic().OnChangeDifferentAni(nullptr, false);
        }
        node->RefreshNodeStatus();
    }
}

void Room::UpdateNodeIfParentIs(int64_t nodeId, bool setEffectSprite) {
    for (auto& node : _nodes) {
        if (node->ParentId == nodeId) node->UpdateItemOffset(setEffectSprite);
    }
}

// nodeId is the node whose style has changed; those updated are the others that tie a part to one
// of its styles. Nodes that the player doesn't own yet are left alone.
void Room::ChangeAlongWithNodeGraphic(int64_t nodeId) {
    for (auto& node : _nodes) {
        auto& parts = node->Relations().PartAlongWithItems;
        bool follows = std::ranges::count(parts, nodeId, &NodeRelations::PartAlongWithItem::Node) > 0;
        if (follows && _data.IsNodeOwned(node->Id())) node->CheckPartAlongWith();
    }
}

void Room::CheckTriggeredSubPart() {
    for (auto& node : _nodes) {
        if (_data.IsNodeOwned(node->Id())) node->CheckTriggeredSubPart();
    }
}

// Uses FindNode, so an id in Node_Hide without a node here is left out and not logged.
Room::Nodes Room::NodesHiddenBy(const RoomNode& node) const {
    Nodes hidden;
    for (int nodeId : node.Config().Node_Hide) {
        if (auto other = FindNode(nodeId)) hidden.push_back(other);
    }
    return hidden;
}

void Room::HideNode(int64_t nodeId) {
    Ref<RoomNode> node = GetNode(nodeId);
    if (!node) return;
    for (auto& hidden : NodesHiddenBy(*node)) hidden->AnimateHideNode();
}

void Room::StartNormalAnimateOtherNodes(int64_t nodeId) {
    if (auto node = GetNode(nodeId)) node->StartNormalAnimateOtherNodes();
}

void Room::StartAnimateOtherNodes(int64_t nodeId) {
    if (auto node = GetNode(nodeId)) node->StartAnimateOtherNodes();
}

// --- The view -------------------------------------------------------------------------------------------------------

// The room covers all of the screen, with a hair to spare.
static float FittingHalfHeight() {
    constexpr float spare = 0.01f;
    Vec2 screen = Screen::Instance().Size();
    // 200 is half of the 100 design units to a world unit. On a 1000 by 500 screen the width
    // allows 1625 * 500 / 1000 = 812.5, less than 966, so the half height is 4.0625 - 0.01 =
    // 4.0525. At 1000 by 750 the width would allow 1218.75, so the height decides: 4.83 - 0.01 =
    // 4.82.
    return std::min(Room::DESIGN_HEIGHT, Room::DESIGN_WIDTH * screen.Y / screen.X) / 200 - spare;
}

// The fitting height is also kept in _cameraOrthographicSize, the full view against which FocusOn
// measures its limit and to which FocusOff returns.
void Room::InitCamera() {
    // The member Camera hides the class of that name, hence the leading colons.
    Camera = _graphic->Transform()->Get<::Camera>("Camera");
    Camera->HalfHeight = _cameraOrthographicSize = FittingHalfHeight();
    _centerPosition = {};
}

void Room::FitToScreen() {
    // Running tweens are stopped before the reset, or they would go on writing the old position
    // and height over it.
    Tween::KillAll(*Camera);
    Tween::KillAll(Camera->Host());
    Camera->Host().SetLocalPosition({});
    InitCamera();
}

void Room::MoveCamera(Vec3 position, float halfHeight) {
    constexpr float seconds = 0.5f;
    // The zoom belongs to the camera and the move to its host, so both are stopped; otherwise an
    // old and a new tween would write the same value.
    Tween::KillAll(*Camera);
    Tween::KillAll(Camera->Host());
    Tween::Move(Camera->Host(), position, seconds);
    Tween::Change(Camera, Camera->HalfHeight, halfHeight, seconds,
                  [camera = Camera](float value) { camera->HalfHeight = value; });
}

// A third of the way there, and so much nearer that nothing beyond the room's edge comes into view.
void Room::FocusOn(RoomNode& node) {
    constexpr float share = 1.f / 3, nearest = 0.6666666f;
    Ref<RoomItem> item = node.FocusTargetItem();
    // At two thirds of the full height or nearer, the camera stays where it is. The limit is
    // tested only before the move, so one focus may end below it.
    if (!item || !item->Graphic().IsReady() || Camera->HalfHeight <= _cameraOrthographicSize * nearest) return;
    Vec2 from = Camera->Host().Position().Flat(), view = Camera->ViewSize();
    Vec2 way = (item->Graphic().WorldPosition().Flat() - from) * share;
    // The height must shrink by as much as the view shifts; a sideways shift is first converted
    // through the aspect. With a view of 16 by 8 and an item 6 right and 3 up, way is (2, 1) and
    // nearer is max(2 * 8 / 16, 1) = 1. The half height goes from 4 to 3 and the half width from 8
    // to 6, so the right edge stays at 2 + 6 = 8 and the top at 1 + 3 = 4.
    float nearer = std::max(std::abs(way.X) * view.Y / view.X, std::abs(way.Y));
    MoveCamera(from + way, Camera->HalfHeight - nearer);
    // Kept in the units of node offsets, not of the world, and set at once although the camera is
    // still moving.
    _centerPosition = node.Offset() * share;
}

void Room::FocusOff() {
    if (Camera) MoveCamera({}, _cameraOrthographicSize);
    _centerPosition = {};
}

Vec2 Room::ConvertOffsetToScreenPos(Vec2 offset) const {
    Vec2 screen = Screen::Instance().Size();
    // The larger ratio matches a room that covers the screen. At 1625 by 1932 it is max(1, 2) = 2,
    // so with the centre at zero an offset of (100, 0) lands at (200 + 812.5, 966).
    return (offset - _centerPosition) * std::max(screen.X / DESIGN_WIDTH, screen.Y / DESIGN_HEIGHT) + screen / 2;
}

// --- Shows ----------------------------------------------------------------------------------------------------------

void Room::ShowDirtyStuff(bool show) {
    if (_graphic) _graphic->ShowDirtyStuffRoot(show);
}

void Room::ExecuteClean(Action callback) {
    if (!_graphic) return;
    // The flag is set before the callback, so the callback already finds NeedClean false. Without
    // a picture neither happens.
    auto end = [this, callback] {
        _data.GetStorageRoom().AlreadyClean = true;
        callback();
    };
    _graphic->ExecuteCleanEffect({this, end});
}

void Room::ManualExecuteClean(Action callback) {
    if (_graphic) _graphic->InitDirtyStuff(true);
    ExecuteClean(std::move(callback));
}

void Room::ShowBluePrint(Delegate<void(Animator&)> onAppear, Action onEnd) {
    if (_graphic) _graphic->ShowRoomBluePrint(std::move(onAppear), std::move(onEnd));
}

void Room::ToOriginDisplayState() {
    for (auto& node : _nodes) node->ClearToOriginGraphic();
}

void Room::ExecuteRoomCompleteShow(Action callback) {
    ManaulExecuteRoomCompleteShow(std::move(callback));
    // Noted when the show starts, not when it ends, so leaving midway doesn't bring the
    // celebration back.
    _data.GetStorageRoom().AlreadyComplete = true;
}

void Room::ManaulExecuteRoomCompleteShow(Action callback) {
    Nodes nodes = GetAllNodes();
    // The routine uses CurrentItem unchecked, so nodes without a style must go here.
    std::erase_if(nodes, [](auto& node) { return !node->CurrentItem() || !node->Transform()->IsOn(); });
    std::ranges::stable_sort(nodes, {},
                             [&](auto& node) { return int(_data.GetNodeStorage(node->Id()).PurchasedOrder); });
    // The routine runs on the picture's root, so the room must be shown when this is called.
    Transform()->StartRoutine(StartCompleteTimeLine(std::move(nodes), std::move(callback)));
}

// The furniture comes back piece by piece, as it was bought; then the photo is taken.
Routine Room::StartCompleteTimeLine(Nodes nodes, Action callback) {
    constexpr float betweenPieces = 0.4f, beforeFlash = 1.4f, flashSeconds = 2;
    co_await NextFrame();
    for (Ref<RoomNode> node : nodes) {
        node->BackToNormalGraphic();
        node->CurrentItem()->Graphic().OnCompleteShow();
        CommonEvent::DispatchEvent(EventEnum::OnRoomCompleteItemDrop, node->CurrentItem()->IsDissolution());
        co_await Seconds(betweenPieces);
    }
    co_await Seconds(beforeFlash);
    std::string path = Format("{0}/ep_Common_ ConstructionCompleted", PathManager::ROOM_EFFECT_PATH);
    // Room 1 takes the plain name; room 3 ends in "03" and room 12 in "012", as the zero is
    // written for each of them.
    if (_roomId != 1) path += Format("0{0}", _roomId);
    // If the effect can't be added, the flash event and its wait are skipped, but the callback
    // still comes.
    if (Ref<Node> flash = RoomScenery::Add(path, *Transform(), RoomResLayer::Item)) {
        CommonEvent::DispatchEvent(EventEnum::OnRoomCompleteFlashLight);
        co_await Seconds(flashSeconds);
        flash->Destroy();
    }
    callback();
}
