/*
 * Runs a race of two days on top of the event framework: it offers the button, the level widget
 * and the popups, moves the run from day to day and hands out its chests. Nearly all state lies in
 * the saved record that Storage returns, and writes to it go straight to the save; the opponents
 * live in AI. OnFrame notices that a day has passed and calls GoToNextDay, which settles, picks
 * the next type and restarts the opponents. Windows claim chests through ClaimHalfWay and
 * ClaimResult, while Owes lists what is still unpaid. Changes are announced as Kind.StateChange,
 * which refreshes the entrances.
 */
#include "events/races/Model.h"

#include "assets/resources/ResourcesManager.h"
#include "events/common/frame/Utils.h"
#include "events/races/views/LoginWindow.h"
#include "level/ClientMgr.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/Rewards.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/HotelMapUtils.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

using Activity::Utils::GetServerTime;
using Ferrunkit::DebugUtil;

namespace Race {

constexpr uint64_t OneDay = Activity::Utils::Day;
constexpr int RaceDays = 2, LastPlaceForGold = 3;
constexpr const char *HalfWay = "1", *Goal = "2";  // to analytics

// Types count from 1 and the array from 0. The clamp lets a type that isn't set yet pass as the
// qualifier: 0 and 1 both read entry 0, and 3 reads entry 2.
static const char* Of(const ByRaceType& names, int type) {
    return names[size_t(std::clamp<int>(type, Qualifier, Gold) - 1)];
}
static bool IsInTheCup() { return ClientMgr::Instance().CurMapMode == eMapMode::ChallengeCup; }

// --- How it meets the game ------------------------------------------------------------------------------------------

void Model::MeetGame() {
    OfferEntrance();
    OfferWidget();
    Offer(Popup{.Task = Kind.LoginTask, .When = {this, &Model::TryPopLoginUI}, .During = Phase::Both});
    Offer(Popup{.Task = Kind.MainTask, .When = {this, &Model::TryPopMainUI}, .During = Phase::Both});
    Listen();
    AtDispose({this, &Model::ForgetRun});
}

void Model::Listen() {
    using enum RaceAIBuffType;
    static constexpr std::pair<const char*, RaceAIBuffType> buffs[] = {{EventEnum::UseGameBoost, USEITEM},
                                                                       {EventEnum::UseBoost, BUFF},
                                                                       {EventEnum::BuyReviveChance, RLIFE},
                                                                       {EventEnum::UseFreeReviveChance, RLIFE}};
    // The buff is captured by value, since the handler runs long after the loop variable is gone.
    for (auto [event, buff] : buffs) AddEvent(event, {this, [this, buff](const BaseEvent&) { AI.AddAIBuff(buff); }});
    AddEvent(EventEnum::HotelLevelEnd, {this, [this](const BaseEvent& end) { AI.OnPlayerComplete(end); }});
    // A finish can come right after GoToNextDay has reset the opponents, so ForgetRun has to bear
    // being called twice in a row.
    AddEvent(Kind.Stop, {this, &Model::ForgetRun});
    AddEvent(Kind.Finish, {this, &Model::ForgetRun});
    AddEvent(Kind.StateChange, {this, &Model::RefreshEntrances});
}

void Model::OfferEntrance() {
    // TakeGain empties the counter as it reads it, so the same likes aren't shown twice. The
    // condition goes through the virtual IsEnd, which lets a race hide its button earlier.
    Offer(Entrance{.Id = Kind.Entrance,
                   .Template = Kind.EntranceTemplate,
                   .Opens = {this, &Model::OnEntranceClicked},
                   .When = [this] { return !IsEnd(); },
                   .TakeGain = [this] { return std::exchange(LastAddLikeCount, 0); },
                   .Refresh = [this](Node& button) { ShowOnEntrance(button); },
                   .Adds = {this, &Model::OnEntranceMade}});
}

void Model::OnEntranceMade() {
    // Passes None as the old state, so an open event starts its opponents here, even if its state
    // hasn't changed since.
    UpdateActivityState();
    // The flag isn't saved or reset, so the icon is reported once in the life of this model,
    // however often the button is made.
    if (!std::exchange(_isReportedShown, true)) SendFunnelBi("GAME_EVENT_ACTIVITY_ICON_SHOW");
}

void Model::OnEntranceClicked() {
    SendFunnelBi("GAME_EVENT_ACTIVITY_ICON_CLICK");
    if (HasEntered()) return OpenMain();
    LoginWindow::Open(*this);
}

void Model::ShowOnEntrance(Node& button) const {
    // The days begin with the entry, so before it there is no time to count down.
    button.Find("TimeGroup/Timer")->SetActive(HasEntered());
    ShowRank(*button.Find("Rank"));
}

void Model::ShowRank(Node& badge) const {
    badge.SetActive(Storage().PlayerCompeleteCount > 0);
    badge.Get<Label>("Text")->SetText(Format("#{0}", Storage().PlayerRank.Get()));
}

// Who is shown the widget has entered.
void Model::OfferWidget() {
    auto progress = [this](const LevelVisit&) {
        return WidgetProgress{Storage().PlayerCompeleteCount, Storage().TotalCompletcOunt, LastGain};
    };
    auto onMade = [this](Node& widget, const LevelVisit&) {
        ShowRank(*widget.Find("Root/Rank"));
        // Changes nothing for a player who has already entered during this event.
        StartTwoDaySpeedRaceActivity();
    };
    Offer(LevelWidget{
        .Kind = Kind.Schedule,
        .Template = Kind.ScheduleTemplate,
        .When = {this, &Model::HasWidget},
        .Shows = progress,
        .Text = [this](int score) { return Localized(Kind.Texts.Progress, score, Storage().TotalCompletcOunt.Get()); },
        .Tip = Kind.Texts.ScheduleTip,
        .Adds = onMade,
        .GoalSound = "sfx_mysterybox_turn",
        .JumpsAtEnd = true});
}

bool Model::HasWidget(const LevelVisit& visit) {
    if (IsEnd() || Storage().Finished || !AI.IsRunning()) return false;
    // The list has a row here: IsEnd was false, so the event is active, and IsOn refuses an empty
    // list.
    const SpeedRaceBase& base = *Tables().SpeedRaceBaseList.front();
    return !HasJustOpened(visit, base.OpenType, base.OpenTypeParam) && CanAddScore(visit.LevelId);
}

bool Model::CanAddScore(int levelId) const {
    constexpr int currentLevel = -1;
    return HotelMapUtils::CheckThemeActivityValid(ActivityType(), Kind.IsForLikes ? currentLevel : levelId);
}

// --- A run ----------------------------------------------------------------------------------------------------------

static bool CanBePaid(const RaceChest& chest) {
    // Ids and numbers are paired by index, and the box type is later cast to ChestType, so both
    // are checked once, when the tables arrive.
    return chest.RewardIds.size() == chest.RewardNums.size() && chest.RewardBoxType >= int(ChestType::Green) &&
           chest.RewardBoxType <= int(ChestType::Purple);
}

void Model::InitFromServerData(const Activity::Record& record) {
    // Comes first, because IsOn answers false as long as the base table is empty.
    Tables().InitConfig(record.ConfigJson);
    EventBase::InitFromServerData(record);
    for (const auto& row : Tables().RaceRewardConfigList) Require(CanBePaid(*row), "a rank's chest is wrong");
    for (const auto& row : Tables().HalfRewardConfigList) Require(CanBePaid(*row), "a half-way chest is wrong");
    if (!Entity()) return;
    // Asked before Storage is touched below, which would add the missing record.
    if (!HasRecord()) DebugUtil::Log(Kind.NewRecordLog);
    // OnEntranceMade won't run for a button that already exists, so the new run is started from
    // here.
    if (!Storage().Finished && EntranceNode()) UpdateActivityState();  // the button of the run before stays
}

void Model::ForgetRun() {
    AI.ResetRaceAI();
    LastGain = LastAddLikeCount = 0;
}

// The player can enter during the first two days only.
bool Model::IsOn() const {
    // A finished run still counts as on while its result waits to be fetched; otherwise the event
    // would shut before the chest is opened.
    if (Tables().SpeedRaceBaseList.empty() || IsOver()) return false;
    if (!HasEntered()) return GetServerTime() - StartTime() <= RaceDays * OneDay;
    // A clock that stands before the saved entry would make the day count meaningless, so the race
    // stays off until the time has caught up.
    if (GetServerTime() >= Storage().StartTime) return true;
    DebugUtil::LogWarning(Kind.ClockWarning);
    return false;
}

void Model::OnActivityStateUpdate(Activity::State oldState, Activity::State) {
    using enum Activity::State;
    // The state is asked for, not taken from the argument, because UpdateActivityState passes None
    // for both.
    Activity::State state = GetState();
    if (state == Closed) CommonEvent::DispatchEvent(Kind.Finish);
    if (state == Open && oldState == None) {
        // The type is chosen on the first start alone. Later starts, after a restart of the game
        // for instance, keep the one in the save.
        if (!Storage().Started) UpdateDayRaceType();
        Storage().Started = true;
        if (!Kind.IsForLikes) DebugUtil::Log("SpeedRaceActivityModel!!!  Start!!!");
        AI.StartRaceAI();
    }
    CommonEvent::DispatchEvent(Kind.StateChange);
}

// --- The two days ---------------------------------------------------------------------------------------------------

void Model::StartTwoDaySpeedRaceActivity() {
    RaceRecord record = Storage();
    // An entry older than the event's own start belongs to an earlier run and is replaced; one
    // from this event stays, so the two days can't be prolonged by entering again.
    if (HasEntered() && record.StartTime >= StartTime()) return;
    record.StartTime = GetServerTime();
    record.RaceType = Qualifier;
    record.RaceDay = 1;
    // Without this, a score from an earlier event could open the gold race to someone who hasn't
    // finished this qualifier.
    Past().RacePlayerLastComplete = 0;
}

int Model::GetTwoDaySpeedRaceStartDayCount() const {
    uint64_t start = Storage().StartTime, now = GetServerTime();
    // 30 hours after the entry, 30 / 24 gives 1, so it is day 2. Without an entry, or with a clock
    // that lags behind it, it is day 1; the test also keeps the unsigned difference from wrapping.
    return start == 0 || now <= start ? 1 : int((now - start) / OneDay) + 1;
}

void Model::OnFrame() {
    using enum Activity::State;
    EventBase::OnFrame();
    const bool isRunning = GetState() == Open || GetState() == InReward;
    // A race that runs before the entry passes here too, but stays on day 1 because it has no
    // start time.
    if (!isRunning || IsOver() || !(HasEntered() || (Kind.RunsBeforeTheEntry && AI.IsRunning()))) return;
    const int day = GetTwoDaySpeedRaceStartDayCount();
    if (Storage().RaceDay >= day) return;
    // Saved before the change of day, so the next frame doesn't repeat it. Who comes back on day 4
    // after leaving on day 1 goes through GoToNextDay once, and the run is finished.
    Storage().RaceDay = day;
    GoToNextDay();
}

static std::string TimeUntil(uint64_t end) {
    // The smaller of the two times is subtracted, so an end that has passed gives zero and not a
    // wrapped number.
    return CommonUtils::FormatLongToTimeStr(int64_t(end - std::min(end, GetServerTime())));
}

std::string Model::CurrentDaySpeedRaceActivityLeftTime() const {
    // Capped at the second day: on day 1 it counts to 24 hours after the entry, from day 2 on to
    // 48.
    return TimeUntil(Storage().StartTime + uint64_t(std::min(GetTwoDaySpeedRaceStartDayCount(), RaceDays)) * OneDay);
}

std::string Model::TwoDaySpeedRaceActivityLeftTime() const {
    return TimeUntil(Storage().StartTime + RaceDays * OneDay);
}

int Model::GetCurrentTwoDaySpeedRaceType() const {
    Saved<int>& type = Storage().RaceType;
    // Writes to the save although the method is const: a type that was never set becomes the
    // qualifier for good.
    if (type == 0) type = Qualifier;
    return type;
}

int Model::NextRaceType() const { return Past().RacePlayerLastRank <= LastPlaceForGold ? Gold : Silver; }

void Model::UpdateDayRaceType() {
    RaceRecord record = Storage();
    if (GetTwoDaySpeedRaceStartDayCount() == 1) {
        record.RaceType = Qualifier;
    } else if (GetTwoDaySpeedRaceStartDayCount() == RaceDays) {
        // With a goal of 10, a last score of 7 leads to silver whatever the rank. With 10, ranks 1
        // to 3 lead to gold and rank 4 to silver. The score is tested first because NextRaceType
        // looks at the rank alone.
        record.RaceType = Past().RacePlayerLastComplete < record.TotalCompletcOunt ? Silver : NextRaceType();
    } else {
        record.Finished = true;
    }
}

// After the last day, a result that hasn't been fetched waits for as long as the event lasts. What else has been
// reached is handed over at home.
void Model::GoToNextDay() {
    RaceRecord record = Storage();
    bool waits = GetTwoDaySpeedRaceStartDayCount() > RaceDays && IsResultDue();
    // Has to come before the type changes and the flags are cleared, since Owes finds the chests
    // by the current type and those flags.
    if (!waits) SendOwed();
    UpdateDayRaceType();
    CommonEvent::DispatchEvent(Kind.StateChange);
    // Leaves score, rank and flags as they are, for IsResultDue reads them until the chest is
    // fetched. The run is already marked as finished, but IsOver stays false meanwhile.
    if (waits) return;

    record.PopMainUI = record.FirstShowMain = record.GetHalfRewards = record.GetRewards = false;
    record.PopMainUICount = record.PlayerCompeleteCount = 0;
    // The old opponents go before the AI starts again, so the new day begins with others.
    record.ClearOpponents();
    AI.ResetRaceAI();
    if (!record.Finished) AI.StartRaceAI();
    CommonEvent::DispatchEvent(record.Finished ? Kind.Finish : Kind.TimerUpdate);
}

// --- Rewards --------------------------------------------------------------------------------------------------------

Row<HalfRewardConfig> Model::FindHalfRewardConfig() const {
    int type = GetCurrentTwoDaySpeedRaceType();
    return Tables().HalfRewardConfigList.First([=](const HalfRewardConfig& row) { return row.RaceType == type; });
}

Row<RaceRewardConfig> Model::FindRankRewardConfig(int rank) const {
    int type = GetCurrentTwoDaySpeedRaceType();
    return Tables().RaceRewardConfigList.First([=](auto& row) { return row.RaceType == type && row.Rank == rank; });
}

Row<RaceRewardConfig> Model::GetRaceRewardByRank(int rank) const {
    // A rank of 0, held before any place is known, is looked up as the first.
    if (auto row = FindRankRewardConfig(std::max(rank, 1))) return row;
    DebugUtil::LogError("找不到该的竞速AI raceType : {0} rank : {1}！", GetCurrentTwoDaySpeedRaceType(), rank);
    return FindRankRewardConfig(1);
}

bool Model::CanGetHalfWayRewards() const {
    RaceRecord record = Storage();
    Row<HalfRewardConfig> half = FindHalfRewardConfig();
    // The half-way chest is lost once the one at the goal has been claimed, so it has to be
    // claimed first.
    return half && !record.GetHalfRewards && !record.GetRewards && record.PlayerCompeleteCount >= half->Level;
}

bool Model::IsResultDue() const {
    RaceRecord record = Storage();
    // A fresh record has 0 of 0 levels and so isn't racing either; the test for a score above 0
    // keeps it from counting as finished. A rank without a row in the table has no result to
    // fetch.
    return record.PlayerCompeleteCount > 0 && !IsRacing() && !record.GetRewards &&
           FindRankRewardConfig(record.PlayerRank);
}

std::vector<Activity::OwedReward> Model::Owes() {
    RaceRecord record = Storage();
    std::vector<Activity::OwedReward> owed;
    auto add = [&](const RaceChest& chest, const char* stage, Saved<bool>& isPaid) {
        std::string type = std::to_string(chest.RaceType);
        // The id joins type and stage: the qualifier gives 1-1 half way and 1-2 at the goal. The
        // flag is set in Settle and not here, so merely listing what is owed changes nothing.
        owed.push_back({.Id = type + "-" + stage,
                        .Items = Rewards::Of(chest.RewardIds, chest.RewardNums),
                        .Reason = {Kind.Reason, type, stage},
                        .Chest = ChestType(chest.RewardBoxType),
                        .Settle = [&isPaid] { isPaid = true; }});
    };
    if (record.PlayerCompeleteCount == 0) return owed;
    if (CanGetHalfWayRewards()) add(*FindHalfRewardConfig(), HalfWay, record.GetHalfRewards);
    if (IsResultDue()) add(*FindRankRewardConfig(record.PlayerRank), Goal, record.GetRewards);
    return owed;
}

// Sets no flag itself; both claims mark the chest as fetched before they call this. Analytics gets
// one event per item.
void Model::Pay(const RaceChest& chest, const char* stage, Action onShown) const {
    Rewards::Items items = Rewards::Of(chest.RewardIds, chest.RewardNums);
    Rewards::GrantInChest(items, {Kind.Reason, std::to_string(chest.RaceType), stage}, ChestType(chest.RewardBoxType),
                          std::move(onShown));
    for (const ItemData& item : items) {
        ZovuzAD::SendGameEvent(Kind.RewardBi, std::to_string(item.Count), std::to_string(item.Id));
    }
    CommonEvent::DispatchEvent(Kind.StateChange);
}

bool Model::ClaimHalfWay() {
    if (!Entity() || !CanGetHalfWayRewards()) return false;
    // Set before paying, so a second claim made while the chest is being shown finds nothing due.
    Storage().GetHalfRewards = true;
    Pay(*FindHalfRewardConfig(), HalfWay, nullptr);
    return true;
}

bool Model::ClaimResult(Action onShown) {
    if (!Entity() || !IsResultDue()) return false;
    RaceRecord record = Storage();
    record.GetRewards = true;
    record.PopMainUICount = 0;
    // The qualifier's chest leaves the run open for the second day; silver or gold ends it.
    if (record.RaceType != Qualifier) record.Finished = true;
    ZovuzAD::SendGameEvent("GAME_EVENT_SPEEDRUN_FINISH", std::to_string(record.PlayerRank),
                           std::to_string(GetCurrentTwoDaySpeedRaceType()));
    Pay(*FindRankRewardConfig(record.PlayerRank), Goal, std::move(onShown));
    if (record.RaceType != Qualifier && !ManualEnd()) SetManualEnd(true);
    return true;
}

// --- Popups ---------------------------------------------------------------------------------------------------------

bool Model::TryPopLoginUI() {
    if (!IsActivityActiveWithRes() || IsInTheCup()) return false;
    RaceRecord record = Storage();
    if (!record.Started || record.Finished || HasEntered() || record.PopLoginUI) return false;
    // Kept in the save, so the login window pops up by itself once per run.
    record.PopLoginUI = true;
    LoginWindow::Open(*this);
    return true;
}

// Twice a day, once more after the qualifier's chest, and always while a chest waits.
bool Model::TryPopMainUI() {
    if (!IsActivityActiveWithRes() || !Storage().Started) return false;
    RaceRecord record = Storage();
    // A waiting chest gives one showing back: a count of 2 drops to 1, the window opens and the
    // count is 2 again, so it can come back each time.
    if (CanGetHalfWayRewards()) {
        record.PopMainUI = false;
        --record.PopMainUICount;
    }
    if (CheckCanFinishActivity()) {
        FinishActivity();
        return true;
    }
    if (record.Finished) return false;
    // The flag blocks the window and the count lifts the block: at 0 and 1 it may open, at 2 it
    // stays shut until the next day. After the qualifier's chest, ClaimResult has set the count to
    // 0, and the next line allows one more.
    if (record.RaceType >= Qualifier && !record.GetRewards && record.PopMainUICount <= 1) record.PopMainUI = false;
    if (record.RaceType == Qualifier && record.GetRewards && record.PopMainUICount <= 0) record.PopMainUI = false;
    if (record.PopMainUI || IsInTheCup()) return false;
    record.PopMainUI = true;
    ++record.PopMainUICount;
    OpenMain();
    return true;
}

bool Model::CheckCanFinishActivity() {
    if (!IsActivityActiveWithRes() || IsInTheCup()) return false;
    if (!IsResultDue()) return false;
    // Not a plain question: each true answer gives back one showing, which FinishActivity then
    // uses up. Call it once per attempt.
    --Storage().PopMainUICount;
    return true;
}

void Model::FinishActivity() {
    RaceRecord record = Storage();
    // On the first day the run goes on, since the second race is still to come.
    if (GetTwoDaySpeedRaceStartDayCount() != 1) record.Finished = true;
    if (record.PopMainUICount <= 1) record.PopMainUI = false;
    if (record.PopMainUI) return;
    record.PopMainUI = true;
    ++record.PopMainUICount;
    if (!UIManager::Instance().IsWindowOpen(Kind.RewardWindow)) OpenMain();
}

std::string Model::RaceName(int type) const { return Localized(Of(Kind.Texts.Names, type)); }

std::string Model::RaceIcon(int type) const {
    const SpeedRaceBase& base = *Tables().SpeedRaceBaseList.front();
    return Format("{0}/{1}", Kind.Atlas,
                  Of({base.IconBronze.c_str(), base.IconSilver.c_str(), base.IconGold.c_str()}, type));
}

void Model::ReleaseRes() const {
    auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
    resources.UnloadSpriteAtlasImmediateExist(Kind.Atlas);
    resources.UnLoadAllCache();
}

// --- Analytics ------------------------------------------------------------------------------------------------------

// Tells how many races of this type the save still knows of. Every run has had a qualifier.
void Model::SendSpeedRunStartBi(int lineUp) const {
    int type = GetCurrentTwoDaySpeedRaceType();
    // With saved types 0, 1, 2 and 3, a qualifier counts three runs and a gold race one.
    auto runs = std::ranges::count_if(RaceTypesOfAllRuns(),
                                      [=](int last) { return last == type || (type == Qualifier && last > 0); });
    ZovuzAD::SendGameEvent(Of(Kind.StartBi, type), std::to_string(runs), std::to_string(lineUp));
}

void Model::SendSpeedRunProgressBi(int progress) const {
    ZovuzAD::SendGameEvent(Of(Kind.ProgressBi, GetCurrentTwoDaySpeedRaceType()), std::to_string(progress));
}

void Model::SendFunnelBi(const char* event) const {
    if (Kind.FunnelName) ZovuzAD::SendGameEvent(event, Kind.FunnelName);
}

int Model::DebugGetNextDayRaceType() const {
    int type = GetCurrentTwoDaySpeedRaceType();
    // Tells tomorrow's race once the qualifier's goal is reached, and today's before that or on
    // the second day.
    return type == Qualifier && !IsRacing() ? NextRaceType() : type;
}

void Model::DebugResetStorage() {
    AI.ResetRaceAI();
    Storage().Whole.Clear();
    // The history lies outside the record, so clearing the record doesn't touch it.
    Past().RacePlayerLastComplete = 0;
    // Sets type and start mark again if the event is open. The call below starts the opponents in
    // other states too.
    UpdateActivityState();
    AI.StartRaceAI();
}

}  // namespace Race
