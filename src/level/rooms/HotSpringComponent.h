#pragma once
#include "level/facilities/HotelBaseComponent.h"

class Guest;
class RoomComponent;

// A pool that belongs to one room. While that room's guest soaks, its orders are brought here.
class HotSpringComponent : public HotelBaseComponent {
public:
    HotSpringComponent();
    void OnMapComponentsInited() override;
    void BackToRoom();

    Ref<RoomComponent> TheRoom;
    Ref<Guest> TheGuest;
    eHotSpringStatus Status = eHotSpringStatus::Free;

private:
    eCanWorkReason CheckCanWork(Ref<Employee> worker) override;
    void WorkStart(Ref<Employee> worker) override;
    void WorkDone() override;
};
