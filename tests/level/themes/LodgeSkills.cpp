// What the player knows of the boiler and of the washing machine.
#include "level/ClientMgr.h"
#include "level/Player.h"
#include "level/guests/Guest.h"
#include "level/rooms/BathRoomComponent.h"
#include "level/staff/Waiter.h"
#include "level/themes/laundry/WashingMachineComponent.h"

// A bather who freezes never gives up, but keeps the bath from the next one.
static void LookAtBaths(Sight& sight) {
    for (const Ref<BathRoomComponent>& bath : sight.All<BathRoomComponent>()) {
        bool isCold = bath->SomeOne && bath->TheBoiler && !bath->TheBoiler->IsInService();
        if (isCold) sight.Want({bath->TheBoiler, 0, Chore::Waiting});
    }
}

// Laundry takes a hand, and its owner will soon ask for it.
static void LookAtLaundry(Sight& sight) {
    for (const Ref<WashingMachineComponent>& machine : sight.All<WashingMachineComponent>()) {
        int laundry = machine->ItemNeed().front()->ItemId;
        if (ClientMgr::Instance().Waiter->HaveItem(laundry)) sight.Want({machine, laundry, Chore::Waiting + 1});
    }
}

static const Registered<PlayerSkill> NAMELESS{{"baths", &LookAtBaths}};
static const Registered<PlayerSkill> NAMELESS{{"laundry", &LookAtLaundry}};
