#pragma once
#include "level/facilities/HotelBaseComponent.h"

// A station that a tap sends the cyber robot to. What relies on it works while the robot stands there in the right
// form, until the machine that the station controls is full.
class RobotOperationComponent : public HotelBaseComponent {
public:
    RobotOperationComponent() : HotelBaseComponent(eHotelComponentType::RobotOperation) {}
    void OnMapComponentsInited() override;
    void Reset() override;
    bool IsInService() const override;
    void OnRelierComponentWorkDone(HotelBaseComponent& relier) override;

    Ref<HotelBaseComponent> ControlObject;

private:
    void AddEventListener() override;
    void OnInitData() override;
    void WorkDone() override;
    void OnClick(const BaseEvent& event);
    void OnCyberRobotLeave(const BaseEvent& event);

    bool IsControlledFull() const { return ControlObject && ControlObject->IsFull(); }
    void RobotAction();
    void ReadyWork();
    void RobotToWork();

    bool _isInservice = false;
};
