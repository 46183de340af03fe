// What the player knows of ghosts, brooms and the magic pot.
#include "level/Player.h"
#include "level/guests/Guest.h"
#include "level/rooms/RoomComponent.h"
#include "level/themes/ghosts/GhostAreaComponent.h"
#include "level/themes/ghosts/HotelGhost.h"
#include "level/themes/magic/BroomHolderComponent.h"

// A blue ghost is the more urgent the less its timer shows.
static void LookAtGhosts(Sight& sight) {
    for (const Ref<GhostAreaComponent>& area : sight.All<GhostAreaComponent>()) {
        Ref<HotelGhost> ghost = area->TheGhost;
        if (!ghost || !ghost->IsMakeTroubling) continue;
        float urgency = area->TheGuest ? Sight::UrgencyOf(*area->TheGuest->NeedsIndicator())
                                       : Chore::Waiting + 1 - ghost->ResidueSobTime / ghost->TotalSobTime;
        sight.Want({area, area->CurNeedItem ? area->CurNeedItem->ItemId : 0, urgency});
    }
}

// Each dirty room wants a broom that is awake, and in a quiet moment one is called ahead.
static void LookAtBrooms(Sight& sight) {
    auto awaitsBroom = [](const Ref<RoomComponent>& room) { return room->IsDirty() && !room->SubscribeMagicBroom; };
    auto isFree = [](const Ref<RoomComponent>& room) { return room->IsFree(); };
    auto rooms = sight.All<RoomComponent>();
    int dirty = int(std::ranges::count_if(rooms, awaitsBroom));
    float urgency = dirty == 0 ? Chore::Idle : std::ranges::any_of(rooms, isFree) ? Chore::Waiting : Chore::Waiting + 1;
    for (const Ref<BroomHolderComponent>& holder : sight.All<BroomHolderComponent>()) {
        if (holder->SummonedCount() < std::max(dirty, 1)) sight.Want({holder, 0, urgency});
        if (dirty > 0 && !holder->HasMagic()) sight.Want({holder->WorkDependComponent, 0, urgency});
    }
}

static const Registered<PlayerSkill> NAMELESS{{"ghosts", &LookAtGhosts}};
static const Registered<PlayerSkill> NAMELESS{{"brooms", &LookAtBrooms}};
