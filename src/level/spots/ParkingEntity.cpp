/*
 * Opens the gate when a guest is added and closes it from OnTick, once the list is empty and the
 * closing time has run out.
 */
#include "level/spots/ParkingEntity.h"

#include "engine/data/Format.h"
#include "level/map/HotelMapBaseController.h"
#include "level/spots/HotelGuestComponent.h"

static const Registered<ServiceEntity> NAMELESS{ServiceEntity::Of<ParkingEntity>(SpecialServiceType::Parking)};

void ParkingEntity::OnInitDataAndComponent() {
    HotelBaseComponent::MapBaseController().CarStop = FeatureComponent;
    _gate = FeatureComponent.Host().Get<Animator>(Format("Level{0}/Tools_2", FeatureComponent.Level()));
    // The gate belongs to the look of one level, so after an upgrade an open one has to be opened
    // again.
    if (_isOpen) OpenCarGate(0);
}

void ParkingEntity::OpenCarGate(float delayCloseTime) {
    SetCloseCarGateTime(delayCloseTime);
    SetGate(true);
}

// Can lengthen a running wait but not shorten it: with 0.5 left, 1.2 gives 1.2 and 0 leaves 0.5.
void ParkingEntity::SetCloseCarGateTime(float seconds) { _closesIn = std::max(_closesIn, seconds); }

void ParkingEntity::CloseCarGate() { SetGate(false); }

void ParkingEntity::OnRemoveGuest(Guest&) {
    constexpr float DrivingThrough = 1.2f;
    SetCloseCarGateTime(DrivingThrough);
}

void ParkingEntity::OnTick(float dt) {
    _closesIn -= dt;
    if (_isOpen && _closesIn <= 0 && FeatureComponent.GuestList.Empty()) CloseCarGate();
}

void ParkingEntity::SetGate(bool open) {
    // Without an animator _isOpen stays as it was.
    if (!_gate) return;
    _isOpen = open;
    _gate->SetBool("go", open);
    _gate->SetBool("stop", !open);
}
