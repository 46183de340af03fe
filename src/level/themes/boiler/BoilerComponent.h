#pragma once
#include "level/facilities/HotelBaseComponent.h"
#include "level/facilities/TimedService.h"

class Slider;

// Keeps the baths warm for a while after each stoking, which is welcome at any time and starts that while anew.
class BoilerComponent : public HotelBaseComponent {
public:
    BoilerComponent();
    void Init(HotelComponentData data) override;
    void Reset() override;
    void Tick(float dt) override;
    eCanWorkReason CanWork(Ref<Employee> worker) override;
    bool IsInService() const override { return _hotWater.IsServing(); }

    float ServiceTime() const { return UpgradeConfig()->HotWaterTime; }
    float RemainServiceTime() const { return _hotWater.Remaining(); }

    Ref<Slider> InServiceTimer;  // the fire
    Ref<Node> LastTimer;

private:
    void OnInitData() override;
    void WorkDone() override;
    void OnServiceChange(TimedService::Phase before);
    void ShowTimeLeft();

    TimedService _hotWater;
};
