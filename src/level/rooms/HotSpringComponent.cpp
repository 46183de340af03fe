/*
 * Ties a pool to the room that its area depends on, and lets staff serve that room's guest at the
 * pool. The room enters the guest and sets the status to Used, but work is possible only while the
 * status is Help. BackToRoom frees the pool and sends the guest back, and an event reports the
 * arrival.
 */
#include "level/rooms/HotSpringComponent.h"

#include "level/facilities/FacilityKind.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/rooms/RoomComponent.h"
#include "level/staff/Employee.h"

static const Registered<FacilityKind> NAMELESS{FacilityKind::Of<HotSpringComponent>(eHotelComponentType::HotSpring)};

HotSpringComponent::HotSpringComponent() : HotelBaseComponent(eHotelComponentType::HotSpring) {
    SetNeedKeepSpace(true);
}

void HotSpringComponent::OnMapComponentsInited() {
    HotelBaseComponent::OnMapComponentsInited();
    Ref<HotelBaseComponent> room = MapBaseController().GetComponentByAreaID(DependOnArea());
    // Without such a room TheRoom stays empty, and BackToRoom does nothing.
    if (!room || room->CType != eHotelComponentType::Room) return;
    TheRoom = room->As<RoomComponent>();
    TheRoom->SetHotSpring(this);
}

eCanWorkReason HotSpringComponent::CheckCanWork(Ref<Employee> worker) {
    if (Status != eHotSpringStatus::Help || !TheGuest || !worker) return eCanWorkReason::NoWork;
    // Asking has an effect: the room's current item is set to what the guest wants now.
    if (TheRoom) TheRoom->CurNeedItem = TheGuest->NeedServiceItem;
    return CheckBrought(TheGuest->NeedServiceItem, *worker);
}

void HotSpringComponent::WorkStart(Ref<Employee> worker) {
    SetTimeCost(0);
    if (!TheGuest->NeedServiceItem) return;
    worker->UseItem(TheGuest->NeedServiceItem->ItemId);
    TheGuest->DoService();
}

void HotSpringComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    Status = eHotSpringStatus::Used;
}

void HotSpringComponent::BackToRoom() {
    if (!TheRoom || !TheRoom->SomeOne) return;
    Status = eHotSpringStatus::Free;
    TheGuest = nullptr;
    Ref<Guest> guest = TheRoom->SomeOne;
    guest->Status = GuestServiceState::LeaveRoom;
    auto arrived = [guest, room = TheRoom](Ref<HotelBaseComponent>) {
        CommonEvent::DispatchEvent(EventEnum::GUEST_FROM_HOTSPRING_BACK_ROOM, guest, room);
    };
    // When MoveTo refuses, the callback is run here, so the event does not depend on a walk.
    if (!guest->MoveTo(TheRoom, arrived)) arrived(TheRoom);
}
