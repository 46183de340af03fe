#pragma once
#include "level/facilities/HotelBaseComponent.h"

// Switches on the facilities that rely on it, as far as the one that it controls has room. It makes nothing itself.
class OperatorStation : public HotelBaseComponent {
public:
    void OnMapComponentsInited() override;
    void Reset() override;
    bool IsInService() const override { return _isInService; }

    Ref<HotelBaseComponent> ControlObject;  // that of its DependOnArea, or none

protected:
    using HotelBaseComponent::HotelBaseComponent;

    void OnInitData() override;
    void WorkDone() override;
    virtual void OnOperated() { SwitchOn(); }
    virtual bool ControlHasRoom() const { return ControlObject && !ControlObject->IsFull(); }
    bool IsControlFull() const { return ControlObject && !ControlHasRoom(); }
    void SwitchOn();

    bool _isInService = false;
};

// Once operated, it stays in service until what it controls is full.
class ToolControllerComponent : public OperatorStation {
public:
    ToolControllerComponent() : OperatorStation(eHotelComponentType::ToolController) {}
    void OnRelierComponentWorkDone(HotelBaseComponent& relier) override;
};

// Each operation allows one run.
class ToolOperationComponent : public OperatorStation {
public:
    ToolOperationComponent() : OperatorStation(eHotelComponentType::ToolOperation) {}
    eCanWorkReason CanWork(Ref<Employee> worker) override;
    void OnRelierComponentWorkStart(HotelBaseComponent&) override { _isInService = false; }

private:
    bool ControlHasRoom() const override { return ControlObject && ControlObject->Count() < ControlObject->Slots(); }
};
