/*
 * Serves one seated guest, who is set from outside: CanWork checks the guest and then what the
 * worker has brought, and WorkStart hands it over.
 */
#include "level/spots/HotelRestZoneComponent.h"

#include "level/facilities/FacilityKind.h"
#include "level/guests/Guest.h"
#include "level/staff/Employee.h"

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<HotelRestZoneComponent>(eHotelComponentType::HotelRestZone)};

HotelRestZoneComponent::HotelRestZoneComponent() : HotelBaseComponent(eHotelComponentType::HotelRestZone) {
    SetNeedKeepSpace(true);
}

void HotelRestZoneComponent::Reset() {
    HotelBaseComponent::Reset();
    TheGuest = nullptr;
}

eCanWorkReason HotelRestZoneComponent::CanWork(Ref<Employee> worker) {
    if (!TheGuest) return eCanWorkReason::NoGuest;
    if (TheGuest->Status != GuestServiceState::CallRestZoneService) return eCanWorkReason::NoWork;
    // The item isn't looked at until the guest has stopped moving.
    if (TheGuest->IsMoveing) return eCanWorkReason::GuestIsMoveing;
    return worker ? CheckBrought(TheGuest->NeedServiceItem, *worker) : eCanWorkReason::NoWork;
}

void HotelRestZoneComponent::WorkStart(Ref<Employee> worker) {
    // Serving takes no time, so DoService follows at once. The guest is used unchecked, which
    // relies on CanWork having passed.
    SetTimeCost(0);
    if (CurNeedItem) worker->UseItem(CurNeedItem->ItemId);
    TheGuest->DoService();
}
