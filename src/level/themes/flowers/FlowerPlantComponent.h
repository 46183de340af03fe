#pragma once
#include <vector>

#include "level/facilities/HotelBaseComponent.h"

// Up to three flower beds, sown one at a time. An irrigation machine brings them into bloom, a stall sells them.
class FlowerPlantComponent : public HotelBaseComponent {
public:
    enum class FlowerState {
        Inactive,  // it comes with an upgrade
        NoSow,
        NeedIrrigate,
        Growing,
        CanPick,
    };

    // One bed.
    class FlowerPlant {
    public:
        FlowerPlant(int index, int pathNodeId, Ref<OssaController> figure)
            : Index(index), PathNodeId(pathNodeId), OssaCtl(figure) {}

        FlowerState State() const { return _state; }
        void SetState(FlowerState state);
        void PlayGrowing(const std::string& animation, float seconds);

        int Index;
        int PathNodeId;  // where it is sown from
        Ref<OssaController> OssaCtl;
        int RandomIndex = 1;  // which kind of flower grows in it

    private:
        FlowerState _state = FlowerState::Inactive;
    };

    FlowerPlantComponent() : HotelBaseComponent(eHotelComponentType::FlowerPlant) {}
    static Ref<FlowerPlantComponent> ServedBy(const HotelBaseComponent& relier);  // none when it depends on no beds

    eCanWorkReason CanWork(Ref<Employee> worker) override;
    bool IsInService() const override { return HasBed(FlowerState::CanPick); }
    void StopWork() override;

    bool HasBed(FlowerState state) const;
    FlowerPlant* FirstBed(FlowerState state);  // null when there is none

    std::vector<FlowerPlant> FlowerPlants;

private:
    void OnInitData() override;
    void WorkStart(Ref<Employee> worker) override;
    void WorkDone() override;

    FlowerPlant* _beingSown = nullptr;  // a sale may empty an earlier one meanwhile
};
