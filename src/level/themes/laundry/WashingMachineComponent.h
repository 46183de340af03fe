#pragma once
#include "level/facilities/HotelBaseComponent.h"

// Washes all the laundry that a worker has brought in one go. The rack that it depends on gets it afterwards.
class WashingMachineComponent : public HotelBaseComponent {
public:
    WashingMachineComponent() : HotelBaseComponent(eHotelComponentType::WashingMachine) {}
    void Reset() override;

    int CostItemCount = 0;  // pieces of the latest wash

private:
    void WorkStart(Ref<Employee> worker) override;
};
