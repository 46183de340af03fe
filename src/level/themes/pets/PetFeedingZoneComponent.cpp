/*
 * Turns the level's list of pet items into orders, one at a time, and makes the owner of a waiting
 * pet lose a smile. ScheduleOrders runs the clock and takes the next item, CallPetOrder shows it
 * over a pet that the foster zone picks, and OnOrderOver sets that pet free. If the pet is taken
 * away before, the foster zone calls RecycleOrder. The schedule is shared and has to be set before
 * OnLevelStart, which draws the first wait from it.
 */
#include "level/themes/pets/PetFeedingZoneComponent.h"

#include <deque>

#include "app/core/DebugUtil.h"
#include "engine/core/Singleton.h"
#include "level/facilities/FacilityKind.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/themes/pets/GuestPet.h"
#include "level/themes/pets/PetFosterZoneComponent.h"

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::AtOwnPace<PetFeedingZoneComponent>(eHotelComponentType::PetFeedingZone)};

namespace {
constexpr int YellowPatience = 2;

// What the pets of the running level are still to ask for, and when.
struct PetSchedule : Singleton<PetSchedule> {
    std::deque<int> Orders;
    List<float> FirstTime, IntervalTime;
};
}  // namespace

void PetFeedingZoneComponent::Init(HotelComponentData data) {
    OrderingFacility::Init(std::move(data));
    // The foster zone finds its way back here through this, to recycle the order of a pet that
    // leaves.
    MapBaseController().PetFeedingZone = this;
    if (NeedsIndicator) NeedsIndicator->Host().Find("Timer/Thought")->SetActive(true);  // it hangs high above the pet
}

void PetFeedingZoneComponent::OnMapComponentsInited() {
    OrderingFacility::OnMapComponentsInited();
    PetFosterZone = PetFosterZoneComponent::OfMap();
}

Ref<GuestPet> PetFeedingZoneComponent::CurServicePet() const {
    return PetFosterZone ? PetFosterZone->CurServicePet : nullptr;
}

// The resident pet has no master, so its orders cost nobody a smile.
Ref<Guest> PetFeedingZoneComponent::Owner() const { return CurServicePet() ? CurServicePet()->Master : nullptr; }

// --- When orders come -----------------------------------------------------------------------------------------------

void PetFeedingZoneComponent::SetPetOrdersData(std::vector<int> orders, List<float> firstTimes,
                                               List<float> intervalTimes) {
    PetSchedule& schedule = PetSchedule::Instance();
    schedule.Orders.assign(orders.begin(), orders.end());
    schedule.FirstTime = std::move(firstTimes);
    schedule.IntervalTime = std::move(intervalTimes);
}

bool PetFeedingZoneComponent::HasPetOrders() { return !PetSchedule::Instance().Orders.empty(); }

void PetFeedingZoneComponent::OnLevelStart() { _clock.Wait(OrderClock::Draw(PetSchedule::Instance().FirstTime)); }

void PetFeedingZoneComponent::ScheduleOrders(float dt) {
    // The clock comes last in the test, so it stands still while an order is out or none is left.
    // The interval drawn below therefore starts to run when the present order is over.
    if (IsCallingOrder() || !HasPetOrders() || !_clock.Advance(dt)) return;
    PetSchedule& schedule = PetSchedule::Instance();
    _clock.Wait(OrderClock::Draw(schedule.IntervalTime));
    int itemId = schedule.Orders.front();
    schedule.Orders.pop_front();
    CallPetOrder(itemId);
}

void PetFeedingZoneComponent::RecycleOrder() {
    if (!IsCallingOrder()) return;
    // Back to the front, so the sequence is kept: of 5, 7 the 5 was taken out, and 5, 7 is the
    // list again. The short wait replaces the interval that was drawn when the order was called.
    PetSchedule::Instance().Orders.push_front(_curOrderId);
    _clock.Wait(OrderClock::Draw({2, 3}));
    WithdrawOrder();
}

// --- An order -------------------------------------------------------------------------------------------------------

bool PetFeedingZoneComponent::CallPetOrder(int orderId) {
    if (!NeedsIndicator) return false;
    _curOrderId = orderId;
    CallItemOrder(orderId);
    bool keepsPet = CurServicePet() && CurServicePet()->IsInOrderService;  // a guide has changed what it asks for
    // A new choice here would leave the first pet marked as in service, with the bubble over
    // another one.
    if (PetFosterZone && !keepsPet) PetFosterZone->GetRandomPetToService();
    SyncOrderPosition();
    return true;
}

void PetFeedingZoneComponent::SyncOrderPosition() {
    constexpr Vec3 OverItsHead{40, 130, 0}, WithoutPet{100, 100, 0};
    Node& bubble = NeedsIndicator->Host();
    Ref<GuestPet> pet = CurServicePet();
    if (!pet) {
        Ferrunkit::DebugUtil::LogError("同步宠物订单气泡位置，当前订单宠物为：Null");
        return bubble.SetLocalPosition(WithoutPet);
    }
    pet->IsInOrderService = true;
    pet->StopAndChangeAnim(PetFosterZone->GetAnimation(pet->CurrentPoint));
    // First onto the pet in world space, then moved by the offset in the units of the bubble's
    // parent.
    bubble.SetPosition(pet->Host().Position());
    bubble.SetLocalPosition(bubble.LocalPosition() + OverItsHead);
}

void PetFeedingZoneComponent::FillOrder(NeedsIndicatorData& order) {
    order.OnChangePatience = {this, &PetFeedingZoneComponent::OnChangePatience};
    order.OnResetTime = {this, &PetFeedingZoneComponent::OnResetTime};
}

void PetFeedingZoneComponent::OnChangePatience(int patience) {
    // Equality counts the smile once, on the way down; a further drop to 1 adds nothing.
    if (patience == YellowPatience && Owner()) ++Owner()->MissSmileCount;
}

// The booster that refills the order may have given the guest its smile back already.
void PetFeedingZoneComponent::OnResetTime(int patienceBefore) {
    // A patience of 2 or less means that OnChangePatience has counted a smile, which is taken back
    // here. The count is kept from going below zero.
    if (patienceBefore <= YellowPatience && Owner() && Owner()->MissSmileCount > 0) --Owner()->MissSmileCount;
}

void PetFeedingZoneComponent::OnOrderOver(bool isFinished) {
    Ref<GuestPet> pet = CurServicePet();
    if (!pet) return;
    TryFlyMissSmile();
    if (isFinished) pet->PlayFinishOrderEffect();
    pet->IsInOrderService = false;
    // A pet in its own basket stays there; one on a common point goes back to roaming.
    if (PetFosterZone->IsCommonPoint(pet->CurrentPoint)) pet->PlayVisit();
    // The callback is emptied before it runs, so it can't run twice, and it may set a new one
    // meanwhile.
    if (pet->Master) std::exchange(pet->Master->OnFinishPetOrder, nullptr)();
}

void PetFeedingZoneComponent::TryFlyMissSmile() {
    if (!Owner() || NeedsIndicator->CurPatience() > YellowPatience) return;
    Ref<Node> end = Owner()->Host().Find("RolePoint");
    if (!end) end = Owner()->Host();
    NeedsIndicator->FlyMissSmile(end->Position(), end, 1);
}
