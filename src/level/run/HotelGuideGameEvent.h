#pragma once
#include "app/buses/EventDispatcher.h"

// What happens in a level that can begin a guide, or end a step of one. Tables hold the numbers.
enum class HotelGGEventTypeEnum {
    None,
    LevelStart,
    TouchAny,
    TouchHole,
    Immediately,
    WorkDone,
    TouchArea,
    HadSome,
    GuideFinished,
    ArrivedCheckin,
    Checkin,
    ChooseRoom,
    ArrivedCheckout,
    Checkout,
    WaitForSecondsEnd,
    DropItem,
    DropLeft,
    DropRight,
    WaiterArrival,
    CallRoomService,
    GuestArriveFountain,
    GuestArrivePark,
    FinishPark,
    GoldOrder,
    CallSlotService,
    ManagerArrival,
    LoverCallService,
    LevelRushOrder,
    CallVendorService,
    PetSkillEnergyFull,
    GuestArrival,
    CleanerRobotArrival,
    CleanerRobotCleanOver,
    WaterVatFull,
    ThanksgivingOrder,
    GhostArrival,
    SantaClausShow,
    HasOutItemOrWorkDone,
    CupidShow,
    SpecialGuestShow,
    NeedThrowItem,
    VIPGusetArrivedCheckin = 101,
    MoreCoinOrderShow,
    RoomDirty,
};

// Tells the guides over the main bus: HotelGuideGameEvent::Send(HotelGGEventTypeEnum::Checkin, guestId).
struct HotelGuideGameEvent {
    static void Send(HotelGGEventTypeEnum type, int paramId = 0, Action endAction = nullptr) {
        CommonEvent::DispatchEvent(EventEnum::GUIDE_GAME_EVENT, type, paramId, std::move(endAction));
    }

    HotelGGEventTypeEnum GuideEventType = HotelGGEventTypeEnum::None;
    int ParamId = 0;
    Action EndAction;  // when the guide that this begins has ended; at once when none of those that wait for it begins
};
