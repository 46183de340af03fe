/*
 * Shows what has just become available, waits for a tap or two seconds, then flies sparks to the
 * places in the room. Opening stores the pieces and the callback and starts Present, which either
 * closes the panel itself or leaves that to the arriving sparks.
 */
#include "meta/unlock/UIUnlockPanelController.h"

#include "engine/motion/Animator.h"
#include "engine/scene/Clock.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomNode.h"
#include "player/flights/TransformFly.h"
#include "ui/window/PointerListeners.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(UIUnlockPanelController)

static constexpr size_t UnlockCells = 3;

void UIUnlockPanelController::Show(const Items& items, Action onClosed) {
    UIManager::Instance().OpenWindow(UINameConst::UIUnlockPanel, {items, onClosed});
}

void UIUnlockPanelController::PrivateAwake() {
    PaneloClickListener::Get(Host()).onClick = {this, [this](Node&) { _isTapped = true; }};
}

Ref<Node> UIUnlockPanelController::Cell(size_t index) const {
    return FindObj(Format("Root/Bg/Target/UnlockItem{0}", index + 1));
}

void UIUnlockPanelController::OnOpenWindow(const Args& args) {
    _unlockList = args.Get<Items>(0);
    // Pieces past the third are dropped here, so they get neither a cell nor a flight.
    _unlockList.resize(std::min(_unlockList.size(), UnlockCells));
    _callback = args.Get<Action>(1);
    _isTapped = false;
    for (size_t i = 0; i < UnlockCells; ++i) {
        Cell(i)->SetActive(i < _unlockList.size());
        if (i < _unlockList.size()) Cell(i)->Get<Image>("Root/Icon")->SetSprite(_unlockList[i]->Icon());
    }
    StopRoutines();
    StartRoutine(Present());
}

// The callback is taken out before it runs, so one opening can't run it twice.
void UIUnlockPanelController::OnCloseWindow(bool) { std::exchange(_callback, nullptr)(); }

Routine UIUnlockPanelController::Present() {
    constexpr float secondsShown = 2, secondsToDisappear = 0.5f;
    float until = Clock::Instance().Time() + secondsShown;
    co_await Until([&] { return _isTapped || Clock::Instance().Time() >= until; });
    GetItem<Animator>("Root")->Play("UIUnlockPanel_disappear");
    co_await Seconds(secondsToDisappear);

    // The sparks need the decoration window to fly in and a piece behind each target; lacking
    // either, the panel closes here, as no arrival would do it.
    bool canFly = UIDecorationMainController::Opened() && !_unlockList.empty() &&
                  std::ranges::all_of(_unlockList, [](auto& item) { return bool(item); });
    if (!canFly) co_return CloseWindowWithinUIMgr(true);
    for (size_t i = 0; i < _unlockList.size(); ++i) FlyToRoom(i);
}

void UIUnlockPanelController::FlyToRoom(size_t index) {
    RoomNode& place = _unlockList[index]->Node();
    Vec3 to = UIRoot::Instance().mUICamera->ScreenToWorld(place.ScreenPos());
    // Each flight has its own last spark, and the first of these to land closes the panel. The
    // bubble is asked for on every landing, whether or not the panel is still open.
    auto onArrival = [panel = Ref(this), nodeId = place.Id()](int spark) {
        if (auto window = UIDecorationMainController::Opened()) window->ShowNewBubble(nodeId);
        if (panel && panel->IsOpen() && spark == TransformFly::FlyData().ObjCount - 1)
            panel->CloseWindowWithinUIMgr(true);
    };
    TransformFly::FlyToTargetPos(Cell(index)->Position(), to, FindObj("Trail"), nullptr,
                                 UIDecorationMainController::Opened()->Host(), {}, onArrival);
}
