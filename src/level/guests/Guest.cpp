/*
 * Sets a guest up, drives it frame by frame, and shows or hides its figure. Init finds the row
 * that describes the guest, then builds body, orders, patience and luggage from it. Tick spends
 * patience and hands the frame to the one handler that suits Status, if there is one. Reset stops
 * the walk, the timer and pending actions, and empties the order lists and counts. Show and Hide
 * switch at once, while ComeOut and GoInside add a short fade, held in _inDoorway so that each of
 * them can stop a running one.
 */
#include "level/guests/Guest.h"

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "engine/data/Text.h"
#include "engine/ui/Canvas.h"
#include "level/ClientMgr.h"
#include "level/facilities/HotelItemData.h"
#include "level/guests/PatienceTimer.h"
#include "level/map/HotelMapBaseController.h"
#include "level/orders/OrderAttrManager.h"
#include "level/orders/RoomServiceGenerator.h"
#include "level/rooms/RoomComponent.h"
#include "level/run/HotelLevelAdjuster.h"
#include "level/run/HotelLevelCollection.h"
#include "level/themes/ghosts/HotelGhost.h"
#include "level/themes/pets/GuestPet.h"
#include "ui/figures/OssaController.h"

using Ferrunkit::DebugUtil;

// --- Setting up -----------------------------------------------------------------------------------------------------

void Guest::AddEventListener() {
    AddEvent(EventEnum::ROOM_SERVICE_GENERATOR_STOP, {this, &Guest::OnRoomServiceGeneratorStop});
    AddEvent(EventEnum::GUEST_ENTER_ROOM, {this, &Guest::OnGuestEnterRoom});
    AddEvent(EventEnum::GUEST_FROM_ROOM_INTO_HOTSPRING, {this, &Guest::OnGuestFromRoomIntoHotSpring});
    AddEvent(EventEnum::GUEST_FROM_HOTSPRING_BACK_ROOM, {this, &Guest::OnGuestFromHotSpringBackRoom});
    AddEvent(EventEnum::OnHotelGhostToCrying, {this, &Guest::OnHotelGhostToCrying});
    AddEvent(EventEnum::OnHotelGhostBeEliminated, {this, &Guest::OnHotelGhostBeEliminated});
}

void Guest::Init() {
    CType = CharacterType::GUEST;
    // Having no TimelineInfo is what makes a guest special, so SpecialTimeline must then be set
    // before Init. InitOrders chooses its lists by this flag.
    IsSpecialGuest = !TimelineInfo;
    int groupId = IsSpecialGuest ? SpecialTimeline->GroupId : TimelineInfo->GroupId;
    GroupConfig = HotelConfigManager::Instance().GetGuestGroupConfigById(groupId);

    auto& map = MapBaseController()->CurMapConfig;
    // The factors multiply, and a missing map row counts as 1: a speed of 100 with a map factor of
    // 1.2 and a rate of 1 gives 120.
    InitSpeed(GroupConfig->MoveSpeed * (map ? map->CustomerSpeedFactor : 1) * HotelLevelAdjuster::GuestSpeedRate());
    InitBody();
    InitOrders();
    InitPatience();
    InitLuggage();

    ChangeAnimation("idle");
    // The crying event reaches only guests that already listen, so a new one has to ask whether a
    // ghost is crying now.
    if (HotelGhost::HasCryingGhostInMap()) ResetFearValue(1);
    // Comes last, so that the manager is given a guest whose orders, patience and luggage are in
    // place.
    OrderAttrManager::Instance().OnGuestInit(*this);
}

// The body may have been another guest's.
void Guest::InitBody() {
    Node& body = Host();
    // Taken before anything is hung on the body, so that the list holds only its own children.
    _ownParts = body.Children();
    CRoot = body.Find("Root");
    // Needs CRoot. It undoes what the last user may have left: a hidden figure or an unfinished
    // fade.
    Show();
    ossaController = CRoot->GetOrAdd<OssaController>();
    ossaController->ResetData();
    ossaController->SetSkin("default");
    ossaController->SetNormalEffect();

    _food = body.Get<Image>("Food");
    _hat = body.Get<Image>("Hat");
    _hotSpringEffect = body.Find("Hot_Spring");
    _petDogRoot = body.Find("PetDogRoot");
    _petCatRoot = body.Find("PetCatRoot");
    // Any of these may still be showing from the last user, and a body may lack some of them.
    for (const char* name : {"Food", "Hat", "Hot_Spring", "PetDogRoot", "PetCatRoot"}) {
        if (auto part = body.Find(name)) part->SetActive(false);
    }
    if (auto mark = body.Find("Root/VIP")) mark->SetActive(IsVip());
    if (IsVip()) SyncOssaPos(body.Find("Root/VIP"), "crown");
    SyncOssaPos(body.Find("Food"), "food");
    Turn(false);
}

void Guest::InitOrders() {
    // The lists become the guest's own, so clearing them below leaves the rows as they were.
    auto copy = [](const auto& list) { return std::vector(list.begin(), list.end()); };
    if (IsSpecialGuest) {
        ServiceIntervalList = copy(SpecialTimeline->OrderInterval);
        ServiceList = copy(SpecialTimeline->OrderList);
    } else {
        FeatureServiceList = copy(TimelineInfo->SpecialService);
        ServiceTimePointList = copy(TimelineInfo->RoomServiceInterval);
        ServiceList = copy(TimelineInfo->RoomService);
        RemainSlotCount = TimelineInfo->SlotCount;
    }

    // An ordinary guest outside the fixed timeline depends on the generator for its orders. If
    // that isn't running when the guest comes, the listed orders are dropped, so it doesn't wait
    // for them in vain.
    bool waitsForGenerator = !IsSpecialGuest && !IsCofnfigTimelineNow() && RoomServiceGenerator::EnableOrderGenerator();
    if (waitsForGenerator && !RoomServiceGenerator::Instance().IsGenerating) {
        if (!ServiceList.empty()) {
            DebugUtil::Log(
                "容错处理：普通客人ID{0}初始化有{1}个服务，客房服务生成分发器处于停止状态，清空客人客房服务列表！", ID,
                ServiceList.size());
        }
        ServiceList.clear();
        ServiceTimePointList.clear();
    }
    // Counted after the clearing: if three orders were dropped, this is 0 and IsRemainServices is
    // false. Counted earlier, it would stay at 3 calls to come.
    AllServiceCount = int(ServiceList.size());
}

// Needs GroupConfig and the timer, so the bubble must have been handed over before Init. A
// PatiencePhase of 0 is raised to 1, because 0 stands for a guest that has given up.
void Guest::InitPatience() {
    HotelLevelCollection& level = LevelCollection();
    float factor = 1;
    if (auto& eased = level.DynamicDifficultyConfig) {
        factor = eased->PatienceAdjust;
        const List<float>& rest = eased->TimeRestAdjust;
        // A range that is incomplete or reversed is ignored, and the rest stays at its default of
        // 6 to 7 seconds.
        if (rest.size() >= 2 && rest[0] <= rest[1]) {
            _shortestRest = rest[0];
            _longestRest = rest[1];
        }
    }
    // Acceleration shortens patience: a factor of 1.2 divided by 2 is 0.6, so a phase of 10
    // seconds lasts 6. Zero and below mean no acceleration, and are kept out of the division.
    if (IsInvitedGuest && level.InvitedGuestPatienceAccelerate > 0) factor /= level.InvitedGuestPatienceAccelerate;
    for (float seconds : GroupConfig->Patience) _timer->PatienceList.push_back(seconds * factor);

    // Coming in impatient is no missed smile, so the guest listens only afterwards.
    if (TimelineInfo) _timer->ChangePatience(std::max(1, TimelineInfo->PatiencePhase));
    _timer->OnChangePatience = {this, &Guest::OnPatienceChange};
}

void Guest::InitLuggage() {
    if (!IsWithLuggage()) return;
    HotelConfigManager& tables = HotelConfigManager::Instance();
    // If the tables have no item for this avatar, Luggage isn't set, although IsWithLuggage still
    // says yes.
    if (auto item = tables.GetItemCofnigByGuestAwatar(AvatarName)) {
        Luggage = Row(HotelItemData{item->Id, item, tables.GetUpgradeConfigByIDAndLevel(item->Id, 0)});
    }
}

void Guest::Reset() {
    CancelWalk();
    StopAllAsynAction(false);
    // The timer comes with the bubble, so a guest may be reset without one.
    if (_timer) {
        SetUseMiniTimer(false);
        StopTime();
    }
    FeatureServiceList.clear();
    ServiceList.clear();
    ServiceTimePointList.clear();
    ServiceIntervalList.clear();
    RemainSlotCount = MissSmileCount = CalledVendingItemId = AllServiceCount = CalledServiceCount = 0;
    IsAngry = IsForceExiting = IsMoreCoinOrderNow = false;
    InQueueTypeNow = MapPointQueueType::None;
    Status = State::None;
}

// --- Each frame -----------------------------------------------------------------------------------------------------

void Guest::Tick(float dt) {
    bool isEndless = ClientMgr::Instance().Debug_PatienceInfinite;
    // With endless patience the tick still runs, but no time passes in it.
    if (IsTimeStart()) TickPatience(isEndless ? 0 : dt * HotelLevelAdjuster::GuestPatienceDtRate());

    // Rooms and zones run at a rate of their own, so patience can be slowed or hurried without
    // shifting the orders.
    float timelineStep = dt * HotelLevelAdjuster::TimelineDtRate();
    if (IsSettled()) {
        TickRoom(timelineStep);
    } else if (Status == State::InRestZone) {
        TickRestZone(timelineStep);
    } else if (Status == State::InLoverZone) {
        TickLoverZone(timelineStep);
    } else if (Status == State::DoneFountainCooling) {
        TickFountain();
    }
}

void Guest::TickFountain() {
    // Asked again each frame until the level is below its check-in ceiling. The flag is cleared
    // before the guest sets off, so it leaves the fountain only once.
    if (!IsNeedCooling || LevelCollection().IsReachCheckInCeiling()) return;
    IsNeedCooling = false;
    LevelCollection().OnGuestExitFountain(*this);
    DebugUtil::Log("客人ID={0}，AvatarName={1},离开喷泉降温区并执行前往前台入住点:ToCheckInPoint", ID, AvatarName);
    ToCheckInPoint();
}

// --- What it is -----------------------------------------------------------------------------------------------------

void Guest::Show() {
    // A running fade is stopped first, or it would go on changing the alpha that is set here.
    _inDoorway.Kill();
    Host().GetOrAdd<CanvasGroup>().Alpha = 1;
    CRoot->SetActive(true);
    if (GlassOssa) _hat->Host().SetActive(true);
    if (IsTakingPetNow()) Pet->Host().Parent()->SetActive(true);
}

// Goggles, pet and kite don't hang on its figure. The kite comes out again when it leaves its room.
void Guest::Hide() {
    _inDoorway.Kill();
    CRoot->SetActive(false);
    if (GlassOssa) _hat->Host().SetActive(false);
    if (IsTakingPetNow()) Pet->Host().Parent()->SetActive(false);
    if (KiteOssa) KiteOssa->Host().SetActive(false);
}

void Guest::ComeOut() {
    // Read before Show, which switches the figure on. A guest that was already outside is left
    // fully visible, without a fade.
    bool wasInside = !CRoot->IsOn();
    Show();
    if (!wasInside) return;
    // Show has just set this to 1, so it must go back to 0 afterwards for the fade to have
    // something to do.
    Host().Get<CanvasGroup>()->Alpha = 0;
    FadeInDoorway(1);
}

void Guest::GoInside() {
    // The figure stays on while it fades, and only then does Hide take goggles, pet and kite away
    // with it. A guest that is already inside is left alone.
    if (CRoot->IsOn()) FadeInDoorway(0).OnComplete({this, &Guest::Hide});
}

Tween Guest::FadeInDoorway(float alpha) {
    constexpr float Seconds = 0.2f;
    // Only one fade may run, or going in and coming out would pull at the same alpha.
    _inDoorway.Kill();
    _inDoorway = Tween::Fade(*Host().Get<CanvasGroup>(), alpha, Seconds);
    AddDelayCallTween(_inDoorway);
    return _inDoorway;
}

bool Guest::IsHotGuest() const {
    // GroupConfig is null until Init, and the guest isn't a hot one until then.
    return GroupConfig && GroupConfig->HotDuration > 0 && MapBaseController()->IsOpen(eHotelComponentType::Fountain);
}

// Only the start of the name counts, in any case: "Man_03" is a man, "Woman_03" is not.
bool Guest::IsMan() const { return LowerCase(AvatarName).starts_with("man"); }

bool Guest::IsTakingPetNow() const { return Pet && Pet->PetStatus == HotelPetStatus::WithGuest; }

bool Guest::IsNeedsLuggage() const { return Room && Room->IsNeedsLuggage(); }

bool Guest::IsFinishLuggage() const { return Room && Room->IsFinishLuggage; }

bool Guest::IsCofnfigTimelineNow() const { return LevelCollection().IsUseTimelineConfig; }

bool Guest::IsExitHotelStatue() const {
    // Covers the whole way out, on foot or by vehicle. A new state of leaving has to be added
    // here, or a guest in it will still count as staying.
    constexpr State Leaving[] = {State::Exiting,     State::ForceExiting, State::Exit,         State::WaitVehicle,
                                 State::TakeVehicle, State::WaitCableCar, State::TakeCableCar, State::DriveExit};
    return std::ranges::find(Leaving, Status) != std::end(Leaving);
}
