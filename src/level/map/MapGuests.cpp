/*
 * Puts guests into the hotel map and takes them out again. A new guest is built on pooled nodes,
 * filled from one of two kinds of timeline row, sent to its entrance and only then recorded, in
 * _guests for lookups by id and at the end of AllGuestsInMap. Later calls find it by id to make it
 * leave or call for service, pick the first one that merely rests, or go through one of the two
 * collections to reset patience. The mass exit walks a reversed copy of the list and then empties
 * it.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/orders/GuestManager.h"
#include "level/rooms/RoomComponent.h"
#include "level/rooms/SpaceChairComponent.h"
#include "level/run/HotelLevelCollection.h"
#include "ui/nodes/SimpleScenodePool.h"

using Ferrunkit::DebugUtil;

// --- Coming ---------------------------------------------------------------------------------------------------------

static Ref<Node> TakeFromPool(SimpleScenodePool& pool, const std::string& path, std::string name, Node& parent) {
    auto object = pool.Create(path);
    if (!object) return nullptr;
    // A pooled node may still carry the name, place, turn and scale of its last use, so all of
    // them are set anew.
    object->Name = std::move(name);
    object->SetParent(parent, false);
    object->SetLocalPosition({});
    object->SetLocalTurn({});
    object->SetLocalScale(1);
    return object;
}

Ref<Guest> HotelMapBaseController::CreateGuest(int id, Row<HotelTimelineConfig> timeline, bool drives) {
    return CreateGuest(id, std::move(timeline), nullptr, drives);
}

Ref<Guest> HotelMapBaseController::CreateGuest(int id, Row<SpecialTimelineConfig> special) {
    return CreateGuest(id, nullptr, std::move(special), false);
}

Ref<Guest> HotelMapBaseController::CreateGuest(int id, Row<HotelTimelineConfig> timeline,
                                               Row<SpecialTimelineConfig> special, bool drives) {
    constexpr int SlotGuestGroup = 502;
    // With neither row there is nothing to build a guest from. Where both are given, the timeline
    // decides the group and the entrance.
    if (!timeline && !special) {
        DebugUtil::LogError("创建客人失败，原因：timeline及specialTimeline同时为null");
        return nullptr;
    }
    // A taken id isn't refused. The level hands out new ids until one is free, so the guest's ID
    // can differ from the one asked for and has to be read from the result.
    if (_guests.contains(id)) {
        DebugUtil::LogError("容错处理：创建客人时发现重复ID，ID={0},timeline=null:{1},specialTimeline=null:{2}", id,
                            !timeline, !special);
        while (_guests.contains(id)) id = LevelCollection->UseNewGuestId();
    }

    // A timeline with slots uses group 502 whatever its own GroupId says: SlotCount 2 with GroupId
    // 7 gives 502, SlotCount 0 gives 7.
    int group = !timeline ? special->GroupId : timeline->SlotCount > 0 ? SlotGuestGroup : timeline->GroupId;
    std::string avatar = GuestManager::GetGuestAvatar(group, true);
    if (avatar.empty()) return nullptr;
    std::string invited;
    // Only a timeline guest can be invited. The invited figure then replaces that of the group,
    // but the group must have one all the same, or the creation has already ended above.
    bool isInvited = timeline && LevelCollection->IsCreateInvitedGuest(group, invited);
    auto guest = MakeGuest(id, isInvited ? invited : avatar);
    if (!guest) return nullptr;

    // The rows and flags are in place before Init runs, and LetIn comes after it, so both work on
    // a guest that knows its row.
    guest->TimelineInfo = timeline;
    guest->SpecialTimeline = special;
    guest->IsDriveGuest = drives;
    guest->IsInvitedGuest = isInvited;
    guest->Init();
    guest->SetScale(RoleScale);
    if (guest->IsSkiingGuest()) GuestManager::SetSkiGuestColor(*guest);
    if (timeline) {
        LetIn(*guest, *timeline);
    } else {
        LetIn(*guest, *special);
    }
    // Until this point GetGuestByID doesn't find the new guest, not even while LetIn is bringing
    // it in.
    _guests[id] = guest;
    AllGuestsInMap.push_back(guest);
    return guest;
}

// A body and a bubble from the pool, with a new guest in them.
Ref<Guest> HotelMapBaseController::MakeGuest(int id, const std::string& avatar) {
    std::string path = avatar.find('/') == avatar.npos ? "Character/" + avatar : avatar;
    auto body = TakeFromPool(*curScenodePool, path, Format("Guest_{0}", id), *GuestRoot);
    if (!body) {
        DebugUtil::LogError("there is no figure {0} for a guest", path);
        return nullptr;
    }
    // A reused body can still hold the Guest of its last use. It goes first, so that the new one
    // is the only one on the body.
    if (auto former = body->Get<Guest>()) former->Destroy();
    Guest& guest = body->Add<Guest>();
    guest.ID = id;
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole name is kept;
    // "Event/Cat" becomes "Cat".
    guest.AvatarName = avatar.substr(avatar.rfind('/') + 1);
    guest.SetNeedsIndicator(
        *TakeFromPool(*curScenodePool, "UI/HotelUI/NeedsIndicator", body->Name + "_UI", *MapUILayer));
    return guest;
}

// BornType is an area id, with 0 for the ordinary way in. An unknown area is logged and also ends
// in EnterHotel. A guest born in a room is put into it at once, while one born at a chair gets its
// seat reserved before the chair hears of the arrival.
void HotelMapBaseController::LetIn(Guest& guest, const HotelTimelineConfig& timeline) {
    if (timeline.IsVip) ++LevelCollection->VipGuestAppearCount;
    auto place = timeline.BornType != 0 ? GetComponentByAreaID(timeline.BornType) : nullptr;
    if (!place) {
        if (timeline.BornType != 0) DebugUtil::LogError("guest {0}: there is no area {1}", guest.ID, timeline.BornType);
        return guest.EnterHotel();
    }
    guest.SetPoint(place->PointNodeID());
    if (auto room = place->As<RoomComponent>()) {
        room->GuestIn(guest, true);
    } else if (auto chair = place->As<SpaceChairComponent>()) {
        guest.Status = GuestServiceState::GoToSpaceClubCenter;
        chair->ReserveSeat(guest);
        chair->OnGuestArrived(guest);
    }
}

// The enum follows the numbers in the row: GuestType 0 goes to the rest zone, 1 to the lover zone.
// Each special guest starts from the GuestEnter point and counts as one check-in.
void HotelMapBaseController::LetIn(Guest& guest, const SpecialTimelineConfig& special) {
    enum { RestingGuest, Lover };
    guest.SetPoint(GetKeyPoint(eScenePointType::GuestEnter));
    switch (special.GuestType) {
        case RestingGuest: guest.EnterToRestZone(); break;
        case Lover: guest.EnterToLoverZone(); break;
        default: DebugUtil::LogError("未处理入场逻辑的特殊客人类型：{0}", special.GuestType);
    }
    LevelCollection->metaData.AddData(LevelMetaData::DataType::CheckIn, 1);
}

// --- Staying and going ----------------------------------------------------------------------------------------------

Ref<Guest> HotelMapBaseController::GetGuestByID(int id) const {
    auto found = _guests.find(id);
    return found == _guests.end() ? nullptr : found->second;
}

void HotelMapBaseController::TriggerGuestLeaveRoom(int id) {
    if (auto guest = GetGuestByID(id)) guest->TriggerLeaveRoom();
}

void HotelMapBaseController::TriggerGuestCallService(int id) {
    if (auto guest = GetGuestByID(id)) guest->TriggerCallService();
}

// True for a guest in its room with no services left, no bath and no luggage matter. A hot spring
// guest qualifies only once it is in the spring.
static bool IsOnlyResting(const Ref<Guest>& guest) {
    if (!guest || guest->Status != GuestServiceState::InRoom || guest->IsRemainServices()) return false;
    if (guest->IsHotSpringGuest && !guest->IsInHotSpring) return false;
    return !guest->IsBathGuest() && !guest->IsNeedsLuggage() && !guest->IsFinishLuggage();
}

// Sends off one guest at most, the first that fits in list order; false means that nobody could
// go.
bool HotelMapBaseController::OneNoServiceGuestLeaveRoom() {
    auto resting = std::ranges::find_if(AllGuestsInMap, IsOnlyResting);
    if (resting == AllGuestsInMap.end()) return false;
    (*resting)->TriggerLeaveRoom();
    return true;
}

// By their negative ids the level knows that these aren't its guests any more.
void HotelMapBaseController::AllGuestsForceToExit() {
    // The loop runs over a copy, so it stays valid even if an Exit changes AllGuestsInMap.
    for (auto& guest : std::vector(AllGuestsInMap.rbegin(), AllGuestsInMap.rend())) {
        if (!guest) continue;
        // Taking abs first keeps a negative id negative: 7 and -7 both become -7.
        guest->ID = -std::abs(guest->ID);
        Guarded("sending a guest away", [&] { guest->Exit(); });
    }
    AllGuestsInMap.clear();
}

// --- Patience -------------------------------------------------------------------------------------------------------

void HotelMapBaseController::ResetPatience() {
    for (auto& [id, guest] : _guests) {
        if (guest) guest->ResetTime();
    }
}

// Unlike ResetPatience, this restarts the times of the facilities too.
void HotelMapBaseController::ResetPatienceAndSmile() {
    for (auto& [id, guest] : _guests) {
        if (guest) guest->ResetTimeAndSmile();
    }
    for (auto& facility : HotelComponents) facility->ReSetTime();
}

std::vector<Ref<Guest>> HotelMapBaseController::GetCanResetPatienceGuests() const {
    // Filters a copy, so the map's own list keeps its guests.
    auto waiting = AllGuestsInMap;
    std::erase_if(waiting, [](const Ref<Guest>& guest) { return !guest || !guest->IsTimeStart(); });
    return waiting;
}
