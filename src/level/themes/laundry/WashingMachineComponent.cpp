/*
 * Uses up all the fitting laundry that a worker carries when a wash starts, and keeps the number
 * of pieces in CostItemCount.
 */
#include "level/themes/laundry/WashingMachineComponent.h"

#include "level/facilities/FacilityKind.h"
#include "level/staff/Employee.h"

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<WashingMachineComponent>(eHotelComponentType::WashingMachine)};

void WashingMachineComponent::Reset() {
    HotelBaseComponent::Reset();
    CostItemCount = 0;
}

void WashingMachineComponent::WorkStart(Ref<Employee> worker) {
    CostItemCount = 0;
    for (const Row<HotelItemData>& laundry : ItemNeed()) {
        while (worker && worker->HaveItem(laundry->ItemId)) {
            worker->UseItem(laundry->ItemId);
            ++CostItemCount;
        }
    }
    // Called last, so that the count is complete before the base class starts the work.
    HotelBaseComponent::WorkStart(worker);
}
