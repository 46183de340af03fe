/*
 * Lets staff work at a desk only when the level has a matching guest step, and carries that step
 * out when the work is done. The name of the node decides which step it is, so both methods must
 * know the same names.
 */
#include "level/facilities/HotelReceptionComponent.h"

#include "level/facilities/FacilityKind.h"
#include "level/run/HotelLevelCollection.h"

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<HotelReceptionComponent>(eHotelComponentType::Reception)};

eCanWorkReason HotelReceptionComponent::CheckCanWork(Ref<Employee>) {
    HotelLevelCollection& level = HotelLevelCollection::Instance();
    if (HungNode() == "ReceptionCheckIn") return level.CanCheckIn();
    if (HungNode() == "ReceptionCheckOut") return level.CanCheckOut();
    if (HungNode() == "Reception") return level.CanCheckInOrOut();
    // A node of any other name never offers work here.
    return eCanWorkReason::NoWork;
}

// The names exclude each other, so at most one of the three steps runs.
void HotelReceptionComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    HotelLevelCollection& level = HotelLevelCollection::Instance();
    if (HungNode() == "ReceptionCheckIn") level.CheckIn();
    if (HungNode() == "ReceptionCheckOut") level.CheckOut();
    if (HungNode() == "Reception") level.CheckInOrOut();
}
