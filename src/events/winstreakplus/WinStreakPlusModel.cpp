/*
 * Keeps the streak of a run made of rounds, and beside it a second position: how much of it the
 * player has been shown and paid. Level events move the real round and wins through a stake that
 * is placed at the start of a level and settled or forfeited at its end. The window follows later,
 * paying boxes and moving the viewed round until it has caught up. Both positions lie in the
 * stored record, so what is unpaid can be worked out from the gap between them.
 */
#include "events/winstreakplus/WinStreakPlusModel.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/data/Json.h"
#include "events/common/frame/Utils.h"
#include "events/common/views/CommonWindows.h"
#include "events/winstreakplus/UIMain.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/analytics/LevelInfo.h"
#include "player/progress/HotelMapUtils.h"
#include "ui/texts/LocalizationManager.h"

namespace WinStreakPlus {

static const Activity::LiveEvent<Model> NAMELESS;
static const Registered<LevelListener> NAMELESS{
    {.FillReport = [](LevelInfo& report) { Model::Instance().FillReport(report); }}};

// --- How it meets the game ------------------------------------------------------------------------------------------

void Model::MeetGame() {
    Offer(Entrance{.Id = "WinStreakPlus",
                   .Template = "EventWinStreakPlus_UIEntrance",
                   .Opens = &UIMain::Open,
                   .When = {this, &Model::IsActivityOpened}});
    Offer(Popup{.Task = "PopWinStreakPlusNotice",
                .Opens = [this] { Activity::NoticeWindow::Open(*this, NoticePath, &UIMain::Open); },
                .Daily = [this] { return OnceADay(GetData().LastAutoOpenTime); },
                .On = Popup::Maps::All});
    Offer(Popup{.Task = "PopWinStreakPlusMain", .Opens = &UIMain::Open, .When = {this, &Model::CheckAutoPop}});
    Offer(QuitWarning{.OnQuit = 12,
                      .OnDecline = 12,
                      .Window = "EventWinStreakPlus/UIWarning",
                      .Count = {this, &Model::Wins},
                      .When = {this, &Model::NeedWarning}});
    Offer(GoldenOrders{.Mark = OrderAttrType::WinStreakPlus,
                       .Count = [this](int levelId) { return GetGoldenOrderByProgress(levelId, Wins()); }});
    // On the result screen only a level that was started under the event counts: otherwise
    // _levelId is 0, which IsLevelMatch refuses.
    Offer(LevelWidget{
        .Kind = eSchedule::WinStreakPlus,
        .Template = "EventWinStreakPlus/UISchedule",
        .When = [this](const LevelVisit& visit) { return IsLevelMatch(visit.IsResult ? _levelId : visit.LevelId); },
        .Shows = {this, &Model::ShownBeside},
        .Text = [](int wins) { return Localized("UI_win_streak_count", wins); },
        .IsLit = [this] { return Wins() == ProgressCount(Round()); }});
    AddEvent(EventEnum::HotelLevelStart, {this, &Model::OnLevelStart});
    AddEvent(EventEnum::HotelLevelEnd, {this, &Model::OnLevelEnd});
    AddEvent(EventEnum::HotelLevelQuit, {this, &Model::OnLevelQuit});
}

// The win that has completed a round is shown as the top of that one.
Activity::WidgetProgress Model::ShownBeside(const LevelVisit& visit) {
    if (visit.IsResult) return {.Now = WinsToShow(), .Goal = ProgressCount(RoundViewed())};
    return {.Now = Wins(), .Goal = ProgressCount(Round())};
}

bool Model::CheckAutoPop() {
    // The seen wins are still those from before the loss. Once the window has played the fall they
    // are 0, so a lost streak stops opening it.
    bool isJustBroken = Wins() == 0 && MaxProgress() > 0 && ProgressViewed() != 0;
    return isJustBroken || GetRewardFirst();
}

bool Model::NeedWarning() {
    return IsIn(Phase::Play) && IsLevelMatch(ClientMgr::Instance().CurLevelId()) && Wins() > 0;
}

// --- A run ----------------------------------------------------------------------------------------------------------

void Model::InitFromServerData(const Activity::Record& record) {
    EventBase::InitFromServerData(record);
    ReadTables(record.ConfigJson);
    StorageWinStreakPlus& data = GetData();
    // Compares the round before it is clamped below. A record in round 5 of a table that now has 3
    // becomes round 3 with all its wins; a new record with round 0 becomes round 1.
    if (data.Round > RoundCount()) data.Progress = ProgressCount(RoundCount());  // the table has become shorter
    data.Round = std::clamp(data.Round.Get(), 1, RoundCount());
}

void Model::ReadTables(const std::string& configJson) {
    auto& tables = Tamberlo::Config::WinStreakPlus::WinStreakPlusConfigManager::Instance();
    tables.InitConfig(configJson);
    _configById.clear();
    _rounds.clear();
    std::map<int, std::vector<Row<Step>>> byRound;
    for (const Row<Step>& step : tables.RewardsList) {
        // The first row with an id stays and later ones are dropped with a log, so an id leads to
        // one step.
        if (!_configById.emplace(step->Id, step).second) {
            Ferrunkit::DebugUtil::LogError("config of WinStreak Plus Id({0}) repeated", step->Id);
            continue;
        }
        Require(step->ItemCount2.size() >= step->ItemId2.size(), "an item has no count");
        byRound[step->Round].push_back(step);
    }

    Require(!byRound.empty(), "there are no steps");
    for (auto& [round, steps] : byRound) {
        // Later code relies on this order: the last step gives the round's length, and
        // GetRewardFirst finds the lowest box first.
        std::ranges::stable_sort(steps, {}, [](const Row<Step>& step) { return step->WinTimes; });
        // The map yields rounds in ascending order, and StepsOf takes round n from place n - 1.
        // With rounds 1, 2 and 4 the third one read is 4 instead of 3, and the table is refused.
        Require(round == RoundCount() + 1, "a round is missing");
        Require(steps.back()->WinTimes > 0 && steps.back()->WinTimes <= MostWins, "a round takes no win, or too many");
        _rounds.push_back(std::move(steps));
    }
}

// False as soon as everything is claimed, even if the base class still holds the event open;
// Wins() is then 0 and level events are ignored. Asking can itself end the run.
bool Model::IsActivityOpened() {
    if (!EventBase::IsActivityOpened()) return false;
    if (!IsAllRewardClaimed()) return true;
    // The window ends the run, unless it has gone before the last chest was closed.
    if (!UIManager::Instance().GetOpenedWindowByPath(UIMain::Path)) EndIfAllClaimed();
    return false;
}

bool Model::IsAllRewardClaimed() const {
    // Without tables this is true, which keeps the event closed until they have been read.
    return _rounds.empty() || (RoundViewed() >= RoundCount() && IsViewedRoundComplete());
}

void Model::EndIfAllClaimed() {
    // Tested separately because IsAllRewardClaimed is also true without rounds, and missing tables
    // must not end a run.
    if (_rounds.empty() || !IsAllRewardClaimed()) return;
    if (Mode() == Activity::ActivityMode::CustomMode && !ManualEnd()) SetManualEnd(true);
}

StorageWinStreakPlus& Model::GetData() const {
    return *Activity::Configure::GetData().ActivityWinStreakPlus.GetOrAdd(StorageKey());
}

void Model::ResetData() {
    StorageWinStreakPlus& data = GetData();
    data.Clear();
    // Rounds count from 1; round 0 would have no steps.
    data.Round = 1;
    data.RoundViewed = 1;
    ForgetRun();
    RefreshEntrances();
}

void Model::ForgetRun() {
    _levelId = 0;
    _streak.Forfeit();
}

// A round outside the table gives a shared empty list, so callers need no check. The reference
// holds until ReadTables fills the rounds anew.
const std::vector<Row<Step>>& Model::StepsOf(int round) const {
    static const std::vector<Row<Step>> none;
    return round >= 1 && round <= RoundCount() ? _rounds[round - 1] : none;
}

int Model::ProgressCount(int round) const { return StepsOf(round).empty() ? 0 : StepsOf(round).back()->WinTimes; }

Row<Step> Model::GetConfig(int id) const { return _configById.contains(id) ? _configById.at(id) : nullptr; }

// --- The streak -----------------------------------------------------------------------------------------------------

int Model::Wins() { return IsActivityOpened() ? _streak.Value(GetData().Progress) : 0; }

void Model::SetProgress(int wins) {
    // Does nothing when the current level isn't one that counts for the event.
    if (IsLevelMatch(ClientMgr::Instance().CurLevelId())) GetData().Progress = wins;
}

bool Model::IsLevelMatch(int levelId) const {
    return levelId != 0 && HotelMapUtils::CheckThemeActivityValid(ActivityType(), levelId);
}

// Only a step at exactly this number of wins brings orders: with steps at 2 and 5, 3 wins give 0.
int Model::GetGoldenOrderByProgress(int levelId, int wins) {
    if (!IsActivityOpened() || !IsLevelMatch(levelId)) return 0;
    for (const Row<Step>& step : StepsOf(Round())) {
        if (step->WinTimes == wins && step->GoldOrder > 0) return step->GoldOrder;
    }
    return 0;
}

void Model::OnLevelStart(const BaseEvent& event) {
    int levelId = event.Get<int>(0);
    // While a stake is placed, another start is ignored, so one streak isn't staked twice.
    if (!IsActivityOpened() || _streak.IsPlaced() || !IsLevelMatch(levelId)) return;
    _levelId = levelId;
    // Saved before the stake is placed: if the level is lost, boxes reached up to now can still be
    // claimed.
    GetData().Reached = Reached();
    _streak.Place(GetData().Progress);
}

void Model::OnLevelEnd(const BaseEvent& event) {
    // _levelId isn't cleared here, because the result widget still asks for it; ForgetRun does
    // that when the level is left.
    if (_levelId == 0 || !IsActivityOpened() || !IsLevelMatch(event.Get<int>(0))) return;
    if (event.Get<bool>(1)) {
        ClimbStep();
        return Report(OpsAction::Progress, {std::to_string(Wins())});
    }
    // Forfeited before the report, which therefore gives the wins after the loss.
    _streak.Forfeit();
    ++GetData().LevelFailAmount;
    Report(OpsAction::Progress, {"quit", std::to_string(Wins())});
}

// The top of a round is the foot of the next one; the last stays full.
void Model::ClimbStep() {
    StorageWinStreakPlus& data = GetData();
    // With 5 wins to a round, the win after 4 gives 5, so round 1 of 3 turns into round 2 with 0
    // wins. In the last round min() holds the count at 5.
    int top = ProgressCount(Round()), wins = std::min(Wins() + 1, top);
    bool entersNextRound = wins == top && Round() < RoundCount();
    _streak.Settle(data.Progress, entersNextRound ? 0 : wins);
    if (!entersNextRound) return;
    ++data.Round;
    // The mark belongs to the round just left; kept, it would make boxes of the new round
    // claimable at once. Those of the old round stay claimable through IsAcrossRound.
    data.Reached = 0;
}

void Model::OnLevelQuit() {
    // A stake still placed here means that the level was left before its end, which counts as a
    // failure. It must be asked before ForgetRun forfeits the stake.
    if (_streak.IsPlaced() && IsActivityOpened()) ++GetData().LevelFailAmount;
    ForgetRun();
}

// The level's end is heard a frame later: streak and failures are still those from before it.
void Model::FillReport(LevelInfo& report) {
    if (!IsActivityOpened()) return;
    const ClientMgr& client = ClientMgr::Instance();
    bool isWon = HotelLevelCollection::Instance().IsSuccess();
    ReportGoldenOrders(report);
    report.WinStreakPlusLevel = Json::Object({{"win_count", std::to_string(Wins())},
                                              {"level_id", std::to_string(client.CurLevelId())},
                                              {"is_level_success", isWon ? "1" : "0"},
                                              {"level_fail_amount", std::to_string(GetData().LevelFailAmount.Get())},
                                              {"map_id", std::to_string(client.CurMapId())},
                                              {"turns", std::to_string(Round())}})
                                    .Write();
}

// --- What has been shown and paid -----------------------------------------------------------------------------------

void Model::SetProgressViewed(int wins) {
    GetData().ProgressViewed = wins;
    // The paid mark only rises within a round. After 5 paid wins and a lost streak the seen wins
    // are 0 and this stays 5, so climbing again doesn't pay the same boxes twice.
    GetData().MaxProgress = std::max(MaxProgress(), wins);
}

void Model::ViewNextRound() {
    SetRoundViewed(RoundViewed() + 1);
    // Both marks count within the viewed round; left standing, they would make the next round's
    // lower boxes look claimed.
    GetData().ProgressViewed = 0;
    GetData().MaxProgress = 0;
}

void Model::TryFixData() {
    // Catches up when a round was completed and left, but the window went before it could turn to
    // the next one.
    if (RoundViewed() < RoundCount() && IsViewedRoundComplete() && IsAcrossRound()) ViewNextRound();
}

RewardBoxState Model::GetRewardStatus(int id) {
    Row<Step> step = GetConfig(id);
    if (!step) return RewardBoxState::None;
    // Meant for steps of the viewed round, since the paid mark is that round's. With 3 paid and 5
    // reached, a box at 3 is claimed, one at 5 can be claimed and one at 8 can't. Once the player
    // is in a later round, all the unpaid ones can.
    if (step->WinTimes <= MaxProgress()) return RewardBoxState::Claimed;
    return IsAcrossRound() || step->WinTimes <= Reached() ? RewardBoxState::CanClaim : RewardBoxState::NotClaim;
}

Row<Step> Model::GetRewardFirst() {
    for (const Row<Step>& step : StepsOf(RoundViewed())) {
        if (HasBox(*step) && GetRewardStatus(step->Id) == RewardBoxState::CanClaim) return step;
    }
    return nullptr;
}

// The higher of the present streak and the mark saved at the last level start, so a loss doesn't
// take back a box.
int Model::Reached() const { return std::max(_streak.Value(GetData().Progress), GetData().Reached.Get()); }

// All that has been reached since the last box that was paid.
std::vector<Activity::OwedReward> Model::Owes() {
    std::vector<Activity::OwedReward> owed;
    for (int round = RoundViewed(); round <= Round(); ++round) {
        for (const Row<Step>& step : StepsOf(round)) {
            // The paid mark limits only the first round in question and Reached() only the last;
            // rounds between are owed whole. With 3 paid in round 1 and 2 reached in round 2, that
            // is round 1 from 4 up and round 2 up to 2.
            bool isPaid = round == RoundViewed() && step->WinTimes <= MaxProgress();
            if (!HasBox(*step) || isPaid || (round == Round() && step->WinTimes > Reached())) continue;
            std::string id = std::to_string(step->Id);
            owed.push_back({.Id = id,
                            .Items = GetBundleInfoTips(*step),
                            .Reason = {ItemChangeReason::WinsteakPlus, id},
                            .Chest = ChestType(step->ChestShow),
                            .Settle = [this, step] { OnPaid(*step); }});
        }
    }
    return owed;
}

// Rewards have to be settled in the order in which Owes lists them: this moves the view to the
// step's round and marks everything up to its wins as paid, so settling a later box first would
// lose the earlier ones.
void Model::OnPaid(const Step& step) {
    while (RoundViewed() < step.Round) ViewNextRound();
    SetProgressViewed(step.WinTimes);
    Report(OpsAction::Reward);
}

}  // namespace WinStreakPlus
