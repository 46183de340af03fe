/*
 * Seats a guest facing the table, and frees the seat as soon as the guest leaves, where an
 * ordinary room would turn dirty.
 */
#include "level/rooms/DiningChairComponent.h"

#include "level/facilities/FacilityKind.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<DiningChairComponent>(eHotelComponentType::DiningChair)};

// The guest faces the first of the area's points: its table.
void DiningChairComponent::OnGuestIn() {
    RoomComponent::OnGuestIn();
    if (!SomeOne) return;
    const HotelMapBaseController& map = MapBaseController();
    const List<int>& points = AreaConfig()->AreaNodeIds;
    // A table at X 300 and a chair at X 100 give true, and so does an area without points.
    SomeOne->Turn(points.empty() || map.GetPointPosById(points.front()).X > map.GetPointPosById(PointNodeID()).X);
    SomeOne->ChangeAnimation("sit");
}

void DiningChairComponent::LeaveRoom() {
    OnGuestLeave();
    SomeOne = nullptr;
    SetStatus(eRoomStatus::Free);
    ShowToGuestAtDesk();
}
