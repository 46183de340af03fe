/*
 * Decides when a guest asks for something, makes the call and settles the guest afterwards. Orders
 * come either from the guest's own lists, which the Tick methods work through by time, or from the
 * room service generator, which offers them through AcceptRoomService. Both ways meet in
 * CallService, which looks up the wish, alerts the place it comes from and starts the patience
 * timer. DoCallService closes a served order, and SettleAgain then brings the guest back to rest,
 * ready for another order or booked to leave.
 */
#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "engine/core/Random.h"
#include "level/ClientMgr.h"
#include "level/LevelSound.h"
#include "level/guests/Guest.h"
#include "level/guests/PatienceTimer.h"
#include "level/map/HotelMapBaseController.h"
#include "level/orders/GuestTimeline.h"
#include "level/orders/OrderAttrManager.h"
#include "level/orders/RoomServiceGenerator.h"
#include "level/rooms/ClubCenterComponent.h"
#include "level/rooms/HotSpringComponent.h"
#include "level/rooms/RoomComponent.h"
#include "level/rooms/SpaceChairComponent.h"
#include "level/run/HotelGuideGameEvent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/spots/HotelGuestComponent.h"
#include "level/spots/HotelRestZoneComponent.h"
#include "level/themes/lovers/LoverComponent.h"
#include "level/themes/lovers/MusicianComponent.h"
#include "player/upgrades/HotelUpgradeModel.h"

using Ferrunkit::DebugUtil;

constexpr int LastShortStayLevelId = 11005;  // up to here, guests without orders don't keep a beginner waiting

// One draw of 2 to 3 seconds serves both as the pause before the next generated order and as the
// stay after the last one.
static float RestBetweenOrders() { return Random::Instance().Range(2.f, 3.f); }

// --- Orders by the guest's own clock --------------------------------------------------------------------------------

void Guest::TickRoom(float seconds) {
    // This clock is for guests with a configured timeline. The others use it just when the
    // generator is switched off; otherwise AfterGeneratorService ends their stay.
    if (!IsCofnfigTimelineNow() && RoomServiceGenerator::EnableOrderGenerator()) return;
    HotelLevelCollection& level = LevelCollection();
    // Returning before the seconds are added stops the whole clock, so the guest's stay and its
    // remaining time points move back together and no calls pile up behind the ceiling.
    if (level.IsCallingServicesReachCeiling()) {
        DebugUtil::Log("同时呼叫服务的客人数达上限{0},客人{1}计时暂停", level.RoomServiceCeilingCount, ID);
        return;
    }
    // With a BornType other than 0 and orders left, the clock stands still until
    // _triggerCallServiceNow is set, so neither an order nor the departure can come early.
    bool waitsForGuide = TimelineInfo->BornType != 0 && !ServiceList.empty() && !_triggerCallServiceNow;
    if (waitsForGuide) return;

    _inRoomTime += seconds;
    // The stay is checked before the orders, so a guest whose time is up is sent off even with
    // orders still listed. Bath guests and guests who need luggage pass on to the orders instead.
    if (_inRoomTime >= TimelineInfo->RoomStayTime && !IsBathGuest() && !IsNeedsLuggage()) {
        if (!IsSpaceVisitGuest()) return LeaveRoom();
        if (TheSpaceChair) TheSpaceChair->OnGuestLeave();
        return ToExitPoint();
    }

    // Runs from the back so that erasing an entry doesn't shift those still to be looked at. With
    // points at 5 and 12 and the clock at 13, the order at 12 is called in this tick and the one
    // at 5 has to wait for a later tick.
    for (size_t i = ServiceTimePointList.size(); i-- > 0;) {
        if (_inRoomTime < ServiceTimePointList[i] && !_triggerCallServiceNow) continue;
        _triggerCallServiceNow = false;
        ServiceTimePointList.erase(ServiceTimePointList.begin() + ptrdiff_t(i));
        // A time point and its order share an index, so both lists lose the same entry. A point
        // without an order is dropped and the search goes on.
        if (i < ServiceList.size()) return CallService(TakeOrder(i), State::CallService);
    }
}

void Guest::TickRestZone(float seconds) {
    if (IsCofnfigTimelineNow()) return;
    HotelLevelCollection& level = LevelCollection();
    // Where the map enables the special order handler, it decides in place of the guest's own
    // intervals, and IsZoneOrderDue neither counts time nor uses up an interval.
    bool isDue = MapBaseController()->CurMapConfig->EnableSpecialOrderHandler
                     ? level.TheSpecialOrderHandler.TryOrder(ID, !ServiceList.empty(), *level.HotelLevelConfig)
                     : IsZoneOrderDue(seconds);
    if (!isDue) return;
    // Zone waits are lengths counted from the last call, unlike the room's time points, which are
    // measured against a clock that runs on.
    _inZoneTime = 0;
    CallService(TakeOrder(0), State::CallRestZoneService);
}

void Guest::TickLoverZone(float seconds) {
    if (IsCofnfigTimelineNow() || !IsZoneOrderDue(seconds)) return;
    int order = TakeOrder(0);
    auto map = MapBaseController();
    bool isSerenade = map->MusicianPlatform && order == map->MusicianPlatform->ToolId();
    if (isSerenade && !map->MusicianPlatform->IsMusicianInPlace) {
        // The musician is away, so nothing is asked for. The order has already left the list and
        // is counted as called, which keeps the count in step with the list.
        ++CalledServiceCount;
        return;
    }
    _inZoneTime = 0;
    // The id decides the kind of order, which tells CallService whether to look for a tool or an
    // item.
    CallService(order, State::CallLoverZoneService, GuestTimeline::GetSpecialOrderTypeById(order));
    if (map->LoverTable) map->LoverTable->OnGuestCallService();
}

// The wait that has passed is used up.
bool Guest::IsZoneOrderDue(float seconds) {
    _inZoneTime += seconds;
    // Orders and intervals are paired by position, so lists of different lengths make no order
    // due. With intervals of 10 and 6, the second order comes 6 seconds after the first call,
    // because the caller sets _inZoneTime back to 0.
    if (ServiceList.empty() || ServiceList.size() != ServiceIntervalList.size()) return false;
    if (_inZoneTime < ServiceIntervalList.front() && !_triggerCallServiceNow) return false;
    _triggerCallServiceNow = false;
    ServiceIntervalList.erase(ServiceIntervalList.begin());
    return true;
}

int Guest::TakeOrder(size_t index) {
    int order = ServiceList[index];
    // Erasing keeps the sequence of the rest, on which their pairing with time points or intervals
    // depends. The index must lie within the list.
    ServiceList.erase(ServiceList.begin() + ptrdiff_t(index));
    return order;
}

// --- Orders from the generator --------------------------------------------------------------------------------------

void Guest::SetCallRoomServiceAble(bool able) {
    if (IsCofnfigTimelineNow()) return;
    // Readiness is withdrawn at once, even when it is being granted, and returns after the rest.
    // So a guest who has just settled can't be given an order in the same moment.
    CallRoomServiceAble = false;
    if (able) DelayedCall(RestBetweenOrders(), {this, [this] { CallRoomServiceAble = true; }});
}

bool Guest::CanAcceptRoomServiceNow() const {
    return CallRoomServiceAble && !IsCofnfigTimelineNow() && IsSettled() && IsRemainServices();
}

bool Guest::AcceptRoomService(GeneratorRoomServiceInfo order) {
    if (!CanAcceptRoomServiceNow()) return false;
    // Kept so that ReportGeneratedOrder can hand the same order back to the listeners once it has
    // been served.
    CurGeneratorRoomService = order;
    CallService(order.ServiceId, State::CallService);
    return true;
}

void Guest::AfterGeneratorService(bool noService) {
    // Books the departure when nothing is left to wait for. Guests with a timeline leave by
    // TickRoom instead, and bath guests, guests who need luggage and those with orders left stay
    // on.
    if (IsBathGuest() || IsNeedsLuggage() || IsCofnfigTimelineNow() || IsRemainServices()) return;
    ClientMgr& client = ClientMgr::Instance();
    float stay = 0;
    // noService means that the guest came without any order. It then stays 3 to 4 seconds on the
    // early levels of the main map, and elsewhere a time between _shortestRest and _longestRest.
    if (!noService) {
        stay = RestBetweenOrders();
    } else if (client.IsMapMain() && client.CurLevelId() <= LastShortStayLevelId) {
        stay = Random::Instance().Range(3.f, 4.f);
    } else {
        stay = Random::Instance().Range(_shortestRest, _longestRest);
    }
    DelayedCall(stay, {this, &Guest::TriggerLeaveRoom});
}

void Guest::OnRoomServiceGeneratorStop() {
    if (IsSpecialGuest || !IsRemainServices()) return;
    DebugUtil::Log("容错处理：普通客人ID{0}还有{1}个服务时，客房服务生成分发器停止，清空客人客房服务列表！", ID,
                   UnCallServiceCount());
    ServiceList.clear();
    ServiceTimePointList.clear();
    // Lowers the total to what has been called: with 3 planned and 1 called it becomes 1, so the
    // guest no longer waits for orders that won't come.
    AllServiceCount = CalledServiceCount;
    // A guest in the middle of an order isn't settled yet; it gets here by way of SettleAgain when
    // that order ends.
    if (IsSettled()) AfterGeneratorService(false);
}

void Guest::ReportGeneratedOrder() {
    if (CurGeneratorRoomService) CommonEvent::DispatchEvent(EventEnum::FINISH_ROOM_SERVICE, *CurGeneratorRoomService);
}

// --- Calling --------------------------------------------------------------------------------------------------------

void Guest::CallService(int orderId, State state, SpecialOrderType kind) {
    // Status has to be set first, because AlertFacility and PlayCall choose by it.
    Status = state;
    SetUseMiniTimer(false);  // the desk may have served it before its place in the line came
    // Cleared before the lookup, which returns early when a table row is missing and would
    // otherwise leave the previous wish showing.
    _serviceSprite = _serviceSpriteUI = nullptr;
    NeedServiceItem = nullptr;
    NeedServiceTool = nullptr;
    if (kind == SpecialOrderType::ServiceOrder) {
        SetSpecialServiceInfo(orderId);
    } else {
        SetServiceItemAndSprite(orderId);
    }

    bool isLoverCall = state == State::CallLoverZoneService && _loverZone;
    if (isLoverCall) DebugUtil::Log("情侣客人{0}呼叫订单：{1},订单类型：{2}", ID, orderId, int(kind));
    Ref<HotelBaseComponent> facility = AlertFacility();
    // Has to come before StartTime, which reads IsMoreCoinOrderNow to decide whether the timer
    // shows the coin mark.
    SetSpecailOrderState(isLoverCall, true);
    StartTime(_serviceSpriteUI, facility ? float(facility->Patience()) : 0);
    _timer->ShowPart("Timer/Love", isLoverCall);
    ++CalledServiceCount;
    // A guest in the hot spring calls without an animation, as does one for whom AlertFacility
    // found no place.
    if (facility && !IsInHotSpring) PlayCall();

    LevelSound::RingForWish();
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::CallRoomService);
    if (isLoverCall) CommonEvent::DispatchEvent(EventEnum::HOTEL_LOVER_CALL_ORDER, this);
    CommonEvent::DispatchEvent(EventEnum::GUEST_CALL_SERVICE, this);
}

void Guest::SetServiceItemAndSprite(int itemId) {
    HotelConfigManager& tables = HotelConfigManager::Instance();
    NeedServiceItem = nullptr;
    auto item = tables.GetItemConfigByID(itemId);
    if (!item) return DebugUtil::LogError("获取itemId = {0}物品配置信息为null", itemId);
    // The picture and price row depend on the level that the player has reached for this item, so
    // both rows are needed before NeedServiceItem is filled.
    int level = ClientMgr::Instance().UpgradeModel->GetItemLevelByID(itemId);
    auto upgrade = tables.GetUpgradeConfigByIDAndLevel(itemId, level);
    if (!upgrade) return DebugUtil::LogError("获取itemId = {0}物品升级配置信息为null", itemId);

    NeedServiceItem = Row(HotelItemData{itemId, item, upgrade});
    _serviceSprite = NeedServiceItem->GetSprite();
    _serviceSpriteUI = NeedServiceItem->GetSprite(true);
    if (!_serviceSprite) DebugUtil::LogError("获取itemId = {0}物品图片为null", itemId);
}

void Guest::SetSpecialServiceInfo(int toolId) {
    auto tool = HotelConfigManager::Instance().GetToolsAreaConfigById(toolId);
    if (!tool) return DebugUtil::LogError("获取ToolsAreaConfig得到的配置为null，toolsId={0}", toolId);
    NeedServiceTool = Row(HotelServiceData{tool});
    _serviceSprite = _serviceSpriteUI = NeedServiceTool->GetSprite();
    if (!_serviceSprite) DebugUtil::LogError("获取ToolsAreaIcon得到的图片为null，toolsId={0}", toolId);
}

// Lets the place that it calls from know, and answers whose comfort makes it more patient.
Ref<HotelBaseComponent> Guest::AlertFacility() {
    if (Status == State::CallLoverZoneService) return _loverZone;
    if (Status == State::CallRestZoneService) return _restZone;
    if (Status != State::CallService) return nullptr;

    // The room goes before the space chair, and the hot spring before its room, so just one place
    // shows the call for help.
    if (Room && IsInHotSpring) {
        Room->TheHotSpring->Status = eHotSpringStatus::Help;
    } else if (Room) {
        Room->SetStatus(eRoomStatus::Help);
        ComeOut();
    } else if (TheSpaceChair) {
        TheSpaceChair->SetStatus(eSpaceChairStatus::Help);
        // The chair shows the call, but the club centre's comfort lengthens the wait.
        return MapBaseController()->ClubCenter;
    }
    return Room;
}

void Guest::PlayCall() {
    bool sits = Status == State::CallLoverZoneService || TheSpaceChair || (Room && Room->IsDiningChair());
    if (sits) return ChangeAnimation("sit_signal", false, {this, [this] { ChangeAnimation("sit"); }});
    ChangeAnimation("signal", false, {this, &Guest::Idle});
}

void Guest::SetSpecailOrderState(bool isLoverCall, bool withMoreCoin) {
    OrderAttrManager::Instance().OnOrderGenerate(*this, isLoverCall);
    // The desk passes false here for check-in and check-out, so the draw is left to orders called
    // through CallService.
    if (withMoreCoin) SetMoreCoinOrderState();
}

// Spreads the level's orders that pay more over all its orders, and sees to it that none is left over.
void Guest::SetMoreCoinOrderState() {
    HotelLevelCollection& level = LevelCollection();
    if (level.RemainMoreCoinOrder < 1 || IsCofnfigTimelineNow()) return;
    // With 3 such orders left among 12, the chance is 0.25. Without a total it is even.
    float chance =
        level.AllRoomOrderCount > 0 ? float(level.RemainMoreCoinOrder) / float(level.AllRoomOrderCount) : 0.5f;
    bool isDrawn = Random::Instance().Unit() <= chance;
    // An undrawn order is passed over while the generator has enough services left to place the
    // rest. With 2 orders to place and 1 service left, this one is marked regardless of the draw.
    if (!isDrawn && RoomServiceGenerator::Instance().GetRemainRoomServicesCount() >= level.RemainMoreCoinOrder) return;
    --level.RemainMoreCoinOrder;
    IsMoreCoinOrderNow = true;
}

// --- Being served ---------------------------------------------------------------------------------------------------

void Guest::DoCallService() {
    // Comes before the change of Status, since settling still depends on what the guest was
    // calling for.
    FinishService();
    Status = State::DoneService;
    if (!Room || IsInHotSpring || Room->IsDiningChair()) {
        // SettleAgain has to go first: for a dining chair it starts the sitting animation, which
        // would otherwise replace the happy one.
        SettleAgain();
        ChangeAnimation(GetHappyAniName(), false, {this, &Guest::Idle});
    } else {
        Room->SetStatus(eRoomStatus::None);
        // Taking the flag back while reading it lets one laundry service book one collection.
        if (std::exchange(IsFinishClothesService, false)) {
            BookTakeClothes();
            ChangeAnimation(GetHappyAniName(), false);
        } else {
            Eat();
        }
        // In a room the guest keeps the state DoneService for EnjoySeconds, and SettleAgain then
        // hides the food and frees it for the next order.
        DelayedCall(EnjoySeconds, {this, &Guest::SettleAgain});
    }
    ReportGeneratedOrder();
}

void Guest::BookTakeClothes() {
    for (auto& facility : MapBaseController()->GetComponentsByType(eHotelComponentType::GuestService)) {
        auto spot = facility->As<HotelGuestComponent>();
        if (!spot || spot->ServiceType != SpecialServiceType::LaundryRack) continue;
        // The first laundry rack found is booked, and the trip is due when the guest leaves its
        // room. Without a rack on the map nothing is booked.
        _takeClothes = {spot->ToolId(), SpecialServiceType::LaundryRack, Trigger::BeforeCheckOut};
        return;
    }
}

void Guest::Eat() {
    if (_food && _serviceSprite) {
        // The dish is drawn from _serviceSprite, which outlasts FinishService, whereas
        // NeedServiceItem has been cleared by then.
        _food->SetSprite(_serviceSprite);
        _food->Host().SetActive(true);
    }
    ChangeAnimation("eat", false);
}

void Guest::HideFood() {
    if (_food) _food->Host().SetActive(false);
}

// After an order, served or missed.
void Guest::SettleAgain() {
    HideFood();
    Status = IsSpaceVisitGuest() ? State::InSpaceClubCenter : State::InRoom;
    if (TheSpaceChair) {
        TheSpaceChair->SetStatus(eSpaceChairStatus::Used);
    } else if (Room && IsInHotSpring) {
        Room->TheHotSpring->Status = eHotSpringStatus::Used;
    } else if (Room) {
        Room->SetStatus(eRoomStatus::Used);
        if (Room->IsDiningChair()) {
            ChangeAnimation("sit");
        } else {
            GoInside();
        }
    }
    // These two calls complement each other: with orders left, the guest becomes ready after a
    // rest and the second call returns at once; with none left, the second books the departure.
    SetCallRoomServiceAble(true);
    AfterGeneratorService(false);
}
