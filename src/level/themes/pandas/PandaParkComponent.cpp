/*
 * Runs the panda parks and the orders placed in them. The parks work off one queue in
 * PandaSchedule: the park whose area is at its head advances the shared timer and, when that is
 * due and a panda sits there, calls the order and sets the wait for the next. When an order is
 * over, its panda is invited to the sibling park, which reserves a spot and seats it on arrival.
 * SetPandOrdersData must have filled the schedule before OnLevelStart draws the first wait, and
 * Reset empties it.
 */
#include "level/themes/pandas/PandaParkComponent.h"

#include <deque>

#include "app/core/DebugUtil.h"
#include "engine/core/AnyOf.h"
#include "engine/core/Singleton.h"
#include "level/facilities/FacilityKind.h"
#include "level/map/HotelMapBaseController.h"
#include "level/themes/pandas/Panda.h"

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::AtOwnPace<PandaParkComponent>(eHotelComponentType::PandaPark)};

namespace {
// What the pandas of the running level are still to ask for, where and when.
struct PandaSchedule : Singleton<PandaSchedule> {
    struct Order {
        int AreaId = 0, ItemId = 0;
    };

    bool IsNextIn(int areaId) const { return !Orders.empty() && Orders.front().AreaId == areaId; }

    std::deque<Order> Orders;
    List<float> FirstTime, IntervalTime;
    float MinInterval = 0;  // from the end of a park's order to its next one
    OrderClock Timer;       // for the first of the orders, from the call of the one before
    bool IsLoaded = false;
};

Ref<PandaParkComponent> ParkOfArea(int areaId) {
    Ref<HotelBaseComponent> facility = HotelBaseComponent::MapBaseController().GetComponentByAreaID(areaId);
    return facility ? facility->As<PandaParkComponent>() : nullptr;
}
}  // namespace

// --- Its life on the map --------------------------------------------------------------------------------------------

void PandaParkComponent::Init(HotelComponentData data) {
    OrderingFacility::Init(std::move(data));
    CreatePandas();
}

// The first park brings them to life.
void PandaParkComponent::CreatePandas() {
    for (const char* name : {"PandaBoy", "PandaGirl"}) {
        Ref<Node> body = MapBaseController().Host().FindDeep(name);
        if (!body) continue;
        // The pandas are looked up on the whole map, so a later park finds the same bodies. The
        // check keeps it from adding a second Panda to one of them.
        if (!body->Get<Panda>()) body->Add<Panda>().Init();
        Pandas.push_back(body->Get<Panda>());
    }
}

void PandaParkComponent::OnMapComponentsInited() {
    OrderingFacility::OnMapComponentsInited();
    // Looked up now rather than in Init, when the sibling might not be on the map yet. Without
    // one, a panda keeps its seat after its order.
    SbilingPandaPark = ParkOfArea(DependOnArea());
    StartAfresh();
}

void PandaParkComponent::OnUpgrade() {
    OrderingFacility::OnUpgrade();
    StartAfresh();
}

void PandaParkComponent::Reset() {
    OrderingFacility::Reset();
    PandaSchedule& schedule = PandaSchedule::Instance();
    schedule.Orders.clear();
    schedule.Timer = {};
    // Lets the next SetPandOrdersData through. Each park's reset clears the shared schedule, so
    // all of them have to be over before new orders are loaded.
    schedule.IsLoaded = false;
    StartAfresh();
}

void PandaParkComponent::StartAfresh() {
    // Seats and reservations are dropped together; the home park then seats the pandas anew, while
    // other parks begin empty.
    _spots.clear();
    for (int point : AreaConfig()->AreaNodeIds) _spots.push_back({point});
    for (const Ref<Panda>& panda : Pandas) {
        if (IsUnlock()) {
            panda->Show();
        } else {
            panda->Hide();
        }
        if (HungNode() != HomePark) continue;
        panda->CancelWalk();  // or its last hop would still seat it in the other park
        panda->StopAllAsynAction();
        // With points 11 and 12, the first panda reserves and takes 11 and the second 12.
        SetPandaInPark(GetFreeAreaNodeId(), panda);
    }
}

void PandaParkComponent::Pause() {
    OrderingFacility::Pause();
    for (const Ref<Panda>& panda : Pandas) panda->SetPause(true);
}

void PandaParkComponent::Resume() {
    OrderingFacility::Resume();
    for (const Ref<Panda>& panda : Pandas) panda->SetPause(false);
}

// --- When orders come -----------------------------------------------------------------------------------------------

void PandaParkComponent::SetPandOrdersData(const std::vector<int>& orders, List<float> firstTimes,
                                           List<float> intervalTimes, const List<int>& orderAreaIds,
                                           float minInterval) {
    PandaSchedule& schedule = PandaSchedule::Instance();
    if (std::exchange(schedule.IsLoaded, true)) return;
    schedule.FirstTime = std::move(firstTimes);
    schedule.IntervalTime = std::move(intervalTimes);
    schedule.MinInterval = minInterval;
    // Areas and orders are paired by index. With too few areas no order is queued at all, though
    // the times and the gap have been taken over.
    if (orderAreaIds.size() < orders.size()) return;
    for (size_t i = 0; i < orders.size(); ++i) schedule.Orders.push_back({orderAreaIds[i], orders[i]});
}

void PandaParkComponent::OnLevelStart() {
    PandaSchedule& schedule = PandaSchedule::Instance();
    schedule.Timer.Wait(OrderClock::Draw(schedule.FirstTime));
}

// It takes the place of the order that was to come next.
void PandaParkComponent::CallPandaParkOrder(int areaId, int orderId) {
    Ref<PandaParkComponent> park = ParkOfArea(areaId);
    if (!park || park->IsCallingOrder()) return;
    PandaSchedule& schedule = PandaSchedule::Instance();
    // The head is replaced, so [A, B] becomes [C, B] and the number of orders stays the same; an
    // empty queue gains one.
    if (!schedule.Orders.empty()) schedule.Orders.pop_front();
    schedule.Orders.push_front({areaId, orderId});
    // Due at once, but placed by that park's own ScheduleOrders, which still waits for a panda to
    // be sitting there.
    schedule.Timer.Wait(0);
}

void PandaParkComponent::ScheduleOrders(float dt) {
    PandaSchedule& schedule = PandaSchedule::Instance();
    // The order of the tests matters. The timer is shared, so a park that isn't next must not
    // advance it, or it would run too fast. A due order stays at the head of the queue while the
    // park is still calling another or has no panda.
    if (!schedule.IsNextIn(AreaId()) || !schedule.Timer.Advance(dt) || IsCallingOrder() || !HasPandaInPark()) return;
    // Read before pop_front destroys the entry.
    int itemId = schedule.Orders.front().ItemId;
    schedule.Orders.pop_front();
    schedule.Timer.Wait(OrderClock::Draw(schedule.IntervalTime));
    CallPandaOrder(itemId);
}

// --- An order -------------------------------------------------------------------------------------------------------

bool PandaParkComponent::CallPandaOrder(int orderId) {
    CallItemOrder(orderId);
    // Without an indicator there is no bubble to place, so no panda is picked either.
    if (!NeedsIndicator) return false;
    ThePanda = GetInParkPanda();
    SyncOrderPosition();
    return true;
}

void PandaParkComponent::SyncOrderPosition() {
    constexpr Vec3 OverItsHead{0, 100, 0};
    Node& bubble = NeedsIndicator->Host();
    if (ThePanda) {
        Ferrunkit::DebugUtil::Log("同步宠物订单气泡位置，当前订单熊猫为：{0}", ThePanda->Host().Name);
        // First to the panda's place in the world, then up by 100 in the space of the bubble's own
        // parent.
        bubble.SetPosition(ThePanda->Host().Position());
        bubble.SetLocalPosition(bubble.LocalPosition() + OverItsHead);
    } else {
        Ferrunkit::DebugUtil::LogError("同步宠物订单气泡位置，当前订单宠物为：Null");
        bubble.SetLocalPosition(OverItsHead);
    }
}

void PandaParkComponent::OnOrderOver(bool) {
    // Invite comes last in the chain because it reserves a spot and starts the walk. The old spot
    // is cleared only if that succeeds, so a panda that can't go keeps its seat.
    bool movesOn = ThePanda && SbilingPandaPark && SbilingPandaPark->Invite(ThePanda, ShadowNodeId());
    if (movesOn) OnPandaLeavePark(*ThePanda);
    PandaSchedule& schedule = PandaSchedule::Instance();
    // If another park is next, its waiting time is left alone.
    if (schedule.IsNextIn(AreaId())) schedule.Timer.KeepGap(schedule.MinInterval);
}

// --- Spots ----------------------------------------------------------------------------------------------------------

// False without a free spot or a way there: the panda stays where it is.
bool PandaParkComponent::Invite(Ref<Panda> panda, int viaPoint) {
    int point = GetFreeAreaNodeId();
    if (point == 0) return false;
    // Point and panda are captured by value, since the walk ends long after this call has
    // returned.
    bool comes = panda->MoveViaPointTo(point, viaPoint, {this, [=, this] { SetPandaInPark(point, panda); }});
    // GetFreeAreaNodeId has just reserved the spot; kept, the reservation would block it for a
    // panda that isn't coming.
    if (!comes) SpotAt(point)->IsWanted = false;
    return comes;
}

PandaParkComponent::Spot* PandaParkComponent::SpotAt(int pointId) {
    auto spot = std::ranges::find(_spots, pointId, &Spot::Point);
    return spot == _spots.end() ? nullptr : &*spot;
}

int PandaParkComponent::GetFreeAreaNodeId() {
    // A reserved spot counts as taken, so two pandas on their way are given different ones.
    auto free = std::ranges::find_if(_spots, [](const Spot& spot) { return !spot.Sitter && !spot.IsWanted; });
    if (free == _spots.end()) return 0;
    free->IsWanted = true;
    return free->Point;
}

bool PandaParkComponent::SetPandaInPark(int pointId, Ref<Panda> panda) {
    Spot* spot = SpotAt(pointId);
    // Refuses an unknown point or a taken spot and leaves the panda where it is. Otherwise the
    // whole spot is written anew, which also clears IsWanted: the reservation becomes a seat.
    if (!spot || spot->Sitter) return false;
    *spot = {pointId, panda};
    panda->SetPoint(pointId);
    return true;
}

void PandaParkComponent::OnPandaLeavePark(const Panda& panda) {
    for (Spot& spot : _spots) {
        if (spot.Sitter.Get() == &panda) spot.Sitter = nullptr;
    }
}

bool PandaParkComponent::HasPandaInPark() const {
    // Reservations don't count, as a panda still on its way can't order here.
    return std::ranges::any_of(_spots, [](const Spot& spot) { return bool(spot.Sitter); });
}

Ref<Panda> PandaParkComponent::GetInParkPanda() const {
    std::vector<Ref<Panda>> sitters;
    for (const Spot& spot : _spots) {
        if (spot.Sitter) sitters.push_back(spot.Sitter);
    }
    return AnyOf(sitters);
}
