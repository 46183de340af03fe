#include "events/coloring/views/StudioWindow.h"

#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "events/coloring/Model.h"
#include "events/coloring/views/Popups.h"
#include "events/coloring/views/Studio.h"
#include "meta/home/currency/UICurrencyController.h"
#include "player/wallet/UserData.h"
#include "ui/sound/AudioManager.h"

namespace EventColor {

constexpr const char* PigmentIcon = "Root/TopAssetsGroup/Color/Icon";

void HelpBubble::Show() {
    Host().SetActive(true);
    if (!std::exchange(_isShown, true)) GetComponent<Animator>()->Play("HelpTips_appear");
}

void HelpBubble::OnFrame() {
    Animator& animator = *GetComponent<Animator>();
    if (!_isShown || !Input::Instance().PrimaryDown() || !animator.Finished()) return;
    _isShown = false;
    animator.Play("HelpTips_appear_disappear");
}

StudioWindow::StudioWindow() : EventWindow(Model::Instance()), _model(Model::Instance()) {}

void StudioWindow::BindTopBar() {
    _pigment.emplace(Host(), "Root/TopAssetsGroup/Color/CountText");
    UICurrencyController& currencies = *GetItem<UICurrencyController>("Root/TopAssetsGroup/UICurrencyGroup");
    currencies.IsContinueCheck = false;
    currencies.RefreshMaxCoin();

    HelpBubble& help = FindObj("Root/TopAssetsGroup/HelpTip")->Add<HelpBubble>();
    OnButton("Root/TopAssetsGroup/btnHelp", {&help, &HelpBubble::Show});
    OnButton("Root/TopAssetsGroup/Color/btnAdd", &UIWatchAd::Open);
    AddEvent(EventEnum::OnUpdateCurrency, {this, &StudioWindow::UpdateCurrency});
    AddEvent(EventEnum::EventColorFlyCoin, {this, &StudioWindow::FlyCurrencyStar});
}

void StudioWindow::ShowPigment() {
    GetItem<Image>(PigmentIcon)->SetSprite(Model::PigmentSprite());
    _pigment->SetCurrent(_model.Pigment());
    FindObj("Root/TopAssetsGroup/Color/btnAdd")->SetActive(_model.HasUseForPigment());
}

void StudioWindow::UpdateCurrency() {
    constexpr float seconds = 0.5f;
    constexpr int ticksEvery = 4;
    _pigment->AnimateTo(_model.Pigment(), seconds, nullptr, [](int64_t shown) {
        if (shown % ticksEvery == 0) AudioManager::PlaySound("sfx_Easterday_count");
    });
}

void StudioWindow::FlyCurrencyStar() {
    Ref<Node> icon = FindObj(PigmentIcon);
    CurrencyUtils::FlyCurrencyItem(int(Gameplay::UserData::EventColorCurrency), icon, {}, icon,
                                   {.ObjCount = 1, .Duration = 1.5f, .ScaleAnimate = true, .ScaleTo = 0.65f});
}

void StudioWindow::MakeWayFor(Action open) {
    EnableMask(true);
    auto change = [this, open] {
        _isHandingOver = true;
        DismissNow();
        open();
    };
    Studio::BehindCover({this, change});
}

void StudioWindow::GoHome() {
    EnableMask(true);
    Studio::BehindCover(&Studio::Leave);
}

// Whoever else closes the last of them, as a change of scene does, mustn't leave home out of sight.
void StudioWindow::OnCloseWindow(bool) {
    if (!_isHandingOver) Studio::LeaveUnlessInUse(*this);
}

}  // namespace EventColor
