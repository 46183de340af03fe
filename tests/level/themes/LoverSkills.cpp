// What the player knows of the table for two and of the stage.
#include "level/Player.h"
#include "level/guests/Guest.h"
#include "level/themes/lovers/LoverComponent.h"
#include "level/themes/stage/StageComponent.h"

static void LookAtLovers(Sight& sight) {
    for (const Ref<LoverComponent>& table : sight.All<LoverComponent>()) {
        sight.Serve(table, table->Lovers.First([](Guest& lover) { return lover.IsTimeStart(); }));
    }
}

// An audience never loses its patience, but keeps rooms from being used.
static void LookAtStages(Sight& sight) {
    for (const Ref<StageComponent>& stage : sight.All<StageComponent>()) {
        auto waits = [](Guest& guest) { return guest.Status == GuestServiceState::ToWatchShow; };
        if (stage->GuestsList.First(waits)) sight.Want({stage, 0, Chore::Waiting});
    }
}

static const Registered<PlayerSkill> NAMELESS{{"lovers", &LookAtLovers}};
static const Registered<PlayerSkill> NAMELESS{{"stages", &LookAtStages}};
