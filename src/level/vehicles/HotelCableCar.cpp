/*
 * Sends a cabin round an endless loop of Come, Stop, Go and OnArrivedExitPoint, where the end of
 * each step sets off the next. One round takes 5 + 3 + 5 = 13 seconds. At the exit the riders move
 * from TheGuests to _arrived, and Tick lets them out one by one while the cabin is already on its
 * next round.
 */
#include "level/vehicles/HotelCableCar.h"

#include "engine/core/AnyOf.h"
#include "engine/core/Random.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/paths/HotelQueuePointManager.h"

constexpr float CableMoveSeconds = 5, CableStopSeconds = 3;

void HotelCableCar::CableCarStart() {
    // Stopped before Come, since a leftover callback would start a second loop beside the new one.
    CancelWalk();
    StopAllAsynAction(false);
    ClearGuestList();
    CanGetOnNow = false;
    Host().SetActive(true);
    Come();
}

void HotelCableCar::ClearGuestList() {
    Vehicle::ClearGuestList();
    _arrived.clear();
}

void HotelCableCar::Come() {
    JumpTo(eScenePointType::CableEnter);
    GlideTo(eScenePointType::CableStop, CableMoveSeconds, Ease::OutCubic, {this, &HotelCableCar::Stop});
}

void HotelCableCar::Stop() {
    CanGetOnNow = true;
    // Goes through a copy, so a change to the map's list during seating can't upset the loop.
    for (auto& guest : std::vector(MapBaseController()->AllGuestsInMap)) {
        if (guest && guest->Status == GuestServiceState::WaitCableCar) SetGuest(*guest);
    }
    DelayedCall(CableStopSeconds, {this, &HotelCableCar::Go});
}

void HotelCableCar::Go() {
    CanGetOnNow = false;
    GlideTo(eScenePointType::CableExit, CableMoveSeconds, Ease::InCubic, {this, &HotelCableCar::OnArrivedExitPoint});
}

// The cabin is back at its start before the last rider has left, so they are hidden first.
void HotelCableCar::OnArrivedExitPoint() {
    for (auto& rider : std::exchange(TheGuests, {})) {
        if (!rider) continue;
        rider->Hide();
        _arrived.push_back(rider);
    }
    Come();
}

void HotelCableCar::Tick(float) {
    // Riders that no longer exist are dropped first, so the one taken below is there.
    std::erase(_arrived, nullptr);
    if (_arrived.empty()) return;
    Ref<Guest> rider = _arrived.back();
    _arrived.pop_back();
    rider->Exit();
}

// When all are taken, two share one.
Node& HotelCableCar::FindASeat() const {
    auto seats = SeatList();
    std::erase_if(seats, [](const Ref<Node>& seat) { return seat->ChildCount() > 0; });
    if (seats.empty()) seats = SeatList();
    return *AnyOf(seats);
}

void HotelCableCar::SetGuest(Guest& guest) {
    HotelQueuePointManager::Instance().RemoveGuestFromQueue(MapPointQueueType::GuestExitQueue, guest);
    guest.Status = GuestServiceState::TakeCableCar;
    Seat(guest, FindASeat());
    guest.Turn(Random::Instance().Unit() > 0.5f);
}
