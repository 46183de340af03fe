/*
 * Shows the present piggy and leads from it to a purchase, to a level or to the end of its time.
 * Show reads the limits into _minimum and _capacity, which ShowAmount needs, and registers the
 * window as InsWindowUi, through which the warning and the keeper call OnBtnBuy and
 * GiveFreeDiamond. ShowAmount draws the amount, both on opening and at each step of a count.
 * OnClose decides by the time left whether the window just closes or the piggy has to be settled
 * first.
 */
#include "events/piggybank/PiggyBankMainUIController.h"

#include "app/core/DebugUtil.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "events/common/views/CommonWindows.h"
#include "events/piggybank/PiggyBankActivityModel.h"
#include "events/piggybank/PiggyBankWindows.h"
#include "level/ClientMgr.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "player/progress/HotelPlayerModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UINameConst.h"

WINDOW_CLASS(PiggyBankMainUIController)

static PiggyBankActivityModel& Bank() { return PiggyBankActivityModel::Instance(); }

Ref<PiggyBankMainUIController> PiggyBankMainUIController::Open(Action next) {
    return Bank().Open<PiggyBankMainUIController>(UINameConst::PiggyBankMainUI, UIWindowType::PopupTip, next);
}

// With a minimum of 100 and a capacity of 200, 10 diamonds give the least visible 0.07, 50 give
// 0.3 and 150 give 0.8. The order of the tests also keeps the divisors above 0: the capacity
// divides only when it exceeds diamonds, the minimum only when it is at least diamonds, and the
// last line is reached only with diamonds between the two.
float PiggyBankMainUIController::BarValue(int diamonds, int minimum, int capacity) {
    constexpr float least = 0.07f, atMinimum = 0.6f;
    if (diamonds < 1) return 0;
    if (diamonds >= capacity) return 1;
    if (float(diamonds) / float(capacity) < least) return least;
    if (diamonds <= minimum) return atMinimum * float(diamonds) / float(minimum);
    return atMinimum + (1 - atMinimum) * float(diamonds - minimum) / float(capacity - minimum);
}

void PiggyBankMainUIController::Bind() {
    OnClick("Root/BGGroup/CloseButton", {this, &PiggyBankMainUIController::OnClose});
    OnClick("Root/BottomGroup/BuyButton", {this, &PiggyBankMainUIController::OnBtnBuy});
    OnClick("Root/MiddleGroup/PiggyBankButton", {this, &PiggyBankMainUIController::OnPiggyBankButton});
    OnButton("Root/BottomGroup/CanNotBuyButton", {this, &PiggyBankMainUIController::OnBtnCanNotBuy});
    OnButton("Root/MiddleGroup/PromptButton", [] { Activity::HelpWindow::Open(Bank(), "PiggyBank/PiggyBankHelp"); });
}

void PiggyBankMainUIController::Show(const Args& args) {
    _next = args.Get<Action>(1);
    Bank().InsWindowUi = this;
    Bank().IsAutoOpenWindow = true;
    Bank().GetStorageActivityData().IsOpenFirstOldMan = true;
    ApplyTheme();

    std::string price = Bank().GetCurrentPrice();
    GetItem<Label>("Root/BottomGroup/BuyButton/Text")->SetText(price);
    GetItem<Label>("Root/BottomGroup/CanNotBuyButton/Text")->SetText(price);
    HotelPlayerModel::Instance().SetNoAdActive(Host(), "Root/BottomGroup/NoAdsIcon");
    _minimum = Bank().GetConfig()->RewardDown;
    _capacity = Bank().GetConfig()->RewardUp;
    GetItem<Label>("Root/MiddleGroup/Slider/Schedule1/NumText")->SetText(std::to_string(_minimum));
    GetItem<Label>("Root/MiddleGroup/Slider/Schedule2/NumText")->SetText(std::to_string(_capacity));
    ShowAmount(Bank().GetOneData().DiamondData);
    GetItem<Animator>("Root/MiddleGroup/PiggyBankButton")->Play(Bank().GetIsFull() ? "Disabled" : "Normal");
}

void PiggyBankMainUIController::ShowAmount(int diamonds) {
    // Both tests include the limit itself: at exactly _minimum the buy button replaces the other
    // one, and at exactly _capacity the text replaces the bar.
    bool canBuy = diamonds >= _minimum, isFull = diamonds >= _capacity;
    GetItem<Label>("Root/MiddleGroup/PiggyBankButton/DialogGroup/NumText")->SetText(std::to_string(diamonds));
    GetItem<Slider>("Root/MiddleGroup/Slider")->SetValue(BarValue(diamonds, _minimum, _capacity));
    FindObj("Root/MiddleGroup/Slider/Schedule1/RightFlagImage")->SetActive(canBuy);
    FindObj("Root/MiddleGroup/Slider")->SetActive(!isFull);
    FindObj("Root/MiddleGroup/DescriptionText")->SetActive(isFull);
    FindObj("Root/BottomGroup/BuyButton")->SetActive(canBuy);
    FindObj("Root/BottomGroup/CanNotBuyButton")->SetActive(!canBuy);
}

void PiggyBankMainUIController::OnAppeared() {
    // The keeper comes up only for a piggy whose OldManOpenState is unset, with time left and room
    // for more.
    if (Bank().GetOneData().OldManOpenState || Bank().GetOneDataEndTime() <= 0 || Bank().GetIsFull()) return;
    PiggyBankLeadController::Open(PiggyBankLeadController::HotelPiggyBankLeadType::NewPiggyBank);
}

void PiggyBankMainUIController::GiveFreeDiamond() {
    // The amount is read on both sides of Introduce, and only the display takes a second to get
    // from one to the other. As ShowAmount runs at each step, the buttons switch when the count
    // reaches the minimum.
    auto before = float(Bank().GetOneData().DiamondData);
    Bank().Introduce();
    auto after = float(Bank().GetOneData().DiamondData);
    Tween::Change(this, before, after, 1, [this](float now) { ShowAmount(int(now)); }).SetEase(Ease::Linear);
}

void PiggyBankMainUIController::OnPiggyBankButton() {
    AudioManager::PlaySound("sfx_piggybank_shake");
    CommonUtils::DoScale(FindObj("Root/MiddleGroup/PiggyBankButton"));
}

void PiggyBankMainUIController::OnBtnBuy() {
    PlayClickSound();
    const auto& piggy = *Bank().GetConfig();
    Ferrunkit::DebugUtil::Log("PiggyBankActivityModel:PiggyBankMainUIController: OnBtnBuy cfg.Id{0} cfg.ShopItemId{1}",
                              piggy.Id, piggy.ShopItemId);
    Bank().Purchase(piggy.ShopItemId);
}

void PiggyBankMainUIController::OnBtnCanNotBuy() {
    // With a minimum of 100 and 30 in the piggy, the text names 70.
    int missing = _minimum - Bank().GetOneData().DiamondData;
    CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_piggybank_empty", missing),
                                          .OKCallback = {this, &PiggyBankMainUIController::GoAndCollect},
                                          .OKButtonText = Localized("UI_piggybank_empty_find")});
}

void PiggyBankMainUIController::GoAndCollect() {
    // The level window is opened from the dismissal's callback, and not at all during a game.
    Dismiss([] {
        if (!ClientMgr::Instance().IsInTheGame) LevelObjWindow::TryOpen(UIWindowType::Fixed);
    });
}

static void LetPiggyGo() {
    Bank().CloseWindows();
    Bank().CheckActivityEndTimeOut();
    Bank().RefreshNowPiggyBank();
}

void PiggyBankMainUIController::OnClose() {
    PlayCancelSound();
    // The null test must come first, as the later branches dereference the config. This is the one
    // branch that calls _next; a piggy whose time is up goes on to the warning or to LetPiggyGo
    // instead.
    if (!Bank().GetConfig() || Bank().GetOneDataEndTime() > 0) {
        Dismiss();
        return _next();
    }
    if (Bank().GetRewardDiamondNumber() > 0) return PiggyBankWarningController::Open();
    if (!Bank().GetConfig()->IsTimeoutClear) return LetPiggyGo();
    // The dialog has no close button, so that the player leaves it through OK, which runs
    // LetPiggyGo.
    CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_piggybank_dump1"),
                                          .OKCallback = &LetPiggyGo,
                                          .OKButtonText = Localized("UI_piggybank_regret"),
                                          .HasCloseButton = false});
}
