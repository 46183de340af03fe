#pragma once
#include <optional>
#include <string>
#include <vector>

#include "config/core/FacilityTables.h"
#include "config/core/GuestTables.h"
#include "level/actors/Character.h"
#include "level/guests/Feedback.h"
#include "level/guests/GuestEnums.h"
#include "level/orders/GeneratorRoomServiceInfo.h"

class GuestPet;
class HotelCar;
class HotelGuestComponent;
class HotelRestZoneComponent;
class Image;
class PatienceTimer;
class RoomComponent;
class SlotComponent;
class SpaceChairComponent;

struct HotelItemData;
struct HotelServiceData;
enum class OrderAttrType;

// A guest of the running level: comes in, checks in, orders, checks out, pays and leaves, as patiently as the player
// allows. The map sets who it is, hands it a bubble, calls Init and sends it on its way.
class Guest : public Character {
public:
    using State = GuestServiceState;
    static constexpr int MaxPatience = 3;

    // --- Who it is (Guest.cpp) --------------------------------------------------------------------------------------
    Row<HotelTimelineConfig> TimelineInfo;       // its own copy, which it writes into; a special guest has none
    Row<SpecialTimelineConfig> SpecialTimeline;  // of a guest that lives in a rest zone or a lover zone
    Row<GuestGroupConfig> GroupConfig;
    bool IsSpecialGuest = false, IsFirstGroupGuest = false, IsInvitedGuest = false, IsDriveGuest = false;
    std::string GuestCarAvatar;
    State Status = State::None;

    void Init() override;
    void Reset();
    void Tick(float dt) override;
    void Show();  // the figure; the bubble is on its own
    void Hide();
    void ComeOut();  // the same through the door of its room: it takes a moment
    void GoInside();

    bool IsMan() const;
    bool IsVip() const { return TimelineInfo && TimelineInfo->IsVip; }
    bool IsHotGuest() const;  // nobody is where no fountain could cool it
    bool IsWithPetGuest() const { return TimelineInfo && TimelineInfo->PetGroupId > 0; }
    bool IsSpaceVisitGuest() const { return TimelineInfo && TimelineInfo->IsSpaceVisitGuest; }
    bool IsBathGuest() const { return TimelineInfo && TimelineInfo->IsBathGuest; }
    bool IsSkiingGuest() const { return TimelineInfo && TimelineInfo->IsSkiingGuest; }
    bool IsNeedsWashing() const { return TimelineInfo && TimelineInfo->IsTheGuestNeedsWashing; }
    bool IsWithLuggage() const { return TimelineInfo && TimelineInfo->IsTheGuestWithLuggage; }
    bool IsTakingPetNow() const;
    bool IsNeedsLuggage() const;
    bool IsFinishLuggage() const;
    bool IsCofnfigTimelineNow() const;  // the level plays its fixed rows: nobody takes generated orders
    bool IsExitHotelStatue() const;

    // --- The road through the hotel (GuestRoute.cpp) ----------------------------------------------------------------
    Ref<RoomComponent> Room;
    Ref<SpaceChairComponent> TheSpaceChair;
    Ref<GuestPet> Pet;
    Ref<HotelCar> GuestCar;
    Row<HotelItemData> Luggage;
    Action OnFinishPetOrder;
    bool IsForceExiting = false, IsNeedCheckIn = false, IsNeedCooling = false;
    bool IsHotSpringGuest = false, IsInHotSpring = false, IsPutAwayLuggage = false;

    void EnterHotel();
    void TakePet();
    void ToCheckInPoint();  // by way of a side trip, if one is due
    void GoToCheckInPoint();
    void ReSetWaitChekIn(int roomType);
    void GoToRoom(Ref<RoomComponent> room);   // the player has booked it
    void SetInRoom(Ref<RoomComponent> room);  // the level starts with the guest in it
    void MoveToRoomAfterCheckIn();
    void ReadyInRoom();  // at the door; and again when the luggage has come
    void InRoom();
    void SetInSpaceChair();
    void LeaveChair();
    void TriggerLeaveRoom();  // or the chair
    void LeaveRoom();
    void OutTheRoomDoor();
    void GoToCheckOutPoint();

    // --- Ways out (GuestExit.cpp) -----------------------------------------------------------------------------------
    void ToExitPoint(bool isForce = false);
    void GoToVehicle(ExitMapWay way);
    void ForceToExitPoint();
    void Exit();  // once only: the body goes back to the pool

    // --- Patience (GuestPatience.cpp) -------------------------------------------------------------------------------
    int MissSmileCount = 0;  // orders that it has had to wait for
    int FearValue = 0;
    bool IsAngry = false;

    int CurPatience() const;  // 3 green, 2 yellow, 1 red, 0 given up
    int PatiencePriceStage() const { return MaxPatience - CurPatience(); }
    const std::vector<float>& PatienceList() const;  // seconds of each phase
    bool IsTimeStart() const;
    bool UseMiniTimer() const;
    void SetUseMiniTimer(bool mini);
    void StartTime(const SpritePtr& wish, float extraSeconds);
    void StopTime();
    void HideTimer();
    void ResetTime();
    void ResetTimeAndSmile();
    void ChangePatience(int patience);
    void TimeOut();
    void ResetFearValue(int change);
    void RefreshGhostOrderState();

    // --- The bubble (GuestBubble.cpp) -------------------------------------------------------------------------------
    void SetNeedsIndicator(Node& bubble);  // before Init
    Ref<Node> NeedsIndicator() const;      // live events put their marks on its parts
    void SetNeedsImage(const SpritePtr& wish);
    void SetNeedsIndicatorSibling(bool last);
    void HideChildrenInNeedsIndicator();
    Vec3 NeedsIndicatorPosition() const;
    SpritePtr NeedsItemSprite() const;
    void SetHotTime();
    void HintStageRequest(const SpritePtr& show);

    // --- Orders (GuestOrders.cpp) -----------------------------------------------------------------------------------
    std::vector<int> ServiceList;             // orders still to call
    std::vector<float> ServiceTimePointList;  // when, on the clock of the room
    std::vector<float> ServiceIntervalList;   // a special guest's: after how long
    int AllServiceCount = 0, CalledServiceCount = 0;
    std::optional<GeneratorRoomServiceInfo> CurGeneratorRoomService;
    Row<HotelItemData> NeedServiceItem;
    Row<HotelServiceData> NeedServiceTool;
    std::vector<OrderAttrType> orders;  // the tags that live events have put on this order
    bool CallRoomServiceAble = false, IsMoreCoinOrderNow = false;
    bool IsFinishClothesService = false;  // the waiter has just taken the clothes
    int NeedsTakeClothesCout = 0;

    int UnCallServiceCount() const { return std::max(0, AllServiceCount - CalledServiceCount); }
    bool IsRemainServices() const { return UnCallServiceCount() > 0; }
    void CallService(int orderId, State state, SpecialOrderType kind = SpecialOrderType::None);
    void TriggerCallService() { _triggerCallServiceNow = true; }
    void SetCallRoomServiceAble(bool able);  // able: after a short rest
    bool CanAcceptRoomServiceNow() const;
    bool AcceptRoomService(GeneratorRoomServiceInfo order);
    void AfterGeneratorService(bool noService);  // leaves soon if nothing is left to order
    void SetSpecailOrderState(bool isLoverCall, bool withMoreCoin);

    // --- Side trips (GuestTrips.cpp) --------------------------------------------------------------------------------
    std::vector<int> FeatureServiceList;  // service spots still to visit
    int CurSpecialServiceToolId = 0, CurVendingServiceToolId = 0, CalledVendingItemId = 0;
    SpecialServiceType LastSpecialServiceType = SpecialServiceType::None;
    ServiceTriggerType CurSpecialServiceTriggerType = ServiceTriggerType::None;
    ServiceTriggerType CurVendingServiceTriggerType = ServiceTriggerType::None;
    ServiceTriggerType CurPetFosterServiceTriggerType = ServiceTriggerType::None;
    Ref<OssaController> KiteOssa, GlassOssa;

    bool CheckTriggerService(ServiceTriggerType trigger);  // true: a trip has begun, and will go on with the road
    void CallSpecialService(int toolId);
    void CallVendingService();
    void CallPetFosterService();

    // --- Zones and facilities with a course of their own (GuestVisits.cpp) ------------------------------------------
    int RemainSlotCount = 0;
    float RemainCoolingTime = 0, RemainPlaySlotTime = 0;
    Action AfterGhostAreaAction;  // takes up the walk that a ghost area has interrupted

    void EnterToRestZone();
    void EnterToLoverZone();
    void TakeLoverSeat(int point);
    void RejoiceAtLoverTable(bool wasServed);
    void SetLoverEffect(bool visible);
    void WatchingShow();
    void Cooling(float dt);
    void CallSlotService(Ref<SlotComponent> machine);
    void PlaySlot(float dt);
    void PlaySlotTimeOut(Ref<SlotComponent> machine);
    void CallCleanSpaceChair();
    void CallCatchGhostService(Ref<HotelBaseComponent> area);

    // --- Being served, paying and thanking (GuestWaits.cpp, GuestPay.cpp) -------------------------------------------
    void DoService();  // whatever it waits for has been done
    void FinishService();
    void ShowMoney(int money);
    bool CanShowLike() const;
    bool CanShowSmile() const;
    bool CanShowTankYou() const;
    void TryShowLike(Vec3 at);
    void TryShowSmile(Vec3 at);
    void TryShowThankYou(Vec3 at);
    void TryShowLevelRush(Vec3 at) { ShowMark(FeedbackMark::LevelRush, at); }
    void TryShowLevelRushLocal(Vec3 at) { ShowMark(FeedbackMark::LevelRushLocal, at); }
    void TryShowThanksgiving(Vec3 at) { ShowMark(FeedbackMark::Thanksgiving, at); }
    void TryShowActivityCollect(Vec3 at) { ShowMark(FeedbackMark::ActivityCollect, at); }
    void TryShowBlessing(int fortune);
    void DelayDo(Delegate<void(Vec3)> call, Vec3 at, float delay);

    // --- How it moves and looks (GuestMotion.cpp) -------------------------------------------------------------------
    float MoveTimeScale() const override;
    std::string GetRunAniName() override;
    std::string GetIdleAniName() override;
    std::string GetHappyAniName() override;
    std::string GetAngryAniName() override;
    std::string GetPatienceAnimation(int patience);  // these are empty where the present pose is to stay
    void ChangeAnimation(const std::string& name, bool loop = true, Action callback = nullptr, float duration = 0,
                         float timeScale = 1) override;
    void React(const std::string& animation, bool loop = false, Action callback = nullptr);  // unless it walks
    void Turn(bool needTurnRight) override;
    void ReviseOrientation() override;
    void LeaveWaitingPlace();  // those who wait behind it on the same point step up
    void SyncOssaPos(Ref<Node> object, const std::string& bone);

private:
    static constexpr float EnjoySeconds = 2;  // with what it was brought
    using Step = void (Guest::*)();
    using Trigger = ServiceTriggerType;
    using Prices = List<int> HotelUpgradeConfig::*;
    struct Demand;
    struct Bill {
        int Price = 0;
        std::string Work;  // what missions count it as; empty: nothing
    };
    // A service that leaves a second visit to its spot behind.
    struct Errand {
        int ToolId = 0;  // 0: none
        SpecialServiceType Type = SpecialServiceType::None;
        Trigger When = Trigger::None;
    };

    // Where it has gone to wait.
    struct WaitingPlace {
        int Point = 0;
        int StepsBehind = 0;  // when others wait on that point too

        bool operator==(const WaitingPlace&) const = default;
    };

    // Guest.cpp
    void AddEventListener() override;
    void InitBody();
    void InitOrders();
    void InitPatience();
    void InitLuggage();
    void TickFountain();
    Tween FadeInDoorway(float alpha);
    bool IsAbout(const BaseEvent& event) const { return event.Get<Ref<Guest>>().Get() == this; }

    // GuestRoute.cpp
    void BringPet();
    void ComeIn();
    void JoinReception(State state, eScenePointType deskPoint);
    int ReceptionPatience() const;
    void WaitCheckIn();
    void ChooseRoom();
    void TakeRoom(Ref<RoomComponent> room, bool isUnlatched);
    void GiveUpRoom();
    bool CheckSpecialProcess(Trigger trigger);
    void MoveToElevatorDownPoint();
    void MoveToElevatorUpPoint();
    void MoveAndPutLuggageOnRack(Step next);
    void WalkToRoom();
    void StepIntoRoom();
    void ReceiveLuggage();
    void OnGuestEnterRoom(const BaseEvent& event);
    void OnGuestFromRoomIntoHotSpring(const BaseEvent& event);
    void OnGuestFromHotSpringBackRoom(const BaseEvent& event);
    void WaitCheckout();
    void DoCheckout();
    void LeaveDesk();

    // GuestExit.cpp
    void FetchPetAndExit();
    void PassExit();

    // GuestPatience.cpp
    void TickPatience(float seconds);
    void OnPatienceChange(int before);
    void TryQuickRelease();
    void OnHotelGhostToCrying();
    void OnHotelGhostBeEliminated(const BaseEvent& event);

    // GuestBubble.cpp
    void OnLateFrame() override;
    Vec3 AnchorPosition() const;  // of the bubble, in the world

    // GuestOrders.cpp
    bool IsSettled() const { return Status == State::InRoom || Status == State::InSpaceClubCenter; }
    void TickRoom(float seconds);
    void TickRestZone(float seconds);
    void TickLoverZone(float seconds);
    bool IsZoneOrderDue(float seconds);
    int TakeOrder(size_t index);
    void SetServiceItemAndSprite(int itemId);
    void SetSpecialServiceInfo(int toolId);
    Ref<HotelBaseComponent> AlertFacility();
    void PlayCall();
    void SetMoreCoinOrderState();
    void DoCallService();
    void BookTakeClothes();
    void Eat();
    void HideFood();
    void SettleAgain();
    void ReportGeneratedOrder();
    void OnRoomServiceGeneratorStop();

    // GuestTrips.cpp
    void SetOffOnTrip(int point, MapPointQueueType queue, Action arrived);
    void GoOnAfterTrip(Trigger trigger);
    int GetSpecialServiceIdByTriggerType(Trigger trigger);  // takes it off the guest's list
    bool CheckAndCallSpecialService(Trigger trigger);
    bool CheckAndRunErrand(const Errand& errand, Trigger trigger);
    void JoinSpot();
    SpritePtr GetSpecialServiceSprite() const;
    void AfterSpecialService();
    void KeepWhatTheSpotGave();
    void TakeKite();
    void PutOnGlasses();
    void GiveBackGlasses();
    bool LeaveByService();
    bool CheckAndCallVendingService(Trigger trigger);
    void AfterVendingService();
    bool CheckAndCallPetFosterService(Trigger trigger);
    void AfterPetFosterService();
    void PutPet();

    // GuestVisits.cpp
    void SitInRestZone();
    void DoCallRestZoneService();
    void EndZoneCall();
    void ReturnToZone();
    void ArriveAtLoverZone();
    void SitAtLoverTable();
    void DoCallLoverZoneService();
    void ToStagePoint();
    void JoinAudience();
    void PayForShow();
    void LeaveStage();
    void ToFountainPoint();
    void SitAtFountain();
    void ToSlotPoint();
    void DoCallSlotService();
    void LeaveSlotMachine();
    void ToSpaceClubCenter();
    void DoCheckInClubCenter();

    // themes/ghosts/GuestHaunting.cpp
    void StopIfWaylaid(Walk& walk);
    void LeaveGhostArea();
    void AbandonGhostArea();

    // GuestDriving.cpp
    void ToParkingPoint();
    void GetIntoCar(eScenePointType where);
    void CallParkingService();
    void DoCallParkingService();
    void LeaveParking();
    void ToDriveExitPoint();
    void DriveExit();

    // GuestWaits.cpp
    static const Demand* FindDemand(State state);
    Bill SettleDemand();
    void GiveUp();
    void AbandonCheckIn();
    void AbandonCheckOut();
    void AbandonParking();
    void AbandonSlot();
    void AbandonVending();
    void AbandonPetFoster();
    void AbandonChair();
    void WalkOut() { ToExitPoint(); }

    // GuestPay.cpp
    Bill BillCheckIn();
    Bill BillCheckOut();
    Bill BillItem();
    Bill BillSpot();
    Bill BillParking();
    Bill BillSlot();
    Bill BillLoverOrder();
    Bill BillVending();
    Bill BillPetFoster();
    Bill BillClub();
    Bill BillGhost();
    int PriceNow(const List<int>& prices) const;
    int PriceAt(const Ref<HotelBaseComponent>& facility, Prices prices = &HotelUpgradeConfig::Cost) const;
    int RoomPrice(Prices prices) const;
    bool HasWishedRoom() const;
    float ScheduleThanks(Vec3 at);
    void ScheduleSmile(Vec3 at, float delay);
    void ShowMark(FeedbackMark mark, Vec3 at);

    // GuestMotion.cpp
    void WalkTo(eScenePointType keyPoint, Action arrived, bool ignoreQueue = false);
    void WalkTo(int point, Action arrived, MapPointQueueType queue = {});
    void OnceStanding(Action setOff);
    Course OnWalkBegin(Walk& walk) override;
    Course BeforeHop(Walk& walk) override;
    void OnStopShort(const Walk& walk) override;
    void OnWalkEnd(const Walk& walk) override;
    void AfterWalk(const Walk& walk) override;
    void OnPauseChange(bool paused) override;
    int FindPlaceInQueue(const Walk& walk) const;
    void StayBehindOthers(Walk& walk);
    void StepUp();
    void ChangeInHotSpringState(int nextPointId);
    bool StaysSeated() const;
    void Idle() { ChangeAnimation(GetIdleAniName()); }

    Ref<PatienceTimer> _timer;  // on the bubble
    Ref<Node> _anchor, _hotSpringEffect, _petDogRoot, _petCatRoot;
    Ref<Image> _food, _hat;
    std::vector<Ref<Node>> _ownParts;  // of the body; what comes during the stay doesn't go into the pool

    // Who serves it, away from its room.
    Ref<HotelGuestComponent> _spot;
    Ref<HotelRestZoneComponent> _restZone;
    Ref<SlotComponent> _slotMachine;
    Ref<HotelBaseComponent> _loverZone, _vendingMachine, _petFosterZone, _ghostArea;
    Errand _giveBack, _takeClothes;
    WaitingPlace _waitingPlace;

    SpritePtr _serviceSprite, _serviceSpriteUI;  // of the latest order: in its hand, and in the bubble
    int _roomLevel = 0, _layerBeforeRoom = 0;
    float _inRoomTime = 0, _inZoneTime = 0;
    float _shortestRest = 6, _longestRest = 7;  // seconds in the room, for one without any orders
    bool _triggerCallServiceNow = false, _hasLeftDesk = false;
    Action _afterPoseChange;  // plays what was asked for last while it sits down or gets up
    Tween _quickRelease, _inDoorway;
};
