/*
 * Runs a club chair through its cycle: a guest reserves it, arrives, is served, and leaves it
 * dirty until a worker or a booster cleans it. The reservation and the status are kept apart, so a
 * chair can be reserved and dirty at once. Service therefore begins from one of two places,
 * whichever comes later: the guest's arrival or the end of the cleaning.
 */
#include "level/rooms/SpaceChairComponent.h"

#include "level/facilities/FacilityKind.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/rooms/ClubCenterComponent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Employee.h"

static const Registered<FacilityKind> NAMELESS{FacilityKind::Of<SpaceChairComponent>(eHotelComponentType::SpaceChair)};

void SpaceChairComponent::OnInitData() {
    // The trash node has to be found before SetStatus, which shows or hides it.
    _trash = CurLevelTrans ? CurLevelTrans->Find("Trash") : nullptr;
    SetStatus(Status);
}

void SpaceChairComponent::OnMapComponentsInited() {
    GuestPlace::OnMapComponentsInited();
    Ref<HotelBaseComponent> center = MapBaseController().GetComponentByAreaID(DependOnArea());
    if (center) TheClubCenter = center->As<ClubCenterComponent>();
}

void SpaceChairComponent::OnUpgrade() {
    GuestPlace::OnUpgrade();
    Reset();
}

void SpaceChairComponent::Reset() {
    GuestPlace::Reset();
    OnCancelReserved();
    SetStatus(eSpaceChairStatus::Free);
}

void SpaceChairComponent::SetStatus(eSpaceChairStatus status) {
    Status = status;
    Show(_trash, IsDirty());
}

void SpaceChairComponent::ReserveSeat(Ref<Guest> guest) {
    if (!guest) return;
    TheGuest = guest;
    guest->TheSpaceChair = this;
    IsReserved = true;
}

// Undoes ReserveSeat on both sides, so that neither chair nor guest goes on pointing at the other.
// Without a guest it only clears the flag.
void SpaceChairComponent::OnCancelReserved() {
    if (TheGuest) TheGuest->TheSpaceChair = nullptr;
    TheGuest = nullptr;
    IsReserved = false;
}

void SpaceChairComponent::OnGuestArrived(Ref<Guest> guest) {
    TheGuest = guest;
    if (!guest) return;
    if (TheClubCenter) guest->Turn(TheClubCenter->Host().Position().X > Host().Position().X);
    // On a dirty chair the guest calls for cleaning instead, and CleanOver starts the service.
    if (IsDirty()) return guest->CallCleanSpaceChair();
    if (Status == eSpaceChairStatus::Free) guest->DoService();
}

void SpaceChairComponent::OnGuestLeave() {
    OnCancelReserved();
    SetStatus(eSpaceChairStatus::Dirty);
}

eCanWorkReason SpaceChairComponent::CanWork(Ref<Employee> worker) {
    // Without a worker the type check is skipped and the answer depends on the chair alone.
    if (worker && worker->EType != WorkerType()) return eCanWorkReason::NoWork;
    if (Status == eSpaceChairStatus::Help) return CanServe(TheGuest, worker);
    return IsDirty() ? CanClean(worker) : eCanWorkReason::NoWork;
}

void SpaceChairComponent::WorkStart(Ref<Employee> worker) {
    if (IsDirty()) return StartCleaning(worker);
    SetTimeCost(0);
    Serve(TheGuest, worker);
}

void SpaceChairComponent::WorkDone() {
    if (IsDirty()) EndCleaning("spaceChair_clean");
    GuestPlace::WorkDone();
}

void SpaceChairComponent::CleanOver() {
    SetStatus(eSpaceChairStatus::Free);
    // The guest who reserved may still be on the way. Only one who already stands at this chair's
    // node is served here; another finds the chair free in OnGuestArrived.
    bool hasWaited = TheGuest && TheGuest->CurrentPoint == ShadowNodeId() &&
                     TheGuest->Status == GuestServiceState::GoToSpaceClubCenter;
    if (hasWaited) TheGuest->DoService();
    HotelLevelCollection::Instance().metaData.AddData(LevelMetaData::DataType::CleanRoom, 1);
}
