#pragma once
#include "level/facilities/HotelBaseComponent.h"

// Keeps what is brought to it, piece by piece up to its slots; each work of a facility that relies on it takes one.
class IngredientHolderComponent : public HotelBaseComponent {
public:
    IngredientHolderComponent() : HotelBaseComponent(eHotelComponentType::IngredientHolder) {}

    eCanWorkReason CanWork(Ref<Employee> worker) override;
    bool IsInService() const override { return Count() > 0; }
    void OnRelierComponentWorkStart(HotelBaseComponent& relier) override;

private:
    void OnInitData() override;
    void WorkDone() override;
    void Hold(int count);

    std::vector<Ref<Image>> _items;
};
