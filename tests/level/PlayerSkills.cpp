// What the player knows of the facilities that any hotel may have.
#include "level/Player.h"
#include "level/bubble/OrderingFacility.h"
#include "level/guests/Guest.h"
#include "level/rooms/HotSpringComponent.h"
#include "level/rooms/LuggageRackComponent.h"
#include "level/rooms/RoomComponent.h"
#include "level/rooms/SpaceChairComponent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/spots/HotelGuestComponent.h"
#include "level/spots/HotelRestZoneComponent.h"
#include "level/spots/SlotComponent.h"

static Chore CleaningOf(GuestPlace& place, float urgency) {
    // An item id of 0 means that the chore needs nothing carried. Otherwise only the first needed
    // item is named, so ItemNeed must not be empty while IsNeedMaterial is true.
    return {place, place.IsNeedMaterial() ? place.ItemNeed().front()->ItemId : 0, urgency};
}

// A dirty room is as urgent as the guest who would get it.
static float UrgencyOfCleaning(const Sight& sight, const RoomComponent& dirty) {
    auto rooms = sight.All<RoomComponent>();
    float urgency = Chore::Routine;
    for (const Ref<Guest>& guest : sight.Map.AllGuestsInMap) {
        if (guest->Status != GuestServiceState::WaitCheckIn || !dirty.Suits(*guest)) continue;
        auto would = [&](const Ref<RoomComponent>& room) { return room->ToolId() == guest->TimelineInfo->RoomType; };
        // A free room of the wanted type already answers this guest, who then adds nothing to the
        // urgency of the dirty one.
        bool isServed = std::ranges::any_of(rooms, [&](const auto& room) { return room->IsFree() && would(room); });
        if (isServed) continue;
        bool fits = dirty.ToolId() == guest->TimelineInfo->RoomType;
        // An exact match takes over the guest's own urgency. A room that merely suits gets half a
        // step above Routine, which puts it ahead of cleaning that nobody waits for. The maximum
        // keeps the most pressing guest.
        urgency = std::max(urgency, fits ? Sight::UrgencyOf(*guest->NeedsIndicator()) : Chore::Routine + 0.5f);
    }
    return urgency;
}

// The branches exclude one another, so a room yields at most one chore per look: help comes before
// dirt, and dirt before luggage.
static void LookAtRooms(Sight& sight) {
    for (const Ref<RoomComponent>& room : sight.All<RoomComponent>()) {
        if (room->Status == eRoomStatus::Help) {
            sight.Serve(room, room->SomeOne);
        } else if (room->IsDirty()) {
            // A room with a subscribed broom gets no chore, and its luggage isn't considered
            // either while it is dirty.
            if (!room->SubscribeMagicBroom) sight.Want(CleaningOf(*room, UrgencyOfCleaning(sight, *room)));
        } else if (room->IsNeedsLuggage()) {
            sight.Want({room, room->NeedsLuggage->ItemId, Chore::Waiting, LuggageRackComponent::GetLuggageRack()});
        }
    }
    for (const Ref<HotSpringComponent>& spring : sight.All<HotSpringComponent>()) {
        if (spring->Status == eHotSpringStatus::Help) sight.Serve(spring, spring->TheGuest);
    }
}

static void LookAtChairs(Sight& sight) {
    for (const Ref<SpaceChairComponent>& chair : sight.All<SpaceChairComponent>()) {
        if (chair->Status == eSpaceChairStatus::Help) sight.Serve(chair, chair->TheGuest);
        // Unlike in rooms, this is checked besides Help. A guest already assigned to the dirty
        // chair raises its cleaning from Routine to Waiting.
        if (chair->IsDirty()) sight.Want(CleaningOf(*chair, chair->TheGuest ? Chore::Waiting : Chore::Routine));
    }
}

static void LookAtSpots(Sight& sight) {
    for (const Ref<HotelRestZoneComponent>& zone : sight.All<HotelRestZoneComponent>())
        sight.Serve(zone, zone->TheGuest);
    // No status is checked here, so whether the guest wants anything is left to Serve.
    for (const Ref<SlotComponent>& machine : sight.All<SlotComponent>()) sight.Serve(machine, machine->SlotGuest);
    for (const Ref<HotelGuestComponent>& spot : sight.All<HotelGuestComponent>()) {
        sight.Serve(spot, spot->GuestList.First(HotelGuestComponent::IsNeedServiceStatus));
    }
    for (const Ref<OrderingFacility>& caller : sight.All<OrderingFacility>()) {
        if (!caller->IsCallingOrder()) continue;
        // As in CleaningOf, 0 stands for no item.
        int itemId = caller->CurNeedItem ? caller->CurNeedItem->ItemId : 0;
        sight.Want({caller, itemId, Sight::UrgencyOf(caller->NeedsIndicator->Host())});
    }
}

static const Registered<PlayerSkill> NAMELESS{{"rooms", &LookAtRooms}};
static const Registered<PlayerSkill> NAMELESS{{"chairs", &LookAtChairs}};
static const Registered<PlayerSkill> NAMELESS{{"spots", &LookAtSpots}};
