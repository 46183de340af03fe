/*
 * Opens and answers the small windows of an event: a notice, a help page and a warning before
 * quitting. In the warning both ways out end in Answer, which closes the window and calls the
 * chosen action.
 */
#include "events/common/views/CommonWindows.h"

#include "engine/ui/Graphic.h"
#include "events/common/offers/Event.h"

namespace Activity {

Ref<NoticeWindow> NoticeWindow::Open(EventBase& event, const std::string& path, Action onConfirm) {
    return event.Open<NoticeWindow>(path, UIWindowType::PopupTip, onConfirm);
}

void NoticeWindow::Bind() { OnButton("Root/ConfirmButton", {this, &NoticeWindow::Confirm}); }

void NoticeWindow::Confirm() {
    // Copied out, so that the call after DismissNow doesn't read a field of a closed window.
    Action onConfirm = _onConfirm;
    DismissNow();
    onConfirm();
}

Ref<HelpWindow> HelpWindow::Open(EventBase& event, const std::string& path) { return event.Open<HelpWindow>(path); }

void HelpWindow::Bind() { OnClick("Shade", {this, &HelpWindow::OnClose}); }

void WarningWindow::Bind() {
    OnClick("Root/BottomGroup/Quit", {this, &WarningWindow::GiveUp});
    OnButton("Root/BottomGroup/Continue", [this] { Answer(_goOn); });
}

void WarningWindow::Show(const Args& args) {
    _warning = args.Get<QuitWarning>(1);
    _giveUp = args.Get<Action>(2);
    _goOn = args.Get<Action>(3);
    // A count of 3 reads "x3"; a warning without Count leaves the text empty.
    GetItem<Label>("Root/CountText")->SetText(_warning.Count ? "x" + std::to_string(_warning.Count()) : "");
    if (SpritePtr icon = _warning.Icon()) GetItem<Image>("Root/Stage/Emblem")->SetSprite(icon);
}

void WarningWindow::OnClose() {
    PlayWayOutSound();
    Answer(_goOn);
}

void WarningWindow::GiveUp() {
    PlayWayOutSound();
    // Runs before the window closes and before the caller's own action.
    _warning.OnGiveUp();
    Answer(_giveUp);
}

void WarningWindow::PlayWayOutSound() const { _warning.ClosesFirst ? PlayCancelSound() : PlayClickSound(); }

void WarningWindow::Answer(Action answer) {
    // Either the answer is handed to Dismiss, or it is called at once while the window is still on
    // its way out.
    if (_warning.ClosesFirst) return Dismiss(answer);
    Dismiss();
    answer();
}

}  // namespace Activity
