/*
 * Runs the daily flower tasks, from the server's tables to the rewards. InitFromServerData reads
 * the task rows and restores or draws the days; Tick then waits for the server's time, takes up
 * the run and looks once a second whether the day must change. The first level won starts the
 * first task, and StartTask is the one way into a day, be it at take-up, at the start or at a
 * change. Orders served in the latest level reach the task through AddTargetNum. The drawn days,
 * the last day and the joining are saved with the run, whereas the time of the last change is
 * saved outside it.
 */
#include "events/levelrush/LevelRushActivityModel.h"

#include <algorithm>
#include <numeric>

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/core/Random.h"
#include "events/common/frame/Utils.h"
#include "events/levelrush/EventLevelRushScheduleController.h"
#include "events/levelrush/LevelRushController.h"
#include "guide/story/DialogueModel.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "level/facts/GameBIManager.h"
#include "level/orders/OrderAttrManager.h"
#include "meta/home/HomeRows.h"
#include "meta/progress/window/LevelRewardProgressComponent.h"
#include "meta/worldmap/RestaurantNameController.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelMapModel.h"
#include "player/progress/HotelMapUtils.h"
#include "ui/common/CommonUtils.h"

using Ferrunkit::DebugUtil;

// --- How it meets the game ------------------------------------------------------------------------------------------

static LevelRushActivityModel& Rush() { return LevelRushActivityModel::Instance(); }

// CanDo implies a current task, so the pointer needs no check of its own here.
static SpritePtr FlowerOfToday() { return Rush().CanDo() ? Rush().GetCurTask()->FoodIconSprite() : nullptr; }
// Empty while the current level is itself the one that counts, so this icon and FlowerOfThisLevel
// don't show together.
static SpritePtr FlowerOfAnotherLevel() { return Rush().IsDoing() ? nullptr : FlowerOfToday(); }

static SpritePtr FlowerOfThisLevel() {
    return Rush().IsDoing() && HotelUtils::CanPlayLevel(ClientMgr::Instance().CurLevelId()) ? FlowerOfToday() : nullptr;
}

// A level completed by debug counts as if each marked order had been served.
static void ServeWholeQuota() {
    if (!Rush().IsDoing()) return;
    OrderAttrManager::Instance().SetOrderCountFinished(OrderAttrType::LevelRush, Rush().GetCurTask()->AddNum());
}

static const Activity::LiveEvent<LevelRushActivityModel> NAMELESS;
static const Registered<PlayButtonIcon> NAMELESS{
    {.Order = 70, .ForThisLevel = &FlowerOfThisLevel, .ForLatestLevel = &FlowerOfAnotherLevel}};
static const Registered<HotelNameBadge> NAMELESS{{&FlowerOfToday}};
static const Registered<LevelListener> NAMELESS{{.OnDebugComplete = &ServeWholeQuota}};

void LevelRushActivityModel::MeetGame() {
    Offer(Entrance{.Id = "LevelRush",
                   .Template = "EventLevelRush_UIEntrance",
                   .Opens = &LevelRushController::Open,
                   .When = {this, &LevelRushActivityModel::IsActivityOpened},
                   .ReportsShown = false});
    Offer(Popup{.Task = "CheckLevelRush", .When = {this, &LevelRushActivityModel::TryPop}});
    MeetLevels();
    AddEvent(EventEnum::HOTEL_LEVEL_PASS_CONTINUE, {this, &LevelRushActivityModel::OnLevelPass});

    // The same object is registered and, by the captured copy, removed at disposal, so the client
    // doesn't go on calling this model.
    ClientMgr::Ticked tick{this, &LevelRushActivityModel::Tick};
    ClientMgr::Instance().AddTick(tick);
    AtDispose([tick] { ClientMgr::Instance().RemoveTick(tick); });
}

// The marked orders form the loop of play: QuotaOf says how many to mark, and what was served is
// paid into the task by AddTargetNum. The warning appears only when there is something to lose.
void LevelRushActivityModel::MeetLevels() {
    Offer(MarkedOrders{.Mark = OrderAttrType::LevelRush,
                       .Count = {this, &LevelRushActivityModel::QuotaOf},
                       .Icon = &FlowerOfToday,
                       .Pays = [this](int count, int) { AddTargetNum(count); },
                       .Badge = Activity::OrderBadge::LevelRush,
                       .OnServed = [](int count) { GameBIManager::Instance().LevelInfo.LevelRushOrders = count; }});
    Offer(QuitWarning{.OnQuit = 8,
                      .OnDecline = 3,
                      .Window = "EventLevelRush/LevelRushFailed",
                      .ClosesFirst = true,
                      .Count = [this] { return OrdersServed(); },
                      .When = [this] { return OrdersServed() > 0 && IsDoing(); },
                      .Icon = &FlowerOfToday});
    Offer(LevelWidget{.Kind = eSchedule::LevelRush,
                      .Template = "EventLevelRush/UIEventLevelRushSchedule",
                      .When = [this](const LevelVisit&) { return IsDoing(); },
                      .Shows = {this, &LevelRushActivityModel::ShownBeside},
                      .Tip = "Tutorial_text_213",
                      .Adds = [](Node& widget, const LevelVisit&) { widget.Add<EventLevelRushScheduleController>(); },
                      .Seconds = 2});
}

// 0 marks no orders, which covers levels outside the event and days whose task can't be worked on.
int LevelRushActivityModel::QuotaOf(int levelId) {
    return IsDoing() && HotelMapUtils::CheckThemeActivityValid(ActivityType(), levelId) ? GetCurTask()->AddNum() : 0;
}

Activity::WidgetProgress LevelRushActivityModel::ShownBeside(const LevelVisit&) {
    // Reads the task without a check, relying on the widget being offered only while IsDoing
    // holds. The gain shows only after a win and is the smaller of two counts: 5 served with a
    // last gain of 3 shows 3.
    return {
        .Now = GetCurTask()->GetNum(),
        .Goal = GetCurTask()->TargetNum(),
        .Gained = LevelRewardProgressComponent::MarkSuccess() ? std::min(OrdersServed(), GetCurTask()->LastGain()) : 0};
}

bool LevelRushActivityModel::TryPop() {
    if (!IsOpen()) return false;
    // The introduction comes before a claimable reward. It opens the window through its callback,
    // so opening it here as well would do so twice.
    if (DialogueModel::Instance().TryShowDialogue(DialogueTriggerType::OnFirstLevelRush, "",
                                                  &LevelRushController::Open))
        return true;
    if (!CanClaim()) return false;
    LevelRushController::Open();
    return true;
}

// --- A run ----------------------------------------------------------------------------------------------------------

void LevelRushActivityModel::InitFromServerData(const Activity::Record& record) {
    EventBase::InitFromServerData(record);
    // A run ended by hand reads no tables and draws no days.
    if (record.ManualEnd) return;
    ReadTables(record.ConfigJson);
    InitStorageActivityData();
}

void LevelRushActivityModel::ReadTables(const std::string& configJson) {
    Tamberlo::Config::LevelRushConfigData tables(configJson);
    Require(tables.IsDataOK(), "there is no base row, or no task");
    for (const Row<LevelRushTaskRow>& row : tables.TaskCfgs) {
        Require(row->TaskCollectionValue > 0, "a task has no target");
        Require(!row->CollectionValueInLevel.empty(), "a task marks no orders");
    }
    // Taken over only after the checks on each row.
    _rows = tables.TaskCfgs;
}

// Clears what is held in memory, not the save. Resetting _isTakenUp makes Tick take up the next
// run from the start.
void LevelRushActivityModel::ForgetRun() {
    _rows = {};
    _tasks.clear();
    _curDay = 0;
    _nextResetTime = 0;
    _isTakenUp = false;
    ShownProgress.reset();
}

StorageLevelRushActivity& LevelRushActivityModel::GetData() const {
    // Creates the record when there is none, so even a read through GetData leaves an entry in the
    // save.
    return *Activity::Configure::GetData().ActivityLevelRush.GetOrAdd(StorageKey());
}

void LevelRushActivityModel::InitStorageActivityData() {
    // Called both on server data and at take-up, so a second call must not build the tasks again.
    if (!_tasks.empty()) return;
    // Asked before the first GetData, which would create the record and make this always true.
    if (!Activity::Configure::GetData().ActivityLevelRush.Has(StorageKey())) DebugUtil::Log("初始化LevelRush存档");
    // Days are drawn only while none are saved, so a restart keeps the player's tasks. If the run
    // had no length yet, nothing was drawn and the later call tries again.
    if (GetData().Data.empty()) {
        DebugUtil::Log("初始化LevelRush任务");
        DrawDays();
    }
    for (auto day : GetData().Data) {
        // A saved day whose row has left the tables is logged and skipped, so _tasks can have
        // gaps. Of two records for one day, the first stays.
        Row<LevelRushTaskRow> row = GetConfigByID(day->Id);
        if (!row) {
            DebugUtil::LogError("活动LevelRush 获取配置失败 id={0}", day->Id.Get());
        } else if (!_tasks.emplace(day->Day, std::make_shared<LevelRushTask>(day, row)).second) {
            DebugUtil::LogError("Repeat task {0}", day->Day.Get());
        }
    }
}

// No row comes twice before each has had its day.
void LevelRushActivityModel::DrawDays() {
    Random& random = Random::Instance();
    std::vector<int> order(_rows.size());
    std::iota(order.begin(), order.end(), 0);
    random.Shuffle(order);
    int rows = int(order.size());
    for (int day = 0; day < ActivityDays(); ++day) {
        // With 3 rows and 5 days, days 0 to 2 take the shuffled rows in turn, and days 3 and 4
        // take random ones that may repeat.
        const LevelRushTaskRow& row = *_rows[size_t(day < rows ? order[size_t(day)] : random.Range(0, rows))];
        auto record = LevelRushTask::Record::New();
        record->Day = day;
        record->Id = row.Id;
        record->TargetNum = row.TaskCollectionValue;
        GetData().Data.Add(record);
        DebugUtil::Log("生成LevelRush任务 day[{0}] id[{1}]", day, row.Id);
    }
}

// Who has joined stays, also on reaching a hotel where nobody can join.
bool LevelRushActivityModel::IsActivityOpened() {
    // These checks come before GetData, so an event that isn't open leaves no record behind.
    if (!EventBase::IsActivityOpened() || _rows.empty() || CommonUtils::GetLastSyncServerTime() == 0) return false;
    Saved<bool>& hasJoined = GetData().Valid;
    // Written through the reference into the save, so joining happens once and is not asked again.
    if (!hasJoined) hasJoined = !Activity::UtilsCustom::IsInLimitedMapNoLoopLevel();
    return hasJoined;
}

// --- What it answers ------------------------------------------------------------------------------------------------

bool LevelRushActivityModel::IsOpen() { return IsActivityOpenedWithRes() && GetData().IsPassLevel; }

bool LevelRushActivityModel::CanDo() {
    LevelRushTaskPtr task = GetCurTask();
    // Until the run is taken up, _curDay is a mere 0, and day 0's task would pass for today's.
    return task && _isTakenUp && IsOpen() && !task->IsGetReward() && !task->TimeOut();
}

bool LevelRushActivityModel::IsDoing() {
    // Only the player's latest level counts; replaying an earlier one does not.
    return CanDo() && ClientMgr::Instance().CurLevelId() == HotelMapModel::Instance().GetLatestLevelId();
}

std::vector<Activity::OwedReward> LevelRushActivityModel::Owes() {
    std::vector<Activity::OwedReward> owed;
    // The map is sorted by day, so rewards come out oldest first. Unlike CanClaim, this covers all
    // days, not just the current one.
    for (const auto& [day, task] : _tasks) {
        if (task->CanClaim()) owed.push_back(task->Reward());
    }
    return owed;
}

// Whether it is open can't be told before the server's time is known.
bool LevelRushActivityModel::CanPay() { return CommonUtils::GetLastSyncServerTime() == 0 || EventBase::CanPay(); }

bool LevelRushActivityModel::CanClaim() const { return GetCurTask() && GetCurTask()->CanClaim(); }

int64_t LevelRushActivityModel::ServerTime() { return int64_t(Activity::Utils::GetServerTime()); }

SpritePtr LevelRushActivityModel::GetSprite(const std::string& name) {
    return Ferrunkit::Asset::ResourcesManager::Instance().GetSprite("UIEventLevelRushAtlas/UIEventLevelRushAtlas",
                                                                    name);
}

int LevelRushActivityModel::ActivityDays() const {
    // Part days are cut off: seven and a half days give 7. A run without a length gives 0, and so
    // no tasks.
    return EndTime() > StartTime() ? int((EndTime() - StartTime()) / Activity::Utils::Day) : 0;
}

LevelRushTaskPtr LevelRushActivityModel::TaskOf(int day) const {
    auto found = _tasks.find(day);
    return found == _tasks.end() ? nullptr : found->second;
}

LevelRushTaskPtr LevelRushActivityModel::GetDataByDay(int day) const {
    // With days 0 to 6, day 9 gives day 6. The result can still be null for a gap or a negative
    // day, so callers must check it. TaskOf doesn't clamp, so GetCurTask is null past the end.
    return _tasks.empty() ? nullptr : TaskOf(std::min(day, _tasks.rbegin()->first));
}

Row<LevelRushTaskRow> LevelRushActivityModel::GetConfigByID(int id) const {
    return _rows.First(&LevelRushTaskRow::Id, id);
}

Row<LevelRushTaskRow> LevelRushActivityModel::GetConfigByDay(int day) const {
    // A day past the end gets the last task's row; the error is left for days without a task.
    if (LevelRushTaskPtr task = GetDataByDay(day)) return task->Cfg();
    DebugUtil::LogError("GetConfigByDay err {0}", day);
    return nullptr;
}

bool LevelRushActivityModel::IsGetReward(int day) const {
    return GetDataByDay(day) && GetDataByDay(day)->IsGetReward();
}

// --- From day to day ------------------------------------------------------------------------------------------------

void LevelRushActivityModel::Tick(float seconds) {
    // Tries on every tick until the run is taken up; the once-a-second pace begins after that.
    if (!_isTakenUp) return TakeUpRun();
    _sinceTick += seconds;
    if (_sinceTick < 1) return;
    _sinceTick = 0;
    if (IsActivityOpened()) ChangeDayIfDue();
}

// Which day it is can't be told before the server's time is known.
void LevelRushActivityModel::TakeUpRun() {
    if (_rows.empty() || GetState() != Activity::State::Open || CommonUtils::GetLastSyncServerTime() == 0) return;
    // Set before StartTask, whose CanDo check would otherwise fail and leave the entry unreported.
    _isTakenUp = true;
    DebugUtil::Log("servertime ok");
    InitStorageActivityData();  // a chain's run has no length until it begins
    // A player who hasn't begun gets no task yet; OnLevelPass starts it with the first win.
    if (GetData().IsPassLevel) StartTask();
    DebugUtil::Log("LevelRush init ok");
}

void LevelRushActivityModel::OnLevelPass() {
    constexpr int currentLevel = -1;
    // Later wins change nothing here, as IsPassLevel is already set.
    if (!_isTakenUp || GetData().IsPassLevel) return;
    // IsActivityOpened can make the player join, so it is asked only once the level has qualified.
    if (HotelMapUtils::CheckThemeActivityValid(ActivityType(), currentLevel) && IsActivityOpened()) ActivityStart();
}

void LevelRushActivityModel::ActivityStart() {
    GetData().IsPassLevel = true;
    DebugUtil::Log("LevelRush 通关后开启");
    // This time is shared between runs. Only the very first start sets it, so a later run goes on
    // from the last change.
    if (Save::Hotel().LevelRushResetTime == 0) {
        Save::Hotel().LevelRushResetTime = ServerTime();
        DebugUtil::Log("首次活动，赋值重置时间");
    }
    StartTask();
}

void LevelRushActivityModel::StartTask() {
    _curDay = ChooseDay();
    // Must run while LastDayIdx still names the old day; it is overwritten further down.
    if (_curDay != LastDayIdx()) SendOwed();  // its window only pays the current task
    LevelRushTaskPtr task = GetCurTask();
    // Past the last day there is no task. Returning here leaves LastDayIdx unchanged.
    if (!task) return DebugUtil::LogError("活动LevelRush 获取task失败 _curDay {0}", _curDay);
    task->SetEndTime();
    DebugUtil::Log("LevelRush 任务准备ok");
    // Comes after ChooseDay, which has to see the old reset time to tell that the day is over.
    RefreshResetTime();
    DebugUtil::Log("设置重置时间{0}", _nextResetTime);
    GetData().LastDayIdx = _curDay;
    DebugUtil::Log("LevelRush 活动任务初始化完成");
    CommonEvent::DispatchEvent(EventEnum::ACTIVITY_UPDATE);
    if (CanDo()) Report(OpsAction::ShowEntry, {std::to_string(task->Id())});
}

int LevelRushActivityModel::ChooseDay() const {
    // The last day stays while its midnight is ahead, or while its task is unclaimed and has time
    // left. Otherwise the run jumps to today: from day 2, coming back on day 5 gives 5, and days 3
    // and 4 are missed.
    LevelRushTaskPtr last = GetDataByDay(LastDayIdx());
    if (!last || NextResetTime() > 0 || (!last->IsGetReward() && last->LeftTime() > 0)) {
        DebugUtil::Log("使用上次数据 {0}", LastDayIdx());
        return LastDayIdx();
    }
    DebugUtil::Log(last->IsGetReward() ? "当前任务已完成，刷新下一天" : "当前任务时间到，刷新下一天");
    DebugUtil::Log("使用今日数据 {0}", GetDayNum());
    return GetDayNum();
}

void LevelRushActivityModel::RefreshResetTime() {
    constexpr auto day = int64_t(Activity::Utils::Day);
    // The midnight after the last change, by whole days: a change at 2.4 days gives 3. A change
    // exactly at 3 gives 4, never the same moment.
    _nextResetTime = (Save::Hotel().LevelRushResetTime / day + 1) * day;
}

void LevelRushActivityModel::ChangeDayIfDue() {
    LevelRushTaskPtr task = GetCurTask();
    if (!task) return;
    task->CheckTimeOut();
    RefreshResetTime();
    // Both must hold: the midnight has passed, and the task is claimed or has run out. An
    // unfinished task with time left therefore lives on past midnight.
    if (NextResetTime() > 0 || !(task->IsGetReward() || task->TimeOut())) return;
    DebugUtil::Log("第二天任务刷新");
    // Moves the saved time, but _nextResetTime keeps the passed midnight until StartTask has
    // chosen the day. Refreshing it in between would make ChooseDay keep the old one.
    Save::Hotel().LevelRushResetTime = ServerTime();
    StartTask();
    CommonEvent::DispatchEvent(EventEnum::HOTEL_LEVELRUSH_NEXTDAY);
    CommonEvent::DispatchEvent(EventEnum::ACTIVITY_UPDATE);
}

void LevelRushActivityModel::AddTargetNum(int count) {
    // Orders served when the task can't be worked on are dropped. The check also ensures a current
    // task for the reference below.
    if (!IsDoing()) return;
    LevelRushTask& task = *GetCurTask();
    task.AddTarget(count);
    Report(OpsAction::Progress, {std::to_string(task.Id()), std::to_string(task.GetNum())});
}
