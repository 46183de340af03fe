/*
 * Runs the smaller windows around the main one: a last offer when a piggy's time is up, the gain
 * of a level, the diamonds bought, and the keeper's talk. The warning buys through the model's
 * InsWindowUi, and the keeper, once done talking, may open the main window or tell it to give the
 * free diamonds. The gain window closes by itself, whereas the reward window holds its sum until
 * the button or an outside close hands it on.
 */
#include "events/piggybank/PiggyBankWindows.h"

#include "engine/ui/Graphic.h"
#include "events/piggybank/PiggyBankActivityModel.h"
#include "events/piggybank/PiggyBankMainUIController.h"
#include "meta/present/Rewards.h"
#include "player/wallet/UserData.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"

WINDOW_CLASS(PiggyBankWarningController)
WINDOW_CLASS(PiggyBankRewardAniController)
WINDOW_CLASS(PiggyBankRewardController)
WINDOW_CLASS(PiggyBankLeadController)

using LeadPage = PiggyBankLeadController::HotelPiggyBankLeadType;

// --- The warning ----------------------------------------------------------------------------------------------------

void PiggyBankWarningController::Open() {
    PiggyBankActivityModel::Instance().Open<PiggyBankWarningController>("PiggyBank/PiggyBankWarning");
}

void PiggyBankWarningController::Bind() {
    OnClick("Root/ButtonObject/CancelButton", {this, &PiggyBankWarningController::OnClose});
    OnClick("Root/ButtonObject/BuyButton", [] {
        // The purchase goes through the main window, so nothing happens when InsWindowUi is empty.
        if (auto main = PiggyBankActivityModel::Instance().InsWindowUi) main->OnBtnBuy();
    });
}

void PiggyBankWarningController::Show(const Args&) {
    auto& model = PiggyBankActivityModel::Instance();
    model.InsWarningUi = this;
    const char* text = model.GetConfig()->IsTimeoutClear ? "UI_piggybank_finalchance" : "UI_piggybank_finalchance1";
    GetItem<Label>("Root/Desc")->SetText(Localized(text));
    GetItem<Label>("Root/Stage/Amount/NumText")->SetText(std::to_string(model.GetOneData().DiamondData));
    GetItem<Label>("Root/ButtonObject/BuyButton/Text")->SetText(model.GetCurrentPrice());
}

void PiggyBankWarningController::OnClose() {
    auto& model = PiggyBankActivityModel::Instance();
    PlayCancelSound();
    ++_refusals;
    // Once the event is no longer open, the first refusal only brings up the keeper and leaves
    // this window in place; the second closes the windows and checks the end of the event.
    if (!model.IsActivityOpened()) {
        if (_refusals == 1) return PiggyBankLeadController::Open(LeadPage::EndWarning);
        model.CloseWindows();
        return model.CheckActivityEndTimeOut();
    }
    // Comes before the reads below, so the message follows the state that the refresh leaves.
    model.RefreshNowPiggyBank();
    model.CloseWindows();
    if (!model.GetConfig()->IsTimeoutClear) return;
    const char* text = model.GetRewardDiamondNumber() > 0 ? "UI_piggybank_dump" : "UI_piggybank_dump1";
    CommonUtils::OpenCommonConfirmWindow(
        {.DescString = Localized(text), .OKButtonText = Localized("UI_piggybank_regret")});
}

// --- A level's diamonds ---------------------------------------------------------------------------------------------

void PiggyBankRewardAniController::Open(int diamonds, Action next) {
    // OnOpenWindow reads these by position: 0 is the amount, 1 the action.
    UIManager::Instance().OpenWindow("PiggyBank/PiggyBankRewardAni", UIWindowType::PopupTip, {diamonds, next});
}

std::vector<std::string> PiggyBankRewardAniController::TaskCheckNameList() const {
    return {PiggyBankActivityModel::PiggyBankCheck};
}

void PiggyBankRewardAniController::OnOpenWindow(const Args& args) {
    GetItem<Label>("Root/Amount/NumText")->SetText(Format("+{0}", args.Get<int>(0)));
    Appear();
    StartRoutine(CloseInTime(args.Get<Action>(1)));
}

// The action is taken by value, so the coroutine has its own copy across the waits; a reference
// could outlive what it refers to.
Routine PiggyBankRewardAniController::CloseInTime(Action next) {
    constexpr float shownSeconds = 3.6f;
    co_await Frames(1);
    AudioManager::PlaySound("sfx_ui_pigbank_getdiamond");
    co_await Seconds(shownSeconds);
    Dismiss(next);
}

// --- What was bought ------------------------------------------------------------------------------------------------

Ref<PiggyBankRewardController> PiggyBankRewardController::Open(int diamonds) {
    return UIManager::Instance().OpenWindow<PiggyBankRewardController>("PiggyBank/PiggyBankReward", UIWindowType::Fixed,
                                                                       {diamonds});
}

void PiggyBankRewardController::PrivateAwake() {
    OnClick("Root/RewardButton", {this, &PiggyBankRewardController::OnBtnClose});
}

void PiggyBankRewardController::OnOpenWindow(const Args& args) {
    if (args.Size() == 0) return DismissNow();
    // Adds instead of setting: if the window is opened again before the button is pressed, 120 and
    // 80 show as 200.
    _diamonds += args.Get<int>(0);
    GetItem<Label>("Root/Amount/NumText")->SetText(std::to_string(_diamonds));
    AudioManager::PlaySound("sfx_piggybank_smash");
    Appear();
}

void PiggyBankRewardController::OnBtnClose() {
    PlayClickSound();
    // The sum is set to 0 before DismissNow, which tells OnCloseWindow that the flight has begun
    // and no announcement is due.
    Rewards::Fly({{Gameplay::UserData::Diamond, std::exchange(_diamonds, 0)}}, {.Scale = 1});
    DismissNow();
    _onClosed();
}

void PiggyBankRewardController::OnCloseWindow(bool) {
    if (_diamonds > 0) Rewards::Announce(Gameplay::UserData::Diamond);  // closed from outside, without their flight
}

// --- The keeper -----------------------------------------------------------------------------------------------------

static std::vector<const char*> LinesOf(LeadPage page) {
    // Every page yields at least one line, which SayNext relies on. NewPiggyBank leaves the switch
    // and gets its second line only for a bank that starts with diamonds in it.
    switch (page) {
        case LeadPage::FirstOpen: return {"UI_piggybank_talk1", "UI_piggybank_talk2"};
        case LeadPage::EndWarning: return {"UI_piggybank_finishtalk2"};
        case LeadPage::EndActivity: return {"UI_piggybank_finishtalk1"};
        case LeadPage::NewPiggyBank: break;
    }
    auto piggy = PiggyBankActivityModel::Instance().GetConfig();
    if (piggy && piggy->RewardBegin > 0) return {"UI_piggybank_talk3", "UI_piggybank_talk4"};
    return {"UI_piggybank_talk3"};
}

void PiggyBankLeadController::Open(LeadPage page) {
    UIManager::Instance().OpenWindow("PiggyBank/PiggyBankLead", UIWindowType::PopupTip, {page});
}

void PiggyBankLeadController::PrivateAwake() {
    OnClick("Shade", {this, &PiggyBankLeadController::OnClickDialogButton});
}

void PiggyBankLeadController::OnOpenWindow(const Args& args) {
    _page = args.Get<LeadPage>(0);
    _lines = LinesOf(_page);
    // Fills in the first line before Appear shows the window.
    SayNext();
    Appear();
}

void PiggyBankLeadController::SayNext() {
    // _lines must not be empty here, as front and erase would then be undefined.
    GetItem<Label>("Root/Board/DescriptionText")->SetText(Localized(_lines.front()));
    _lines.erase(_lines.begin());
}

void PiggyBankLeadController::OnClickDialogButton() {
    // With two lines, the first shows on opening, the first click brings the second, and the
    // second click closes. Only then does the page matter: FirstOpen and NewPiggyBank go on to the
    // main window, while the other two just close.
    if (!_lines.empty()) return SayNext();
    DismissNow();
    auto& model = PiggyBankActivityModel::Instance();
    if (_page == LeadPage::FirstOpen && model.IsActivityOpened()) PiggyBankMainUIController::Open();
    if (_page == LeadPage::NewPiggyBank && model.InsWindowUi) model.InsWindowUi->GiveFreeDiamond();
}
