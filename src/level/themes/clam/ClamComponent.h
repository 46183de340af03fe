#pragma once
#include "level/facilities/HotelBaseComponent.h"

// Makes pearls. It has a shell for each that it can hold, which is open while a pearl lies in it.
class ClamComponent : public HotelBaseComponent {
public:
    ClamComponent() : HotelBaseComponent(eHotelComponentType::Clam) {}
    Row<HotelItemData> Pick() override;

    std::vector<Ref<OssaController>> ItemOssaControllerList;

private:
    void OnInitData() override;
    void WorkDone() override;
    void SetItems();
};
