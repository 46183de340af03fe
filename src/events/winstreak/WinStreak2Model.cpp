/*
 * Keeps the win streak and the boxes it reaches, and ties them to the entrance, the pop-up, the
 * level widget and the reports. A counted level's start places the streak, and its end settles it
 * one higher, up to the maximum, or at 0. WinLevelRewardMax holds the best streak, so a box once
 * reached is still owed after a break. Boxes are paid in the order of their wins, and the saved
 * LastRewardStage is the index of the next one. ReadTables has to run first, since the maximum and
 * the boxes come from it.
 */
#include "events/winstreak/WinStreak2Model.h"

#include "app/core/DebugUtil.h"
#include "engine/data/Json.h"
#include "events/common/frame/Utils.h"
#include "events/common/views/RewardChest.h"
#include "events/winstreak/UIMain.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/present/Rewards.h"
#include "player/analytics/LevelInfo.h"
#include "player/progress/HotelMapUtils.h"
#include "ui/cheats/Cheat.h"
#include "ui/texts/LocalizationManager.h"

using Ferrunkit::DebugUtil;

namespace WinStreak2 {

using Model = WinStreak2Model;

static const Activity::LiveEvent<Model> NAMELESS;
// The model is asked for only when a report is filled, not while the static objects are being
// built.
static const Registered<LevelListener> NAMELESS{
    {.FillReport = [](LevelInfo& report) { Model::Instance().FillReport(report); }}};

// --- How it meets the game ------------------------------------------------------------------------------------------

void Model::MeetGame() {
    Offer(Entrance{.Id = "WinStreak2",
                   .Template = "WinStreak2_UIEntrance",
                   .Opens = [] { UIMain::Open(false); },
                   .When = {this, &Model::IsActivityOpened}});
    Offer(Popup{.Task = "WinStreak2Model", .Opens = {this, &Model::AutoPop}, .When = {this, &Model::CheckAutoPop}});
    Offer(GoldenOrders{.Mark = OrderAttrType::WinStreak2, .Count = {this, &Model::GetGoldenOrderCount}});
    Offer(QuitWarning{.OnQuit = 7,
                      .OnDecline = 2,
                      .Window = "WinStreak2/UIWinStreakWarning",
                      .Count = {this, &Model::GetWinLevelContinuousAmount},
                      .When = {this, &Model::NeedWarning},
                      .OnGiveUp = [this] { ReportBroken(GetWinLevelContinuousAmount()); }});
    OfferWidget();
    AddEvent(EventEnum::HotelLevelStart, {this, &Model::OnLevelStart});
    AddEvent(EventEnum::HotelLevelEnd, {this, &Model::OnLevelEnd});
    // ForgetRun sets _levelId to 0, so OnLevelEnd ignores a level end that is heard after the
    // quit.
    AddEvent(EventEnum::HotelLevelQuit, {this, &Model::ForgetRun});
}

void Model::OfferWidget() {
    auto showBox = [this](Node& button) { Activity::ShowChestTipBeside(GetRewardInfoTips(GetCurrentStage()), button); };
    Offer(LevelWidget{
        .Kind = eSchedule::WinStreak2,
        .Template = "WinStreak2/UIWinStreakSchedule",
        .When =
            [this](const LevelVisit& visit) {
                // On the result screen the level that counts is the one at whose start the streak
                // was placed. While _levelId is 0 nothing matches, and no widget is made.
                bool isCounted = IsLevelMatch(visit.IsResult ? _levelId : visit.LevelId);
                if (!isCounted) DebugUtil::Log("WinStreak2 UISchedule TryCreate fail : IsLevelMatch false");
                return isCounted;
            },
        .Shows =
            [this](const LevelVisit&) {
                // OnLevelEnd leaves the streak from before the level in LastWinCount. A win from 3
                // to 4 gives a change of 1, a loss at 3 gives -3, and a win at the maximum gives
                // 0.
                int wins = GetWinLevelContinuousAmount();
                return WidgetProgress{wins, MaxWinLevelAmount, wins - LastWinCount};
            },
        .Text = [](int wins) { return Localized("UI_win_streak_count", wins); },
        .Icon = [this] { return GiftBagOpenController::GetChestSprite(GetRewardBoxType(GetCurrentStage())); },
        .IsLit = {this, &Model::CanGetReward},
        .OnTap = showBox,
        .Adds = [](Node&, const LevelVisit&) { DebugUtil::Log("WinStreak2 UISchedule TryCreate success"); },
        .IfClosed = [] { DebugUtil::Log("WinStreak2 UISchedule TryCreate fail : IsActivityOpened false"); }});
}

// Each call makes a new object over the same saved time, so the Mark in AutoPop is seen by a later
// IsDue in CheckAutoPop.
Activity::OnceADay Model::DailyPop() const {
    return OnceADay(GetStorageActivityData().LastAutoOpenTime, OnceADay::Milliseconds, OnceADay::Device);
}

bool Model::CheckAutoPop() {
    // LastWinCount is what the player saw last. Closing the window sets it to the current streak,
    // so a break pops up until it has been seen.
    bool isJustBroken = GetWinLevelContinuousAmount() == 0 && LastWinCount != 0;
    return isJustBroken || CanGetReward() || DailyPop().IsDue();
}

void Model::AutoPop() {
    // Marked whatever the cause was, so a pop-up for a break or a box also uses up the daily one.
    DailyPop().Mark();
    UIMain::Open(true);
}

bool Model::NeedWarning() { return IsIn(Phase::Play) && IsLevelMatch(-1) && GetWinLevelContinuousAmount() > 0; }

// --- A run ----------------------------------------------------------------------------------------------------------

void Model::InitFromServerData(const Activity::Record& record) {
    EventBase::InitFromServerData(record);
    ReadTables(record.ConfigJson);
    // Without this a streak of 0 at loading could pass for one that has just been broken.
    LastWinCount = GetWinLevelContinuousAmount();
}

void Model::ReadTables(const std::string& configJson) {
    auto& tables = Tamberlo::Config::WinStreak2::WinStreak2ConfigManager::Instance();
    tables.InitConfig(configJson);
    // The tables can be read again, and old rows must not mix with the new ones.
    _goldenOrders.clear();
    _stages.clear();
    Require(!tables.BaseList.empty(), "there is no base row");
    MaxWinLevelAmount = tables.BaseList.front()->MaxWinLevelAmout;
    // GetProgress and the window's bar divide by this number, so it can't be 0.
    Require(MaxWinLevelAmount > 0 && MaxWinLevelAmount <= MostWins, "the longest streak is none");

    for (const Row<Config>& row : tables.ConfigList) {
        // Noted before the check for a box: a row without items still sets the golden orders for
        // its number of wins.
        _goldenOrders[row->WinTimes] = row->GoldOrder;
        if (row->Item.empty() || row->Count.empty()) continue;
        // The streak is capped at the maximum, so a box beyond it would never open.
        Require(row->WinTimes >= 1 && row->WinTimes <= MaxWinLevelAmount, "a box can't be reached");
        Require(row->Count.size() >= row->Item.size(), "an item has no count");
        Require(row->ChestShow >= 1 && row->ChestShow <= 3, "a box has no look");
        _stages.push_back(row);
    }
    // Owes stops at the first box not reached, and LastRewardStage is an index into this order, so
    // both need it sorted by wins. Boxes with equal wins keep the order of the table.
    std::ranges::stable_sort(_stages, {}, [](const Row<Config>& row) { return row->WinTimes; });
}

// Asking has effects: it may end the run by hand once all boxes are claimed, and it saves that the
// player has joined.
bool Model::IsActivityOpened() {
    if (!EventBase::IsActivityOpened()) return false;
    if (IsRewardAllClaimed()) {
        if (Mode() == Activity::ActivityMode::CustomMode && !ManualEnd()) SetManualEnd(true);  // its chain moves on
        return false;
    }
    Saved<bool>& hasJoined = GetStorageActivityData().Valid;
    // Once true, the map is not asked about again, so a later change of map can't shut the player
    // out of this record.
    if (!hasJoined) hasJoined = !Activity::UtilsCustom::IsInLimitedMapNoLoopLevel();
    return hasJoined;
}

StorageActivityWinStreak2& Model::GetStorageActivityData() const {
    return *Activity::Configure::GetData().ActivityWinStreak2.GetOrAdd(StorageKey());
}

void Model::ForgetRun() {
    _levelId = 0;
    _streak.Forfeit();
    _rewardMark.Forfeit();
}

// --- The streak -----------------------------------------------------------------------------------------------------

int Model::GetWinLevelContinuousAmount() {
    // Read through _streak, as the streak is placed there between a level's start and end. A
    // closed event counts as a streak of 0.
    return IsActivityOpened() ? _streak.Value(GetStorageActivityData().WinLevelContinuousAmount) : 0;
}

int Model::GetWinLevelReward() {
    return IsActivityOpened() ? _rewardMark.Value(GetStorageActivityData().WinLevelReward) : 0;
}

float Model::GetProgress() {
    int streak = GetWinLevelContinuousAmount();
    return streak > 0 ? std::min(1.0f, float(streak) / float(MaxWinLevelAmount)) : 0;
}

bool Model::IsLevelMatch(int levelId) const {
    // 0 stands for no counted level in _levelId, so it must not match.
    return levelId != 0 && HotelMapUtils::CheckThemeActivityValid(ActivityType(), levelId);
}

int Model::GetGoldenOrderCount() {
    int streak = GetWinLevelContinuousAmount();
    if (streak < 1 || streak > MaxWinLevelAmount || !IsLevelMatch(-1)) return 0;
    // Only an exact row counts: with rows for 3 and 5 wins, a streak of 4 gives no golden orders.
    auto orders = _goldenOrders.find(streak);
    return orders == _goldenOrders.end() ? 0 : orders->second;
}

void Model::OnLevelStart(const BaseEvent& event) {
    int levelId = event.Get<int>(0);
    // A second start while the streak is still placed changes nothing, so it isn't placed twice
    // and _levelId stays.
    if (!IsActivityOpened() || _streak.IsPlaced() || !IsLevelMatch(levelId)) return;
    _levelId = levelId;
    StorageActivityWinStreak2& record = GetStorageActivityData();
    // Noted before the level can break the streak. With 5 wins here and the box at 5 unpaid, a
    // loss settles the streak at 0, but Owes still finds 5 and keeps the box.
    record.WinLevelRewardMax = std::max(record.WinLevelRewardMax.Get(), record.WinLevelContinuousAmount.Get());
    _streak.Place(record.WinLevelContinuousAmount);
    _rewardMark.Place(record.WinLevelReward);
}

void Model::OnLevelEnd(const BaseEvent& event) {
    // An end counts only when OnLevelStart has noted a level.
    if (_levelId == 0 || !IsActivityOpened() || !IsLevelMatch(event.Get<int>(0))) return;
    StorageActivityWinStreak2& record = GetStorageActivityData();
    bool isWon = event.Get<bool>(1);
    // Read before settling: the widget, the window's bar and the report of a break all need the
    // streak from before this level.
    LastWinCount = GetWinLevelContinuousAmount();
    // With a maximum of 10, a win at 9 gives 10 and a win at 10 stays there.
    _streak.Settle(record.WinLevelContinuousAmount, isWon ? std::min(LastWinCount + 1, MaxWinLevelAmount) : 0);
    _rewardMark.Settle(record.WinLevelReward, isWon ? GetWinLevelReward() : 0);
    if (isWon) return;
    // A loss counts here even when there was no streak to break.
    ++record.LevelFailAmount;
    ReportBroken(LastWinCount);
}

void Model::ReportBroken(int streak) { Report(OpsAction::Progress, {"quit", std::to_string(streak)}); }

// The level's end is heard a frame later: streak and failures are still those from before it.
void Model::FillReport(LevelInfo& report) {
    const ClientMgr& client = ClientMgr::Instance();
    if (client.CurMapMode == eMapMode::ChallengeCup || !IsActivityOpened() || !GetStorageActivityData().IsOpened)
        return;
    bool isWon = HotelLevelCollection::Instance().IsSuccess();
    // This level's loss isn't saved yet, so it is added here: 2 saved failures and a loss are
    // written as 3.
    int failures = GetStorageActivityData().LevelFailAmount + (isWon ? 0 : 1);
    ReportGoldenOrders(report);
    report.WinStreak2Level = Json::Object({{"win_count", std::to_string(GetWinLevelContinuousAmount() + 1)},
                                           {"level_id", std::to_string(client.CurLevelId() - 1)},
                                           {"is_level_success", isWon ? "1" : "0"},
                                           {"level_fail_amount", std::to_string(failures)},
                                           {"map_id", std::to_string(client.CurMapId())}})
                                 .Write();
}

// --- Boxes ----------------------------------------------------------------------------------------------------------

int Model::GetCurrentStage() { return IsActivityOpened() ? GetStorageActivityData().LastRewardStage.Get() : 0; }

bool Model::CanGetReward() { return IsActivityOpened() && !Owes().empty(); }

Rewards::Items Model::GetRewardInfoTips(int stage) const {
    // at() throws for a stage without a box, so callers have to stay below RewardCount().
    return Rewards::Of(_stages.at(stage)->Item, _stages.at(stage)->Count);
}

// An item listed twice becomes one entry: 2 and 3 of the same item give 5, at the place where it
// first came.
static Rewards::Items SummedByItem(const Rewards::Items& items) {
    Rewards::Items sums;
    for (const ItemData& item : items) {
        auto sum = std::ranges::find(sums, item.Id, &ItemData::Id);
        if (sum == sums.end()) {
            sums.push_back(item);
        } else {
            sum->Count += item.Count;
        }
    }
    return sums;
}

// A box stays reached when the streak breaks.
std::vector<Activity::OwedReward> Model::Owes() {
    const StorageActivityWinStreak2& record = GetStorageActivityData();
    // The larger of the current and the best streak counts, so neither a break nor a win not yet
    // noted in the maximum loses a box.
    const int streak = std::max(_streak.Value(record.WinLevelContinuousAmount), record.WinLevelRewardMax.Get());
    std::vector<Activity::OwedReward> owed;
    // With boxes at 3, 5 and 8 wins, LastRewardStage 1 and a best streak of 6, only the box at 5
    // is owed: the one at 3 is paid, and the one at 8 ends the loop.
    for (int stage = record.LastRewardStage; stage < RewardCount(); ++stage) {
        if (streak < GetRewardBoxLevel(stage)) break;
        owed.push_back({.Id = std::to_string(stage),
                        .Items = SummedByItem(GetRewardInfoTips(stage)),
                        .Reason = ItemChangeReason::Winstreak2,
                        .Chest = GetRewardBoxType(stage),
                        .Settle = [this, stage] { OnPaid(stage); }});
    }
    return owed;
}

void Model::OnPaid(int stage) {
    for (ItemData item : SummedByItem(GetRewardInfoTips(stage))) {
        DebugUtil::Log("GetReward:{0} - {1}", item.Id, item.Count);
    }
    // Read before LastRewardStage moves on. Once all boxes are claimed the event counts as closed,
    // and the streak would then read as 0.
    GetStorageActivityData().WinLevelReward = GetWinLevelContinuousAmount();
    // From here on Owes starts after this box, which keeps it from being paid again.
    GetStorageActivityData().LastRewardStage = stage + 1;
    Report(OpsAction::Reward);
}

// --- Cheats ---------------------------------------------------------------------------------------------------------

std::string Model::Debug_ResetAll() {
    GetStorageActivityData().Clear();
    // A streak placed at a level's start would otherwise outlive the cleared save.
    ForgetRun();
    RefreshEntrances();
    return "Reset All";
}

std::string Model::Debug_SetWinTimes(int wins) {
    StorageActivityWinStreak2& record = GetStorageActivityData();
    // Strictly fewer wins, so that a box at exactly this number is still to be opened. With boxes
    // at 3, 5 and 8, setting 5 wins makes passed 1 and leaves the box at 5 owed.
    int passed = int(std::ranges::count_if(_stages, [=](const Row<Config>& row) { return row->WinTimes < wins; }));
    record.WinLevelContinuousAmount = record.WinLevelRewardMax = wins;
    record.LastRewardStage = passed;
    // Takes the wins of the last box passed, 3 in that example. When none is passed, the max keeps
    // the index at 0 and the first box is used.
    if (wins != 0 && !_stages.empty()) record.WinLevelReward = GetRewardBoxLevel(std::max(passed - 1, 0));
    RefreshEntrances();
    return Format("winTimes:{0}\nrewardLevel:{1}\nrewardLevelMax:{0}", wins, record.WinLevelReward.Get());
}

static Model& RunningModel() {
    // Refused before any cheat touches the save, since there is no record to change without a
    // running event.
    if (!Model::Instance().Entity()) throw CheatRefused("the win streak isn't running");
    return Model::Instance();
}

static std::vector<DebugCfg> GetWinStreak2Cfgs() {
    return {{"重置活动数据", "Reset", [](auto&) { RunningModel().Debug_ResetAll(); }, CheatPanel::Closes},
            {"设置为指定进度", "Set the wins (1: count)",
             [](auto& in) { RunningModel().Debug_SetWinTimes(in.Number()); }, CheatPanel::Closes}};
}

static const Registered<CheatTab> NAMELESS{{41, "连赢活动2", "Win streak", &GetWinStreak2Cfgs}};

}  // namespace WinStreak2
