/*
 * Turns staff work on the zone into the picking of one ripe plant. SetThePlants fills ThePlants
 * once the map's components are ready and again at each upgrade, and locks the plants beyond the
 * slots. The queries, StartGrow and PickItem go through that list alone, so the zone neither sows
 * nor picks a locked plant. Sowing is asked for from outside, through StartGrow; a harvest runs
 * from CanWork through WorkStart, which keeps the worker, to WorkDone, which hands over the item.
 */
#include "level/themes/plants/PlantZoneComponent.h"

#include "level/facilities/FacilityKind.h"
#include "level/map/HotelMapBaseController.h"
#include "level/staff/Employee.h"
#include "level/themes/plants/PlantComponent.h"

static const Registered<FacilityKind> NAMELESS{FacilityKind::Of<PlantZoneComponent>(eHotelComponentType::PlantZone)};

Ref<PlantZoneComponent> PlantZoneComponent::OfMap() {
    Ref<HotelBaseComponent> zone = MapBaseController().GetComponentByType(eHotelComponentType::PlantZone);
    return zone ? zone->As<PlantZoneComponent>() : nullptr;
}

void PlantZoneComponent::OnMapComponentsInited() {
    HotelBaseComponent::OnMapComponentsInited();
    SetThePlants();
}

void PlantZoneComponent::OnUpgrade() {
    HotelBaseComponent::OnUpgrade();
    SetThePlants();
}

void PlantZoneComponent::Reset() {
    HotelBaseComponent::Reset();
    TheWorker = nullptr;
}

void PlantZoneComponent::SetThePlants() {
    auto plants = MapBaseController().GetComponentsByType(eHotelComponentType::Plant);
    // With 3 plants for 4 slots it leaves before the clear, so the former list and looks stay.
    if (std::ssize(plants) < Slots()) return;
    ThePlants.clear();
    for (const Ref<HotelBaseComponent>& facility : plants) {
        Ref<PlantComponent> plant = facility->As<PlantComponent>();
        if (!plant) continue;
        // Measured before the plant is added: with 2 slots and 3 plants the sizes are 0, 1 and 2,
        // so the first two get a slot and the third is locked.
        bool hasSlot = std::ssize(ThePlants) < Slots();
        plant->SetAppearance(hasSlot ? PlantComponent::AppearanceType::None : PlantComponent::AppearanceType::Lock);
        if (hasSlot) ThePlants.push_back(plant);
    }
}

bool PlantZoneComponent::IsCanPickNow() const {
    return std::ranges::any_of(ThePlants, [](auto& plant) { return plant->IsCanPickNow(); });
}

bool PlantZoneComponent::IsNeedPlantNow() const {
    return std::ranges::any_of(ThePlants, [](auto& plant) { return plant->IsNeedPlantNow(); });
}

bool PlantZoneComponent::IsGrowingNow() const {
    return std::ranges::any_of(ThePlants, [](auto& plant) { return plant->IsWorking; });
}

void PlantZoneComponent::StartGrow() {
    for (const Ref<PlantComponent>& plant : ThePlants) {
        if (plant->IsNeedPlantNow()) plant->ToBeGrow();
    }
}

eCanWorkReason PlantZoneComponent::CanWork(Ref<Employee> worker) {
    if (!IsUnlock()) return eCanWorkReason::Lock;
    // Asked before IsGrowingNow, so that one ripe plant can be harvested while others still grow.
    // Without a worker the answer is OK, as there are no hands to check.
    if (IsCanPickNow()) return worker && worker->IsFullGoods() ? eCanWorkReason::HandsNotFree : eCanWorkReason::OK;
    if (IsGrowingNow()) return eCanWorkReason::IsWorking;
    if (WorkDependComponent && !WorkDependComponent->IsInService()) return eCanWorkReason::DependComponentNotService;
    return eCanWorkReason::NeedOperation;
}

void PlantZoneComponent::WorkStart(Ref<Employee> worker) {
    // Kept because WorkDone is given no worker, and PickItem needs one to hand the item to.
    TheWorker = worker;
    SetTimeCost(UpgradeConfig()->TimeCost);
    HotelBaseComponent::WorkStart(worker);
}

void PlantZoneComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    PickItem();
}

void PlantZoneComponent::PickItem() {
    auto ripe = std::ranges::find_if(ThePlants, [](auto& plant) { return plant->IsCanPickNow(); });
    // One work takes one plant, the first ripe one in list order. Pick runs only when there is
    // somebody to take the item; else the plant stays as it is.
    if (ripe != ThePlants.end() && TheWorker) TheWorker->TakeItem((*ripe)->Pick());
}
