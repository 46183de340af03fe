/*
 * Declares the button through which an event is entered. The base class asks it about the event's
 * state and download, while the Entrance decides what a tap opens.
 */
#pragma once
#include "events/common/frame/UIEntranceBase.h"
#include "events/common/offers/Offers.h"
#include "guide/queue/TaskCheckButtonGainEffect.h"

namespace Activity {

class EventBase;

// The button that an Entrance describes, on a template made from UI/EventLooks/Entrance.
class EntranceButton : public UIEntranceBase, public TaskSystem::ICheckButtonGainEffect {
public:
    // The event is kept by reference and must outlive the button; the Entrance is the button's
    // own.
    EntranceButton(EventBase& event, Entrance entrance) : _event(event), _entrance(std::move(entrance)) {}
    void Refresh();

private:
    std::string ActivityId() override;
    bool IsActivityResReady() override;
    bool IsActivityOpenedWithoutRes() override;
    bool IsActivityInRewardWithoutRes() override;
    float GetProgress() override;
    void UpdateTime() override { Refresh(); }
    void OnClick() override { _entrance.Opens(); }
    void OnCreate() override;
    void CountDownTime() override;
    bool CheckDoGainEffect() override;

    EventBase& _event;
    Entrance _entrance;
    // Seconds since the last Refresh, which CountDownTime adds up.
    float _sinceRefresh = 0;
};

}  // namespace Activity
