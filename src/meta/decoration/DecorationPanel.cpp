/*
 * Runs the coming and going of a style panel as two routines on the decoration window, and stops
 * the one before it starts the other.
 */
#include "meta/decoration/DecorationPanel.h"

#include "engine/motion/Animator.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "ui/common/ExtendMethods.h"
#include "ui/widgets/SelectUIAniCtrl.h"

DecorationPanel::DecorationPanel(Ref<Node> panel, UIDecorationMainController& window)
    : UIScenodeWrapper(panel), _decoCtrl(window) {
    panel->SetActive(false);
    panel->GetOrAdd<CanvasGroup>();
    panel->GetOrAdd<SelectUIAniCtrl>();
}

void DecorationPanel::Raise(Event event) { _decoCtrl.OnSelectionEvent(event); }

void DecorationPanel::OnSelectionCancelClick() {
    CancelItemSelection();
    Raise(Event::SelectionCancel);
}

void DecorationPanel::Show(Action onEnd) {
    // Stops whatever is under way and drops a waiting hide callback without calling it.
    HideAtOnce();
    _appearing = _decoCtrl.StartRoutine(Appear(std::move(onEnd)));
}

Routine DecorationPanel::Appear(Action onEnd) {
    Hold hold = HoldWhileMoving();
    SetActive(true);
    // Disappear leaves the alpha at 0, so it has to be set back here.
    GetItem<CanvasGroup>()->Alpha = 1;
    ExtendMethods::Play(TryGetItem<Animator>(), Clip(true));
    co_await Seconds(SelectPanelHideAniTime);
    onEnd();
}

void DecorationPanel::Hide(Action onEnd) {
    // A panel that isn't shown has nothing to wait for, so onEnd comes at once.
    if (!IsActive()) return onEnd();
    // A call without onEnd keeps the callback of an earlier one.
    if (onEnd) _onHidden = std::move(onEnd);
    _appearing.Stop();
    if (!_disappearing.Running()) _disappearing = _decoCtrl.StartRoutine(Disappear());
}

Routine DecorationPanel::Disappear() {
    Hold hold = HoldWhileMoving();
    if (float delay = HideDelay(); delay > 0) co_await Seconds(delay);
    ExtendMethods::Play(TryGetItem<Animator>(), Clip(false));
    co_await Seconds(SelectPanelHideAniTime);
    GetItem<CanvasGroup>()->Alpha = 0;
    co_await Seconds(0.1f);
    // Copied first, because HideAtOnce clears the member. Called last, so a callback that shows
    // the panel again isn't undone.
    Action onHidden = _onHidden;
    HideAtOnce();
    onHidden();
}

void DecorationPanel::HideAtOnce() {
    _appearing.Stop();
    _disappearing.Stop();
    _onHidden = nullptr;
    SetActive(false);
}
