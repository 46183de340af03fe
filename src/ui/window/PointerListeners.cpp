/*
 * Turns pointer events into callbacks and keeps three flags between them. OnDown starts the
 * routine that waits for a long tap, and releasing or leaving the node ends that wait. OnClick
 * reads the flags to drop a click that belongs to a drag or a long tap.
 */
#include "ui/window/PointerListeners.h"

#include "engine/scene/Clock.h"

Button& MakeButton(Node& node) {
    if (!node.Get<Button>() && !node.Get<Graphic>()) node.Add<QZEmptyRaycast>();
    Button& button = node.GetOrAdd<Button>();
    button.Clicked.Clear();
    return button;
}

void PaneloEventListener::OnDown(PointerEvent& event) {
    // Cleared here rather than in OnUp, so that a click after a long tap still sees it.
    _isInLongTap = false;
    _isDown = true;
    onDown(Host(), event);
    if (!onLongTap || LongTapTime <= 0) return;
    _longTap.Stop();
    _longTap = StartRoutine(WaitForLongTap(LongTapTime, event));
}

Routine PaneloEventListener::WaitForLongTap(float remaining, PointerEvent press) {
    // Takes a fixed step off for each frame. Leaving the node in the meantime keeps a rest above
    // 0, which ends the routine without a long tap.
    for (; remaining > 0 && _isDown; remaining -= Clock::FixedStep) co_await NextFrame();
    if (remaining > 0 || !onLongTap) co_return;
    _isInLongTap = true;
    onLongTap(Host(), press);
}

void PaneloEventListener::OnUp(PointerEvent& event) {
    _longTap.Stop();
    onUp(Host(), event);
    _isDown = false;
}

void PaneloEventListener::OnExit(PointerEvent& event) {
    onExit(Host(), event);
    _isDown = false;
}

void PaneloEventListener::OnClick(PointerEvent&) {
    if (!_isInDrag && !_isInLongTap) onClick(Host());
}

void PaneloEventListener::OnBeginDrag(PointerEvent& event) {
    _isInDrag = true;
    onDragBegin(Host(), event);
}

void PaneloEventListener::OnEndDrag(PointerEvent& event) {
    _isInDrag = false;
    onDragEnd(Host(), event);
}

void PaneloEventListener::OnFrame() {
    if (Input::Instance().Selected() != &Host()) return;
    onUpdateSelect(Host());
    if (Input::Instance().KeyDown(Key::Enter)) onSubmit(Host());
}
