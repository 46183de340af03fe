#pragma once
#include "level/facilities/CallerList.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/spots/FeatureServiceEntityBase.h"

// A spot at which guests take a special service, the first caller first. What is particular to the service is up to
// its entity.
class HotelGuestComponent : public HotelBaseComponent {
public:
    HotelGuestComponent();
    void Init(HotelComponentData data) override;  // takes its service from the table
    void OnMapComponentsInited() override;
    void Reset() override;
    void Pause() override;
    void Resume() override;
    void Tick(float dt) override;
    void PlayEmployeeWork(Ref<Employee> worker) override;
    bool IsInService() const override { return FeatureServiceEntity->IsInService(); }
    void OnRelierComponentWorkStart(HotelBaseComponent& relier) override;
    void OnRelierComponentWorkDone(HotelBaseComponent& relier) override;

    static bool IsNeedServiceStatus(const Guest& guest);  // it calls
    bool TryAddGuest(Ref<Guest> guest);                   // only one who calls
    bool RemoveGuest(Ref<Guest> guest);

    template <class T>
    Ref<T> Entity() const {  // none at a spot of another service
        return dynamic_cast<T*>(FeatureServiceEntity.get());
    }

    SpecialServiceType ServiceType = SpecialServiceType::None;
    std::unique_ptr<FeatureServiceEntityBase> FeatureServiceEntity;
    CallerList GuestList;
    Ref<HotelBaseComponent> DependAreaComponent;
    Ref<Guest> CurServiceGuest, TheLastServiceGuest;  // of the work that runs, and of the one that has ended

private:
    void OnInitData() override { FeatureServiceEntity->OnInitData(); }
    void OnUpgrade() override;
    eCanWorkReason CheckCanWork(Ref<Employee> worker) override;
    void WorkStart(Ref<Employee> worker) override;
    void WorkDone() override;
};
