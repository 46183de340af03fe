/*
 * Keeps the state of the flower beds and runs the sowing of them. CanWork picks the first empty
 * bed and sends the worker to its point, WorkStart plays the growth there, and WorkDone or
 * StopWork settles the outcome. A sown bed then waits for the irrigation machine, which finds it
 * through FirstBed and takes it on to bloom. SetState keeps a bed's state and its looping
 * animation in step.
 */
#include "level/themes/flowers/FlowerPlantComponent.h"

#include "engine/data/Format.h"
#include "level/facilities/FacilityKind.h"
#include "ui/figures/OssaController.h"

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<FlowerPlantComponent>(eHotelComponentType::FlowerPlant)};

// --- A bed ----------------------------------------------------------------------------------------------------------

void FlowerPlantComponent::FlowerPlant::SetState(FlowerState state) {
    _state = state;
    // The state is stored before this check, so a bed without a figure still goes through the
    // whole cycle. Growing has no loop below, because PlayGrowing supplies its animation.
    if (!OssaCtl) return;
    if (state == FlowerState::NoSow) OssaCtl->PlayLoop("idle_empty");
    if (state == FlowerState::NeedIrrigate) OssaCtl->PlayLoop("idle_leaf");
    if (state == FlowerState::CanPick) OssaCtl->PlayLoop(Format("idle_flower_{0}", RandomIndex));
}

void FlowerPlantComponent::FlowerPlant::PlayGrowing(const std::string& animation, float seconds) {
    constexpr float Shortest = 0.001f;
    if (!OssaCtl) return;
    // The last argument is the speed that fits the animation into the given time: one of 2 seconds
    // over a work of 4 plays at 0.5. The lower bound avoids a division by zero.
    OssaCtl->Play(animation, false, nullptr, 0, OssaCtl->GetAnimationDuration(animation) / std::max(seconds, Shortest));
}

// --- All of them ----------------------------------------------------------------------------------------------------

Ref<FlowerPlantComponent> FlowerPlantComponent::ServedBy(const HotelBaseComponent& relier) {
    return relier.WorkDependComponent ? relier.WorkDependComponent->As<FlowerPlantComponent>() : nullptr;
}

void FlowerPlantComponent::OnInitData() {
    constexpr int BedCount = 3;
    const List<int>& points = AreaConfig()->AreaNodeIds;
    // It points into FlowerPlants, so it has to be dropped when the vector is emptied.
    _beingSown = nullptr;
    FlowerPlants.clear();
    // With fewer than three points no bed is made at all, and CanWork then finds nothing to sow.
    if (int(points.size()) < BedCount) return;
    for (int i = 0; i < BedCount; ++i) {
        Ref<Node> bed = CurLevelTrans ? CurLevelTrans->Find(Format("Flower{0}", i + 1)) : nullptr;
        Show(bed, i < Slots());
        FlowerPlants.emplace_back(i, points[size_t(i)], FigureAt(bed ? bed->Find("Root") : nullptr));
        // Beds beyond Slots() stay Inactive, so no search for an empty bed finds them. With two
        // slots, Flower3 is hidden and never sown.
        if (i < Slots()) FlowerPlants.back().SetState(FlowerState::NoSow);
    }
}

bool FlowerPlantComponent::HasBed(FlowerState state) const {
    return std::ranges::count(FlowerPlants, state, &FlowerPlant::State) > 0;
}

FlowerPlantComponent::FlowerPlant* FlowerPlantComponent::FirstBed(FlowerState state) {
    auto bed = std::ranges::find(FlowerPlants, state, &FlowerPlant::State);
    return bed == FlowerPlants.end() ? nullptr : &*bed;
}

// --- Sowing ---------------------------------------------------------------------------------------------------------

// It also settles which bed the worker walks to.
eCanWorkReason FlowerPlantComponent::CanWork(Ref<Employee>) {
    if (!IsUnlock()) return eCanWorkReason::Lock;
    FlowerPlant* empty = FirstBed(FlowerState::NoSow);
    IsMultipath = empty != nullptr;
    if (!empty) return eCanWorkReason::NeedOperation;
    PointNodeIdOfMultipath = empty->PathNodeId;
    return eCanWorkReason::OK;
}

void FlowerPlantComponent::WorkStart(Ref<Employee> worker) {
    HotelBaseComponent::WorkStart(worker);
    // The bed keeps the state NoSow until the work is done, so it is remembered here. A new search
    // at the end could hit an earlier bed that has become empty meanwhile.
    _beingSown = FirstBed(FlowerState::NoSow);
    _beingSown->PlayGrowing("grow_leaf", RealCostTime);
}

void FlowerPlantComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    // The pointer is cleared in the same step, so a later StopWork can't turn the sown bed back
    // into an empty one.
    if (_beingSown) std::exchange(_beingSown, nullptr)->SetState(FlowerState::NeedIrrigate);
}

void FlowerPlantComponent::StopWork() {
    HotelBaseComponent::StopWork();
    if (_beingSown) std::exchange(_beingSown, nullptr)->SetState(FlowerState::NoSow);
}
