/*
 * A click and the timer both end in Close. Whether the node is on is the state that makes Open
 * refuse.
 */
#include "ui/window/BubbleCloseButtonController.h"

#include "app/core/DebugUtil.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Controls.h"

void BubbleCloseButtonController::Open(Action onClose, float seconds, bool canClick) {
    if (Host().IsOn()) return Ferrunkit::DebugUtil::LogError("BubbleCloseButtonController已经打开了，无法打开");
    _onClose = std::move(onClose);
    // With neither click nor time it would stay open, so it lasts 0.1 seconds.
    _seconds = seconds == 0 && !canClick ? 0.1f : seconds;
    _canClick = canClick;
    auto& clicked = Host().GetOrAdd<Button>().Clicked;
    clicked.Clear();
    clicked.Add({this, &BubbleCloseButtonController::OnClick});
    Host().SetActive(true);
}

void BubbleCloseButtonController::Close() {
    Host().SetActive(false);
    _seconds = 0;
    // Comes last, with the member already empty, so the callback may Open again and keep its new
    // values.
    std::exchange(_onClose, nullptr)();
}

void BubbleCloseButtonController::OnFrame() {
    if (_seconds <= 0) return;
    _seconds -= Clock::Instance().Delta();
    if (_seconds <= 0) Close();
}
