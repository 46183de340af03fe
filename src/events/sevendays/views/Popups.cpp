/*
 * Holds the carnival's small windows: the welcome that leads to the main window, the closing
 * message, the help and the opening of a box. They keep next to no state of their own and ask the
 * model for time left and arrival when they open. The welcome also marks the open buildings as
 * seen and starts its guide once it has appeared. Confirming the closing message shuts the main
 * window and lets the model settle.
 */
#include "events/sevendays/views/Popups.h"

#include "engine/ui/Graphic.h"
#include "events/sevendays/BiUtils.h"
#include "events/sevendays/SevenDaysCarnivalModel.h"
#include "events/sevendays/views/SubUICharacterStage.h"
#include "events/sevendays/views/UICarnivalMain.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/HotelWorldGuideStepEnum.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/widgets/Countdown.h"
#include "ui/window/UIManager.h"

namespace SevenDaysCarnival {

WINDOW_CLASS_AT(UIWelcomeEnterTip, UIWelcomeEnterTip::Path)
WINDOW_CLASS_AT(UICongratulations, UICongratulations::Path)
WINDOW_CLASS_AT(UIHelp, UIHelp::Path)
WINDOW_CLASS_AT(CarnivalSpecialGiftBagOpenController, CarnivalSpecialGiftBagOpenController::Path)

static constexpr auto WelcomeGuide = HotelWorldGuideStepEnum::WorldGuide_SevenDaysCarnival_1;

void CountDownCarnival(Label& label, Action onEnd) {
    // The countdown works in milliseconds, the model in seconds: 90 seconds left become 90000. It
    // gets a function rather than a number, so the time can be read anew from the model.
    auto timeLeft = [] { return int64_t(Carnival().ResidueTtl()) * 1000; };
    Countdown::Start(label, timeLeft, {.OnEnd = std::move(onEnd)});
}

// --- The welcome ----------------------------------------------------------------------------------------------------

void UIWelcomeEnterTip::OpenUI() { UIManager::Instance().OpenWindow(Path); }

Ref<UIWelcomeEnterTip> UIWelcomeEnterTip::Instance() {
    return UIManager::Instance().GetOpenedWindowByPath<UIWelcomeEnterTip>(Path);
}

std::vector<std::string> UIWelcomeEnterTip::TaskCheckNameList() const {
    return {SevenDaysCarnivalModel::CheckSevenDaysCarnivalModel};
}

void UIWelcomeEnterTip::PrivateAwake() {
    OnClick("Root/CloseButton", {this, &UIWelcomeEnterTip::OnClickExit});
    StartBtnTransform = OnClick("Root/StartButton", {this, &UIWelcomeEnterTip::OnClickEnter});
}

void UIWelcomeEnterTip::OnOpenWindow(const Args&) {
    // A finished guide means that the player has been welcomed before, so the texts speak of
    // continuing and of a new building.
    bool isKnown = HotelWorldGuideManager::Instance().IsFinished(WelcomeGuide);
    StartBtnTransform->Get<Label>("Text")->SetText(Localized(isKnown ? "UI_button_continue" : "UI_button_start"));
    GetItem<Label>("Root/Desc")->SetText(Localized(isKnown ? "UI_carnival_new_building" : "UI_carnival_welcome"));
    // When the time runs out the welcome closes just as if the player had left it.
    CountDownCarnival(*GetItem<Label>("Root/TimerBG/Timer"), {this, &UIWelcomeEnterTip::OnClickExit});
    // Opening alone counts as having seen the buildings, whichever button is pressed afterwards.
    Carnival().RefreshLastNewUnlockBuildingTime();
    BiUtils::SendWelcomeShow();
    Appear({this, &UIWelcomeEnterTip::OnAppeared});
    EnableMask(true);
}

void UIWelcomeEnterTip::OnAppeared() {
    // The countdown or a button may have begun to close the window while it was still appearing;
    // then no guide may start on it.
    if (IsClosing()) return;
    EnableMask(false);
    HotelWorldGuideManager::Instance().CheckGuide(WelcomeGuide, 0, Host());
}

void UIWelcomeEnterTip::OnClickEnter() {
    PlayClickSound();
    DismissNow();
    UICarnivalMain::OpenUI();
    BiUtils::SendWelcomeClick();
}

void UIWelcomeEnterTip::OnClickExit() {
    PlayCancelSound();
    Dismiss();
}

// --- The end, and the help ------------------------------------------------------------------------------------------

void UICongratulations::PrivateAwake() {
    OnClick("", {this, &UICongratulations::OnFinish});
    ShowStageOutfit(*FindObj("Root/CharacterStage/RightPlayerRoot"));
}

void UICongratulations::OnOpenWindow(const Args&) {
    // The message is used for both endings, the car's arrival and the end of the time, and differs
    // just in its text.
    bool hasArrived = Carnival().IsArriveLastNode();
    GetItem<Label>("Root/Desc")->SetText(Localized(hasArrived ? "UI_carnival_arrived" : "UI_carnival_time_up"));
    Appear();
}

void UICongratulations::OnFinish() {
    PlayClickSound();
    UIManager::Instance().CloseWindow(UICarnivalMain::Path, true);
    DismissNow();
    // Both windows are told to close before the model is asked to settle. TryOver itself checks
    // that the car has arrived or the time is up.
    Carnival().TryOver();
}

void UIHelp::PrivateAwake() {
    OnClick("Shade", {this, [this] { Dismiss(); }});
}

// --- A box ----------------------------------------------------------------------------------------------------------

Ref<UIWindow> CarnivalSpecialGiftBagOpenController::Open(int boxType, const Rewards::Items& items, Action onClose) {
    Items rewards;
    // Entries of the same item are added up: 2 and 3 of one id become a single 5.
    for (const ItemData& item : items) rewards[item.Id] += item.Count;
    return UIManager::Instance().OpenWindow(Path, {rewards, ChestType(boxType), std::move(onClose)});
}

void CarnivalSpecialGiftBagOpenController::PlayBox(ChestType chest) {
    // The chest type carries the route's own box number, cast in Open, so it is turned back into a
    // number here. Whatever is not GreenType opens as yellow.
    bool isGreen = int(chest) == GreenType;
    FindObj("BoxGroup/BoxGreen")->SetActive(isGreen);
    FindObj("BoxGroup/BoxYellow")->SetActive(!isGreen);
    GetComponent<Animator>()->Play(isGreen ? "greenbox_open" : "yellowbox_open");
}

void CarnivalSpecialGiftBagOpenController::OnClipEvent(const std::string& function, const std::string&) {
    // Each of the two clips reports its end under its own name, and that report opens the box.
    // Other clip events are ignored, so renaming one in the animation would leave the box shut.
    if (function == "BoxGreenFinish" || function == "BoxYellowFinish") OpenBox();
}

}  // namespace SevenDaysCarnival
