#include "level/Player.h"
#include "level/guests/Guest.h"
#include "level/themes/fountain/FountainComponent.h"

// Hot guests don't lose their patience, but they hold up those who come after them.
static void LookAtFountain(Sight& sight) {
    auto isHot = [](const Ref<Guest>& guest) { return guest && guest->RemainCoolingTime > 0; };
    for (const Ref<FountainComponent>& fountain : sight.All<FountainComponent>()) {
        if (std::ranges::any_of(fountain->GuestsList, isHot)) sight.Want({fountain, 0, Chore::Waiting});
    }
}

static const Registered<PlayerSkill> NAMELESS{{"fountain", &LookAtFountain}};
