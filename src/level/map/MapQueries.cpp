/*
 * Answers questions about the map from what it already holds: key points, path nodes, layers,
 * facilities and rooms. Facilities are searched by two linear helpers, one returning the first
 * whose member equals a value, the other collecting those of a class that pass a test. A miss
 * shows as -1, null, an empty list, a default vector or the largest float, so callers have to
 * check for these. Some methods also act on what they find, such as finishing work, dirtying rooms
 * or marking those a guest can use.
 */
#include <algorithm>
#include <limits>

#include "level/facilities/BaseGroupComponent.h"
#include "level/facilities/HotelComponent.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/map/HotelMapResController.h"
#include "level/rooms/RoomComponent.h"

// --- Points ---------------------------------------------------------------------------------------------------------

int HotelMapBaseController::GetKeyPoint(eScenePointType type) const {
    // -1 stands for a type that has no point on this map, and GetKeyPointNode hands it on as an
    // id.
    auto found = _keyPoints.find(type);
    return found == _keyPoints.end() ? -1 : found->second;
}

bool HotelMapBaseController::IsKeyPoint(int pointId) const {
    // Compares the ids, not the types they are filed under, so all entries are walked.
    return std::ranges::count(_keyPoints, pointId, &KeyPoints::value_type::second) > 0;
}

std::vector<int> HotelMapBaseController::AllKeyPoints() const {
    std::vector<int> ids;
    for (auto [type, id] : _keyPoints) ids.push_back(id);
    return ids;
}

Ref<PointNode> HotelMapBaseController::GetKeyPointNode(eScenePointType type) const {
    return GetPointNodeById(GetKeyPoint(type));
}

Ref<PointNode> HotelMapBaseController::GetPointNodeById(int pointId) const {
    return PointPath ? PointPath->GetNodeByID(pointId) : nullptr;
}

Vec2 HotelMapBaseController::GetPointPosById(int pointId) const {
    // Without a path the result is a default vector, which can't be told from a point that really
    // lies there.
    return PointPath ? PointPath->GetNodePosById(pointId) : Vec2();
}

// Measures the straight line between the two nodes, not the way along the path. If either is
// unknown the result is the largest float, so such a pair loses any search for the nearest.
float HotelMapBaseController::GetTwoPointDistance(int one, int other) const {
    auto from = GetPointNodeById(one), to = GetPointNodeById(other);
    return from && to ? Distance(from->LocalPosition(), to->LocalPosition()) : std::numeric_limits<float>::max();
}

int HotelMapBaseController::GetKeyLayer(eSceneLayerType type) const {
    auto found = MapResController->KeyLayers.find(type);
    return found == MapResController->KeyLayers.end() ? -1 : found->second;
}

// --- Facilities -----------------------------------------------------------------------------------------------------

using Facilities = std::vector<Ref<HotelBaseComponent>>;

// Through std::invoke the member may be a field, such as BaseAreaId, or a getter, such as
// PointNodeID. Where several facilities match, the first in the list wins. Entries must not be
// null, as each is dereferenced.
template <class Member, class Wanted>
static Ref<HotelBaseComponent> FirstFacilityWith(const Facilities& all, Member member, Wanted wanted) {
    for (auto& facility : all) {
        if (std::invoke(member, *facility) == wanted) return facility;
    }
    return nullptr;
}

// Those of a class of which something holds.
template <class Kind, class Test>
static std::vector<Ref<Kind>> FacilitiesThat(const Facilities& all, Test holds) {
    std::vector<Ref<Kind>> found;
    for (auto& facility : all) {
        // The cast comes first, so the test runs only on facilities that are of the wanted class.
        if (auto one = facility->As<Kind>(); one && std::invoke(holds, *one)) found.push_back(one);
    }
    return found;
}

Ref<HotelBaseComponent> HotelMapBaseController::GetComponentByAreaID(int areaId) const {
    return FirstFacilityWith(HotelComponents, &HotelBaseComponent::BaseAreaId, areaId);
}

int HotelMapBaseController::GetComponentTypeByAreaId(int areaId) const {
    auto facility = GetComponentByAreaID(areaId);
    return facility ? int(facility->CType) : -1;
}

Ref<HotelBaseComponent> HotelMapBaseController::GetComponentByToolID(int toolId) const {
    return FirstFacilityWith(HotelComponents, &HotelBaseComponent::ID, toolId);
}

Ref<HotelBaseComponent> HotelMapBaseController::GetComponentByPointId(int pointId) const {
    return FirstFacilityWith(HotelComponents, &HotelBaseComponent::PointNodeID, pointId);
}

Ref<HotelBaseComponent> HotelMapBaseController::GetComponentByType(eHotelComponentType type) const {
    return FirstFacilityWith(HotelComponents, &HotelBaseComponent::CType, type);
}

// One unlocked facility of the type is enough. Going through GetComponentByType wouldn't do, since
// the first of that type may be locked while a later one is open.
bool HotelMapBaseController::IsOpen(eHotelComponentType type) const {
    return std::ranges::any_of(HotelComponents, [=](auto& one) { return one->CType == type && one->IsUnlock(); });
}

Facilities HotelMapBaseController::GetComponentsByType(eHotelComponentType type) const {
    return FacilitiesThat<HotelBaseComponent>(HotelComponents, [&](auto& one) { return one.CType == type; });
}

// Narrows down twice, first by type and then to unlocked groups, so a facility of the right type
// that isn't a group is left out.
std::vector<Ref<BaseGroupComponent>> HotelMapBaseController::GetGroupComponentsByType(eHotelComponentType type) const {
    return FacilitiesThat<BaseGroupComponent>(GetComponentsByType(type), &BaseGroupComponent::IsUnlock);
}

Vec2 HotelMapBaseController::GetAreaWorldPosById(int areaId) const {
    auto facility = GetComponentByAreaID(areaId);
    return facility ? facility->Host().Position().Flat() : Vec2();
}

std::vector<Ref<HotelComponent>> HotelMapBaseController::GetCanFinishWorkTools() const {
    return FacilitiesThat<HotelComponent>(HotelComponents, &HotelComponent::IsWorking);
}

// Asks every kind of facility for HasWorkToDoneNow, while GetCanFinishWorkTools asks only a
// HotelComponent whether it IsWorking, so the two answers needn't agree.
bool HotelMapBaseController::HasCanFinishWork() const {
    return bool(FirstFacilityWith(HotelComponents, &HotelBaseComponent::HasWorkToDoneNow, true));
}

void HotelMapBaseController::FinishALL() {
    for (auto& facility : HotelComponents) facility->ImmediatelyDoneWork();
}

void HotelMapBaseController::SetHasWorkTime(int areaId, float seconds) {
    if (auto facility = GetComponentByAreaID(areaId)) facility->SetHasWorkedTime(seconds);
}

// --- Rooms ----------------------------------------------------------------------------------------------------------

std::vector<Ref<RoomComponent>> HotelMapBaseController::GetAllRooms() const {
    // A RoomComponent can carry another CType than Room and is then left out here, while
    // GetCanCleanRooms and FreeRoomNow take any RoomComponent.
    auto isPlain = [](const RoomComponent& room) { return room.CType == eHotelComponentType::Room; };
    return FacilitiesThat<RoomComponent>(HotelComponents, isPlain);
}

std::vector<Ref<RoomComponent>> HotelMapBaseController::GetCanCleanRooms() const {
    return FacilitiesThat<RoomComponent>(HotelComponents, &RoomComponent::IsDirty);
}

int HotelMapBaseController::FreeRoomNow() const {
    return int(FacilitiesThat<RoomComponent>(HotelComponents, &RoomComponent::IsFree).size());
}

void HotelMapBaseController::AllRoomDirty() {
    for (auto& room : GetAllRooms()) {
        // Only free rooms and those without a status yet are dirtied; a room in any other status
        // keeps it. SetRoomDirty makes no such check.
        if (room->IsFree() || room->Status == eRoomStatus::None) room->SetStatus(eRoomStatus::Dirty);
    }
}

void HotelMapBaseController::SetRoomDirty(int areaId) {
    auto facility = GetComponentByAreaID(areaId);
    // An unknown area and a facility that isn't a room both end in null, and nothing happens.
    if (auto room = facility ? facility->As<RoomComponent>() : nullptr) room->SetStatus(eRoomStatus::Dirty);
}

void HotelMapBaseController::ShowRoomCanUse() {
    if (!SelectGuest) return;
    auto suits = [&](const RoomComponent& room) { return room.IsUnlock() && room.Suits(*SelectGuest); };
    for (auto& room : FacilitiesThat<RoomComponent>(HotelComponents, suits)) room->ShowCanUse();
}

// Clears the mark on each room without asking who is selected, so it also works once SelectGuest
// has changed or gone.
void HotelMapBaseController::HideRoomCanUse() {
    for (auto& facility : HotelComponents) {
        if (auto room = facility->As<RoomComponent>()) room->HideCanUse();
    }
}
