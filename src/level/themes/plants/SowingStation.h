#pragma once
#include "level/facilities/HotelBaseComponent.h"

class PlantZoneComponent;
class Receptionist;

// Where the empty plants of the map's zone are set growing.
class SowingStation : public HotelBaseComponent {
public:
    void OnMapComponentsInited() override;

    Ref<PlantZoneComponent> ThePlantZone;  // or none

protected:
    using HotelBaseComponent::HotelBaseComponent;
    eCanWorkReason CheckCanWork(Ref<Employee> worker) override;
    void Sow();
};

// The plants grow once its work is done.
class PlantControlComponent : public SowingStation {
public:
    PlantControlComponent() : SowingStation(eHotelComponentType::PlantControl) {}

private:
    void WorkDone() override;
};

// The plants grow from the start of its work, during which the receptionist holds its kettle.
class PlantWateringComponent : public SowingStation {
public:
    PlantWateringComponent() : SowingStation(eHotelComponentType::PlantWatering) {}

    void PlayEmployeeWork(Ref<Employee> worker) override;
    void OnLevelEnd(bool isPassLevel) override;
    void Reset() override;

private:
    void OnInitData() override;
    void WorkStart(Ref<Employee> worker) override;
    void WorkDone() override;
    void ReSetKettle();
    Ref<Receptionist> Gardener() const;  // none while somebody else works it, or nobody

    Ref<Node> _kettle;
};
