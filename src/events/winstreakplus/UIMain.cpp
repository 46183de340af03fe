/*
 * Shows the event's window first as the player last saw it, then plays forward to where the model
 * stands now. Bind draws the seen round and wins; once the window has appeared, CatchUp moves the
 * bar, opens the boxes that are due, turns to the next round and ends a finished run. The count on
 * the bar lives here in _shownWins, while the seen and paid marks belong to the model and are
 * written as the play goes on.
 */
#include "events/winstreakplus/UIMain.h"

#include <cmath>

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "events/common/views/CommonWindows.h"
#include "level/ClientMgr.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "player/HotelUtils.h"
#include "ui/common/BlockInput.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/widgets/CountTo.h"

namespace WinStreakPlus {

// Shares of the whole bar, so a full climb takes 1 / 0.14, about 7.1 seconds, and a full fall 4,
// however many wins the round needs.
constexpr float ClimbSpeed = 0.14f, FallSpeed = 0.25f;  // bars a second
constexpr float ShakeSeconds = 1.8f, SnowmanSeconds = 1.5f, FadeSeconds = 0.5f, FinishSeconds = 1;

WINDOW_CLASS_AT(UIMain, UIMain::Path)

static bool CanPlay() { return HotelUtils::CanPlayLevel(ClientMgr::Instance().CurLevelId()); }

UIMain::UIMain() : EventWindow(Model::Instance()), _model(Model::Instance()) {}

void UIMain::Open() { Model::Instance().Open<UIMain>(Path); }

void UIMain::Bind() {
    _bar = GetItem<Slider>("Root/ShowGroup/Slider");
    _snowman = FindObj("Root/ShowGroup/SnowGroup");
    OnButton("Root/ShowGroup/HelpButton", [this] { Activity::HelpWindow::Open(_model, "EventWinStreakPlus/UIHelp"); });
    OnButton("Root/BottomGroup/PlayButton", {this, &UIMain::OnClickPlay});
    OnButton("Root/BottomGroup/OKButton", [this] { Dismiss(); });
    // Must come before the drawing: it may turn to the next viewed round and set the seen wins to
    // 0, and LayOutBar reads both.
    _model.TryFixData();
    LayOutBar();
    UpdateSnowman();
    UpdateButtons();
    _model.Report(Activity::OpsAction::Play);
}

void UIMain::OnClickPlay() {
    Dismiss();
    if (CanPlay()) LevelObjWindow::Open(UIWindowType::PopupTip);
}

void UIMain::OnEventEnd() {
    if (_isComplete) return;  // it has ended the run itself
    _catchUp.Stop();          // the record may be another run's from now on
    Dismiss();
}

void UIMain::OnCloseWindow(bool) { _model.RefreshEntrances(); }

// --- What it shows --------------------------------------------------------------------------------------------------

void UIMain::LayOutBar() {
    // Runs at binding and again for each new round, so what the last round left is removed first.
    // _boxes goes too, since it refers to the destroyed nodes.
    Node &lines = *_bar->Host().Find("LineGroup"), &line = *_bar->Host().Find("Line");
    lines.DestroyChildren();
    _bar->Host().Find("BounsGroup")->DestroyChildren();
    _boxes.clear();

    int round = _model.RoundViewed();
    _top = _model.ProgressCount(round);
    // Anchors are fractions of the bar: with 10 wins in the round, a box at 3 sits at x = 0.3. It
    // reads _top, which has to be set by then.
    auto placeOf = [this](int wins) { return Vec2{float(wins) / float(_top), 0.5f}; };
    for (int wins = 1; wins <= _top; ++wins) {
        Node& divider = line.CopyTo(lines);
        divider.SetAnchors(placeOf(wins), placeOf(wins));
        divider.SetActive(true);
    }
    for (const Row<Step>& step : _model.StepsOf(round)) {
        if (Model::HasBox(*step)) MakeBox(*step, placeOf(step->WinTimes));
    }
    GetItem<Label>("Root/ShowGroup/Round/Text")->SetText(Localized("UI_snowman_round", round, _model.RoundCount()));
    // Starts from the wins seen last, not the present ones; the difference is what Climb plays.
    _shownWins = _model.ProgressViewed();
    ShowWins(_shownWins);
}

void UIMain::MakeBox(const Step& step, Vec2 place) {
    auto source =
        Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/EventWinStreakPlus/UIRewardCell");
    Node& box = source->MakeIn(*_bar->Host().Find("BounsGroup"));
    box.Name = Format("Box{0}", step.WinTimes);
    box.SetAnchors(place, place);
    box.Get<Label>("Point1/LevelText")->SetText(std::to_string(step.WinTimes));
    box.Find("Bonus")->Add<Activity::RewardChest>().Init(step.ChestShow, Model::GetBundleInfoTips(step));
    _boxes[step.Id] = box;
    // Only after the box is in _boxes, because UpdateBox finds it with at(), which throws for an
    // unknown id.
    UpdateBox(step.Id);
}

void UIMain::UpdateBox(int id) {
    RewardBoxState state = _model.GetRewardStatus(id);
    _boxes.at(id)->Get<Activity::RewardChest>("Bonus")->Show(state);
    _boxes.at(id)->Find("Point1/Pass")->SetActive(state == RewardBoxState::Claimed);
}

// Takes fractions because the count passes through them: 3.7 of 10 wins fills 0.37 of the bar, and
// the label cuts it to 3.
void UIMain::ShowWins(double wins) {
    _bar->SetValue(_top > 0 ? float(wins / _top) : 0);
    _bar->Host().Get<Label>("Streak/Text")->SetText(std::to_string(int(wins)));
}

// Level0 is the outline of what is still to be built.
void UIMain::UpdateSnowman() {
    // The viewed round counts as built only when complete: in round 3 of 5, pieces 1 and 2 show,
    // and piece 3 joins them once the round is done.
    int built = _model.RoundViewed() - (_model.IsViewedRoundComplete() ? 0 : 1);
    _snowman->Find("Level0")->SetActive(built < _model.RoundCount());
    for (int round = 1; round <= _model.RoundCount(); ++round) {
        if (auto piece = _snowman->Find(Format("Level{0}", round))) piece->SetActive(round <= built);
    }
}

void UIMain::UpdateButtons() {
    // Kept for OnEventEnd, which leaves the window open when this is set. It therefore has to be
    // up to date before EndIfAllClaimed ends the run.
    _isComplete = _model.IsAllRewardClaimed();
    bool canPlay = !_isComplete && CanPlay();
    FindObj("Root/BottomGroup/PlayButton")->SetActive(canPlay);
    FindObj("Root/BottomGroup/OKButton")->SetActive(!canPlay);
    FindObj("Root/BottomGroup/Desc")->SetActive(!_isComplete);
    FindObj("Root/BottomGroup/Done")->SetActive(_isComplete);
}

// --- Catching up ----------------------------------------------------------------------------------------------------

void UIMain::OnAppeared() {
    // A box can be due though the bar has nowhere to go, so both are asked. If the window appears
    // again while the routine is running, no second one starts.
    bool hasMoved = _model.WinsToShow() != _model.ProgressViewed();
    bool hasNews = _model.IsActivityOpened() && (hasMoved || _model.GetRewardFirst());
    if (hasNews && !_catchUp.Running()) _catchUp = StartRoutine(CatchUp());
}

// Holds the input for the whole play and lends the hold to Climb and OpenBox, which let go of it
// around a chest. One call turns at most one round.
Routine UIMain::CatchUp() {
    Hold input = BlockInput();
    co_await Climb(input);
    if (_model.RoundViewed() < _model.Round()) {
        co_await ChangeRound();
        if (!_model.IsAcrossRound() && _model.Wins() > 0) {
            co_await Seconds(FadeSeconds);
            co_await Climb(input);
        }
    }
    if (_model.IsAllRewardClaimed()) co_await Finish();
}

// To where the player is in the viewed round: up from box to box, or down after a lost streak.
Routine UIMain::Climb(Hold& input) {
    // Read once, before the boxes, so that paying them can't shift the target. After a lost streak
    // the bar still climbs first: seen 2, box at 5 reached, now 0 wins gives 2 to 5, the chest,
    // then down to 0.
    int wins = _model.WinsToShow();
    while (Row<Step> step = _model.GetRewardFirst()) co_await OpenBox(step, input);
    if (_model.IsAllRewardClaimed()) co_return;
    co_await MoveBarTo(wins, wins < _shownWins ? FallSpeed : ClimbSpeed);
    // Has to follow the boxes: it also raises the paid mark, and a box at or below that mark
    // counts as claimed and would be passed over.
    _model.SetProgressViewed(wins);
}

Routine UIMain::MoveBarTo(int wins, float barsASecond) {
    if (wins == _shownWins) co_return;
    // Falling from 4 wins to 0 in a round of 10 is 0.4 of the bar, at 0.25 a second 1.6 seconds.
    float seconds = float(std::abs(wins - _shownWins)) / float(_top) / barsASecond;
    Node& spark = *_bar->Host().Find("FillArea/Fill/vfx_Progressbar");
    Delegate<void(double)> show{this, &UIMain::ShowWins};
    spark.SetActive(true);
    co_await CountTo(_shownWins, wins, seconds, show);
    spark.SetActive(false);
    _shownWins = wins;
    ShowWins(wins);
}

Routine UIMain::OpenBox(Row<Step> step, Hold& input) {
    constexpr float secondsAfterChest = 1;
    co_await MoveBarTo(step->WinTimes, ClimbSpeed);
    Ref<Activity::RewardChest> chest = _boxes.at(step->Id)->Get<Activity::RewardChest>("Bonus");
    chest->PlayAnim("shake");
    co_await Seconds(ShakeSeconds);
    chest->PlayAnim("open");
    input.Release();
    StepAside();
    // The id is written as in Model::Owes. OnPaid moves the paid mark past this step, which is
    // what lets the loop in Climb go on to the next box.
    _model.HandOver(std::to_string(step->Id));
    UpdateButtons();
    co_await Activity::ChestWindowClosed();

    // Renews the caller's hold, so the input stays blocked for the rest of CatchUp and not just
    // for this box.
    input = BlockInput();
    UpdateBox(step->Id);
    ComeBack();
    co_await Seconds(secondsAfterChest);
}

void UIMain::RaiseSnowman(int round) {
    UpdateSnowman();
    // A round may have no piece of its own; then there is neither animation nor sound.
    if (!_snowman->Find(Format("Level{0}", round))) return;
    _snowman->Get<Animator>()->Play(Format("level{0}_appear", round));
    AudioManager::PlaySound("sfx_room_decor_appear");
}

Routine UIMain::ChangeRound() {
    // Before ViewNextRound, while the viewed round is still the completed one; afterwards
    // UpdateSnowman would count from the next round. The bar is laid out anew only after it has
    // had time to disappear.
    RaiseSnowman(_model.RoundViewed());
    _model.ViewNextRound();
    co_await Seconds(SnowmanSeconds);
    Ref<Animator> bar = _bar->Host().Get<Animator>();
    bar->Play("disappear");
    co_await Seconds(FadeSeconds);
    LayOutBar();
    co_await Seconds(FadeSeconds);
    bar->Play("appear");
}

Routine UIMain::Finish() {
    RaiseSnowman(_model.RoundViewed());
    UpdateButtons();
    co_await Seconds(FinishSeconds);
    _model.EndIfAllClaimed();
}

}  // namespace WinStreakPlus
