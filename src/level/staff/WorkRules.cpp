/*
 * Decides from constant tables whether a tap makes a job and what an employee does on arrival; it
 * keeps no state. Both questions first look up the facility's kind, which gives its group and the
 * CanWork answers that let a tap through. On arrival the group picks a column and the answer a row
 * of the outcome table, with a separate path for a waiter at a facility that makes things. The
 * outcomes are carried out by WorkContainer.
 */
#include "level/staff/WorkRules.h"

#include "level/rooms/RoomComponent.h"
#include "level/rooms/SpaceChairComponent.h"
#include "level/staff/Employee.h"

namespace WorkRules {
namespace {

using Kind = eHotelComponentType;
using Why = eCanWorkReason;
using Then = WorkOutcome;

// Of facilities: those where things are picked up, where guests stay, a gift on the floor, and the rest.
enum Group { PickUp, Place, Gift, Other };

// A mask has one bit for each answer of CanWork, so these two mean no answer at all and any
// answer.
constexpr unsigned Never = 0, Always = ~0u;
// OK is always included: OkOr() accepts only OK, OkOr(Why::NoWork) accepts OK and NoWork. The
// answers' values must stay below the number of bits in an unsigned.
constexpr unsigned OkOr(std::same_as<Why> auto... more) { return ((1u << int(Why::OK)) | ... | (1u << int(more))); }

struct KindRule {
    Kind Type;
    Group In = Other;
    unsigned Taps = OkOr(Why::NotEnoughMaterial);  // the answers with which a tap makes a job; places go by status
};

// Missing material is not among these, so a tap on a bed that lacks it makes no job, unlike the
// default.
constexpr unsigned Beds = OkOr(Why::IsWorking, Why::NeedOperation, Why::HandsNotFree, Why::DependComponentNotService);
constexpr unsigned Stations = OkOr(Why::IsWorking, Why::NoWork, Why::NotEnoughMaterial);

// A row without a mask takes the default, OK or missing material. For a Place the mask is not read
// at all.
constexpr KindRule KindRules[] = {
    {Kind::Tool, PickUp, Always},
    {Kind::Reception, PickUp, Always},
    {Kind::Clam, PickUp, Always},
    {Kind::WashingMachine, PickUp, Always},
    {Kind::SupplyMachine, PickUp},
    {Kind::GhostArea, PickUp},
    {Kind::PlantZone, PickUp, Beds},
    {Kind::FlowerPlant, PickUp, Beds},
    {Kind::IrrigationMachine, PickUp, Beds},
    {Kind::BroomHolder, PickUp, OkOr(Why::DependComponentNotService, Why::IsWorking, Why::NoWork)},
    {Kind::GhostMachine, PickUp, OkOr(Why::DependComponentNotService, Why::IsWorking)},
    {Kind::Room, Place},
    {Kind::BathRoom, Place},
    {Kind::DiningChair, Place},
    {Kind::SpaceChair, Place},
    {Kind::RandomGift, Gift, OkOr()},
    {Kind::ClubCenter, Other, Never},
    {Kind::Plant, Other, Never},
    {Kind::FeedPort, Other, Never},
    {Kind::GuestService, Other,
     OkOr(Why::IsWorking, Why::NotEnoughMaterial, Why::DependComponentNotService, Why::NeedOperation)},
    {Kind::Lover, Other, OkOr(Why::NotEnoughMaterial, Why::InviteMusician)},
    {Kind::PetFosterZone, Other, OkOr()},
    {Kind::ChargingBase, Other, OkOr()},
    {Kind::MagicPot, Other, OkOr()},
    {Kind::Boiler, Other, OkOr()},
    {Kind::PlantControl, Other, OkOr(Why::NoWork)},
    {Kind::PlantWatering, Other, OkOr(Why::NoWork)},
    {Kind::LuggageRack, Other, OkOr(Why::HandsNotFree)},
    {Kind::ToolController, Other, Stations},
    {Kind::ToolOperation, Other, Stations},
    {Kind::IngredientHolder, Other, Stations},
    {Kind::RobotOperation, Other, Stations},
};

KindRule RuleOf(Kind type) {
    auto rule = std::ranges::find(KindRules, type, &KindRule::Type);
    // A kind without a row counts as Other with the default mask.
    return rule != std::end(KindRules) ? *rule : KindRule{type};
}

struct Outcomes {
    Why Reason;
    // These defaults serve reasons that have no row: the job is given up, and at a place the
    // employee is sent off as well.
    Then AtPickUp = Then::GiveUp, AtPlace = Then::GiveUpAndGo, AtOther = Then::GiveUp;
};

// clang-format off
constexpr Outcomes OutcomesByReason[] = {
    {Why::OK,                        Then::Start,          Then::Start,          Then::Start},
    {Why::NotEnoughMaterial,         Then::LacksMaterial,  Then::LacksOrder,     Then::LacksOrder},
    {Why::IsWorking,                 Then::InProduction,   Then::GiveUpAndGo,    Then::InProduction},
    {Why::NoWork,                    Then::Busy,           Then::GiveUpAndGo,    Then::Busy},
    {Why::HandsNotFree,              Then::Busy,           Then::Busy,           Then::Busy},
    {Why::NeedOperation,             Then::LacksOperation, Then::LacksOperation, Then::LacksOperation},
    {Why::DependComponentNotService, Then::LacksService,   Then::GiveUpAndGo,    Then::LacksService},
    {Why::NotEnoughEnergy,           Then::GiveUp,         Then::LacksEnergy,    Then::GiveUp},
    {Why::InviteMusician,            Then::GiveUp,         Then::GiveUpAndGo,    Then::LacksMusician},
};
// clang-format on

Outcomes OutcomesOf(Why reason) {
    auto outcomes = std::ranges::find(OutcomesByReason, reason, &Outcomes::Reason);
    return outcomes != std::end(OutcomesByReason) ? *outcomes : Outcomes{reason};
}

bool PlaceWantsStaff(HotelBaseComponent& place, const Employee& employee) {
    // A space chair is decided here alone; MayTakeRoom is asked only for rooms.
    if (auto chair = place.As<SpaceChairComponent>())
        return chair->Status == eSpaceChairStatus::Help || chair->IsDirty();
    auto room = place.As<RoomComponent>();
    if (!room || !employee.MayTakeRoom(*room)) return false;
    return room->Status == eRoomStatus::Help || room->IsDirty() || room->IsNeedsLuggage();
}

// Material that he hands over makes room for the product.
bool WouldFreeAHand(const HotelBaseComponent& maker, const Employee& waiter, Why reason) {
    // Without material to hand over, full hands stay full.
    if (!maker.IsNeedMaterial()) return false;
    if (maker.ToolSource() != 0) return true;
    auto isHeld = [&](const Row<HotelItemData>& item) { return item->ItemId >= 1 && waiter.HaveItem(item->ItemId); };
    // One held item that is needed is enough. If material is still missing, the work would not
    // start and no hand would become free.
    return reason != Why::NotEnoughMaterial && std::ranges::any_of(maker.ItemNeed(), isHeld);
}

Then WaiterAtMaker(const HotelBaseComponent& maker, const Employee& waiter, Why reason) {
    // A finished product comes before any reason from CanWork: it is taken even if the maker could
    // not work now, provided a hand is free.
    if (maker.Count() > 0) return waiter.IsFullGoods() ? Then::Busy : Then::TakeProduct;
    if (maker.IsAutoWork()) return reason == Why::DependComponentNotService ? Then::LacksService : Then::InProduction;
    // With both hands full and one of the items needed here, he goes on: handing it over leaves a
    // hand for the product.
    if (waiter.IsFullGoods() && !WouldFreeAHand(maker, waiter, reason)) return Then::Busy;
    if (reason == Why::OK) return Then::StartAndTake;
    // HandsNotFree is given up silently here, where the table would answer Busy and show a bubble.
    return reason == Why::HandsNotFree ? Then::GiveUp : OutcomesOf(reason).AtPickUp;
}

}  // namespace

bool TapMakesJob(HotelBaseComponent& facility, Employee& employee) {
    KindRule rule = RuleOf(facility.CType);
    if (rule.In == Place) return PlaceWantsStaff(facility, employee);
    // These kinds are answered without calling CanWork.
    if (rule.Taps == Always || rule.Taps == Never) return rule.Taps == Always;
    // The answer's value selects the bit: an answer with value 3 passes if bit 3 of the mask is
    // set.
    return rule.Taps >> int(facility.CanWork(employee)) & 1;
}

WorkOutcome OnArrival(HotelBaseComponent& facility, Employee& employee, eCanWorkReason reason) {
    Group group = RuleOf(facility.CType).In;
    // A gift is done on reaching it, whatever the reason says.
    if (group == Gift) return Then::Done;
    if (group == Place) return OutcomesOf(reason).AtPlace;
    if (group == Other) return OutcomesOf(reason).AtOther;
    // Other staff, and a waiter at a pick-up place without output, follow the table, where OK
    // starts the work without taking a product afterwards.
    bool fetches = employee.EType == EmployeeType::WAITER && !facility.Output().empty();
    return fetches ? WaiterAtMaker(facility, employee, reason) : OutcomesOf(reason).AtPickUp;
}

bool AllowRemoveFollowSteps(eHotelComponentType type) {
    // At these kinds further queued jobs are kept when one is done, so several taps in a row are
    // worked off one by one.
    return type != Kind::Reception && type != Kind::ChargingBase && type != Kind::ClubCenter && type != Kind::Plant;
}

}  // namespace WorkRules
