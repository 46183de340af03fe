/*
 * Runs the shuttles on a round of callbacks: Come ends in OnArrivedStopPoint, Go in
 * OnArrivedExitPoint, which unloads and calls Come again. IsAtTheDock is the switch between the
 * two halves, and Shuttle::Tick does its work only while it is set. The kinds differ in how they
 * move, what counts as a free seat and when they are ready to leave. The raft and the balloon
 * drive over the map's points, while the helicopter times its animations instead.
 */
#include "level/vehicles/Shuttle.h"

#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/paths/HotelQueuePointManager.h"
#include "level/spots/HotelGuestComponent.h"
#include "ui/figures/OssaController.h"

void Shuttle::Tick(float) {
    if (!IsAtTheDock) return;
    TryTakeGuest();
    // An empty shuttle stays, even when nobody is left to come.
    if (IsLoaded() && IsReadyToLeave()) LeaveStopPoint();
}

void Shuttle::ClearGuestList() {
    Vehicle::ClearGuestList();
    WaitingGuests.clear();
}

void Shuttle::OnArrivedExitPoint() {
    // Unload first: riders still aboard would otherwise come back with the vehicle and hold their
    // seats. On the first call there are none.
    Unload();
    Come();
}

void Shuttle::LeaveStopPoint() {
    // Cleared before Go, so that the next Tick neither takes guests nor sends it off a second
    // time.
    IsAtTheDock = false;
    Go();
}

Ref<Node> Shuttle::FindASeat() const {
    for (auto& seat : SeatList()) {
        // Seat() hangs the guest below the seat at once, so a seat counts as taken while its rider
        // is still hopping.
        auto sitsThere = [&](const Ref<Guest>& rider) { return rider && rider->Host().Parent() == seat; };
        if (std::ranges::none_of(TheGuests, sitsThere)) return seat;
    }
    return nullptr;
}

// One who has found no way into the line is taken where it stands.
bool Shuttle::IsGuestAtDockPoint(const Guest& guest) const {
    return guest.CurrentPoint == MapBaseController()->GetKeyPoint(_dockPoint) ||
           guest.InQueueTypeNow == MapPointQueueType::None;
}

void Shuttle::TryTakeGuest() {
    std::erase(WaitingGuests, nullptr);
    auto next = std::ranges::find_if(WaitingGuests, [this](const Ref<Guest>& one) { return IsGuestAtDockPoint(*one); });
    if (next == WaitingGuests.end() || !HasEmptySeat()) return;
    // Taken before the erase, which invalidates next.
    Guest& guest = **next;
    WaitingGuests.erase(next);
    HotelQueuePointManager::Instance().RemoveGuestFromAllQueue(guest);
    // IsReadyToLeave counts a guest with this status as no longer to come.
    guest.Status = GuestServiceState::TakeVehicle;
    TakeAboard(guest);
}

// Relies on TryTakeGuest having checked HasEmptySeat, as it dereferences the seat found.
void Shuttle::TakeAboard(Guest& guest) {
    Seat(guest, *FindASeat());
    guest.Turn(true);
    if (guest.KiteOssa) guest.KiteOssa->Host().SetActive(false);
}

// Those who live in a zone never leave by themselves, so nobody waits for them.
bool Shuttle::IsReadyToLeave() const {
    auto mayStillCome = [](const Ref<Guest>& guest) {
        return guest && !guest->IsSpecialGuest && guest->Status != GuestServiceState::TakeVehicle;
    };
    return !HasEmptySeat() || std::ranges::none_of(MapBaseController()->AllGuestsInMap, mayStillCome);
}

// --- The raft -------------------------------------------------------------------------------------------------------

void BambooRaft::Init() {
    Shuttle::Init();
    UseFigure(Host().Find("PandaBoating"));
}

void BambooRaft::Come() {
    JumpTo(eScenePointType::CableEnter);
    DriveTo(eScenePointType::CableStop, {this, &BambooRaft::OnArrivedStopPoint});
}

void BambooRaft::Go() { DriveTo(eScenePointType::CableExit, {this, &Shuttle::OnArrivedExitPoint}); }

// --- The balloon ----------------------------------------------------------------------------------------------------

void HotAirBalloon::Init() {
    Shuttle::Init();
    HotelQueuePointManager::Instance().KeepsSlotQueue = true;
    for (auto& facility : MapBaseController()->HotelComponents) {
        auto spot = facility->As<HotelGuestComponent>();
        if (!spot || spot->ServiceType != SpecialServiceType::HotAirBalloon) continue;
        _spot = facility;
        _spot->OnUpgradeActions.push_back({this, &HotAirBalloon::SetLevel});
        break;
    }
    SetLevel();
}

// Each of its parts may have looks: Levels behind the riders, another one in front of them.
void HotAirBalloon::SetLevel() {
    // With the spot at level 2, nodes named Level2 show, Level1 and Lock hide, and those with
    // other names stay as they are.
    std::string look = _spot ? Format("Level{0}", _spot->Level()) : "Lock";
    for (auto& part : Host().Children()) {
        for (auto& node : part->Children()) {
            if (node->Name.starts_with("Level") || node->Name == "Lock") node->SetActive(node->Name == look);
        }
    }
}

void HotAirBalloon::Tick(float seconds) {
    // Counted down before boarding, so a guest taken in this frame starts a full wait. If a second
    // one boards 3 seconds after the first, the balloon may stay 8 seconds in all.
    RemainWaitingTime = std::max(0.f, RemainWaitingTime - seconds);
    Shuttle::Tick(seconds);
}

void HotAirBalloon::TakeAboard(Guest& guest) {
    constexpr float WaitForMore = 5;
    Shuttle::TakeAboard(guest);
    RemainWaitingTime = WaitForMore;
}

// From outside one sees more of the sky, so there it comes and goes further away.
static eScenePointType EdgeOfSky(eScenePointType inLevel) {
    return ClientMgr::Instance().IsInTheGame ? inLevel : eScenePointType::VehicleOutFieldPoint;
}

void HotAirBalloon::Come() {
    JumpTo(EdgeOfSky(eScenePointType::VehicleInFieldEnter));
    DriveTo(eScenePointType::VehicleStopPint, {this, &HotAirBalloon::OnArrivedStopPoint});
}

void HotAirBalloon::Go() {
    DriveTo(EdgeOfSky(eScenePointType::VehicleInFieldExit), {this, &Shuttle::OnArrivedExitPoint});
}

// --- The helicopter -------------------------------------------------------------------------------------------------

void Helicopter::Init() {
    Shuttle::Init();
    UseFigure(Host().Find("Ossa"));
}

void Helicopter::ClearGuestList() {
    Shuttle::ClearGuestList();
    InHelicopterGuestNum = 0;
}

void Helicopter::Come() {
    constexpr float LandingSeconds = 5.5f;
    InHelicopterGuestNum = 0;
    PlayAnimation("landing", false);
    DelayedCall(LandingSeconds, {this, &Helicopter::OnArrivedStopPoint}, true);
}

void Helicopter::OnArrivedStopPoint() {
    Shuttle::OnArrivedStopPoint();
    PlayAnimation("idle");
}

void Helicopter::TakeAboard(Guest& guest) {
    // Counted at once, and apart from TheGuests: the rider exits when its hop ends, yet its place
    // stays taken until Come or ClearGuestList resets the number.
    ++InHelicopterGuestNum;
    Seat(guest, *SeatList().front()).OnComplete({&guest, &Guest::Exit});
    guest.GoInside();
}

void Helicopter::Go() {
    constexpr float TakeoffSeconds = 7.5f;
    PlayAnimation("takeoff", false);
    DelayedCall(TakeoffSeconds, {this, &Shuttle::OnArrivedExitPoint}, true);
}
