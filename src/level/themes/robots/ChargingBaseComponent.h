#pragma once
#include "level/facilities/HotelBaseComponent.h"

// Where the cleaner robot gets its energy back, unit by unit. Its level says how much the robot holds, how fast it
// cleans, and which robot it is.
class ChargingBaseComponent : public HotelBaseComponent {
public:
    ChargingBaseComponent() : HotelBaseComponent(eHotelComponentType::ChargingBase) {}
    void Tick(float dt) override;

    // Both are 0 while it doesn't charge.
    float LackEnergyWhenWorkStart = 0, HasChargedWhenWorkStart = 0;

private:
    void OnInitData() override;
    void OnUpgrade() override;
    eCanWorkReason CheckCanWork(Ref<Employee> worker) override;
    float AdjustCostTime(float seconds) const override;
    void WorkStart(Ref<Employee> worker) override;
    void WorkDone() override;
    void StopWorkAnim() override;
    void PlayWorkSound(bool) override { HotelBaseComponent::PlayWorkSound(false); }
    void ShowCharging(bool charging);

    Ref<Node> _shine, _workEffect;
};
