/*
 * Runs a stage that calls for orders on a schedule, begins a show after each finished one, and
 * sends ghosts across the map in between. SetStageOrdersData fills the schedule from the level,
 * OnLevelStart sets the first wait, and ScheduleOrders calls while orders are left. The ghost
 * flights have a countdown of their own in Tick and don't depend on the orders.
 */
#include "level/themes/ghosts/HalloweenStageComponent.h"

#include "config/core/LevelTables.h"
#include "engine/core/AnyOf.h"
#include "engine/core/Random.h"
#include "level/ClientMgr.h"
#include "level/facilities/FacilityKind.h"
#include "level/map/HotelMapBaseController.h"
#include "level/themes/ghosts/HotelGhost.h"
#include "player/HotelUtils.h"

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::AtOwnPace<HalloweenStageComponent>(eHotelComponentType::HalloweenStage)};

static bool ByEvenChance() { return Random::Instance().Unit() >= 0.5f; }

HalloweenStageComponent::HalloweenStageComponent()
    : OrderingFacility(eHotelComponentType::HalloweenStage),
      TheShow({"Table/Root", 3, "happy", "舞台未找到Dancer舞者Ossa组件，Level={0}"}) {}

void HalloweenStageComponent::Reset() {
    TheShow.Reset();
    OrderingFacility::Reset();
    TheShow.IsDancerShowNext = ByEvenChance();
    // An empty schedule counts as not loaded, so SetStageOrdersData accepts the numbers of the
    // next level.
    _schedule = {};
    _clock = {};
    PlanGhostFlight();
}

void HalloweenStageComponent::Tick(float dt) {
    OrderingFacility::Tick(dt);
    TheShow.Advance(dt);
    _nextGhostInterval -= dt;
    if (_nextGhostInterval > 0) return;
    // The next flight is planned first, so the countdown starts again even if no ghost can be
    // created now.
    PlanGhostFlight();
    SendGhostAcross();
}

// --- Its orders -----------------------------------------------------------------------------------------------------

void HalloweenStageComponent::SetStageOrdersData(const HotelLevelConfig& level) {
    auto map = ClientMgr::Instance().MapBaseController;
    auto stage = map ? map->GetComponentByType(eHotelComponentType::HalloweenStage) : nullptr;
    if (!stage) return;
    Schedule& schedule = stage->As<HalloweenStageComponent>()->_schedule;
    // Only the first call after a reset counts. Another one would restore orders that have already
    // been called.
    if (schedule.IsLoaded) return;
    schedule = {true, level.StageOrderNum, level.FirstStageOrderTime, level.StageOrderIntervalTime,
                level.StageMinInterval};
}

// The wait is drawn from the schedule, so the level's data has to be loaded before this.
void HalloweenStageComponent::OnLevelStart() { _clock.Wait(OrderClock::Draw(_schedule.FirstTime)); }

void HalloweenStageComponent::ScheduleOrders(float dt) {
    constexpr Vec3 BesideTheShow{-100, 0, 0};
    // The clock is advanced before the other conditions are looked at, so time also passes while
    // an order is open or the stage is locked.
    if (!_clock.Advance(dt) || IsCallingOrder() || _schedule.OrdersLeft < 1 || !IsUnlock()) return;
    --_schedule.OrdersLeft;
    // The interval runs from the call and not from the end of the order, which is why OnOrderOver
    // also gives the clock a minimum gap.
    _clock.Wait(OrderClock::Draw(_schedule.IntervalTime));
    CallOrder(HotelUtils::GetCommonSprite(TheShow.IsDancerShowNext ? "icon_pumpkin" : "icon_singer2"));
    if (NeedsIndicator) NeedsIndicator->Host().SetLocalPosition(BesideTheShow);
}

void HalloweenStageComponent::WorkStart(Ref<Employee> worker) {
    OrderingFacility::WorkStart(worker);
    TheShow.Prepare();
}

void HalloweenStageComponent::OnOrderOver(bool isFinished) {
    // The gap is kept after a failed order too, but only a finished one brings a show.
    _clock.KeepGap(_schedule.MinInterval);
    if (isFinished) TheShow.Begin();
}

// --- Ghosts that pass by --------------------------------------------------------------------------------------------

void HalloweenStageComponent::PlanGhostFlight() {
    constexpr float Soonest = 20, Latest = 40;
    _nextGhostInterval = Random::Instance().Range(Soonest, Latest);
}

void HalloweenStageComponent::SendGhostAcross() {
    constexpr float Speed = 240;
    constexpr int AboveOtherGhosts = HotelGhost::GhostLayerInMap + 10;
    int from = AnyOf(LeftPoints), to = AnyOf(RightPoints);
    // One end is drawn from each side, so the swap changes the direction and the ghost still
    // crosses the map.
    if (ByEvenChance()) std::swap(from, to);

    auto ghost = HotelGhost::Create(ByEvenChance() ? HotelGhostType::BlueGhost : HotelGhostType::RedGhost, from, to, 0);
    if (!ghost) return;
    ghost->SetSortingOrder(AboveOtherGhosts);
    ghost->InitSpeed(Speed);
    // The ghost is destroyed on arrival. If the move can't begin, there is no arrival, so it has
    // to be removed here.
    if (!ghost->MoveTo(to, {ghost.Get(), &HotelGhost::DestroyGhost})) ghost->DestroyGhost();
}
