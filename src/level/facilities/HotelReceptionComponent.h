#pragma once
#include "level/facilities/HotelBaseComponent.h"

// A desk. Its node's name says whether guests check in there, out, or both.
class HotelReceptionComponent : public HotelBaseComponent {
public:
    HotelReceptionComponent() : HotelBaseComponent(eHotelComponentType::Reception) {}

private:
    eCanWorkReason CheckCanWork(Ref<Employee> worker) override;
    void WorkDone() override;
};
