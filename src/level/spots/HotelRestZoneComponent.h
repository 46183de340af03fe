#pragma once
#include "level/facilities/HotelBaseComponent.h"

class Guest;

// Where a guest sits down and calls for something.
class HotelRestZoneComponent : public HotelBaseComponent {
public:
    HotelRestZoneComponent();
    void Reset() override;
    eCanWorkReason CanWork(Ref<Employee> worker) override;
    void SetGuest(Ref<Guest> guest) { TheGuest = guest; }

    Ref<Guest> TheGuest;

private:
    void WorkStart(Ref<Employee> worker) override;
};
