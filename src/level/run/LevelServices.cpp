/*
 * Keeps the level's lists of guests for special services and the slot queue, passes guests on to
 * the fountain and the stage of the map, and counts the guests that call for service. Guests of a
 * special service are called by turns: one who finds nobody ahead is called on arrival, and an
 * exit calls whoever then stands first. Themed parts of a map may be absent, and requests to them
 * then do nothing, but the map itself has to be there. The last part notes which events guides
 * have heard of, so that they get the first of a kind and no more.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "level/ClientMgr.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/HotelGuideGameEvent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Waiter.h"
#include "level/themes/fountain/FountainComponent.h"
#include "level/themes/pets/GuestPet.h"
#include "level/themes/pets/PetFeedingZoneComponent.h"
#include "level/themes/stage/StageComponent.h"
#include "level/vehicles/HotelCar.h"

// The size is read after the guest has been added and null entries are gone, so 1 means that
// nobody is ahead and the guest is called at once. A second guest makes it 2 and waits for an exit
// to call it.
void HotelLevelCollection::OnGuestArrivedSpecialService(int serviceId, Guest& guest) {
    AddSpecialServiceGuestList(serviceId, guest);
    if (_specialServiceLists[serviceId].size() == 1) guest.CallSpecialService(serviceId);
}

void HotelLevelCollection::OnGuestExitSpecialService(int serviceId, Guest& guest) {
    // The leaver has to go first, or it could still be at the front and be called again. This also
    // drops null entries, so the front can be used below without a check.
    DelSpecialServiceGuestList(serviceId, guest);
    // This is a copy, so a call that leads back into the lists can't disturb what is read here.
    Guests waiting = GetSpecialServiceGuestList(serviceId);
    if (!waiting.empty()) waiting.front()->CallSpecialService(serviceId);
}

void HotelLevelCollection::AddSpecialServiceGuestList(int serviceId, Guest& guest) {
    Guests& waiting = _specialServiceLists[serviceId];
    // Null entries go before the new one is added, as OnGuestArrivedSpecialService takes the size
    // for the number of guests waiting.
    std::erase(waiting, nullptr);
    waiting.push_back(guest);
}

void HotelLevelCollection::DelSpecialServiceGuestList(int serviceId, Guest& guest) {
    std::erase_if(_specialServiceLists[serviceId], [&](const Ref<Guest>& one) { return !one || one.Get() == &guest; });
}

// Looks up with find, which adds no entry for an unknown id; such an id gives an empty list.
HotelLevelCollection::Guests HotelLevelCollection::GetSpecialServiceGuestList(int serviceId) const {
    auto waiting = _specialServiceLists.find(serviceId);
    return waiting == _specialServiceLists.end() ? Guests() : waiting->second;
}

void HotelLevelCollection::OnCallSlotService(Guest& guest) { CallSlotGuest = guest; }

// The status is checked at each request, so a guest that has stopped calling is no longer given
// out, although the field still holds it.
Ref<Guest> HotelLevelCollection::GetCallSlotGuest() const {
    return CallSlotGuest && CallSlotGuest->Status == GuestServiceState::CallSlotService ? CallSlotGuest : nullptr;
}

void HotelLevelCollection::OnGuestArrivedSlotQueue(Guest& guest) { _slotQueueGuests.push_back(guest); }
void HotelLevelCollection::OnGuestExitSlotQueue(Guest& guest) { std::erase(_slotQueueGuests, Ref<Guest>(guest)); }

// Takes the guest out of the queue as well as returning it, so the next call gives the one that
// arrived after it. Null means that nobody waits, which is why null entries are erased first.
Ref<Guest> HotelLevelCollection::GetSlotGuest() {
    std::erase(_slotQueueGuests, nullptr);
    if (_slotQueueGuests.empty()) return nullptr;
    Ref<Guest> first = _slotQueueGuests.front();
    _slotQueueGuests.erase(_slotQueueGuests.begin());
    return first;
}

void HotelLevelCollection::OnGuestArrivedFountain(Guest& guest) {
    if (MapBaseController->Fountain) MapBaseController->Fountain->TryAddGuest(guest);
}

void HotelLevelCollection::OnGuestExitFountain(Guest& guest) {
    if (MapBaseController->Fountain) MapBaseController->Fountain->RemoveGuest(guest);
}

void HotelLevelCollection::OnGuestArrivedStage(Guest& guest) {
    if (MapBaseController->Stage) MapBaseController->Stage->TryAddGuest(guest);
}

void HotelLevelCollection::OnGuestExitStage(Guest& guest) {
    if (MapBaseController->Stage) MapBaseController->Stage->RemoveGuest(guest);
}

void HotelLevelCollection::VendingMachineFullSupply() {
    for (auto& machine : MapBaseController->GetComponentsByType(eHotelComponentType::VendingMachine)) {
        machine->ReceivedSupply();
    }
}

void HotelLevelCollection::CallPetFeedingOrder(int itemId) {
    if (MapBaseController->PetFeedingZone) MapBaseController->PetFeedingZone->CallPetOrder(itemId);
}

// Gives the scene node of the pet being served, not the pet itself; null without a feeding zone or
// while no pet is served.
Ref<Node> HotelLevelCollection::GetFeedingPet() const {
    auto zone = MapBaseController->PetFeedingZone;
    if (!zone || !zone->CurServicePet()) return nullptr;
    return zone->CurServicePet()->Host();
}

void HotelLevelCollection::GuestHandoverCar(Ref<DrivenCar> car) {
    constexpr float drivingSpeed = 2300;
    Ref<Waiter> waiter = ClientMgr::Instance().Waiter;
    // A null car, or one that isn't a HotelCar, skips the handover, but the waiter's move and the
    // parking still follow.
    if (auto* guestCar = dynamic_cast<HotelCar*>(car.Get())) {
        guestCar->HandOver(*waiter);
        guestCar->PlayMoveAinm();
    }
    waiter->UseSpeed(SpeedType::TempSpeed, drivingSpeed);
    // Captured by value, as this may run long after the function has returned. The car is checked
    // again because it may be gone by then.
    auto park = [=] {
        waiter->UseSpeed(SpeedType::NormalSpeed);
        if (car) car->Parked();
        HotelGuideGameEvent::Send(HotelGGEventTypeEnum::FinishPark);
    };
    // If the move can't start, park runs at once; otherwise the waiter would keep the driving
    // speed and guides would wait for FinishPark.
    if (!waiter->MoveTo(eScenePointType::CarInside, park, true)) park();
}

void HotelLevelCollection::GuestFinish(Guest& guest) {
    CommonEvent::DispatchEvent(EventEnum::GUEST_FINISH, Ref<Guest>(guest));
}

// Counted afresh from the guests at each request, so no counter has to follow their changes of
// status. Null entries and guests in other calling states, such as CallSlotService, don't count.
int HotelLevelCollection::CallingServicesCountNow() const {
    return int(std::ranges::count_if(CurrentGuestList, [](const Ref<Guest>& guest) {
        return guest && guest->Status == GuestServiceState::CallService;
    }));
}

// A ceiling of 0 or less means no limit and is never reached. With a ceiling of 3, the third
// calling guest makes this true.
bool HotelLevelCollection::IsCallingServicesReachCeiling() const {
    return RoomServiceCeilingCount > 0 && CallingServicesCountNow() >= RoomServiceCeilingCount;
}

// Without a ceiling the length of the guest list takes its place: 5 entries with 1 calling leave
// 4. With a ceiling of 2 and 3 calling, the result is 0 and not -1.
int HotelLevelCollection::AllowCallServiceCountNow() const {
    int ceiling = RoomServiceCeilingCount > 0 ? RoomServiceCeilingCount : int(CurrentGuestList.size());
    return std::max(0, ceiling - CallingServicesCountNow());
}

void HotelLevelCollection::AddFinishWorkCnt(std::string_view tag, int count) {
    _finishedWork[tag] += count;
    // Logs the running total, not the amount added: 2 and then 3 under one tag end with 5.
    Ferrunkit::DebugUtil::Log("Add Finish Work:{0},cnt:{1}", tag, _finishedWork[tag]);
}

void HotelLevelCollection::OnFinishGuestService() { metaData.AddData(LevelMetaData::DataType::CompleteOrder, 1); }

// --- What guides hear of once in a level ----------------------------------------------------------------------------

bool HotelLevelCollection::HasToldGuides(HotelGGEventTypeEnum type) const {
    return std::ranges::count(_toldToGuides, type) > 0;
}

void HotelLevelCollection::TellGuidesOnce(HotelGGEventTypeEnum type, int value) {
    if (HasToldGuides(type)) return;
    // Noted before sending, so a listener that leads back here with the same type doesn't send it
    // twice. Later calls are dropped even if their value differs.
    _toldToGuides.push_back(type);
    HotelGuideGameEvent::Send(type, value);
}

void HotelLevelCollection::OnCallVendingOrder() { TellGuidesOnce(HotelGGEventTypeEnum::CallVendorService); }

void HotelLevelCollection::OnCallLoverOrder() {
    TellGuidesOnce(HotelGGEventTypeEnum::LoverCallService, ClientMgr::Instance().CurLevelId());
}

void HotelLevelCollection::OnVipWaitCheckIn(const BaseEvent& event) {
    // Replaced at each event, though guides are told just of the first, and set before they are
    // told so that they can already read it.
    CurCallVipGuest = event.Get<Ref<Guest>>();
    TellGuidesOnce(HotelGGEventTypeEnum::VIPGusetArrivedCheckin);
}

void HotelLevelCollection::OnMoreCoinOrder(const BaseEvent& event) {
    CurMoreCoinOrderGuest = event.Get<Ref<Guest>>();
    TellGuidesOnce(HotelGGEventTypeEnum::MoreCoinOrderShow);
}
