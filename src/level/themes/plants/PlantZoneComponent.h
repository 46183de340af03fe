#pragma once
#include "level/facilities/HotelBaseComponent.h"

class PlantComponent;

// The bed that the plants of a map stand in, as many as it has slots. A work on it harvests one of them.
class PlantZoneComponent : public HotelBaseComponent {
public:
    PlantZoneComponent() : HotelBaseComponent(eHotelComponentType::PlantZone) {}
    static Ref<PlantZoneComponent> OfMap();  // or none

    // Whether that holds for any of its plants.
    bool IsCanPickNow() const;
    bool IsNeedPlantNow() const;
    bool IsGrowingNow() const;

    void StartGrow();  // sows all that are empty
    eCanWorkReason CanWork(Ref<Employee> worker) override;
    void OnMapComponentsInited() override;
    void Reset() override;

    std::vector<Ref<PlantComponent>> ThePlants;
    Ref<Employee> TheWorker;  // of the latest harvest

private:
    void OnUpgrade() override;
    void WorkStart(Ref<Employee> worker) override;
    void WorkDone() override;
    void SetThePlants();
    void PickItem();
};
