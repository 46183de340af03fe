/*
 * Decides which places of the current room have a bubble, puts the bubbles on the screen and shows
 * a reminder hand on one of them. UpdateBubbles picks the places by the kind of room and the mode,
 * ShowBubble makes or refreshes a bubble for each, and UpdateBubblePos lets the layout push
 * overlapping ones apart. Bubbles are kept in _uiBubbles by place id and are switched off here
 * rather than removed, so a lookup can return one that isn't visible.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "level/ClientMgr.h"
#include "meta/decoration/CleanButton.h"
#include "meta/decoration/UIBubble.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomNode.h"
#include "meta/rooms/visits/MethodInjector.h"
#include "player/wallet/UserData.h"
#include "ui/tasks/QuietHint.h"
#include "ui/window/UIRoot.h"

Ref<UIBubble> UIDecorationMainController::GetBubble(int nodeId) const {
    auto* bubble = _uiBubbles.Find(nodeId);
    return bubble ? bubble->get() : nullptr;
}

Ref<Node> UIDecorationMainController::GetBubbleTransform(int nodeId) const {
    auto bubble = GetBubble(nodeId);
    return bubble ? bubble->RectTransform() : nullptr;
}

void UIDecorationMainController::ShowAllBubbles(bool show) {
    for (auto& [id, bubble] : _uiBubbles) bubble->SetActive(show);
}

void UIDecorationMainController::ShowNewBubble(int64_t nodeId) { ShowBubble(int(nodeId)); }

// In the preview home's buttons are out of the way.
Ref<Node> UIDecorationMainController::SpaceForBubbles() const {
    return InPreviewMode() ? _safeArea : GetItem("Root/Sides/BetweenButtons");
}

void UIDecorationMainController::ShowBubble(int nodeId) {
    Room& room = *CurrentRoom();
    auto node = room.FindNode(nodeId);
    if (!node) return Ferrunkit::DebugUtil::LogError("node is null {0}", nodeId);
    // Looking an id up this way adds an empty entry the first time. The bubble is then made from
    // the template, and later calls reuse it.
    auto& bubble = _uiBubbles[nodeId];
    if (!bubble) bubble = std::make_unique<UIBubble>(*this, *node, _bubbleTemplate->CopyTo(*_screenOrigin));
    // Makes a reused bubble follow the node object found just now.
    bubble->SetNewNode(*node);
    node->Bubble = bubble->Scenode();

    UIRoot& ui = UIRoot::Instance();
    // The screen position is scaled to canvas units: 400 at a scale of 0.5 becomes 200. This has
    // to come before UpdateStatus, where the bubble's height decides which panel for missing
    // currency is made.
    bubble->PlaceAt(room.GetRoomNodeScreenPos(nodeId) * ui.GetCanvasScale());
    ui.FitUIPos(bubble->Scenode(), SpaceForBubbles());
    // In the showroom only places with a red point get a visible bubble.
    bubble->SetActive(room.Type() != Room::RoomType::Exhibition || node->HaveRedPointItem());
    bubble->UpdateStatus(InPreviewMode(), MethodInjector::I().NodeAffordable(*node));
}

bool UIDecorationMainController::ShouldNotShowBubbles() {
    using enum ::DecoStatus;
    return Status() == NeedClean || Status() == Decorating || Status() == ItemAniPlaying || Status() == EffectFlying;
}

void UIDecorationMainController::UpdateBubbles() {
    auto room = Gameplay::RoomManager::Instance().CurrentInRoom();
    if (!IsOpen() || !room) return;
    // The hook is given the window's own rule to consult, and the hook's answer decides.
    if (MethodInjector::I().ExCantShowBubbles({this, &UIDecorationMainController::ShouldNotShowBubbles})) return;
    CommonEvent::DispatchEvent(EventEnum::OnBubbleShow);
    Gameplay::RoomData& data = room->Data();
    data.UpdateCurrentSuggestNode();
    // The showroom is tested before preview mode, so all its places are wanted in either mode.
    auto wanted = data.IsExhibitionRoom() ? data.GetAllNode()
                  : InPreviewMode()       ? data.GetAllPreviewNode()
                                          : data.SuggestNodesDic();
    // With nothing wanted, the loop below switches every bubble off.
    if (room->NeedClean()) wanted.clear();

    // Those that stay aren't switched off in between: they would pop up anew.
    for (auto& [id, bubble] : _uiBubbles) {
        if (!wanted.Has(id)) bubble->SetActive(false);
    }
    for (auto& [id, row] : wanted) ShowBubble(id);
    isBubbleBoardShowing = false;
    UpdateBubblePos();
}

void UIDecorationMainController::UpdateBubblePos() {
    std::vector<FDGNode> markers;
    for (auto& [id, bubble] : _uiBubbles) {
        if (bubble->IsActive()) markers.push_back(bubble->AsMarker());
    }
    const Node& space = *SpaceForBubbles();
    // The layout works in the coordinates of _screenOrigin, under which the bubbles are made, so
    // the corner of the space is brought there by way of world coordinates.
    Vec2 corner = _screenOrigin->ToLocal(space.ToWorld(space.Area().Min())).Flat();
    Rect area{corner.X, corner.Y, space.Size().X, space.Size().Y};
    BubbleFDG::StartSimulatePos(markers, area, [this](int id, Vec2 position) { GetBubble(id)->GlideTo(position); });
}

void UIDecorationMainController::HideBoards(std::optional<int> butThatOf) {
    // Without an id all boards close at once. With one, the others close with their animation. An
    // id of -1 spares none but still animates.
    for (auto& [id, bubble] : _uiBubbles) bubble->HideStarBoard(butThatOf);
    if (butThatOf.value_or(-1) == -1) isBubbleBoardShowing = false;
    if (ShowingCleanBoard()) _cleanBtn->HideBoard();
}

// --- The hand that reminds a new player of stars ---------------------------------------------------------------------

bool UIDecorationMainController::ShouldShowDecoTip() {
    constexpr int FirstLevel = 5, LastMap = 12;
    // A true result means that the module has decided, and show holds its answer.
    if (bool show = false; MethodInjector::I().Module().ShouldShowDecoTip(show)) return show;
    const ClientMgr& client = ClientMgr::Instance();
    Ref<Room> room = Gameplay::RoomManager::Instance().CurrentInRoom();
    bool isInShowroom = room && room->Type() == Room::RoomType::Exhibition;
    return client.CurLevel() >= FirstLevel && client.CurMapId() <= LastMap && !isInShowroom &&
           Gameplay::UserData::GetRes(Gameplay::UserData::Star) > 0;
}

// It comes from the side of the screen's middle.
static Ref<Node> ShowDecoTip(Node& bubble) {
    constexpr float Inward = 20;
    bool isRight = bubble.Position().X > 0, isUp = bubble.Position().Y > 0;
    // A bubble at (100, -50) is in quadrant 4, so its hand sits at (-20, 20), towards the middle.
    // Zero counts as left and as down.
    int quadrant = isUp ? (isRight ? 1 : 2) : (isRight ? 4 : 3);
    Ferrunkit::DebugUtil::Log("[GetBubbleQuadrant] {0} {1}", bubble.Position().X, bubble.Position().Y);
    auto tip = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(
        Format("UI/Home/DecorateTip_{0}", quadrant));
    if (!tip) return nullptr;
    Node& shown = tip->MakeIn(bubble.Child(0));
    shown.Add<QuietHint>();
    shown.SetLocalPosition({isRight ? -Inward : Inward, isUp ? -Inward : Inward});
    return shown;
}

void UIDecorationMainController::OnBubbleShow() {
    // Once the rule fails the flag is cleared, so the hand can come again when the rule holds. The
    // old node itself stays until HideDecoTip, which is why that is called before a new one is
    // made.
    if (!ShouldShowDecoTip()) _isShowingDecoTip = false;
    if (!ShouldShowDecoTip() || _isShowingDecoTip) return;
    auto first = std::ranges::find_if(_uiBubbles, [](auto& entry) { return entry.second->IsShowingNotPreview(); });
    if (first == _uiBubbles.end()) return;
    HideDecoTip();
    _decorateTip = ShowDecoTip(*first->second->RectTransform());
    _isShowingDecoTip = true;
}

void UIDecorationMainController::HideDecoTip() {
    _isShowingDecoTip = false;
    // The member is emptied as the node is taken out, so a second call finds nothing to destroy.
    if (auto tip = std::exchange(_decorateTip, nullptr)) tip->Destroy();
}
