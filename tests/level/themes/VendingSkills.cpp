#include "level/Player.h"
#include "level/guests/Guest.h"
#include "level/themes/vending/VendingMachineComponent.h"

// What isn't on the shelves is fetched first; and empty shelves are filled before anybody asks.
static void LookAtVendingMachines(Sight& sight) {
    for (const Ref<VendingMachineComponent>& machine : sight.All<VendingMachineComponent>()) {
        Ref<Guest> head = machine->CurServiceGuest;
        if (head && head->IsTimeStart() && machine->IsNoGuestNeedItemNow()) {
            sight.Serve(machine->TheSupplyMachine, head);
            continue;
        }
        sight.Serve(machine, head);
        if (machine->IsAllItemSellOut()) sight.Want({machine->TheSupplyMachine, 0, Chore::Idle});
    }
}

static const Registered<PlayerSkill> NAMELESS{{"vending", &LookAtVendingMachines}};
