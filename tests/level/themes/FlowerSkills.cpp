#include "level/Player.h"
#include "level/themes/flowers/FlowerPlantComponent.h"

// With time to spare the player sees to it that something is in bloom before anybody asks.
static void LookAtFlowerBeds(Sight& sight) {
    for (const Ref<FlowerPlantComponent>& beds : sight.All<FlowerPlantComponent>()) {
        if (!beds->IsInService()) sight.Want({beds, 0, Chore::Idle});
    }
}

static const Registered<PlayerSkill> NAMELESS{{"flower beds", &LookAtFlowerBeds}};
