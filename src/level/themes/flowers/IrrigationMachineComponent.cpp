/*
 * Waters the beds of the flower facility that this machine depends on. WorkStart moves those that
 * need water to Growing, WorkDone makes them ready to pick, and StopWork puts them back to needing
 * water. The machine keeps no list of its own: the state Growing in the beds tells which ones the
 * current work concerns.
 */
#include "engine/core/Random.h"
#include "engine/data/Format.h"
#include "level/facilities/FacilityKind.h"
#include "level/themes/flowers/FlowerPlantComponent.h"

namespace {

// Waters all sown beds at once. They come into bloom during that work.
class IrrigationMachineComponent : public HotelBaseComponent {
public:
    IrrigationMachineComponent() : HotelBaseComponent(eHotelComponentType::IrrigationMachine) {}

    eCanWorkReason CanWork(Ref<Employee>) override {
        if (!IsUnlock()) return eCanWorkReason::Lock;
        if (!Beds()) return eCanWorkReason::NoWork;
        return Beds()->HasBed(State::NeedIrrigate) ? eCanWorkReason::OK : eCanWorkReason::DependComponentNotService;
    }

    void StopWork() override {
        HotelBaseComponent::StopWork();
        EndGrowth(State::NeedIrrigate);
    }

private:
    using State = FlowerPlantComponent::FlowerState;

    Ref<FlowerPlantComponent> Beds() const { return FlowerPlantComponent::ServedBy(*this); }

    void OnInitData() override { HideSprays(); }

    void WorkStart(Ref<Employee> worker) override {
        constexpr int KindsOfFlower = 4;
        HotelBaseComponent::WorkStart(worker);
        // The loop ends because each pass takes the bed it found out of NeedIrrigate.
        while (auto* bed = Beds()->FirstBed(State::NeedIrrigate)) {
            bed->SetState(State::Growing);
            // The kind stays with the bed, so that SetState(CanPick) later loops the same flower:
            // grow_flower_2 is followed by idle_flower_2.
            bed->RandomIndex = Random::Instance().Range(1, KindsOfFlower + 1);
            bed->PlayGrowing(Format("grow_flower_{0}", bed->RandomIndex), RealCostTime);
            // Bed indexes start at 0 and spray names at 1, so bed 0 shows WaterSpray1.
            Show(Host().Find(Format("WaterSpray{0}", bed->Index + 1)), true);
        }
    }

    void WorkDone() override {
        HotelBaseComponent::WorkDone();
        EndGrowth(State::CanPick);
    }

    // Beds sown while the machine was running are still in NeedIrrigate, so they are left as they
    // are. The outcome must not be Growing, or the loop would find the same bed forever.
    void EndGrowth(State outcome) {
        HideSprays();
        if (!Beds()) return;
        while (auto* bed = Beds()->FirstBed(State::Growing)) bed->SetState(outcome);
    }

    void HideSprays() {
        for (const Ref<Node>& part : Host().Children()) {
            if (part->Name.starts_with("WaterSpray")) part->SetActive(false);
        }
    }
};

}  // namespace

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<IrrigationMachineComponent>(eHotelComponentType::IrrigationMachine)};
