#pragma once
#include "level/facilities/HotelBaseComponent.h"

// One of several alike that come one by one with upgrades. Its node's name tells which: "Slot_2".
class BaseGroupComponent : public HotelBaseComponent {
public:
    using HotelBaseComponent::HotelBaseComponent;
    void Init(HotelComponentData data) override;

    int NodeLevel = 0;

protected:
    bool MayUnlock(const HotelUpgradeConfig& at) const override { return at.ToolCount >= NodeLevel; }
    void OnUnlock(const BaseEvent& event) override;
};
