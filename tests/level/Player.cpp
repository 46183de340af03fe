#include "level/Player.h"

#include "TestGame.h"
#include "level/ClientMgr.h"
#include "level/facilities/HotelReceptionComponent.h"
#include "level/guests/Guest.h"
#include "level/guests/PatienceTimer.h"
#include "level/rooms/RoomComponent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Waiter.h"
#include "level/staff/WorkContainer.h"
#include "level/themes/plants/PlantZoneComponent.h"

namespace {

constexpr double Glance = 0.1;  // seconds between two looks while there is nothing to do

HotelLevelCollection& PlayedLevel() { return HotelLevelCollection::Instance(); }
HotelMapBaseController& PlayedMap() { return HotelBaseComponent::MapBaseController(); }

// Those who take taps now, one of each kind.
std::vector<Ref<Employee>> StaffOnDuty(const std::vector<Ref<WorkContainer>>& queues) {
    std::vector<Ref<Employee>> staff;
    for (const Ref<WorkContainer>& queue : queues) {
        if (queue && queue->IsActive && queue->WorkEmployee) staff.push_back(queue->WorkEmployee);
    }
    return staff;
}

// The next job can be given during a work, unless that is about to put something into the worker's hands.
bool CanTakeNextJob(const Employee& worker) {
    const WorkContainer& queue = *worker.WorkContainer;
    if (queue.WorkListCount() > 0) return false;
    if (!queue.IsWorking()) return true;
    Ref<HotelBaseComponent> place = queue.CurWork->Target;
    return place && place->IsWorking && place->As<GuestPlace>();
}

int HeldOf(const Employee& worker, int itemId) {
    auto* waiter = dynamic_cast<const Waiter*>(&worker);
    if (!waiter) return worker.HaveItem(itemId);
    auto holds = [itemId](const Row<HotelItemData>& hand) { return hand && hand->ItemId == itemId; };
    return holds(waiter->LeftWorkGoods) + holds(waiter->RightWorkGoods);
}

// Where an item is to be had, and what has to be brought there for it. One that has it ready goes first.
Chore SourceOf(const Chore& chore) {
    if (chore.From) return {chore.From, 0, chore.Urgency};
    Chore source;
    for (const Ref<HotelBaseComponent>& station : PlayedMap().HotelComponents) {
        auto output = std::ranges::find(station->Output(), chore.ItemId, [](auto& item) { return item->ItemId; });
        if (output == station->Output().end()) continue;
        if (station->CType == eHotelComponentType::Plant) return {PlantZoneComponent::OfMap(), 0, chore.Urgency};
        if (station->Count() > 0) return {station, 0, chore.Urgency};
        size_t index = size_t(output - station->Output().begin());
        bool needsMaterial = station->ToolSource() == 0 && index < station->ItemNeed().size() && !station->IsWorking;
        if (!source.Where) source = {station, needsMaterial ? station->ItemNeed()[index]->ItemId : 0, chore.Urgency};
    }
    return source;
}

bool HasReadyOutput(const HotelBaseComponent& station) { return !station.Output().empty() && station.Count() > 0; }

// Where the hints would send a player who tapped it now; itself when nothing else comes first.
Ref<HotelBaseComponent> FirstStopFor(HotelBaseComponent& facility, Ref<Employee> worker) {
    if (HasReadyOutput(facility)) return facility;
    switch (facility.CanWork(worker)) {
        case eCanWorkReason::DependComponentNotService: return facility.WorkDependComponent;
        case eCanWorkReason::NeedOperation: return PlayedMap().GetComponentByAreaID(facility.DependOnArea());
        case eCanWorkReason::InviteMusician:
            return PlayedMap().GetComponentByAreaID(facility.CurNeedTool->RelateAreaId());
        case eCanWorkReason::NotEnoughMaterial:
            return facility.ToolSource() ? PlayedMap().GetComponentByAreaID(facility.ToolSource()) : facility;
        default: return facility;
    }
}

// Turns chores into the next step of each, the most urgent first, and shares out what is in the staff's hands.
class Planner {
public:
    explicit Planner(const std::vector<Ref<Employee>>& staff) : _staff(staff) {}

    // None while there is nothing but to wait.
    std::optional<Chore> NextStep(Chore chore) {
        constexpr int LongestChain = 6;
        for (int step = 0; step < LongestChain && chore.Where; ++step) {
            Ref<Employee> worker = WorkerOf(*chore.Where);
            if (!worker) break;
            if (Ref<HotelBaseComponent> first = FirstStopFor(*chore.Where, worker); first != chore.Where) {
                chore = {first, MaterialOf(first), chore.Urgency};
            } else if (chore.ItemId != 0 && !Reserve(*worker, chore.ItemId)) {
                chore = SourceOf(chore);
            } else {
                return IsWorthATap(*chore.Where, worker) ? std::optional(chore) : std::nullopt;
            }
        }
        return std::nullopt;
    }

private:
    Ref<Employee> WorkerOf(const HotelBaseComponent& facility) const {
        auto worker = std::ranges::find(_staff, facility.WorkerType(), [](auto& one) { return one->EType; });
        return worker == _staff.end() ? nullptr : *worker;
    }
    static int MaterialOf(const Ref<HotelBaseComponent>& facility) {
        bool byHand = facility && facility->IsNeedMaterial() && facility->ToolSource() == 0;
        return byHand ? facility->ItemNeed().front()->ItemId : 0;
    }
    bool Reserve(const Employee& worker, int itemId) {
        if (std::ranges::count(_reserved, itemId) >= HeldOf(worker, itemId)) return false;
        _reserved.push_back(itemId);
        return true;
    }
    static bool IsWorthATap(HotelBaseComponent& facility, Ref<Employee> worker) {
        if (HasReadyOutput(facility)) return true;
        if (facility.IsWorking) return false;
        if (auto room = facility.As<RoomComponent>(); room && !worker->MayTakeRoom(*room)) return false;
        eCanWorkReason reason = facility.CanWork(worker);
        return reason == eCanWorkReason::OK || reason == eCanWorkReason::HandsNotFree ||
               reason == eCanWorkReason::NotEnoughEnergy;
    }

    const std::vector<Ref<Employee>>& _staff;
    std::vector<int> _reserved;
};

bool FillsAHand(const Chore& step, Employee& worker) {
    bool fetches = step.ItemId == 0 && !step.Where->Output().empty() && worker.EType == EmployeeType::WAITER;
    return fetches || step.Where->CanWork(worker) == eCanWorkReason::HandsNotFree;
}

float DistanceTo(const Chore& step, const Employee& worker) {
    return PlayedMap().GetTwoPointDistance(worker.CurrentPoint, step.Where->PointNodeID());
}

}  // namespace

// --- Looking --------------------------------------------------------------------------------------------------------

float Sight::UrgencyOf(const Node& bubble) {
    constexpr float LongPhase = 60;
    const PatienceTimer& timer = *bubble.Get<PatienceTimer>();
    return Chore::Waiting + float(PatienceTimer::MaxPatience - timer.Patience()) + Clamp01(timer.RunTime() / LongPhase);
}

void Sight::Serve(Ref<HotelBaseComponent> where, Ref<Guest> guest) {
    if (!guest || !guest->IsTimeStart()) return;
    const Row<HotelItemData>& item = guest->NeedServiceItem;
    using enum GuestServiceState;
    bool orders =
        guest->Status == CallService || guest->Status == CallRestZoneService || guest->Status == CallLoverZoneService;
    Want({where, orders && item && !item->IsLaundry() ? item->ItemId : 0, UrgencyOf(*guest->NeedsIndicator())});
}

void Player::LookAtDesks(Sight& sight) const {
    const HotelLevelCollection& level = PlayedLevel();
    for (const Ref<HotelReceptionComponent>& desk : sight.All<HotelReceptionComponent>()) {
        const auto& line = desk->HungNode() == "ReceptionCheckIn"    ? level.ArrivedInGuests()
                           : desk->HungNode() == "ReceptionCheckOut" ? level.ArrivedOutGuests()
                                                                     : level.ReceptionGuests();
        Ref<Guest> first = line.empty() ? nullptr : line.front();
        if (!first || first == sight.Map.SelectGuest || !desk->ResponseArea) continue;
        if (first->Status == GuestServiceState::WaitCheckOut || RoomFor(*first)) sight.Serve(desk, first);
    }
}

std::vector<Chore> Player::Look() const {
    Sight sight(PlayedMap());
    LookAtDesks(sight);
    for (const PlayerSkill& skill : Registered<PlayerSkill>::All()) skill.Look(sight);
    if (Neglects) std::erase_if(sight.Chores, Neglects);
    std::ranges::sort(sight.Chores, {}, [](const Chore& one) { return std::pair(-one.Urgency, one.Where->AreaId()); });
    return sight.Chores;
}

// The kind of room that the guest wishes for is worth a wait, as long as the guest is patient and the goal asks for it.
Ref<RoomComponent> Player::RoomFor(const Guest& guest) const {
    const HotelLevelCollection& level = PlayedLevel();
    Ref<RoomComponent> other;
    bool isComing = false;
    for (const Ref<RoomComponent>& room : Sight(PlayedMap()).All<RoomComponent>()) {
        if (!room->Suits(guest)) continue;
        bool fits = !MindsRoomTypes || room->ToolId() == guest.TimelineInfo->RoomType;
        if (room->IsFree() && fits) return room;
        if (room->IsFree() && !other) other = room;
        isComing = isComing || (fits && room->IsDirty());
    }
    if (MindsRoomTypes && level.HasFailCondition(eFaildConditionType::UnmathchRoom)) return nullptr;
    bool waits = isComing && level.CompleteCondition == eConditionType::MatchRoom && guest.CurPatience() > 1;
    return waits ? nullptr : other;
}

// --- Acting ---------------------------------------------------------------------------------------------------------

bool Player::Play() {
    PlayUntil([] { return false; });
    REQUIRE_MESSAGE(IsOver(), "the level doesn't end");
    return PlayedLevel().IsSuccess();
}

bool Player::PlayUntil(const std::function<bool()>& holds, double seconds) {
    auto stops = [&] { return holds() || IsOver(); };
    _queues = PlayedMap().Host().GetAll<WorkContainer>();
    double end = Clock::Instance().SinceStart() + seconds;
    double idle = 0;
    while (!stops() && Clock::Instance().SinceStart() < end) {
        _hasSteps = false;
        bool taps = Act();
        double before = Clock::Instance().SinceStart();
        _game.RunUntil(stops, taps ? SecondsPerTap * (Haste ? Haste() : 1) : Glance);
        double passed = Clock::Instance().SinceStart() - before;
        idle = taps || _hasSteps ? 0 : idle + passed;
        if (idle > 0) IdleSeconds += passed;
        LongestIdle = std::max(LongestIdle, idle);
    }
    return holds();
}

bool Player::IsOver() const { return !PlayedLevel().IsStart || PlayedLevel().IsPause; }

bool Player::Act() {
    if (!PlayedMap().AllowClickDesk) return false;
    if (ChooseRoom()) return true;
    std::vector<Ref<Employee>> staff = StaffOnDuty(_queues);
    Planner planner(staff);
    std::vector<Chore> steps;
    for (const Chore& chore : Look()) {
        if (chore.Where->WorkerType() == EmployeeType::NONE)
            return Tap(*chore.Where);  // it has nobody's queue to wait for
        if (auto step = planner.NextStep(chore)) steps.push_back(*step);
    }
    _hasSteps = !steps.empty();
    return std::ranges::any_of(staff, [&](auto& worker) { return CanTakeNextJob(*worker) && Direct(*worker, steps); });
}

bool Player::ChooseRoom() {
    Ref<Guest> guest = PlayedMap().SelectGuest;
    Ref<RoomComponent> room = guest && guest->Status == GuestServiceState::WaitCheckIn ? RoomFor(*guest) : nullptr;
    return room && Tap(*room);
}

// The most urgent step, or one on the way there; with full hands, one that empties a hand.
bool Player::Direct(Employee& worker, std::vector<Chore> steps) {
    std::erase_if(steps, [&](const Chore& step) { return step.Where->WorkerType() != worker.EType; });
    if (steps.empty()) return false;
    const Chore& first = steps.front();
    if (worker.IsFullGoods() && FillsAHand(first, worker)) return FreeAHand(steps);
    for (const Chore& step : steps) {
        bool isQuick = step.Where->As<GuestPlace>() ? !step.Where->HasWorkToDoneNow() : HasReadyOutput(*step.Where);
        bool isNear = DistanceTo(step, worker) < DistanceTo(first, worker) / 2;
        bool takesNeededHand = FillsAHand(step, worker) && (worker.IsFullGoods() || FillsAHand(first, worker));
        if (isQuick && isNear && !takesNeededHand) return Tap(*step.Where);
    }
    return Tap(*first.Where);
}

bool Player::FreeAHand(const std::vector<Chore>& steps) {
    auto delivery = std::ranges::find_if(steps, [](const Chore& step) { return step.ItemId != 0; });
    if (delivery != steps.end()) return Tap(*delivery->Where);
    if (PlayedLevel().HasFailCondition(eFaildConditionType::Drop)) return false;
    bool threw = _game.TryClick("LeftHand");
    Taps += threw;
    return threw;
}

bool Player::Tap(HotelBaseComponent& facility) {
    _game.Tap(facility.ResponseArea ? *facility.ResponseArea : facility.Host());
    ++Taps;
    return true;
}
