#pragma once
#include "level/rooms/RoomComponent.h"

// A seat that is booked like a room, and needs no cleaning.
class DiningChairComponent : public RoomComponent {
public:
    DiningChairComponent() : RoomComponent(eHotelComponentType::DiningChair) {}
    void ShowRest() override {}
    void OnGuestIn() override;
    void LeaveRoom() override;
};
