/*
 * Keeps a race's main window in step with the race behind it. Events from the model either rebuild
 * the rows for a new day or refresh them, and each refresh looks for a chest that is due. Claims
 * run in one routine, which waits for the rows to move, opens the halfway chest and then hands
 * over to the derived window for the result. The race system on show is remembered, so that a
 * change of day can be told from a change of rank.
 */
#include "events/races/views/MainWindow.h"

#include "events/common/views/RewardChest.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/present/tips/TipBox.h"
#include "services/profile/UserProfileModel.h"
#include "ui/common/BlockInput.h"
#include "ui/texts/LocalizationManager.h"

namespace Race {

std::string RacerRow::RacerName() const {
    return _racer->IsPlayer() ? UserProfileModel::Instance().GetNickName() : _racer->MyName;
}

void MainWindow::ShowContents(const RaceChest& chest, Node& at) {
    constexpr float seconds = 2;
    TipBoxWithRewardController::ShowTip(Localized("UI_speedrun_chest"),
                                        {chest.RewardIds.begin(), chest.RewardIds.end()},
                                        {chest.RewardNums.begin(), chest.RewardNums.end()}, at, {},
                                        TipBoxWithRewardController::TipBoxArrow::Right, seconds);
}

void MainWindow::Bind() {
    OnClick("Root/ConfirmButton", {this, &MainWindow::OnPlay});
    OnButton("Root/HelpButton", {this, &MainWindow::OnHelp});
    AddEvent(_race.Kind.TimerUpdate, {this, &MainWindow::FollowRace});
    AddEvent(_race.Kind.AIUpdate, {this, &MainWindow::OnRanked});
    AddEvent(_race.Kind.Finish, {this, &MainWindow::Leave});
}

void MainWindow::Show(const Args&) {
    // Holds claims back until OnAppeared, although events may arrive before then.
    _hasAppeared = false;
    _race.AI.StartRaceAI();
    // If the race did not start, nothing is built here, and OnAppeared closes the window.
    if (_race.AI.IsRunning()) BeginDay();
}

void MainWindow::OnAppeared() {
    _hasAppeared = true;
    if (!_race.AI.IsRunning()) return Leave();
    ClaimWhatIsDue();
}

void MainWindow::OnCloseWindow(bool) { _race.ReleaseRes(); }

void MainWindow::Leave() {
    // A claim still waiting would otherwise go on to open chests over a window that is leaving.
    _claim.Stop();
    Dismiss();
}

void MainWindow::OnPlay() {
    _race.SendFunnelBi("GAME_EVENT_ACTIVITY_MAINUI__CLICK");
    LevelObjWindow::TryOpen(UIWindowType::Fixed);
    _claim.Stop();
    // Goes through the virtual method, so that a derived window closes in its own manner.
    OnClose();
}

void MainWindow::OnHelp() {
    TipBoxController::ShowTipTop(Localized(_race.Kind.Texts.Help), FindObj("Root/HelpButton"), 0, -40);
}

// --- The racers -----------------------------------------------------------------------------------------------------

void MainWindow::BeginDay() {
    // The old day's claim walks over the rows, which are about to be destroyed.
    _claim.Stop();
    ShowTexts();
    BuildRows();
    ShowChests();
    ShowDay();
}

// The player is the third, whatever the ranks. Opponents beyond the fourth race unseen.
void MainWindow::BuildRows() {
    constexpr size_t mostOpponents = 4, playersRow = 2;
    // The list is emptied before the nodes are destroyed, so that it never holds a row that is
    // gone.
    for (const Ref<RacerRow>& row : std::exchange(_rows, {})) row->Host().DestroyNow();
    _shownDay = _race.AI.System();
    if (!_shownDay) return;
    std::vector<Racer> racers = _shownDay->AIProperties();
    racers.resize(std::min(racers.size(), mostOpponents));
    // Four opponents give places 0 and 1, the player at 2, then the last two. With a single
    // opponent the player comes second, as the place may not pass the end.
    racers.insert(racers.begin() + ptrdiff_t(std::min(racers.size(), playersRow)), _race.AI.Player());

    const Node& pattern = *FindObj("Root/ContentGroup/Item");
    for (const Racer& racer : racers) {
        Node& node = pattern.CopyTo(*pattern.Parent());
        node.Name = racer->IsPlayer() ? "Player" : Format("Opponent{0}", racer->GlobalID);
        node.SetActive(true);
        _rows.push_back(AddRow(node, racer));
        _rows.back()->UpdateData(true);
    }
}

void MainWindow::FollowRace() {
    // Each day has a system object of its own, so a different pointer means a different day.
    if (!IsClosing() && _race.AI.IsRunning() && _race.AI.System() != _shownDay) BeginDay();
}

void MainWindow::OnRanked() {
    if (IsClosing() || !_race.AI.IsRunning()) return;
    // Comes before the update, since it may replace the rows.
    FollowRace();
    for (const Ref<RacerRow>& row : _rows) row->UpdateData(false);
    // During a claim the chests are left to its animation; Claim shows them afresh itself.
    if (!_claim.Running()) ShowChests();
    ClaimWhatIsDue();
}

// --- Texts ----------------------------------------------------------------------------------------------------------

void MainWindow::ShowTexts() {
    ShowDivision();
    RaceRecord record = _race.Storage();
    const auto& texts = _race.Kind.Texts;
    Label& title = *GetItem<Label>("Root/DescribeText");
    // A finished race shows the player's place, even in the qualifier; the goal is named just for
    // an unfinished race of the other kind.
    if (record.Finished) {
        title.SetText(Localized(texts.EndRank, record.PlayerRank.Get()));
    } else if (_race.GetCurrentTwoDaySpeedRaceType() == Qualifier) {
        title.SetText(Localized(texts.QualifierDesc));
    } else {
        title.SetText(Localized(texts.GoalDesc, record.TotalCompletcOunt.Get()));
    }
    FindObj("Root/ConfirmButton")->SetActive(!record.Finished && _race.IsRacing());
}

// Who has finished the qualifier is shown tomorrow's race.
void MainWindow::ShowDivision() {
    const auto& texts = _race.Kind.Texts;
    bool isFirstDay = _race.GetTwoDaySpeedRaceStartDayCount() == 1, isRacing = _race.IsRacing();
    int type = _race.GetCurrentTwoDaySpeedRaceType();
    if (!isRacing && type == Qualifier) type = _race.NextRaceType();
    for (Node* sign : {&Card(), FindObj("Root/DivisionSchedule").Get()}) {
        sign->FindDeep("Title")->Get<Label>()->SetText(_race.RaceName(type));
        sign->FindDeep("Icon")->Get<Image>()->SetSprite(_race.RaceIcon(type));
    }

    // These are the texts for a race that is over; a running race replaces both below.
    std::string onCard = Localized(isFirstDay ? texts.Tomorrow : texts.Over, _race.RaceName(type));
    const char* status = isFirstDay ? "UI_speedrun_race_status_2" : texts.Over;
    if (isRacing) {
        onCard = type == Qualifier ? Localized(texts.QualifierDesc) : Localized(texts.RaceDesc, _race.RaceName(type));
        status = "UI_speedrun_race_status_1";
    }
    Card().FindDeep("Text")->Get<Label>()->SetText(onCard);
    // Not every layout has this label, so it is looked up separately and may be absent.
    if (auto banner = Host().Get<Label>("Root/DivisionSchedule/Text")) banner->SetText(Localized(status));
}

Routine MainWindow::NoteCardSeen() {
    co_await Seconds(1);
    // The event may have gone during the wait, and its record with it.
    if (_race.Entity()) _race.Storage().FirstShowMain = true;
}

// --- Chests ---------------------------------------------------------------------------------------------------------

void MainWindow::ClaimWhatIsDue() {
    bool isAnyDue = _race.CanGetHalfWayRewards() || _race.IsResultDue();
    // Called at every ranking, so a claim under way must not be started twice.
    if (_hasAppeared && isAnyDue && !_claim.Running()) _claim = StartRoutine(Claim());
}

Routine MainWindow::Claim() {
    constexpr float step = 0.1f, secondsBeforeResult = 0.5f;
    // Lets the row reach its new place before a chest opens.
    co_await Seconds(RacerRow::MoveSeconds);
    if (_race.CanGetHalfWayRewards()) {
        // Input stays blocked to the end of this block: two steps of 0.1 seconds and the claim
        // itself.
        Hold input = BlockInput();
        PlayHalfWay("shake");
        co_await Seconds(step);
        PlayHalfWay("open");
        co_await Seconds(step);
        _race.ClaimHalfWay();
    }
    // The result must not start while the window of the halfway chest is still open.
    co_await Activity::ChestWindowClosed();
    ShowChests();
    for (const Ref<RacerRow>& row : _rows) row->UpdateData(false);
    co_await Seconds(secondsBeforeResult);
    // Checked again, because the window may have closed or the day changed during the waits.
    if (!IsClosing() && _race.IsResultDue()) co_await PresentResult();
}

}  // namespace Race
