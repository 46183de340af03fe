/*
 * Shows the streak as a bar with boxes along it and hands over a reached box. Bind lays out marks
 * and boxes from the model's tables. Show sets the bar to its starting streak, kept in _shownWins,
 * and Present moves it to the current one once the window has appeared, then hands the box over.
 * Closing brings LastWinCount up to date, so the next automatic visit starts from what was seen
 * here.
 */
#include "events/winstreak/UIMain.h"

#include "engine/motion/Animator.h"
#include "events/common/views/CommonWindows.h"
#include "events/common/views/RewardChest.h"
#include "events/winstreak/WinStreak2Model.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/widgets/CountTo.h"

namespace WinStreak2 {

constexpr float SecondsBeforeMove = 1, MoveSeconds = 2, SecondsBeforeChest = 1.3f;

WINDOW_CLASS_AT(UIMain, UIMain::Path)

UIMain::UIMain() : EventWindow(WinStreak2Model::Instance()), _model(WinStreak2Model::Instance()) {}

Ref<UIMain> UIMain::Open(bool isFromAutoPop) {
    WinStreak2Model& model = WinStreak2Model::Instance();
    // The model's FillReport writes nothing until this is set.
    model.GetStorageActivityData().IsOpened = true;
    return model.Open<UIMain>(Path, UIWindowType::PopupTip, isFromAutoPop);
}

void UIMain::Bind() {
    _bar = GetItem<Slider>("Root/Slider");
    OnButton("Root/HelpButton", [this] { Activity::HelpWindow::Open(_model, "WinStreak2/UIWinStreakHelp"); });
    OnButton("Root/ConfirmButton", [this] { Dismiss(); });
    LayOutBar();
}

void UIMain::Show(const Args& args) {
    bool isFromAutoPop = args.Get<bool>(1);
    // With 3 wins seen last and 4 now, an automatic visit starts at 3 and Present moves the bar to
    // 4. Opened by hand, it starts at 4 and nothing moves.
    _shownWins = isFromAutoPop ? _model.LastWinCount : _model.GetWinLevelContinuousAmount();
    ShowStreak(_shownWins);
    // A reached box is lit only after the bar has got there, in Present.
    ShowBoxes(false);
    GetItem<Label>("Root/Golden/Text")->SetText(Localized("UI_win_streak_golden", _model.GetGoldenOrderCount()));
    _model.Report(Activity::OpsAction::Play);
}

void UIMain::OnCloseWindow(bool) {
    _model.LastWinCount = _model.GetWinLevelContinuousAmount();
    _model.RefreshEntrances();
}

// --- The bar --------------------------------------------------------------------------------------------------------

void UIMain::LayOutBar() {
    Node &line = *FindObj("Root/Slider/Line"), &box = *FindObj("Root/Slider/BonusItem");
    // The ends of the bar get no line: a longest streak of 10 makes 9 of them.
    for (int wins = 1; wins < _model.MaxWinLevelAmount; ++wins) PlaceOnBar(line, wins);
    for (int stage = 0; stage < _model.RewardCount(); ++stage) MakeBox(box, stage);
    line.SetActive(false);
    box.SetActive(false);
}

Node& UIMain::PlaceOnBar(const Node& pattern, int wins) {
    Node& copy = pattern.CopyTo(_bar->Host());
    // Both anchors are the same point, a share of the bar's width: 3 wins of 10 stand at 0.3.
    Vec2 place{float(wins) / float(_model.MaxWinLevelAmount), 0.5f};
    copy.SetAnchors(place, place);
    return copy;
}

void UIMain::MakeBox(const Node& pattern, int stage) {
    int wins = _model.GetRewardBoxLevel(stage);
    Node& box = PlaceOnBar(pattern, wins);
    box.Name = std::to_string(stage);
    box.Get<Image>("Bonus/Box")->SetSprite(GiftBagOpenController::GetChestSprite(_model.GetRewardBoxType(stage)));
    box.Get<Label>("Point/LevelText")->SetText(std::to_string(wins));
    OnButton("Root/Slider/" + box.Name + "/Bonus",
             [tips = _model.GetRewardInfoTips(stage), at = box.Find("Bonus")] { Activity::ShowChestTip(tips, *at); });
    _boxes.push_back(box);
}

void UIMain::ShowStreak(double wins) {
    // CountTo passes values between whole wins. At 3.7 of 10 the bar stands at 0.37 while the text
    // still says 3.
    _bar->SetValue(wins > 0 ? float(wins / _model.MaxWinLevelAmount) : 0);
    GetItem<Label>("Root/Streak/Text")->SetText(std::to_string(int(wins)));
}

void UIMain::ShowBoxes(bool withReached) {
    int current = _model.GetCurrentStage();
    for (int stage = 0; stage < int(_boxes.size()); ++stage) {
        Node& box = *_boxes[stage];
        // Only the current stage can be lit, even when the streak has reached several boxes; the
        // others wait their turn.
        bool isClaimed = stage < current, isReached = withReached && stage == current && _model.CanGetReward();
        box.Find("Point/Pass")->SetActive(isClaimed || isReached);
        box.Find("Bonus/vfx_BG")->SetActive(isReached);
        box.Get<Image>("Bonus/Box")->Tint.A = isClaimed ? 0.45f : 1;
        box.Get<Animator>("Bonus")->Play(isReached ? "ready" : "idle");
    }
}

Routine UIMain::Present() {
    int wins = _model.GetWinLevelContinuousAmount();
    bool hasBox = _model.CanGetReward();
    // Without a box to hand over, the player may close the window while the bar moves.
    EnableMask(hasBox);
    if (wins != _shownWins) {
        Node& spark = *FindObj("Root/Slider/FillArea/Fill/vfx_Progressbar");
        Delegate<void(double)> show{this, &UIMain::ShowStreak};
        co_await Seconds(SecondsBeforeMove);
        // A broken streak runs down to 0 without the spark.
        spark.SetActive(wins > 0);
        co_await CountTo(_shownWins, wins, MoveSeconds, show);
        spark.SetActive(false);
    }
    ShowStreak(wins);
    ShowBoxes(true);
    if (!hasBox) co_return;

    co_await Seconds(SecondsBeforeChest);
    StepAside();
    // Owes gives each box this same text as its Id.
    std::string stage = std::to_string(_model.GetCurrentStage());
    if (!_model.HandOver(stage, {this, &UIMain::DismissNow})) DismissNow();
}

}  // namespace WinStreak2
