/*
 * Runs an area whose buttons lie in a strip that unfolds from its fold button. Each frame it
 * compares the number of shown buttons with the last one, and adjusts lines and width when that
 * changed. Open and Close set _isOpen and start a tween of the viewport's width; OnResized moves
 * the whole area off the screen when a closing one ends. The fold button calls LendOnlyButton,
 * which hands over a button that is alone.
 */
#include "meta/home/entrances/UIEntranceAreaMerge.h"

#include "app/core/DebugUtil.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "meta/home/entrances/MergeEntranceButton.h"

static constexpr Vec3 Parked{10000, 10000};
static constexpr float UnfoldSeconds = 0.2f, FoldSeconds = 0.1f;

void UIEntranceAreaMerge::Init(int areaId) {
    // First, as it sets the number and the scroll view that the rest works with.
    UIEntranceArea::Init(areaId);
    Listen(EventEnum::OnOpenMergeButtonGroup, {this, &UIEntranceAreaMerge::OnOpenMergeButtonGroup});
    Listen(EventEnum::OnMainUIHide, {this, &UIEntranceAreaMerge::Close});
    RefreshLine();
    Host().SetLocalPosition(Parked);
}

void UIEntranceAreaMerge::OnFrame() {
    // Looked at every frame, since a button can switch itself off without an event.
    RefreshArea();
    if (_isOpen && Input::Instance().PrimaryDown() && !IsClickOnObj()) Close();
}

// On one of its buttons: the strip between them closes it, as all around it does.
bool UIEntranceAreaMerge::IsClickOnObj() const {
    Ref<Node> pressed = Input::Instance().Selected();
    return pressed && pressed->IsBelow(Host());
}

// --- Its buttons ----------------------------------------------------------------------------------------------------

void UIEntranceAreaMerge::SortButtons() {
    auto entities = SortUIEntranceEntities();
    if (entities.empty()) return;
    // Tells the area that holds the fold button, which moves that button to this order. It has to
    // come before the reversal, while the highest is still in front.
    CommonEvent::DispatchEvent(EntranceFold::StateEvent, AreaId(), entities.front().cfg->CurrentOrder, AnyRed());
    // Orders 9, 5, 1 get the places 2, 1, 0, so the highest is last in the row, next to the fold
    // button.
    std::ranges::reverse(entities);
    SortPos(entities);
}

void UIEntranceAreaMerge::RefreshArea() {
    int count = GetUIEntranceCount();
    if (std::exchange(_count, count) == count) return;
    RefreshLine();
    CommonEvent::DispatchEvent(EventEnum::OnControlCenterUpdate);  // its own button may have to come or go
    if (count <= 1) {
        // Close does nothing during a tween, so that is ended first. An open strip then starts to
        // fold and is parked at the end. One that was already folding starts no new tween, so
        // OnResized is called by hand to park it.
        _tweener.Kill();
        Close();
        if (!_tweener.Running()) OnResized();
    } else if (_isOpen) {
        StartRoutine(FollowContent());
    }
}

// One between every two buttons.
void UIEntranceAreaMerge::RefreshLine() {
    Ref<Node> lines = Host().Find("Viewport/ContentLine");
    if (!lines) return Ferrunkit::DebugUtil::Log("当前area：{0}不存在_contentline", Host().Name);
    while (int(lines->ChildCount()) < _count - 1) lines->Child(0).CopyTo(*lines);
    // Four buttons show three lines; spare ones are only hidden and serve again later.
    for (size_t i = 0; i < lines->ChildCount(); ++i) lines->Child(i).SetActive(int(i) < _count - 1);
}

bool UIEntranceAreaMerge::LendOnlyButton(Node& holder) {
    auto shown = ShownButtons();
    Ref<Node> only = shown.size() == 1 ? shown.front() : nullptr;
    // Called every late frame, so it does nothing while the same button, or none, is lent.
    if (only == _lent) return bool(only);
    if (_lent) _lent->SetParent(*_scroll->Content, false);
    _lent = only;
    if (only) {
        only->SetParent(holder, false);
        only->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        // Centres the button whatever its pivot: if its area runs from 0 to 80, the centre is 40
        // and it moves by -40.
        only->SetAnchoredPosition(-only->Area().Center());
    }
    // A button that came back needs its place in the row again.
    SortButtons();
    return bool(only);
}

// --- The strip ------------------------------------------------------------------------------------------------------

void UIEntranceAreaMerge::OnOpenMergeButtonGroup(const BaseEvent& event) {
    if (event.Get<int>(0) == AreaId()) Open(event.Get<Vec3>(1));
}

void UIEntranceAreaMerge::Open(Vec3 button) {
    constexpr float besideButton = 0.55f;
    if (_isOpen || _tweener.Running()) return;
    _isOpen = true;
    // Back from its parking place before the viewport gets its place in the world, or the move
    // would carry the viewport along.
    Host().SetLocalPosition({});
    Node& view = *_scroll->Viewport;
    view.SetPosition(button - Vec3(besideButton * view.LocalScale().X, 0));
    view.SetSize({0, view.Size().Y});
    Resize(_scroll->Content->Size().X, UnfoldSeconds, Ease::OutSine);
}

void UIEntranceAreaMerge::Close() {
    if (!_isOpen || _tweener.Running()) return;
    _isOpen = false;
    Resize(0, FoldSeconds, Ease::Linear);
}

Routine UIEntranceAreaMerge::FollowContent() {
    co_await Seconds(FoldSeconds);
    // The strip can have closed during the wait, and must not grow again then.
    if (_isOpen) Resize(_scroll->Content->Size().X, FoldSeconds, Ease::Linear);
}

// It ends before the left column; what is more is scrolled to.
void UIEntranceAreaMerge::Resize(float width, float seconds, Ease ease) {
    constexpr float leftColumn = 140;
    Node& view = *_scroll->Viewport;
    // With the viewport at 300 and the parent's left edge at -400, 300 + 400 - 140 leaves 560, so
    // content 700 wide is cut to that.
    width = std::min(width, view.LocalPosition().X - Host().Parent()->Area().X - leftColumn);
    _tweener.Kill();
    _tweener = Tween::Resize(view, {width, view.Size().Y}, seconds);
    _tweener.SetEase(ease).OnComplete({this, &UIEntranceAreaMerge::OnResized});
}

void UIEntranceAreaMerge::OnResized() {
    if (!_isOpen) Host().SetLocalPosition(Parked);
}
