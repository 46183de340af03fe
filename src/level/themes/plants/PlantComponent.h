#pragma once
#include "level/facilities/HotelBaseComponent.h"

// Grows by itself once it is sown, and then holds what is ripe until its zone is harvested. Its look may have a node
// "Item" with clips or a figure, and a figure "Plant".
class PlantComponent : public HotelBaseComponent {
public:
    enum class AppearanceType {
        None,
        Lock,  // its zone has no slot for it
        Growing,
        CanPick,
        Picked,
    };

    PlantComponent() : HotelBaseComponent(eHotelComponentType::Plant) {}

    bool IsCanPickNow() const { return Count() > 0; }
    bool IsNeedPlantNow() const { return !IsCanPickNow() && !IsWorking; }
    void ToBeGrow();
    AppearanceType TheAppearanceType() const { return _appearance; }
    void SetAppearance(AppearanceType type);

    Row<HotelItemData> Pick() override;
    void Reset() override;
    void Resume() override;

private:
    void OnInitData() override;
    eCanWorkReason CheckCanWork(Ref<Employee> worker) override;
    void WorkStart(Ref<Employee> worker) override;
    void WorkDone() override;

    void ShowEmpty();
    void ShowItem();
    void ShowPlant();
    void ShowFlower();
    void PlayGrowth(OssaController& figure, const std::string& animation);
    float GrowthSpeed(float animationSeconds);

    AppearanceType _appearance = AppearanceType::None;
    Ref<Animator> _itemAnimator;
    Ref<OssaController> _plant, _flower;
    float _animatorSpeed = 1;
    bool _isBeingSown = false;
};
