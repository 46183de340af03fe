#pragma once
#include "level/themes/stations/OperatorStation.h"

// A station that a tap sends the cyber robot to. What relies on it works while the robot stands there in the right
// form, until the machine that the station controls is full.
class RobotOperationComponent : public OperatorStation {
public:
    RobotOperationComponent() : OperatorStation(eHotelComponentType::RobotOperation) {}
    void Reset() override;
    bool IsInService() const override;
    void OnRelierComponentWorkDone(HotelBaseComponent& relier) override;

private:
    void AddEventListener() override;
    void OnOperated() override { RobotAction(); }
    void OnClick(const BaseEvent& event);
    void OnCyberRobotLeave(const BaseEvent& event);

    void RobotAction();
    void ReadyWork();
    void RobotToWork();
};
