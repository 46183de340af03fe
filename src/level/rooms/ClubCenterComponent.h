#pragma once
#include "level/facilities/HotelBaseComponent.h"

class SpaceChairComponent;

// The middle of the club: nobody works it, but it knows the chairs around it.
class ClubCenterComponent : public HotelBaseComponent {
public:
    ClubCenterComponent() : HotelBaseComponent(eHotelComponentType::ClubCenter) {}
    void Init(HotelComponentData data) override;
    void OnMapComponentsInited() override;

    void SetTheSpaceChairs();
    bool CanReserveNow() const { return bool(GetNobodySpaceChair()); }
    Ref<SpaceChairComponent> GetNobodySpaceChair() const;  // a clean one before a dirty one

    std::vector<Ref<SpaceChairComponent>> TheSpaceChairs;

private:
    void OnUpgrade() override;
    eCanWorkReason CheckCanWork(Ref<Employee>) override { return eCanWorkReason::NoWork; }
};
