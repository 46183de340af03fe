/*
 * Takes a guest by car to the parking spot, out of the car, and in the end away through the gate.
 * ToParkingPoint drives in and CallParkingService asks for the player. Then DoCallParkingService
 * hands the car over and sends the guest on foot, or LeaveParking drives off with it. One who has
 * stayed leaves by ToDriveExitPoint: it walks to the back door, gets into a car there and goes on
 * to DriveExit. _spot is held from the stop until one of these gives it up.
 */
#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "engine/core/Random.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/orders/GuestManager.h"
#include "level/run/HotelGuideGameEvent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/spots/HotelGuestComponent.h"
#include "level/spots/ParkingEntity.h"
#include "level/vehicles/HotelCar.h"

// --- Coming by car --------------------------------------------------------------------------------------------------

void Guest::ToParkingPoint() {
    constexpr float DrivingPace = 2;
    GuestCarAvatar = GuestManager::GetViechleAvtar(GroupConfig->Id);
    GetIntoCar(eScenePointType::CarEnter);
    Status = State::ToParking;
    UseSpeed(SpeedType::TempSpeed, NormalSpeed * DrivingPace);
    if (GuestCar) GuestCar->PlayMoveAinm();
    WalkTo(eScenePointType::CarStop, {this, &Guest::CallParkingService});
}

void Guest::GetIntoCar(eScenePointType where) {
    SetPoint(MapBaseController()->GetKeyPoint(where));
    HotelCar::GuestDrive(*this);
    PlayAnimation("sit");
}

void Guest::CallParkingService() {
    Status = State::CallParkingService;
    UseSpeed(SpeedType::NormalSpeed);
    if (GuestCar) GuestCar->PlayStopAinm();
    _spot = MapBaseController()->CarStop;
    if (_spot) CurSpecialServiceToolId = _spot->ID();
    if (_spot && _spot->TryAddGuest(this)) {
        SetSpecailOrderState(false, true);
        StartTime(HotelConfigManager::Instance().GetToolsAreaIconById(_spot->ID()), float(_spot->Patience()));
        CommonEvent::DispatchEvent(EventEnum::GUEST_CALL_SPECIAL_SERVICE, CurSpecialServiceToolId, this);
    }
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::GuestArrivePark, ID);
    // Without a spot there is nothing to wait for, so the guest drives on to the exit.
    if (_spot) return;

    Ferrunkit::DebugUtil::LogError("guest {0} has come by car to a hotel without a car park", ID);
    AbandonParking();
    DriveExit();
}

void Guest::DoCallParkingService() {
    FinishService();
    LevelCollection().GuestHandoverCar(std::exchange(GuestCar, nullptr));
    // _spot is emptied before RemoveGuest is called, so nothing that this sets off finds it still
    // held.
    if (auto spot = std::exchange(_spot, nullptr)) {
        SetPoint(spot->PointNodeID());
        spot->RemoveGuest(this);
    } else {
        Ferrunkit::DebugUtil::Log("容错处理：未正确获取停牌点位,将客人设置到出生点");
        SetPoint(MapBaseController()->GetKeyPoint(eScenePointType::GuestEnter));
    }
    PlayAnimation("idle");
    CurSpecialServiceToolId = 0;
    if (IsHotGuest()) return ToFountainPoint();
    ToCheckInPoint();
}

// --- Driving away ---------------------------------------------------------------------------------------------------

// Nobody has come for its car.
void Guest::LeaveParking() {
    if (auto spot = std::exchange(_spot, nullptr)) spot->RemoveGuest(this);
    DriveExit();
}

void Guest::ToDriveExitPoint() {
    auto fetchCar = [this] {
        GetIntoCar(eScenePointType::CarInside);
        DriveExit();
    };
    WalkTo(eScenePointType::BackDoorIn, {this, fetchCar});
}

void Guest::DriveExit() {
    constexpr float SlowestPace = 2, FastestPace = 5, StartingSeconds = 1;
    constexpr float WayToGate = 200, GateMargin = 2;
    float speed = NormalSpeed * Random::Instance().Range(SlowestPace, FastestPace);
    auto park = MapBaseController()->CarStop;
    // At a NormalSpeed of 100 and a pace of 2 the speed is 200, and the gate is given 200 / 200 +
    // 2 = 3 seconds. A faster car gets less time.
    if (park) park->Entity<ParkingEntity>()->OpenCarGate(WayToGate / speed + GateMargin);
    UseSpeed(SpeedType::TempSpeed, speed);
    // One who is forced out keeps ForceExiting, since BeforeHop ends the walk of such a guest in
    // any other state.
    if (!IsForceExiting) Status = State::DriveExit;
    auto driveOff = [this] {
        if (GuestCar) GuestCar->PlayMoveAinm();
        WalkTo(eScenePointType::CarExit, {this, &Guest::Exit});
    };
    DelayedCall(StartingSeconds, {this, driveOff});
}
