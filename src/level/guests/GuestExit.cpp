/*
 * Brings a guest out of the hotel and clears it away. ToExitPoint picks the way: a stop for
 * vehicles, its own car, or the exit on foot, where PassExit goes on to a cable car, an elevator
 * or straight to Exit. ForceToExitPoint first undoes what the guest was doing and then calls
 * ToExitPoint, except for one still in its car at the start. Exit is the end: it takes the guest
 * out of the queues and the map's list and gives its bubble and node back to the pool.
 */
#include "app/core/DebugUtil.h"
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/guests/PatienceTimer.h"
#include "level/map/HotelMapBaseController.h"
#include "level/paths/HotelQueuePointManager.h"
#include "level/run/HotelLevelCollection.h"
#include "level/spots/HotelRestZoneComponent.h"
#include "level/themes/lifts/HotelElevator.h"
#include "level/themes/pets/GuestPet.h"
#include "level/vehicles/HotelCableCar.h"
#include "level/vehicles/MapVehicles.h"
#include "ui/figures/OssaController.h"
#include "ui/nodes/SimpleScenodePool.h"

using Ferrunkit::DebugUtil;

// The ways by which everybody leaves from a stop. The others begin at the exit, or are a service for some.
static bool LeavesFromStop(ExitMapWay way) {
    using enum ExitMapWay;
    constexpr ExitMapWay Ways[] = {ByCarter, TakePumpkinCart, TakeBambooRaft, RideCamel, Helicopt, ByAirVehicle};
    return std::ranges::find(Ways, way) != std::end(Ways);
}

void Guest::ToExitPoint(bool isForce) {
    if (IsForceExiting) return;
    auto& map = MapBaseController()->CurMapConfig;
    auto way = map ? ExitMapWay(map->DefaultExitMapWay) : ExitMapWay::Walk;
    if (LeavesFromStop(way)) return GoToVehicle(way);

    IsForceExiting = isForce;
    Status = isForce ? State::ForceExiting : State::Exiting;
    HideTimer();
    if (auto zone = std::exchange(_restZone, nullptr)) zone->SetGuest(nullptr);
    if (IsDriveGuest) return ToDriveExitPoint();

    bool fetchesPet = Pet && !IsTakingPetNow();
    auto point = fetchesPet ? eScenePointType::SpecialServiceQueue1 : eScenePointType::GuestExit;
    Action arrived{this, fetchesPet ? &Guest::FetchPetAndExit : &Guest::PassExit};
    // Walking from a point to itself would log an error in OnWalkBegin, so the next step is taken
    // at once.
    if (CurrentPoint == MapBaseController()->GetKeyPoint(point)) return arrived();
    bool ignoresQueue = fetchesPet || (isForce && !ClientMgr::Instance().IsUseElevatorEnterAndExit());
    WalkTo(point, arrived, ignoresQueue);
}

void Guest::FetchPetAndExit() {
    TakePet();
    WalkTo(eScenePointType::GuestExit, {this, &Guest::PassExit}, true);
}

void Guest::PassExit() {
    ClientMgr& client = ClientMgr::Instance();
    if (client.hotelCableCar) {
        Status = State::WaitCableCar;
        if (client.hotelCableCar->CanGetOnNow) client.hotelCableCar->SetGuest(*this);
    } else if (client.IsUseElevatorEnterAndExit()) {
        client.hotelElevator->TryAddDownGuest(this, {this, &Guest::Exit});
    } else {
        Exit();
    }
}

void Guest::GoToVehicle(ExitMapWay way) {
    if (IsForceExiting) return;
    Status = State::WaitVehicle;
    HideTimer();
    auto stop = way == ExitMapWay::TakeHotAirBalloon ? eScenePointType::SlotQueue1 : eScenePointType::GuestWaitTaxi;
    WalkTo(stop, {this, [this, way] { MapVehicles::Instance().OnGuestArrivedOnPoint(*this, way); }});
}

void Guest::ForceToExitPoint() {
    HideChildrenInNeedsIndicator();
    // One who is already leaving goes on as it was, only no longer paused.
    if (IsExitHotelStatue()) return SetPause(false);
    if (Status == State::ToParking || Status == State::CallParkingService) {
        SetPause(false);
        CancelWalk();
        LevelCollection().HasParkingServiceNow = false;
        // It still sits in its car, so it drives off from here and needs no walk to the back door.
        return LeaveParking();
    }

    CancelWalk();
    StopAllAsynAction();
    Show();
    // This has to be read before Status is cleared below.
    bool isInRoom = Status == State::InRoom || Status == State::CallService || Status == State::DoneService;
    if (isInRoom && !IsHotSpringGuest) SetSortingOrder(_layerBeforeRoom);
    if (isInRoom && IsBathGuest()) ossaController->SetNormalEffect();
    HotelQueuePointManager::Instance().RemoveGuestFromAllQueue(this);
    InQueueTypeNow = MapPointQueueType::None;
    Status = State::None;
    // ToExitPoint returns at once for one already marked as forced, so the mark is cleared before
    // the call.
    IsForceExiting = false;
    HideFood();
    ToExitPoint(true);
}

void Guest::Exit() {
    // A call for a guest that is already dying does nothing, so the event and the releases below
    // aren't repeated.
    if (IsDying()) return;
    DebugUtil::Log("客人ID={0},AvatarName={1}离开并销毁", ID, AvatarName);
    CancelWalk();
    StopAllAsynAction();
    HotelQueuePointManager::Instance().RemoveGuestFromAllQueue(this);
    Status = State::Exit;
    CommonEvent::DispatchEvent(EventEnum::GUEST_EXIT, this, ID);  // the guest itself is gone when that is heard
    if (auto map = MapBaseController()) std::erase(map->AllGuestsInMap, Ref<Guest>(this));

    if (auto pet = std::exchange(Pet, nullptr)) pet->Exit();
    if (auto kite = std::exchange(KiteOssa, nullptr)) kite->Host().Destroy();
    if (GlassOssa) GiveBackGlasses();
    // The node goes back to the pool to be used again, so what was hung on it meanwhile has to go.
    // What is listed in _ownParts stays.
    for (auto& part : Host().Children()) {
        if (std::ranges::find(_ownParts, part) == _ownParts.end()) part->Destroy();
    }

    SimpleScenodePool& pool = HotelMapBaseController::scenodePool();
    if (auto timer = std::exchange(_timer, nullptr)) {
        timer->HideAll();
        pool.Release(timer->Host());
    }
    Destroy();
    pool.Release(Host());
}
