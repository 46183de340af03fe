#pragma once
#include "level/spots/FeatureServiceEntityBase.h"

class Animator;

// The barrier of the car park: up while a car waits, and a moment longer.
class ParkingEntity : public FeatureServiceEntityBase {
public:
    using FeatureServiceEntityBase::FeatureServiceEntityBase;
    void OpenCarGate(float delayCloseTime);
    void SetCloseCarGateTime(float seconds);  // at the earliest
    void CloseCarGate();
    bool IsCarGateOpening() const { return _isOpen; }

private:
    void OnInitDataAndComponent() override;
    void OnAddGuest(Guest&) override { OpenCarGate(0); }
    void OnRemoveGuest(Guest&) override;
    void OnTick(float dt) override;
    void SetGate(bool open);

    Ref<Animator> _gate;
    bool _isOpen = false;
    float _closesIn = 0;
};
