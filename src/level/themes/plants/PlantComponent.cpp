/*
 * Takes a plant through sowing, growth, ripeness and picking, and shows each stage. ToBeGrow
 * starts the work, WorkStart and WorkDone frame the growth, and Pick brings back the empty look.
 * They change the look through SetAppearance, which updates whichever of the item, plant and
 * flower OnInitData has found.
 */
#include "level/themes/plants/PlantComponent.h"

#include "engine/data/Format.h"
#include "level/facilities/FacilityKind.h"
#include "ui/common/CommonUtils.h"
#include "ui/figures/OssaController.h"

static const Registered<FacilityKind> NAMELESS{FacilityKind::Of<PlantComponent>(eHotelComponentType::Plant)};

void PlantComponent::OnInitData() {
    Ref<Node> item = CurLevelTrans ? CurLevelTrans->Find("Item") : nullptr;
    _itemAnimator = item ? item->Get<Animator>() : nullptr;
    _flower = FigureAt(item);
    _plant = FigureAt(CurLevelTrans ? CurLevelTrans->Find("Plant") : nullptr);
    ShowEmpty();
}

void PlantComponent::Reset() {
    HotelBaseComponent::Reset();
    ShowEmpty();
}

// Its growth has a pace of its own.
void PlantComponent::Resume() {
    HotelBaseComponent::Resume();
    // Must follow the base call, so that the speed last set by ShowItem is the one that stays.
    if (_itemAnimator) _itemAnimator->Speed = _animatorSpeed;
}

// --- Growing --------------------------------------------------------------------------------------------------------

void PlantComponent::ToBeGrow() {
    if (Count() != 0) return;
    // Raised only around DoWork: without a supplier, CheckCanWork then accepts this one call and
    // refuses those from elsewhere.
    _isBeingSown = true;
    DoWork(nullptr);
    _isBeingSown = false;
}

// One with a supplier needs no sowing, but can't be sown either while that is out of service.
eCanWorkReason PlantComponent::CheckCanWork(Ref<Employee>) {
    using enum eCanWorkReason;
    if (_appearance == AppearanceType::Lock) return NoWork;
    if (WorkDependComponent) return WorkDependComponent->IsInService() ? OK : DependComponentNotService;
    return _isBeingSown ? OK : NoWork;
}

void PlantComponent::WorkStart(Ref<Employee> worker) {
    HotelBaseComponent::WorkStart(worker);
    // While something ripe is still held, the ripe look stays during the new work.
    if (!IsCanPickNow()) SetAppearance(AppearanceType::Growing);
}

void PlantComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    if (IsCanPickNow()) SetAppearance(AppearanceType::CanPick);
}

Row<HotelItemData> PlantComponent::Pick() {
    Row<HotelItemData> fruit = HotelBaseComponent::Pick();
    // Asked after the base has taken one: if more is left, or new work is running, the look stays
    // as it is.
    if (fruit && IsNeedPlantNow()) SetAppearance(AppearanceType::Picked);
    return fruit;
}

// --- Its look -------------------------------------------------------------------------------------------------------

void PlantComponent::ShowEmpty() {
    // A locked plant stays locked through a reset; only SetAppearance from outside can change
    // that.
    SetAppearance(_appearance == AppearanceType::Lock ? AppearanceType::Lock : AppearanceType::Picked);
}

void PlantComponent::SetAppearance(AppearanceType type) {
    _appearance = type;
    if (_itemAnimator) ShowItem();
    if (_plant) ShowPlant();
    if (_flower) ShowFlower();
}

void PlantComponent::ShowItem() {
    constexpr const char* Growth = "Plant_appear";
    bool grows = _appearance == AppearanceType::Growing, isRipe = _appearance == AppearanceType::CanPick;
    _itemAnimator->Host().SetActive(grows || isRipe);
    if (grows) _itemAnimator->Speed = _animatorSpeed = GrowthSpeed(CommonUtils::GetAnimTime(*_itemAnimator, Growth));
    // A ripe item starts at 1, the end of the clip, so it appears full-grown without growing
    // again.
    if (grows || isRipe) _itemAnimator->Play(Growth, nullptr, isRipe ? 1 : 0);
}

void PlantComponent::ShowPlant() {
    if (_appearance == AppearanceType::Growing) {
        PlayGrowth(*_plant, "fruit_appear");
    } else if (_appearance == AppearanceType::CanPick) {
        _plant->PlayLoop("fruit_loop");
    } else {
        // Picked, locked and unset plants all show the seedling, which appears once and then
        // loops.
        _plant->PlayOnece("seedling_appear", {this, [this] { _plant->PlayLoop("seedling_loop"); }});
    }
}

void PlantComponent::ShowFlower() {
    // Levels count from 0 and names from 1: at level 0 the flower plays "lv1_2" while growing,
    // "lv1_3" when ripe and "lv1_1" otherwise.
    if (_appearance == AppearanceType::Growing) return PlayGrowth(*_flower, Format("lv{0}_2", Level() + 1));
    _flower->PlayLoop(Format("lv{0}_{1}", Level() + 1, _appearance == AppearanceType::CanPick ? 3 : 1));
}

void PlantComponent::PlayGrowth(OssaController& figure, const std::string& animation) {
    figure.Play(animation, false, nullptr, 0, GrowthSpeed(figure.GetAnimationDuration(animation)));
}

float PlantComponent::GrowthSpeed(float animationSeconds) {
    constexpr float ShortestGrowth = 0.001f;
    // Fits the animation to the time of the work: 2 seconds of animation for 4 of growth give a
    // speed of 0.5. The lower bound keeps a time of zero from dividing by zero.
    return animationSeconds / std::max(AdjustTimeCost(), ShortestGrowth);
}
