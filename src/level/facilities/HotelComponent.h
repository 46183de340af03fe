#pragma once
#include "level/facilities/HotelBaseComponent.h"

// A plain station that makes things, perhaps with somebody behind it and a glass that fills.
class HotelComponent : public HotelBaseComponent {
public:
    HotelComponent() : HotelBaseComponent(eHotelComponentType::Tool) {}
    void Reset() override;
    void SetCharactorVisiable(bool visible);

private:
    void OnInitData() override;
    void WorkStart(Ref<Employee> worker) override;
    void OnWorkProgressChange(float progress) override;
    void WorkDone() override;
    void ShowWorkAnim() override;
    void ShowFinishAnim() override;
    void ShowIdleFigures();
    Ref<Node> FindInLooks(std::string_view path) const;

    Ref<OssaController> _bartender, _cook, _drinker;
    Ref<Node> _teapot;
    Ref<Image> _gauge;
};
