#pragma once
#include "meta/levelui/LevelDialog.h"

class Label;

namespace Activity {

class EventBase;

// A window of a live event, its template made from UI/EventLooks/Window. It springs up, closes by its CloseButton,
// keeps the event's time on its TimerText, begins the guides that name it, and goes when the event ends.
class EventWindow : public LevelDialog {
public:
    EventWindow() = default;                 // learns its event from EventBase::Open
    explicit EventWindow(EventBase& event);  // one that only this event has

protected:
    virtual void Bind() {}             // finds its parts and binds its buttons, once
    virtual void Show(const Args&) {}  // at each open; its own arguments begin at 1
    virtual void OnAppeared() {}       // it has sprung up, and takes clicks from now on
    virtual void OnClose();            // the player has asked for it
    virtual void OnEventEnd() { Dismiss(); }
    virtual void BeginGuides();  // right after OnAppeared

    EventBase& Event() const;
    void OnButton(std::string_view path, Action action);  // with the sound of a click
    void StepAside();                                     // for a chest: unseen, and deaf to clicks
    void ComeBack();

    void PrivateAwake() final;
    void OnOpenWindow(const Args& args) final;
    void Tick(float seconds) override;
    std::vector<std::string> TaskCheckNameList() const override;

private:
    void EndAppearing();
    void ShowTime();

    Ref<Object> _event;
    Ref<Label> _time;
    float _sinceTimeShown = 0;
};

}  // namespace Activity
