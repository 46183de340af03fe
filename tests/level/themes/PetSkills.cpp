// What the player knows of pets. That they order is known of any facility that does.
#include "level/Player.h"
#include "level/themes/pets/PetFosterZoneComponent.h"

static void LookAtPetDesk(Sight& sight) {
    for (const auto& zone : sight.All<PetFosterZoneComponent>()) sight.Serve(zone, zone->CurServiceGuest());
}

static const Registered<PlayerSkill> NAMELESS{{"pets", &LookAtPetDesk}};
