/*
 * Runs the reception desk: who is served next, what a check-in or check-out sets off, and which
 * room type to recommend. An arriving guest is entered in two lists, one for its errand and one
 * that both errands share; QueueOf tells which of them is kept in the order of the line, depending
 * on whether both errands share a queue. The check methods pick from these lists, and
 * OnGuestLeaveReception takes the guest out of both. GetRecommendRoomType works apart from this:
 * it counts rooms with CalculateRoomInfo and uses up the wishes in GuestRoomTypeList.
 */
#include <algorithm>
#include <climits>
#include <span>

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/paths/HotelQueuePointManager.h"
#include "level/rooms/RoomComponent.h"
#include "level/run/HotelGuideGameEvent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Receptionist.h"
#include "player/HotelUtils.h"

namespace {

constexpr float SecondsToSettleAtDesk = 0.1f, SecondsBetweenCheckOuts = 0.3f;

// The guest may be gone after a wait, so it is tested again before use. The Ref is passed by
// value, as the coroutine outlives the call that started it.
Routine DoReceptionService(Ref<Guest> guest) {
    co_await Seconds(SecondsToSettleAtDesk);
    while (guest && guest->IsMoveing) co_await NextFrame();
    if (guest) guest->DoService();
}

Ref<Guest> FirstOf(const HotelLevelCollection::Guests& queue) {
    auto first = std::ranges::find_if(queue, [](const Ref<Guest>& guest) { return bool(guest); });
    return first == queue.end() ? nullptr : *first;
}

// Null entries are skipped. A first guest who is still walking blocks the desk; those behind
// aren't looked at.
eCanWorkReason CanServe(const HotelLevelCollection::Guests& queue) {
    Ref<Guest> first = FirstOf(queue);
    if (!first) return eCanWorkReason::NoGuest;
    return first->IsMoveing ? eCanWorkReason::GuestIsMoveing : eCanWorkReason::OK;
}

// Those who stand in that line, head first, as they will move up: several may share its last place.
HotelLevelCollection::Guests InLine(MapPointQueueType line) {
    return HotelQueuePointManager::Instance().GetAllGuestInQueue(line);
}

// A quick guest may reach its place before a slow one has reached the place in front of it.
bool IsOnTheWay(const Ref<Guest>& guest) {
    return guest->Status == GuestServiceState::GoToCheckIn || guest->Status == GuestServiceState::LeaveRoom;
}

// What a room type is recommended for, the best reason first.
using RoomCount = int RoomNumberInfo::*;
constexpr RoomCount RoomTiers[] = {&RoomNumberInfo::FreeNow, &RoomNumberInfo::UseableNow, &RoomNumberInfo::TobeUseable,
                                   &RoomNumberInfo::RemainInTimeline};

Row<ToolsAreaConfig> TypeRow(int roomType) { return HotelConfigManager::Instance().GetToolsAreaConfigById(roomType); }

// Another type may stand in for the wanted one that is further from being free.
int StandInIfSooner(int type, RoomCount tier, const std::map<int, RoomNumberInfo>& rooms) {
    auto other = rooms.find(TypeRow(type)->StandIn);
    if (other == rooms.end()) return type;
    bool isSooner = (tier == &RoomNumberInfo::TobeUseable && other->second.UseableNowWithoutLimit > 0) ||
                    (tier == &RoomNumberInfo::RemainInTimeline && other->second.TobeUseableWithoutLimit > 0);
    return isSooner ? other->first : type;
}

}  // namespace

HotelLevelCollection::DeskQueue HotelLevelCollection::QueueOf(bool checksIn) {
    Guests& own = checksIn ? _lstArrivedInGuests : _lstArrivedOutGuests;
    if (IsCheckInReception) return {_lstReceptionGuests, own, MapPointQueueType::ReceptionCheckQueue};
    return {own, _lstReceptionGuests, checksIn ? MapPointQueueType::CheckInQueue : MapPointQueueType::CheckOutQueue};
}

void HotelLevelCollection::OnGuestArrivedReception(Guest& guest, GuestServiceState state) {
    bool checksIn = state == GuestServiceState::GoToCheckIn;
    if (!checksIn && state != GuestServiceState::LeaveRoom) return;
    if (checksIn) ChangeRemainGuestCount(-1, true);

    auto [ordered, other, line] = QueueOf(checksIn);
    Guests inLine = InLine(line);
    auto place = std::ranges::find(inLine, Ref<Guest>(guest));
    // Finds the first listed guest who stands behind the newcomer. If the line is A, B, C and A
    // and C are listed, B goes in before C. A guest who isn't in the line has nobody behind it and
    // is added at the end.
    auto behind = std::ranges::find_first_of(ordered, std::ranges::subrange(place, inLine.end()));
    // The mini timer is for a guest who isn't first: someone is listed ahead, or someone ahead in
    // the line is still walking.
    guest.SetUseMiniTimer(behind != ordered.begin() || std::any_of(inLine.begin(), place, IsOnTheWay));
    ordered.insert(behind, guest);
    other.push_back(guest);
    guest.StartRoutine(DoReceptionService(guest));
}

void HotelLevelCollection::OnGuestLeaveReception(int guestId, GuestServiceState state) {
    HotelMapBaseController& map = *MapBaseController;
    // Done before the state is looked at, so the room hints vanish whatever the guest leaves for.
    if (map.SelectGuest && map.SelectGuest->ID == guestId) {
        map.SelectGuest = nullptr;
        map.HideRoomCanUse();
    }
    bool checkedIn = state == GuestServiceState::DoneCheckIn;
    if (!checkedIn && state != GuestServiceState::DoneCheckOut) return;
    if (auto leaver = map.GetGuestByID(guestId)) leaver->SetUseMiniTimer(false);  // it may never have stood first

    auto [ordered, other, line] = QueueOf(checkedIn);
    // Null entries go as well, so the front can be used below without a test.
    auto hasLeft = [=](const Ref<Guest>& guest) { return !guest || guest->ID == guestId; };
    std::erase_if(ordered, hasLeft);
    std::erase_if(other, hasLeft);
    if (!ordered.empty()) ordered.front()->SetUseMiniTimer(false);
}

eCanWorkReason HotelLevelCollection::CanCheckIn() const { return CanServe(_lstArrivedInGuests); }
eCanWorkReason HotelLevelCollection::CanCheckOut() const { return CanServe(_lstArrivedOutGuests); }
eCanWorkReason HotelLevelCollection::CanCheckInOrOut() const { return CanServe(_lstReceptionGuests); }

void HotelLevelCollection::CheckIn() { TalkAboutRooms(FirstOf(_lstArrivedInGuests)); }

void HotelLevelCollection::CheckOut() {
    // Guests in another state are passed over, so one whose check-out is already under way doesn't
    // hold up the next.
    auto waits = [](const Ref<Guest>& guest) { return guest && guest->Status == GuestServiceState::WaitCheckOut; };
    auto first = std::ranges::find_if(_lstArrivedOutGuests, waits);
    if (first != _lstArrivedOutGuests.end()) SayGoodbye(*first);
}

// The one who stands at the desk is served, also when another of the same errand has arrived before.
void HotelLevelCollection::CheckInOrOut() {
    Ferrunkit::DebugUtil::Log("前台单队列办理入住或者退房");
    Ref<Guest> first = FirstOf(_lstReceptionGuests);
    if (!first) return;
    if (first->Status == GuestServiceState::WaitCheckOut) {
        SayGoodbye(first);
    } else if (first->Status == GuestServiceState::WaitCheckIn) {
        TalkAboutRooms(first);
    }
}

void HotelLevelCollection::TalkAboutRooms(Ref<Guest> guest) {
    if (!guest) return;
    MapBaseController->SelectGuest = guest;
    MapBaseController->ShowRoomCanUse();
    guest->React("talk", true);
    LetReceptionistTalk();
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::Checkin, guest->ID);
}

void HotelLevelCollection::SayGoodbye(Ref<Guest> guest) {
    // A call within 0.3 seconds of the last check-out is dropped rather than kept for later; the
    // guest stays in the lists.
    if (!_canCheckOut) return;
    _canCheckOut = false;
    After(SecondsBetweenCheckOuts, [this] { _canCheckOut = true; });
    LetReceptionistTalk();
    guest->DoService();
}

void HotelLevelCollection::LetReceptionistTalk() {
    if (auto receptionist = ClientMgr::Instance().Receptionist) {
        receptionist->ChangeAnimation("talk", false, {this, &HotelLevelCollection::ChangeIdle});
    }
}

void HotelLevelCollection::ChangeIdle() {
    // Looked up again, as the receptionist may have gone before the callback comes.
    if (auto receptionist = ClientMgr::Instance().Receptionist) {
        receptionist->ChangeAnimation(receptionist->GetIdleAniName());
    }
}

std::map<int, RoomNumberInfo> HotelLevelCollection::CalculateRoomInfo(bool includeWaiting) const {
    std::map<int, RoomNumberInfo> types;
    if (!MapBaseController) return types;
    for (const Ref<HotelBaseComponent>& facility : MapBaseController->HotelComponents) {
        Ref<RoomComponent> room = facility->As<RoomComponent>();  // a guest can wish for a dining chair too
        if (!room || room->IsBathRoom() || !room->IsUnlock()) continue;
        // The three counts nest: with 3 rooms free, 1 dirty and 1 whose guest has no services
        // left, they are 3, 4 and 5.
        bool isUsable = room->IsFree() || room->IsDirty();
        bool isSoonLeft = room->Status == eRoomStatus::Used && room->SomeOne && !room->SomeOne->IsRemainServices();
        RoomNumberInfo& rooms = types[room->ID()];
        rooms.FreeNow += room->IsFree();
        rooms.UseableNow += isUsable;
        rooms.TobeUseable += isUsable || isSoonLeft;
    }
    for (auto& [type, rooms] : types) {
        int waiting = includeWaiting ? CountWaitingFor(type) : 0;
        rooms.RoomType = type;
        rooms.RemainInTimeline = int(std::ranges::count(GuestRoomTypeList, type));
        // Lifts the cap that the wishes set below, so such rooms count even when no wish names
        // them.
        if (TypeRow(type)->ForAnyGuest) rooms.RemainInTimeline = INT_MAX;
        auto limit = [waiting, wanted = rooms.RemainInTimeline](int& count, int& withoutLimit) {
            // Guests waiting at the desk are given their rooms first. With 4 usable rooms, 2
            // guests waiting and 1 wish left, the count without limit is 2 and the limited one 1.
            withoutLimit = std::max(0, count - waiting);
            count = std::min(withoutLimit, wanted);
        };
        limit(rooms.FreeNow, rooms.FreeNowWithoutLimit);
        limit(rooms.UseableNow, rooms.UseableNowWithoutLimit);
        limit(rooms.TobeUseable, rooms.TobeUseableWithoutLimit);
    }
    return types;
}

int HotelLevelCollection::CountWaitingFor(int roomType) const {
    return int(std::ranges::count_if(_lstArrivedInGuests, [=](const Ref<Guest>& guest) {
        return guest && guest->Status == GuestServiceState::WaitCheckIn && guest->TimelineInfo->RoomType == roomType;
    }));
}

int HotelLevelCollection::GetRecommendRoomType(int asked, bool includeWaiting, bool freeFirst) {
    // When the timeline config is in use or no wishes are left, the asked type stands, and no wish
    // is used up.
    if (IsUseTimelineConfig || GuestRoomTypeList.empty()) return asked;
    auto rooms = CalculateRoomInfo(includeWaiting);
    if (rooms.empty()) return asked;
    auto handOut = [this](int type) {
        auto wish = std::ranges::find(GuestRoomTypeList, type);
        if (wish != GuestRoomTypeList.end()) GuestRoomTypeList.erase(wish);
    };

    std::vector<RoomNumberInfo> shuffled;
    for (const auto& [type, info] : rooms) shuffled.push_back(info);
    // The max below returns the first of equal elements, so shuffling makes ties random. It also
    // needs a list that isn't empty, which the test of rooms has ensured.
    shuffled = HotelUtils::RandomSortList(shuffled);
    for (RoomCount tier : std::span(RoomTiers).subspan(freeFirst ? 0 : 1)) {
        RoomNumberInfo best = std::ranges::max(shuffled, {}, tier);
        if (best.*tier <= 0) continue;
        handOut(best.RoomType);
        return StandInIfSooner(best.RoomType, tier, rooms);
    }
    // Reached when no type with an unlocked room has a wish left, so the remaining wishes are for
    // types that can't be offered.
    Ferrunkit::DebugUtil::LogError("获取推荐的客人客房类型容错处理：未正确获取到推荐客房类型，保留原客房类型{0}",
                                   asked);
    handOut(asked);
    return asked;
}
