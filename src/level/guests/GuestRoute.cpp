/*
 * Leads a guest through its visit: arrival, the desk, the room or chair, the way back and
 * check-out. Each leg of the walk gets its next step as a callback, and trips, pets, lifts and the
 * luggage rack slip in between by taking over that step and calling the rest later. Status says
 * where the guest is, and late callbacks check it or IsForceExiting before going on. Room is held
 * from TakeRoom until OutTheRoomDoor, while _roomLevel outlives it for the final bill.
 */
#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "level/ClientMgr.h"
#include "level/LevelSound.h"
#include "level/guests/Guest.h"
#include "level/guests/PatienceTimer.h"
#include "level/map/HotelMapBaseController.h"
#include "level/paths/HotelQueuePointManager.h"
#include "level/rooms/HotSpringComponent.h"
#include "level/rooms/LuggageRackComponent.h"
#include "level/rooms/RoomComponent.h"
#include "level/rooms/SpaceChairComponent.h"
#include "level/run/HotelGuideGameEvent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/themes/lifts/HotelElevator.h"
#include "level/themes/pets/GuestPet.h"
#include "level/themes/pets/PetFosterZoneComponent.h"
#include "player/HotelUtils.h"
#include "ui/figures/OssaController.h"
#include "ui/sound/AudioManager.h"

using Ferrunkit::DebugUtil;

constexpr int LiftToTheRooms = 1;    // a map's SpecialProcessType
// LeaveDesk is booked both by this limit and by the end of the animation, and whichever comes
// first counts.
constexpr float LongestGoodbye = 3;  // real seconds at the desk, should its animation never end
constexpr float ChairSmileDelay = 0.3f;

// --- Arriving -------------------------------------------------------------------------------------------------------

void Guest::EnterHotel() {
    CommonEvent::DispatchEvent(EventEnum::GUEST_ENTER, this);
    // Space visitors and skiers take no room, so they pass the desk by.
    IsNeedCheckIn = !IsSpaceVisitGuest() && !IsSkiingGuest();
    IsNeedCooling = IsHotGuest();
    if (IsHotGuest()) {
        ossaController->SetHotEffect();
    } else if (GroupConfig && GroupConfig->HotDuration > 0) {
        DebugUtil::LogError("guest {0} has come to cool down, but no fountain is open", ID);
    }

    // Guests who drive start from the parking place, so neither the entrance point nor the lift
    // applies to them here.
    if (IsDriveGuest) return ToParkingPoint();
    SetPoint(MapBaseController()->GetKeyPoint(eScenePointType::GuestEnter));
    if (IsWithPetGuest()) BringPet();
    ClientMgr& client = ClientMgr::Instance();
    if (client.IsUseElevatorEnterAndExit()) return client.hotelElevator->TryAddUpGuest(this, {this, &Guest::ComeIn});
    ComeIn();
}

void Guest::BringPet() {
    Pet = GuestPet::CreateGuestPet(PetModel::Instance().DrawFromGroup(TimelineInfo->PetGroupId), this);
    if (!Pet) {
        DebugUtil::LogError("未创建客人宠物，宠物组ID={0}", TimelineInfo->PetGroupId);
        // Without a pet the group id is cleared, so the guest goes on as one who came alone.
        TimelineInfo->PetGroupId = 0;
        return;
    }
    if (Pet->TheType == PetType::Cat) SyncOssaPos(_petCatRoot, "cat");
    TakePet();
}

void Guest::TakePet() {
    // Also used to fetch a pet back, which is why it is taken out of the foster zone first. Asking
    // twice does no more.
    if (!Pet || IsTakingPetNow()) return;
    if (auto zone = PetFosterZoneComponent::OfMap()) zone->RemovePet(Pet);
    bool isCat = Pet->TheType == PetType::Cat;
    if (isCat) {
        _petCatRoot->Get<Image>("Car_down")->SetSprite(PetModel::GetSprite(Pet->PetConfigData->HugImageDown));
        _petCatRoot->Get<Image>("Car_up")->SetSprite(PetModel::GetSprite(Pet->PetConfigData->HugImageUp));
    }
    _petCatRoot->SetActive(isCat);
    _petDogRoot->SetActive(!isCat);
    Pet->GoWithGuest(isCat ? *_petCatRoot : *_petDogRoot);
    Turn(!ossaController->IsOrientationLeft());
    Idle();
}

void Guest::ComeIn() {
    // Cooling down comes before the desk, even for a guest who needs a room.
    if (IsHotGuest()) return ToFountainPoint();
    if (IsNeedCheckIn) return ToCheckInPoint();

    if (IsSpaceVisitGuest()) {
        ToSpaceClubCenter();
    } else if (!CheckAndCallVendingService(Trigger::AfterCheckOut)) {
        ToExitPoint();
    }
    // These guests never reach BillCheckIn, where the others are counted, so their arrival is
    // counted here.
    LevelCollection().metaData.AddData(LevelMetaData::DataType::CheckIn, 1);
}

// --- Checking in ----------------------------------------------------------------------------------------------------

void Guest::ToCheckInPoint() {
    if (!CheckTriggerService(Trigger::BeforeCheckIn)) GoToCheckInPoint();
}

void Guest::GoToCheckInPoint() { JoinReception(State::GoToCheckIn, eScenePointType::CheckIn); }

// The desk calls DoService once the guest stands in its line.
void Guest::JoinReception(State state, eScenePointType deskPoint) {
    Status = state;
    // Where one reception handles both errands, its own point replaces the one asked for, and the
    // state passed on below tells the two lines apart.
    if (LevelCollection().IsCheckInReception) deskPoint = eScenePointType::ReceptionCheck;
    WalkTo(deskPoint, {this, [this, state] { LevelCollection().OnGuestArrivedReception(*this, state); }});
}

// Of two desks, the first speaks for both.
int Guest::ReceptionPatience() const {
    auto reception = MapBaseController()->Reception;
    if (!reception) reception = MapBaseController()->GetComponentByType(eHotelComponentType::Reception);
    return reception ? reception->Patience() : 0;
}

void Guest::WaitCheckIn() {
    Status = State::WaitCheckIn;
    LevelSound::RingForWish();
    SetSpecailOrderState(false, false);

    // A reference, so the recommended type is written back to TimelineInfo, from which the bill
    // and HasWishedRoom later read the wish.
    int& roomType = TimelineInfo->RoomType;
    // A guest on the mini timer keeps its first wish until SetUseMiniTimer moves it up.
    if (!UseMiniTimer() && !IsBathGuest()) {
        roomType = LevelCollection().GetRecommendRoomType(roomType, false, IsFirstGroupGuest);
    }
    StartTime(HotelConfigManager::Instance().GetToolsAreaIconById(roomType), float(ReceptionPatience()));
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::ArrivedCheckin, ID);
    CommonEvent::DispatchEvent(EventEnum::GUEST_WAIT_CHECK_IN, this);
}

void Guest::ReSetWaitChekIn(int roomType) {
    if (Status != State::WaitCheckIn || IsBathGuest()) return;
    TimelineInfo->RoomType = roomType;
    SetNeedsImage(HotelConfigManager::Instance().GetToolsAreaIconById(roomType));
}

void Guest::ChooseRoom() {
    MapBaseController()->SelectGuest = this;
    MapBaseController()->ShowRoomCanUse();
    React("talk", true);
}

// --- To the room ----------------------------------------------------------------------------------------------------

void Guest::TakeRoom(Ref<RoomComponent> room, bool isUnlatched) {
    Room = room;
    // Remembered because check-out is priced after Room has been cleared.
    _roomLevel = room->Level();
    room->SetStatus(eRoomStatus::Used, isUnlatched);
}

// One that it has booked and will never reach.
void Guest::GiveUpRoom() {
    // Emptied first, so a second call finds nothing to give up.
    Ref<RoomComponent> room = std::exchange(Room, nullptr);
    if (!room) return;
    room->SomeOne = nullptr;
    room->CleanNeedsLuggage();
    room->SetStatus(eRoomStatus::Free);
}

void Guest::GoToRoom(Ref<RoomComponent> room) {
    AudioManager::PlaySound("sfx_Level_Money");
    // Comes before FinishService, whose check-in bill needs the room and its level.
    TakeRoom(room, true);
    FinishService();
    LevelCollection().OnGuestLeaveReception(ID, State::DoneCheckIn);
    // If either takes over, it brings the guest to MoveToRoomAfterCheckIn later, so walking on now
    // would send it two ways at once.
    if (CheckTriggerService(Trigger::AfterCheckIn) || CheckSpecialProcess(Trigger::AfterCheckIn)) return;
    MoveToRoomAfterCheckIn();
}

void Guest::SetInRoom(Ref<RoomComponent> room) {
    TakeRoom(room, false);
    if (!room->IsDiningChair()) Hide();
    InRoom();
}

// True where the rooms are on another floor than the desk.
bool Guest::CheckSpecialProcess(Trigger trigger) {
    auto& map = MapBaseController()->CurMapConfig;
    if (!map || map->SpecialProcessType != LiftToTheRooms || !ClientMgr::Instance().hotelElevator) return false;
    if (trigger == Trigger::AfterCheckIn) {
        // The luggage is put down before the ride. IsPutAwayLuggage then keeps
        // MoveToRoomAfterCheckIn from stopping at the rack again.
        MoveAndPutLuggageOnRack(&Guest::MoveToElevatorDownPoint);
    } else {
        MoveToElevatorUpPoint();
    }
    return true;
}

void Guest::MoveToElevatorDownPoint() {
    auto ride = [this] {
        ClientMgr::Instance().hotelElevator->TryAddUpGuest(this, {this, &Guest::MoveToRoomAfterCheckIn});
    };
    WalkTo(eScenePointType::FirstWaitQueuePoint1, {this, ride});
}

void Guest::MoveToElevatorUpPoint() {
    auto ride = [this] {
        ClientMgr::Instance().hotelElevator->TryAddDownGuest(this, {this, &Guest::GoToCheckOutPoint});
    };
    WalkTo(eScenePointType::SecondWaitQueuePoint1, {this, ride});
}

void Guest::MoveToRoomAfterCheckIn() {
    // The guest may have been sent away or have given up its room during a trip or ride, so both
    // are checked before it walks on.
    if (!IsForceExiting && Room) MoveAndPutLuggageOnRack(&Guest::WalkToRoom);
}

// With nothing to leave there, the next step comes at once.
void Guest::MoveAndPutLuggageOnRack(Step next) {
    auto rack = IsWithLuggage() && !IsPutAwayLuggage ? LuggageRackComponent::GetLuggageRack() : nullptr;
    if (!rack) return (this->*next)();
    auto putDown = [this, rack, next] {
        IsPutAwayLuggage = true;
        // The room learns what is owed to it before the rack takes over and calls the next step.
        if (Room) Room->SetNeedsLuggage(Luggage);
        rack->OnGuestArrived(this, {this, next});
    };
    WalkTo(rack->PointNodeID(), {this, putDown});
}

void Guest::WalkToRoom() { WalkTo(Room->PointNodeID(), {this, &Guest::ReadyInRoom}); }

// --- In the room ----------------------------------------------------------------------------------------------------

void Guest::StepIntoRoom() {
    // A guest with luggage comes through here twice, from ReadyInRoom and again from InRoom.
    // Storing the layer just on the first pass keeps the inside layer from being taken for the one
    // to restore on leaving.
    if (std::exchange(Status, State::InRoom) != State::InRoom) _layerBeforeRoom = SortingOrder();
    // Starts again on the second pass too, so waiting for luggage doesn't shorten the stay.
    _inRoomTime = 0;
    bool isChair = Room && Room->IsDiningChair();
    SetSortingOrder(
        MapBaseController()->GetKeyLayer(isChair ? eSceneLayerType::ChairInside : eSceneLayerType::RoomInside));
}

void Guest::ReadyInRoom() {
    StepIntoRoom();
    if (Room) Room->OnGuestReadyIn();
    // The guest stops here, short of InRoom, so no order or departure is booked until the luggage
    // has come.
    if (!IsHotSpringGuest && IsNeedsLuggage()) return ChangeAnimation("signal_without_bag");
    if (!IsHotSpringGuest && IsFinishLuggage()) return ReceiveLuggage();
    InRoom();
}

void Guest::ReceiveLuggage() {
    bool hasPrice = Luggage && Luggage->UpgradeCfg && !Luggage->UpgradeCfg->Cost.empty();
    // A first cost of 4 with an ExtraMoney of 2 gives a tip of 8; without a price no coins are
    // shown.
    int tip = hasPrice ? Luggage->UpgradeCfg->Cost.front() * int(LevelCollection().ExtraMoney) : 0;
    if (tip > 0) ShowMoney(tip);
    // The callback holds its own reference to the room, so it can finish there even if Room has
    // been cleared by then.
    auto takeItIn = [this, room = Room] {
        room->HideLuaageImage();
        InRoom();
        room->OnGuestGetLuggage();
    };
    ChangeAnimation("happy_without_bag", false, {this, takeItIn});
}

void Guest::InRoom() {
    StepIntoRoom();
    if (!IsHotSpringGuest) {
        if (Room && Room->IsDiningChair()) {
            ChangeAnimation("sit");
        } else {
            GoInside();
        }
        // Laundry isn't on the guest's list, so it is added to the total. This must precede the
        // test for 0, or a guest with nothing but laundry would be booked to leave.
        if (IsNeedsWashing()) ++AllServiceCount;
        if (AllServiceCount == 0) {
            if (Room) Room->ShowRest();
            AfterGeneratorService(true);
        }
        // With laundry to hand over, the guest takes no generated orders yet; SettleAgain makes it
        // ready once that call is over.
        SetCallRoomServiceAble(!IsNeedsWashing());
    }
    if (KiteOssa && !_inDoorway.Running()) KiteOssa->Host().SetActive(false);
    if (Room) Room->OnGuestIn();
    CommonEvent::DispatchEvent(EventEnum::GUEST_ENTER_ROOM, this, Room);
}

void Guest::OnGuestEnterRoom(const BaseEvent& event) {
    // Answers the event that InRoom sends, for this guest alone and while it is still in its room.
    if (!IsAbout(event) || Status != State::InRoom) return;
    if (IsHotSpringGuest) Room->GoToHotSpring();
    if (!IsNeedsWashing()) return;
    auto laundry = HotelConfigManager::Instance().GetItemConfigByType(HotelItemData::LaundryType);
    CallService(laundry ? laundry->Id : 0, State::CallService);
}

void Guest::OnGuestFromRoomIntoHotSpring(const BaseEvent& event) {
    if (IsAbout(event) && Room) Room->OnIntoHotSpring();
}

void Guest::OnGuestFromHotSpringBackRoom(const BaseEvent& event) {
    if (IsAbout(event)) OutTheRoomDoor();
}

void Guest::SetInSpaceChair() {
    TheSpaceChair->SetStatus(eSpaceChairStatus::Used);
    ChangeAnimation("sit");
    Status = State::InSpaceClubCenter;
    // The departure leads through TriggerLeaveRoom to LeaveChair, because of the Status set above.
    if (AllServiceCount == 0) AfterGeneratorService(true);
    SetCallRoomServiceAble(true);
    CommonEvent::DispatchEvent(EventEnum::GUEST_IN_SPACECHAIR, this, TheSpaceChair);
}

// --- Leaving it -----------------------------------------------------------------------------------------------------

void Guest::TriggerLeaveRoom() {
    if (Status == State::InSpaceClubCenter) return LeaveChair();
    LeaveRoom();
}

void Guest::LeaveChair() {
    if (TheSpaceChair) TheSpaceChair->OnGuestLeave();
    // Read before the guest sets off, so the smile appears at the chair.
    Vec3 at = AnchorPosition();
    ToExitPoint();
    ScheduleSmile(at, ChairSmileDelay);
}

void Guest::LeaveRoom() {
    // The departure is booked with a delay, and by then the guest may be calling or gone, so it
    // goes ahead just from the state InRoom.
    if (Status != State::InRoom) return;
    // A guest in the hot spring returns to its room first, and OnGuestFromHotSpringBackRoom then
    // takes it out of the door.
    if (IsHotSpringGuest && IsInHotSpring) return Room->TheHotSpring->BackToRoom();
    OutTheRoomDoor();
}

void Guest::OutTheRoomDoor() {
    if (Pet && Pet->IsInOrderService) {
        // While the pet is being served, leaving is put off, and this same method runs again when
        // the pet is done.
        OnFinishPetOrder = {this, &Guest::OutTheRoomDoor};
        return;
    }
    SetSortingOrder(_layerBeforeRoom);
    ComeOut();
    if (Room) {
        Room->HideRest();
        Room->LeaveRoom();
        // From here on the guest has no room, so later steps must not rely on one.
        Room = nullptr;
    }
    if (KiteOssa) KiteOssa->Host().SetActive(true);
    Status = State::LeaveRoom;
    // A trip goes before the lift, and the lift before the walk to the desk; the first that
    // applies takes over the way there.
    if (!CheckTriggerService(Trigger::BeforeCheckOut) && !CheckSpecialProcess(Trigger::BeforeCheckOut)) {
        GoToCheckOutPoint();
    }
    CommonEvent::DispatchEvent(EventEnum::GUEST_EXIT_ROOM, this);
}

// --- Checking out ---------------------------------------------------------------------------------------------------

void Guest::GoToCheckOutPoint() {
    if (!IsForceExiting) JoinReception(State::LeaveRoom, eScenePointType::CheckOut);
}

void Guest::WaitCheckout() {
    Status = State::WaitCheckOut;
    SetSpecailOrderState(false, false);
    // Shows while waiting whether a smile can still be earned; ResetTimeAndSmile refreshes it.
    _timer->ShowPart("Timer/Happy", CanShowSmile());
    LevelSound::RingForBill();
    StartTime(HotelUtils::GetCurCheckoutCoin(), float(ReceptionPatience()));
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::ArrivedCheckout, ID);
}

void Guest::DoCheckout() {
    // Billed before the guest leaves the line and before its goodbye, which may be cut short by
    // the time limit.
    FinishService();
    LevelCollection().OnGuestLeaveReception(ID, State::DoneCheckOut);
    if (IsInvitedGuest) LevelCollection().metaData.AddData(LevelMetaData::DataType::InvitedGuest, 1);
    DelayedCall(LongestGoodbye, {this, &Guest::LeaveDesk}, true);
    React("happy", false, {this, &Guest::LeaveDesk});
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::Checkout, ID);
}

void Guest::LeaveDesk() {
    // The second of the two booked calls ends here, so the trip after check-out can't start twice.
    if (std::exchange(_hasLeftDesk, true)) return;
    if (!CheckTriggerService(Trigger::AfterCheckOut)) GoOnAfterTrip(Trigger::AfterCheckOut);
}
