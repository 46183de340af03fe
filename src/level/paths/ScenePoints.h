#pragma once
#include <map>
#include <optional>
#include <string_view>

// clang-format off
#define SCENE_POINT_TYPES(X) \
    X(SpawnWaiter) X(SpawnReceptionist) X(CheckIn) X(CheckInQueue1) X(CheckInQueue2) X(CheckInQueue3) \
    X(CheckInQueue4) X(CheckInQueueTarget) X(CheckOut) X(CheckOutQueue1) X(CheckOutQueue2) X(CheckOutQueue3) \
    X(CheckOutQueue4) X(CheckOutQueueTarget) X(GuestEnter) X(GuestExit) X(GuestExitQueue1) X(GuestExitQueue2) \
    X(GuestExitQueue3) X(GuestExitQueue4) X(GuestExitQueueTarget) X(SpecialServiceQueue1) X(SpecialServiceQueue2) \
    X(SpecialServiceQueue3) X(SpecialServiceQueue4) X(SpecialServiceQueue5) X(SpecialServiceQueueTarget) \
    X(GuestWaitTaxi) X(GuestWaitTaxiQueue1) X(GuestWaitTaxiQueue2) X(GuestWaitTaxiQueue3) X(GuestWaitTaxiQueue4) \
    X(GuestWaitTaxiQueueTarget) X(TaxiEnter) X(TaxiMidPoint) X(TaxiExit) X(RestZone) X(CableEnter) X(CableStop) \
    X(CableExit) X(CarEnter) X(CarStop) X(CarInside) X(CarOutside) X(CarExit) X(FountainQueue1) X(FountainQueue2) \
    X(FountainQueue3) X(FountainQueue4) X(FountainQueue5) X(BackDoorIn) X(BackDoorOut) X(ElevatorUpEnter) \
    X(ElevatorUpExit) X(ElevatorDownEnter) X(ElevatorDownExit) X(ReceptionCheck) X(ReceptionQueue1) \
    X(ReceptionQueue2) X(ReceptionQueue3) X(ReceptionQueue4) X(ReceptionQueue5) X(ReceptionQueue6) \
    X(ReceptionQueueTarget) X(SlotQueue1) X(SlotQueue2) X(SlotQueue3) X(SlotQueue4) X(SlotQueue5) X(SlotQueueTarget) \
    X(StageQueue1) X(StageQueue2) X(StageQueue3) X(StageQueue4) X(StageQueue5) X(StageQueue6) X(StageQueueTarget) \
    X(ElvatorDownPoint) X(ElvatorUpPoint) X(ElvatorInside1) X(ElvatorInside2) X(ElvatorInside3) X(ElvatorInside4) \
    X(ElvatorInside5) X(LoverPoint1) X(LoverPoint2) X(MusicianPlayPoint) X(SouvenirQueue1) X(SouvenirQueue2) \
    X(SouvenirQueue3) X(SouvenirQueue4) X(SouvenirQueue5) X(SouvenirQueueTarget) X(PetEnter) X(PetExit) \
    X(PetEnterOut) X(PetExitOut) X(WitchPoint1) X(WitchPoint2) X(VehicleStopPint) X(VehicleOutFieldPoint) \
    X(VehicleInFieldExit) X(VehicleInFieldEnter) X(SpawnCyberRobot) X(FirstWaitQueuePoint1) X(FirstWaitQueuePoint2) \
    X(FirstWaitQueuePoint3) X(FirstWaitQueuePoint4) X(FirstWaitQueuePoint5) X(FirstWaitQueueTarget) \
    X(SecondWaitQueuePoint1) X(SecondWaitQueuePoint2) X(SecondWaitQueuePoint3) X(SecondWaitQueuePoint4) \
    X(SecondWaitQueuePoint5) X(SecondWaitQueueTarget)
// clang-format on

// The roles that a path point can have. Templates name them letter for letter: key="GuestEnter".
enum class eScenePointType {
#define X(name) name,
    SCENE_POINT_TYPES(X)
#undef X
};

std::string_view NameOf(eScenePointType type);
std::optional<eScenePointType> ScenePointTypeNamed(std::string_view name);

using KeyPoints = std::map<eScenePointType, int>;  // the ids of a map's points that have a role

// Where a guest is drawn who is in a room, or on a chair.
enum class eSceneLayerType { RoomInside, ChairInside };

// The lines in which guests wait.
enum class MapPointQueueType {
    None,
    CheckInQueue,
    CheckOutQueue,
    FeatureQueue,  // at a spot of a special service
    GuestExitQueue,
    GuestWaitTaxiQueue,  // for any vehicle
    FountainQueue,
    ReceptionCheckQueue,  // at a desk that does both check-in and check-out
    SlotQueue,            // for the balloon too
    StageQueue,
    SouvenirQueue,
    FirstWaitQueue,
    SecondWaitQueue,
};
