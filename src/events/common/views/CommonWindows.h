#pragma once
#include "events/common/offers/Offers.h"
#include "events/common/views/EventWindow.h"

// The windows that need no more of an event than a template, made from the one of their name in UI/EventLooks.
namespace Activity {

// Announces the event. Its ConfirmButton closes it and leads on.
class NoticeWindow : public EventWindow {
public:
    static Ref<NoticeWindow> Open(EventBase& event, const std::string& path, Action onConfirm);

private:
    void Bind() override;
    void Show(const Args& args) override { _onConfirm = args.Get<Action>(1); }
    void Confirm();

    Action _onConfirm;
};

// Explains the event, until a tap anywhere.
class HelpWindow : public EventWindow {
public:
    static Ref<HelpWindow> Open(EventBase& event, const std::string& path);

private:
    void Bind() override;
};

// The window of a QuitWarning. The first press counts; closing it is going on.
class WarningWindow : public EventWindow {
private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnClose() override;
    void OnEventEnd() override {}  // the level waits for an answer
    void GiveUp();
    void PlayWayOutSound() const;
    void Answer(Action answer);

    QuitWarning _warning;
    Action _giveUp, _goOn;
};

}  // namespace Activity
