/*
 * Counts the seconds since the last reset and, once they reach the configured limit, looks for one
 * thing worth pointing at. The checks go in a fixed order, from guests at the desk through dirty
 * rooms to waiting orders, and the first that gives a hint ends the search. The idle time is
 * shared through a singleton, since the methods are static. Nothing is counted before Start or
 * after Stop.
 */
#include "level/run/AutoHintInGame.h"

#include "config/core/HotelConfigManager.h"
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/rooms/RoomComponent.h"
#include "level/run/AboveLevel.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Waiter.h"

namespace {

constexpr int CleaningStationToolId = 101;

struct IdleTime : Singleton<IdleTime> {
    bool IsCounted = false;
    float Seconds = 0;
};

bool Hint(const Ref<HotelBaseComponent>& facility) {
    if (facility) facility->PlayHint();
    return bool(facility);
}

// Looks only at guests who are calling for service. Of two with equal patience the earlier in the
// list is kept, and the result is null when nobody calls.
Ref<Guest> LeastPatientCaller() {
    Ref<Guest> least;
    for (const Ref<Guest>& guest : HotelLevelCollection::Instance().CurrentGuestList) {
        if (!guest || guest->Status != GuestServiceState::CallService) continue;
        if (!least || guest->CurPatience() < least->CurPatience()) least = guest;
    }
    return least;
}

}  // namespace

bool AutoHintInGame::IsFitLevel() {
    return ClientMgr::Instance().CurLevelId() <= HotelConfigManager::Instance().HotelGlobalConfig->LevelRedHint;
}

void AutoHintInGame::Start() {
    IdleTime::Instance().IsCounted = true;
    Reset();
}
void AutoHintInGame::Stop() { IdleTime::Instance() = {}; }
void AutoHintInGame::Reset() { IdleTime::Instance().Seconds = 0; }

void AutoHintInGame::Tick(float seconds) {
    IdleTime& idle = IdleTime::Instance();
    if (!idle.IsCounted) return;
    idle.Seconds += seconds;
    if (idle.Seconds < HotelConfigManager::Instance().HotelGlobalConfig->LevelRedHintTime) return;
    // The count restarts even if no hint is found. With a limit of 5 seconds, a fruitless check is
    // repeated 5 seconds later and not on the next tick.
    Reset();
    TryCheck();
}

bool AutoHintInGame::TryCheck() {
    if (!IsFitLevel() || LevelTeacher::Now().IsRunning()) return false;
    return CheckGuestIn() || CheckDirtyRoom() || CheckServiceOrder();
}

bool AutoHintInGame::CheckGuestIn() {
    HotelLevelCollection& level = HotelLevelCollection::Instance();
    HotelMapBaseController& map = *level.MapBaseController;
    auto desk = map.Reception ? map.Reception : map.GetComponentByType(eHotelComponentType::Reception);
    // Hint stands last because it makes the desk blink; the conditions before it must hold first.
    return level.CheckInQueueCount() > 0 && map.FreeRoomNow() > 0 && Hint(desk);
}

bool AutoHintInGame::CheckDirtyRoom() {
    HotelLevelCollection& level = HotelLevelCollection::Instance();
    HotelMapBaseController& map = *level.MapBaseController;
    Ref<Waiter> waiter = ClientMgr::Instance().Waiter;
    // Cleaning is the bottleneck only when guests queue, no room is free and at least one could
    // become so.
    if (!waiter || level.CheckInQueueCount() == 0 || map.FreeRoomNow() > 0 || !map.HasFreeOrDirtyRoom()) return false;
    // A waiter without a cleaning item is sent to the station first, but not with full hands, as
    // nothing more could be picked up.
    if (!waiter->HaveItemWithType(HotelItemData::CleaningType)) {
        return !waiter->IsFullGoods() && Hint(map.GetComponentByToolID(CleaningStationToolId));
    }
    for (const Ref<RoomComponent>& room : map.GetAllRooms()) {
        if (room->IsDirty()) return Hint(room);
    }
    return false;
}

bool AutoHintInGame::CheckServiceOrder() {
    Ref<Waiter> waiter = ClientMgr::Instance().Waiter;
    Ref<Guest> guest = LeastPatientCaller();
    if (!waiter || !guest || !guest->NeedServiceItem || guest->NeedServiceItem->ItemId <= 0) return false;
    int itemId = guest->NeedServiceItem->ItemId;
    // With the item in hand the next tap is the guest's room; otherwise the item itself is asked
    // for, provided there is a hand free for it.
    if (waiter->HaveItem(itemId)) return Hint(guest->Room);
    if (waiter->IsFullGoods()) return false;
    CommonEvent::DispatchEvent(EventEnum::HOTEL_NEEDITEM, itemId);
    return true;
}
