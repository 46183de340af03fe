/*
 * Carries an event window through its life: parts are bound once, then each opening takes the
 * event, shows the contents, springs up under a mask and only then accepts clicks and begins
 * guides. Tick keeps the time label going.
 */
#include "events/common/views/EventWindow.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "events/common/offers/Event.h"
#include "ui/common/CommonUtils.h"

namespace Activity {

constexpr float AsideSeconds = 0.2f;

EventWindow::EventWindow(EventBase& event) : _event(event) {}

// The field is a plain Object reference, and the cast holds because only an EventBase is ever put
// into it.
EventBase& EventWindow::Event() const { return static_cast<EventBase&>(*_event); }

void EventWindow::PrivateAwake() {
    if (Host().Find("Root/CloseButton")) OnClick("Root/CloseButton", {this, &EventWindow::OnClose});
    if (auto time = Host().FindDeep("TimerText")) _time = time->Get<Label>();
    Bind();
}

void EventWindow::OnOpenWindow(const Args& args) {
    // Argument 0 is the event; without one, that of the constructor or of the last opening stays.
    if (auto event = args.Get<Ref<EventBase>>(0)) _event = event;
    Action onEnd{this, &EventWindow::OnEventEnd};
    // Removed first, so a window opened again doesn't hear the end twice.
    Event().Ended.Remove(onEnd);
    Event().Ended.Add(onEnd);
    ShowTime();
    Show(args);
    Appear({this, &EventWindow::EndAppearing});
    EnableMask(true);
}

void EventWindow::EndAppearing() {
    // A window that was closed while springing up keeps its mask and begins no guide.
    if (IsClosing()) return;
    EnableMask(false);
    OnAppeared();
    BeginGuides();
}

void EventWindow::BeginGuides() { Event().BeginGuidesOf(WindowName); }

void EventWindow::OnClose() {
    PlayCancelSound();
    Dismiss();
}

void EventWindow::OnButton(std::string_view path, Action action) {
    OnClick(path, [action] {
        PlayClickSound();
        action();
    });
}

void EventWindow::StepAside() {
    EnableMask(true);
    Host().GetOrAdd<CanvasGroup>();  // stays, and keeps it out of sight
    CommonUtils::TweenAlpha(Host(), 0, AsideSeconds);
}

void EventWindow::ComeBack() {
    if (IsClosing()) return;
    EnableMask(false);
    CommonUtils::TweenAlpha(Host(), 1, AsideSeconds);
}

void EventWindow::Tick(float seconds) {
    constexpr float interval = 0.25f;  // so that no second is skipped
    _sinceTimeShown += seconds;
    if (_sinceTimeShown >= interval) ShowTime();
}

void EventWindow::ShowTime() {
    // With frames of 0.1 seconds the text is set at every third, when the sum reaches 0.3.
    _sinceTimeShown = 0;
    if (_time && _event) _time->SetText(Event().TimeLeftText());
}

std::vector<std::string> EventWindow::TaskCheckNameList() const {
    // May be asked before an opening has brought an event.
    return _event ? Event().PopupTasks() : std::vector<std::string>();
}

}  // namespace Activity
