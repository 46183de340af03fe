/*
 * Shows one employee's figure and swaps it when another outfit is wanted. Init and Dress both go
 * through Load, which asks for the figure and hands it to Replace when it arrives; Pose then keeps
 * it moving.
 */
#include "meta/fashion/FittingStand.h"

#include "player/fashion/HotelFashionModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/figures/FashionOssaManager.h"
#include "ui/sound/AudioManager.h"

void FittingStand::Init(EmployeeType type, Ref<Node> effect) {
    _type = type;
    _effect = effect;
    _effect->SetActive(false);
    Load(HotelFashionModel::Instance().GetAvatar(type), false);
}

void FittingStand::Dress(int outfit) {
    // Compares with the outfit asked for, not the one shown, so a repeated tap during loading
    // starts no second load.
    if (std::exchange(_wanted, outfit) != outfit) Load(outfit, true);
}

void FittingStand::Load(int outfit, bool withEffect) {
    auto onLoaded = [this, outfit, withEffect](Ref<OssaController> figure) { Replace(figure, outfit, withEffect); };
    FashionOssaManager::Instance().CreateTask(HotelFashionModel::Instance().GetOssaName(_type, outfit),
                                              {this, onLoaded});
}

void FittingStand::Replace(const Ref<OssaController>& figure, int outfit, bool withEffect) {
    if (_figure) _figure->RootTransform()->Destroy();
    _figure = figure;
    _shown = outfit;
    // The old figure is already gone by now, so a failed load leaves the stand empty.
    if (!figure) return;
    CommonUtils::AddChild(Host(), *figure->RootTransform());
    // The new child was just added, so the effect is moved behind it in the order of children
    // again.
    _effect->SetLast();
    Pose();
    if (!withEffect) return;
    // Switching it off and on starts it afresh even if it was still active.
    _effect->SetActive(false);
    _effect->SetActive(true);
    AudioManager::PlaySound("sfx_boost_hourglass");
}

// One animation after the other, each drawn anew from those of the outfit.
void FittingStand::Pose() {
    // Calls itself again through PlayOnece's callback; an empty name ends the chain.
    std::string animation = HotelFashionModel::Instance().GetIdleAnimationName(_figure, _shown);
    if (!animation.empty()) _figure->PlayOnece(animation, {this, &FittingStand::Pose});
}
