/*
 * Runs one bath. Its clock moves in Tick only while a bath guest is in the room and the boiler is
 * in service, and when the time is up the guest is sent out. ShowWater chooses the warm or the
 * cold look from the boiler's state, both when a guest comes in and when the boiler's event
 * arrives. The boiler is looked up when the map's components are ready, and without it the clock
 * stands still and the water stays as it is.
 */
#include "level/rooms/BathRoomComponent.h"

#include "engine/ui/Graphic.h"
#include "level/facilities/FacilityKind.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "ui/figures/OssaController.h"

static const Registered<FacilityKind> NAMELESS{FacilityKind::Of<BathRoomComponent>(eHotelComponentType::BathRoom)};

void BathRoomComponent::Init(HotelComponentData data) {
    RoomComponent::Init(std::move(data));
    _coldTimer = UILayer ? UILayer->Find("LastTime/IceGroup") : nullptr;
    _warmTimer = UILayer ? UILayer->Find("LastTime/HotGroup") : nullptr;
    _steam = Host().Find("vfx_bath");
    // The parts must have been found by now, because this hides and empties them.
    EndBath();
}

void BathRoomComponent::AddEventListener() {
    RoomComponent::AddEventListener();
    AddEvent(EventEnum::OnBoilerServiceChange, {this, &BathRoomComponent::ShowWater});
}

void BathRoomComponent::OnInitData() {
    constexpr float ShortestBath = 0.1f;
    _coldInside = CurBackLevelTrans ? CurBackLevelTrans->Find("cold") : nullptr;
    _warmInside = CurBackLevelTrans ? CurBackLevelTrans->Find("warm") : nullptr;
    // Tick divides by this time, so it is kept above zero: a TimeLast of 0 gives a bath of 0.1.
    _wantBathTime = std::max(ShortestBath, TimeLast());
}

void BathRoomComponent::OnMapComponentsInited() {
    RoomComponent::OnMapComponentsInited();
    TheBoiler = MapBaseController().GetComponentByType(eHotelComponentType::Boiler);
}

void BathRoomComponent::Reset() {
    RoomComponent::Reset();
    EndBath();
}

void BathRoomComponent::Tick(float dt) {
    RoomComponent::Tick(dt);
    bool isBathing = SomeOne && SomeOne->IsBathGuest() && SomeOne->Status == GuestServiceState::InRoom;
    // A pause keeps what was bathed so far: with 3 of 5 done, the bath goes on from 0.6 when the
    // boiler is back.
    if (!isBathing || !TheBoiler || !TheBoiler->IsInService()) return;
    _haveBathTime += dt;
    ShowBathed(_haveBathTime / _wantBathTime);
    if (_haveBathTime >= _wantBathTime) SomeOne->TriggerLeaveRoom();
}

void BathRoomComponent::OnGuestIn() {
    RoomComponent::OnGuestIn();
    _haveBathTime = 0;
    if (Status == eRoomStatus::Used) ShowWater();
}

void BathRoomComponent::OnGuestLeave() {
    RoomComponent::OnGuestLeave();
    if (SomeOne) SomeOne->ossaController->SetNormalEffect();  // a bath may end before the news of warm water has come
    EndBath();
}

void BathRoomComponent::ShowWater() {
    if (!TheBoiler) return;
    bool warm = TheBoiler->IsInService();
    // The water inside follows the boiler even in an empty room; door, steam and timers change
    // only for a guest who is in.
    if (SomeOne && SomeOne->Status == GuestServiceState::InRoom) ShowBather(warm);
    Show(_warmInside, warm);
    Show(_coldInside, !warm);
}

// In warm water the guest is behind the door; in cold water it stands in the door, blue and angry.
void BathRoomComponent::ShowBather(bool warm) {
    if (warm) {
        SomeOne->ChangeAnimation("idle");
        SomeOne->ossaController->SetNormalEffect();
        SomeOne->GoInside();
    } else {
        SomeOne->Show();
        SomeOne->ossaController->SetColdEffect();
        SomeOne->ChangeAnimation("angry");
    }
    Show(_warmTimer, warm);
    Show(_steam, warm);
    Show(_coldTimer, !warm);
    SetDoorState(warm);
}

void BathRoomComponent::ShowBathed(float part) {
    // Both timers are filled, though ShowBather shows one at a time, so a change of water goes on
    // from the same mark.
    for (const Ref<Node>& timer : {_coldTimer, _warmTimer}) {
        if (auto fill = timer ? timer->Get<Image>("FillArea") : nullptr) fill->SetFillAmount(part);
    }
}

void BathRoomComponent::EndBath() {
    for (const Ref<Node>& part : {_coldTimer, _warmTimer, _steam}) Show(part, false);
    _haveBathTime = 0;
    ShowBathed(0);
}
