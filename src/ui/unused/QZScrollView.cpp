/*
 * Times a press and, on its release, clicks the QZEmptyButton of each node that the hit test finds
 * there.
 */
#include "ui/unused/QZScrollView.h"

#include "engine/scene/Clock.h"

void QZScrollView::OnDown(PointerEvent&) {
    _downAt = Clock::Instance().SinceStart();
    OnTapScreen();
}

void QZScrollView::OnUp(PointerEvent& event) {
    constexpr double Shortest = 0.05;
    constexpr float Farthest = 120;  // in pixels
    // A release within 0.05 seconds of the press clicks nothing.
    if (Clock::Instance().SinceStart() - _downAt < Shortest) return;
    if (Distance(event.Position, event.PressedAt) >= Farthest) return;
    // A click may destroy nodes further on in the list, hence the check of each.
    for (auto& node : Input::Instance().HitTest(event.Position)) {
        if (auto button = node ? node->Get<QZEmptyButton>() : nullptr) button->OnClick();
    }
}
