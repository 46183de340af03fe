#include "events/passes/views/shop/OfferWidgets.h"

#include "app/buses/EventEnum.h"
#include "engine/content/Template.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Controls.h"
#include "events/passes/views/shop/PassPopups.h"
#include "ui/texts/LocalizationManager.h"

namespace BattlePass {

void BPComBuyGolden::OnCreate() {
    GetComponent<Button>()->Clicked.Add({this, &BPComBuyGolden::OnClick});
    Hear(EventEnum::BattlePassOnStatusChanged, {this, &BPComBuyGolden::UpdateState});
    Hear(EventEnum::BattlePassOnPurchaseSuccess, {this, &BPComBuyGolden::UpdateState});
    Tween::Repeat(0, 1, {this, &BPComBuyGolden::UpdateState}).SetOwner(this);  // play may end in front of the player
}

void BPComBuyGolden::UpdateState() {
    bool isGolden = _model->IsGolden();
    Part("Bt").SetActive(!isGolden && _model->IsActivityOpened());
    Part("BtGray").SetActive(!isGolden && _model->IsActivityInReward());
    Part("Done").SetActive(isGolden);
}

void BPComBuyGolden::OnClick() {
    if (_model->IsGolden()) return;
    PlayClickSound();
    if (!_model->IsActivityOpened()) return ShowOverTip(Host());
    BPWinPurchase::Open(*_model);
}

Ref<Node> BPComSpecialOffer::Create(Node& parent, BattlePassModel& model) {
    Node& badge = LoadCell(model.ResPath() + "BPComSpecialOffer")->MakeIn(parent);
    badge.SetFirst();
    badge.Add<BPComSpecialOffer>(model);
    return badge;
}

void BPComSpecialOffer::OnCreate() {
    OnTap("", {this, &BPComSpecialOffer::OnClick});
    Tween::Repeat(0, 1, {this, &BPComSpecialOffer::UpdateTime}).SetOwner(this);  // also while it is hidden
}

void BPComSpecialOffer::UpdateTime() {
    auto offer = _model->GetConfigBundle(_model->SpecialOfferGetActiveId());
    Host().SetActive(bool(offer));
    if (!offer) return;
    Part("BG/NodeNormal").SetActive(_model->IsActivityOpened());
    Part("BG/NodeDisable").SetActive(_model->IsActivityInReward());
    bool ends = _model->SpecialOfferLeftTime(offer->Id) >= 0;
    Write("Timer/Text", ends ? _model->SpecialOfferLeftTimeString(offer->Id) : Localized(offer->Name));
}

void BPComSpecialOffer::OnClick() {
    if (_model->SpecialOfferActive()) BPWinBundleLevel::Open(*_model, false);
}

}  // namespace BattlePass
