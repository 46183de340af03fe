#pragma once
#include "level/facilities/FacilityEnums.h"

// Where a guest is on the way through the hotel. In the states named Wait... and Call... the player is waited for.
enum class GuestServiceState {
    None,
    GoToCheckIn,  // a special guest: on the way to the zone
    WaitCheckIn,
    DoneCheckIn,  // or has given up waiting
    LeaveRoom,    // on the way to check out
    WaitCheckOut,
    DoneCheckOut,
    InRoom,
    CallService,
    DoneService,
    CallFeatureService,
    DoneFeatureService,
    MissFeatureService,
    WaitingForPray,
    Exiting,
    ForceExiting,
    WaitVehicle,
    TakeVehicle,
    WaitCableCar,
    TakeCableCar,
    Exit,
    InRestZone,
    CallRestZoneService,
    DoneRestZoneService,
    NeedFountainCooling,
    DoneFountainCooling,
    ToParking,
    CallParkingService,
    DoneParkingService,
    DriveExit,
    ToWatchShow,
    WatchingShow,
    WatchedSow,
    CallSlotService,
    DoneSlotService,
    InLoverZone,
    CallLoverZoneService,
    DoneLoverZoneService,
    CallVendingService,
    DoneVendingService,
    MissVendingService,
    CallFosterPetService,
    DoneFosterPetService,
    MissFosterPetService,
    GoToSpaceClubCenter,
    InSpaceClubCenter,
    CallCatchGhostService,
};

// What the id of an order names: an item, or the service of a facility.
enum class SpecialOrderType { None, ItemOrder, ServiceOrder };

// How the guests of a map leave it.
enum class ExitMapWay {
    Walk,
    ByTaxi,
    TakeCableCar,
    ByCarter,
    TakePumpkinCart,
    TakeBambooRaft,
    RideCamel,
    TakeHotAirBalloon,
    TakeALift,
    Helicopt,
    ByAirVehicle,
};
