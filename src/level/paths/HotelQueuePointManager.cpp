/*
 * Builds the waiting lines of a map from its key points and keeps track of which guests stand at
 * which place. Init lays the points out from the plan table, and guests then come in through
 * SetGuestInQueue and go out through RemoveGuestFromQueue. A removal makes the line close up: the
 * next waiting guest is set on the freed place and removed from his old one, which frees that one
 * in turn. The point queries hand out pointers into the stored lines, so these hold only until
 * Init or SetQueuePoint changes the lines.
 */
#include "level/paths/HotelQueuePointManager.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"

namespace {
// The key points of a line follow each other in their enumeration.
struct LinePlan {
    MapPointQueueType Line;
    eScenePointType Head, Last, Facing;
    // When false, guests behind a freed place stay where they are.
    bool ClosesUp = true;
};

using Queue = MapPointQueueType;
using Spot = eScenePointType;
constexpr LinePlan LinePlans[] = {
    {Queue::CheckInQueue, Spot::CheckIn, Spot::CheckInQueue4, Spot::CheckInQueueTarget},
    {Queue::CheckOutQueue, Spot::CheckOut, Spot::CheckOutQueue4, Spot::CheckOutQueueTarget},
    {Queue::FeatureQueue, Spot::SpecialServiceQueue1, Spot::SpecialServiceQueue5, Spot::SpecialServiceQueueTarget},
    {Queue::GuestExitQueue, Spot::GuestExit, Spot::GuestExitQueue4, Spot::GuestExitQueueTarget, false},
    {Queue::GuestWaitTaxiQueue, Spot::GuestWaitTaxi, Spot::GuestWaitTaxiQueue4, Spot::GuestWaitTaxiQueueTarget},
    {Queue::FountainQueue, Spot::FountainQueue1, Spot::FountainQueue5, Spot::CheckInQueueTarget, false},
    {Queue::ReceptionCheckQueue, Spot::ReceptionCheck, Spot::ReceptionQueue6, Spot::ReceptionQueueTarget},
    {Queue::SlotQueue, Spot::SlotQueue1, Spot::SlotQueue5, Spot::SlotQueueTarget},
    {Queue::StageQueue, Spot::StageQueue1, Spot::StageQueue6, Spot::StageQueueTarget, false},
    {Queue::SouvenirQueue, Spot::SouvenirQueue1, Spot::SouvenirQueue5, Spot::SouvenirQueueTarget},
    {Queue::FirstWaitQueue, Spot::FirstWaitQueuePoint1, Spot::FirstWaitQueuePoint5, Spot::FirstWaitQueueTarget},
    {Queue::SecondWaitQueue, Spot::SecondWaitQueuePoint1, Spot::SecondWaitQueuePoint5, Spot::SecondWaitQueueTarget},
};

const LinePlan* PlanOf(Queue line) {
    auto plan = std::ranges::find(LinePlans, line, &LinePlan::Line);
    // Line::None has no row, so it gets null here. SetQueuePoint then refuses the line, which
    // keeps the list of None empty.
    return plan == std::end(LinePlans) ? nullptr : plan;
}

// Skips empty references, so a place that holds nothing else counts as free.
Ref<Guest> FirstGuestAt(const QueuePointInfo& point) {
    auto guest = std::ranges::find_if(point.GuestsInPoint, [](const Ref<Guest>& one) { return bool(one); });
    return guest == point.GuestsInPoint.end() ? nullptr : *guest;
}

bool IsTaken(const QueuePointInfo& point) { return bool(FirstGuestAt(point)); }

// Not who has finished at the line, or has got into a vehicle.
bool StillWaits(const Guest& guest, Queue line) {
    using enum GuestServiceState;
    constexpr GuestServiceState Over[] = {DoneCheckIn, DoneCheckOut, DoneFeatureService,
                                          TakeVehicle, TakeCableCar, DoneVendingService};
    // A guest may be listed in more than one line, but InQueueTypeNow names just the one he was
    // set in last. He counts as waiting only there.
    return guest.InQueueTypeNow == line && !std::ranges::count(Over, guest.Status);
}

void StartStepping(Guest& guest) {
    guest.IsMoveing = true;
    guest.ChangeAnimation(guest.GetRunAniName(), true, nullptr, 0, guest.MoveTimeScale());
}

void StandInLine(Guest& guest, bool looksRight) {
    guest.IsMoveing = false;
    guest.ChangeAnimation(guest.GetIdleAniName());
    guest.Turn(looksRight);
}
}  // namespace

// Starting from empty lines also drops the guests of the previous map, even those that
// KeepsSlotQueue held back. Without it the new points would be appended behind the old ones.
void HotelQueuePointManager::Init(int mapId, const KeyPoints& keyPoints) {
    MapId = mapId;
    KeyPointsInScene = keyPoints;
    KeepsSlotQueue = false;
    _lines = {};
    for (const LinePlan& plan : LinePlans) {
        for (int role = int(plan.Head); role <= int(plan.Last); ++role) SetQueuePoint(plan.Line, Spot(role));
    }
}

bool HotelQueuePointManager::SetQueuePoint(Line line, eScenePointType type) {
    auto key = KeyPointsInScene.find(type);
    if (key == KeyPointsInScene.end() || !PlanOf(line)) return false;
    // A key point that the map lacks leaves no gap. If the second of four is missing, the third
    // gets index 1 and the line has three places.
    _lines[size_t(line)].push_back({line, type, key->second, {}});
    return true;
}

// Only empties the places: nobody closes up, and the guests' own InQueueTypeNow stays as it was.
void HotelQueuePointManager::ClearGuests() {
    for (const LinePlan& plan : LinePlans) {
        if (plan.Line == Line::SlotQueue && KeepsSlotQueue) continue;
        for (auto& point : _lines[size_t(plan.Line)]) point.GuestsInPoint.clear();
    }
}

// --- Points ---------------------------------------------------------------------------------------------------------

const std::vector<QueuePointInfo>& HotelQueuePointManager::GetPointQueue(Line line) const {
    // An unknown value falls back to the list of None, which is empty, so callers need no check of
    // their own.
    return _lines[size_t(line) < _lines.size() ? size_t(line) : size_t(Line::None)];
}

const QueuePointInfo* HotelQueuePointManager::FindPoint(Line line, int pointId) const {
    auto& points = GetPointQueue(line);
    auto found = std::ranges::find(points, pointId, &QueuePointInfo::PointId);
    return found == points.end() ? nullptr : &*found;
}

QueuePointInfo* HotelQueuePointManager::FindPoint(Line line, int pointId) {
    // Casting const away is sound because this overload runs only on a manager that is not const
    // itself.
    return const_cast<QueuePointInfo*>(std::as_const(*this).FindPoint(line, pointId));
}

bool HotelQueuePointManager::IsQueuePoint(int pointId) const {
    return std::ranges::any_of(LinePlans, [&](const LinePlan& plan) { return IsPointInQueue(plan.Line, pointId); });
}

MapPointQueueType HotelQueuePointManager::GetQueueTypeByKeyPoint(eScenePointType type) const {
    for (const LinePlan& plan : LinePlans) {
        // If two lines contain the same key point type, the one that comes first in the plan table
        // wins.
        if (std::ranges::count(GetPointQueue(plan.Line), type, &QueuePointInfo::PointType)) return plan.Line;
    }
    return Line::None;
}

bool HotelQueuePointManager::IsPointInQueue(Line line, int pointId) const { return FindPoint(line, pointId); }

bool HotelQueuePointManager::IsLastPointOfQueue(Line line, int pointId) const {
    auto* last = GetLastPointInfoOfQueue(line);
    return last && last->PointId == pointId;
}

const QueuePointInfo* HotelQueuePointManager::GetLastPointInfoOfQueue(Line line) const {
    auto& points = GetPointQueue(line);
    return points.empty() ? nullptr : &points.back();
}

const QueuePointInfo* HotelQueuePointManager::GetNextPointInfoInQueue(Line line, int pointId) const {
    auto* point = FindPoint(line, pointId);
    // The points of a line lie side by side in one vector, so the next one is a step of the
    // pointer. The last point is ruled out first, or the step would leave the vector.
    return point && point != GetLastPointInfoOfQueue(line) ? point + 1 : nullptr;
}

const QueuePointInfo* HotelQueuePointManager::GetUseablePointFromQueueHead(Line line) const {
    auto& points = GetPointQueue(line);
    // With places 0 to 3 and guests at 0 and 2, this gives place 1, the gap. When all are taken it
    // gives the last place, where guests then pile up. An empty line gives null.
    auto free = std::ranges::find_if_not(points, IsTaken);
    return free == points.end() ? GetLastPointInfoOfQueue(line) : &*free;
}

const QueuePointInfo* HotelQueuePointManager::GetUseablePointFromQueueTail(Line line) const {
    auto& points = GetPointQueue(line);
    // The base of a reverse iterator is the element after the one found. With guests at 0 and 2 of
    // four places that is 3, so gaps are not filled. With nobody in line it is the head, and with
    // the last place taken it is the end, which turns into the last place.
    auto behindAll = std::find_if(points.rbegin(), points.rend(), IsTaken).base();
    return behindAll == points.end() ? GetLastPointInfoOfQueue(line) : &*behindAll;
}

bool HotelQueuePointManager::IsWantMoveInQueue(Line line) {
    auto* plan = PlanOf(line);
    return !plan || plan->ClosesUp;
}

bool HotelQueuePointManager::IsNeedTurn(Line line, int pointId) const {
    auto* plan = PlanOf(line);
    auto map = ClientMgr::Instance().MapBaseController;
    if (!plan || !map) return false;
    Vec2 place = map->GetPointPosById(pointId), target = map->GetKeyPointPos(plan->Facing);
    // A zero vector is taken as "no position" and means no turn. Otherwise a place at X 10 with
    // its target at X 50 gives true.
    return place != Vec2() && target != Vec2() && place.X < target.X;
}

// --- Guests ---------------------------------------------------------------------------------------------------------

bool HotelQueuePointManager::SetGuestInQueue(Line line, int pointId, Ref<Guest> guest) {
    auto* point = FindPoint(line, pointId);
    if (!point || !guest) return false;
    // Nothing checks whether the guest is here already, or stands at another place too. CloseUp
    // relies on this when it puts a guest on his new place before he leaves the old one.
    point->GuestsInPoint.push_back(guest);
    guest->InQueueTypeNow = line;
    return true;
}

bool HotelQueuePointManager::RemoveGuestFromQueue(Line line, int pointId, Ref<Guest> guest) {
    auto* point = FindPoint(line, pointId);
    // Erases every entry of the guest at this place. If there was none, it stops here, so nobody
    // closes up for a removal that did not happen.
    if (!point || !guest || std::erase(point->GuestsInPoint, guest) == 0) return false;
    // While closing up, the guest already has his new place in the same line, and so keeps his
    // line type. It is cleared only when he stands nowhere in this line any more.
    if (!IsGuestInQueue(line, guest)) guest->InQueueTypeNow = Line::None;
    guest->LeaveWaitingPlace();
    if (IsWantMoveInQueue(line)) CloseUp(line, pointId);
    return true;
}

// The next guest has its new place before it gives up the old one, which moves up the one behind it in turn.
void HotelQueuePointManager::CloseUp(Line line, int freedPointId) {
    Ref<Guest> next;
    // Say guests A, B and C stand at places 0, 1 and 2, and A leaves. B takes 0, and his removal
    // from 1 calls this method again, so that C takes 1. Place 2 has nobody behind it, which ends
    // the chain. Each round works further back, so it cannot run forever.
    auto* from = GetCanShiftPointInfoInQueue(line, freedPointId, next);
    if (!from) return;
    Ferrunkit::DebugUtil::Log(
        "队列后方客人向前挪动,shiftGuest ID={0},Avatar={1},From={2},To={3},CurrentPoint={4},Status={5},IsMoveing={6}",
        next->ID, next->AvatarName, from->PointId, freedPointId, next->CurrentPoint, int(next->Status),
        next->IsMoveing);
    SetGuestInQueue(line, freedPointId, next);
    // Both calls change lists of guests, not the list of points, so the pointer to the old place
    // still serves for the walk below.
    RemoveGuestFromQueue(line, from->PointId, next);

    Guest* guest = next.Get();
    // Worked out for the place he is going to, and kept until he arrives there.
    bool looksRight = IsNeedTurn(line, freedPointId);
    guest->MoveTo(from->PointId, freedPointId, {guest, [guest] { StartStepping(*guest); }},
                  {guest, [guest, looksRight] { StandInLine(*guest, looksRight); }});
}

const QueuePointInfo* HotelQueuePointManager::GetCanShiftPointInfoInQueue(Line line, int pointId,
                                                                          Ref<Guest>& guest) const {
    auto* point = FindPoint(line, pointId);
    // Stopping at the last point keeps the increment below inside the vector. An unknown point, or
    // the last one, finds nobody.
    while (point && point != GetLastPointInfoOfQueue(line)) {
        for (auto& one : (++point)->GuestsInPoint) {
            // Passes over guests who are done, and over empty places. If place 1 is freed, 2 is
            // empty and 3 has a waiting guest, he moves from 3 straight to 1.
            if (!one || !StillWaits(*one, line)) continue;
            guest = one;
            return point;
        }
    }
    guest = nullptr;
    return nullptr;
}

bool HotelQueuePointManager::RemoveGuestFromQueue(Line line, Ref<Guest> guest) {
    auto* point = GetPointOfGuest(line, guest);
    return point && RemoveGuestFromQueue(line, point->PointId, guest);
}

bool HotelQueuePointManager::RemoveGuestFromAllQueue(Ref<Guest> guest) {
    return std::ranges::any_of(LinePlans, [&](const LinePlan& plan) { return RemoveGuestFromQueue(plan.Line, guest); });
}

const QueuePointInfo* HotelQueuePointManager::GetPointOfGuest(Line line, Ref<Guest> guest) const {
    for (auto& point : GetPointQueue(line)) {
        // The check for null matters, since a null guest could otherwise match an empty reference
        // in the list.
        if (guest && std::ranges::count(point.GuestsInPoint, guest)) return &point;
    }
    return nullptr;
}

int HotelQueuePointManager::GetIndexInQueue(Line line, Ref<Guest> guest) const {
    auto* point = GetPointOfGuest(line, guest);
    // The distance from the first element is the index: 0 is the head of the line.
    return point ? int(point - GetPointQueue(line).data()) : -1;
}

// Ordered from the head to the tail. It is a copy, so a caller can remove guests from the line
// while going through it.
std::vector<Ref<Guest>> HotelQueuePointManager::GetAllGuestInQueue(Line line) const {
    std::vector<Ref<Guest>> all;
    for (auto& point : GetPointQueue(line)) std::ranges::copy(point.GuestsInPoint, std::back_inserter(all));
    std::erase(all, nullptr);
    return all;
}

Ref<Guest> HotelQueuePointManager::GetGuestFromQueue(Line line, int pointId) const {
    auto* point = FindPoint(line, pointId);
    return point ? FirstGuestAt(*point) : nullptr;
}

bool HotelQueuePointManager::ExistGuestInQueue(Line line) const {
    return std::ranges::any_of(GetPointQueue(line), IsTaken);
}

bool HotelQueuePointManager::ExistGuestInQueue(Line line, int pointId) const {
    return bool(GetGuestFromQueue(line, pointId));
}
