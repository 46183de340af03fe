/*
 * Runs the welcome event on the saved record: when it opens, which gift, task and bundle are due,
 * and what has been paid. Days and deadlines are counted from OpenTime, and IsEventOpen both
 * answers and, when a return is due, starts a new run with a cleared record. Level events feed the
 * task of the current day: a start remembers the level, a won end adds to the progress, and a full
 * task is listed by Owes until it is settled. Purchases come in from the store through the
 * registered grant.
 */
#include "events/recall/RecallModel.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "assets/personas/PlayerPropertiesManager.h"
#include "config/core/HotelConfigManager.h"
#include "events/common/frame/Utils.h"
#include "events/common/offers/Event.h"
#include "events/common/offers/SoldBundles.h"
#include "events/recall/UIRecallBundle.h"
#include "events/recall/UIRecallTaskSchedule.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/home/entrances/UIEntrance.h"
#include "meta/present/GiftBagOpenController.h"
#include "net/BIManager.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelMapModel.h"
#include "save/Save.h"
#include "services/store/StoreModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

using Activity::OpsAction;
using Ferrunkit::DebugUtil;
using Tamberlo::ConfigHub::Recall::RecallBase;
using Tamberlo::ConfigHub::Recall::RecallConfigManager;

static const Registered<StartStep> NAMELESS{{RecallModel::TypeName, [] { RecallModel::Instance().Init(); }}};
static const Activity::OtherDebtor<RecallModel> NAMELESS;
static const Registered<ProductGrant> NAMELESS{
    {StoreModel::eProductType::Recall,
     [](const HotelShopConfig& product, ItemChangeReason) { RecallModel::Instance().OnPurchase(product.Id); }}};

constexpr int ContentVersion = 1;
constexpr int64_t SecondMs = Activity::Utils::Second, DayMs = Activity::Utils::Day;

// Just the first row counts. A row without OpenArg is treated as no config, which lets IsReturnDue
// index the list without checking that it is empty.
static Row<RecallBase> BaseRow() {
    Rows<RecallBase> rows = RecallConfigManager::Instance().GetConfig<RecallBase>();
    return rows.empty() || rows[0]->OpenArg.empty() ? nullptr : rows[0];
}

static void Report(OpsAction action, const std::vector<std::string>& parameters = {}) {
    using Ferrunkit::Network::BI::BIManager;
    BIManager::Instance().SendCommonOpsEvent("OPS_EVENT_TYPE_RECALL", "0", BIManager::OpsEventAction(action),
                                             parameters);
}

template <class Record>
static void GrantRow(const Record& row, const char* log, const char* source, int day) {
    Rewards::Items items = Rewards::Of(row.ItemId, row.ItemCount);
    for (ItemData item : items) DebugUtil::Log("{0}:{1} - {2}", log, item.Id, item.Count);
    Rewards::Grant(items, {ItemChangeReason::ActivityRecall, source, std::to_string(day)});
}

void RecallModel::Init() {
    // A second call must do nothing, or each level event would be handled twice.
    if (std::exchange(_isInitialized, true)) return;
    ControlCenterModel::Instance().RegisterSchedule(eSchedule::RecallTask, &UIRecallTaskSchedule::TryCreate);
    EventDispatcher& bus = EventDispatcher::Instance();
    bus.AddEventListener(EventEnum::HotelLevelStart, {this, &RecallModel::OnLevelStart});
    bus.AddEventListener(EventEnum::HotelLevelEnd, {this, &RecallModel::OnLevelEnd});
    bus.AddEventListener(EventEnum::HotelLevelQuit, {this, &RecallModel::OnLevelQuit});
}

StorageEventRecall& RecallModel::Data() const { return Save::Hotel().RecallData; }

void RecallModel::ReportEntranceShown() {
    if (!std::exchange(_hasShownEntrance, true)) Report(OpsAction::ShowEntry);
}

// --- When it is open ------------------------------------------------------------------------------------------------

uint64_t RecallModel::SyncTime() const {
    int64_t time = CommonUtils::GetLastSyncServerTime();
    // The offset must not touch 0, or an unknown time would pass for a real one.
    return time == 0 ? 0 : uint64_t(time + _debugDayOffset * DayMs);
}

int RecallModel::GetDay(uint64_t time) const {
    if (time == 0) time = SyncTime();
    // The division drops the rest: 30 hours after the opening it gives 1, and 23 hours after it 0.
    return time == 0 ? -1 : int((int64_t(time) - int64_t(Data().OpenTime.Get())) / DayMs);
}

int64_t RecallModel::GetEventLeftTime() const {
    int64_t passed = int64_t(Activity::Utils::GetServerTime() - Data().OpenTime) + _debugDayOffset * DayMs;
    Row<RecallBase> base = BaseRow();
    // With a Duration of 259200 seconds and two days passed, 259200000 - 172800000 leaves 86400000
    // ms. A start that still lies ahead gives 0, as does a missing config.
    return base && passed >= 0 ? std::max<int64_t>(0, base->Duration * SecondMs - passed) : 0;
}

bool RecallModel::IsEventOpen() {
    uint64_t now = SyncTime(), openTime = Data().OpenTime;
    Row<RecallBase> base = BaseRow();
    if (now == 0) {
        DebugUtil::Log("[recall] IsEventOpen: lastSyncServerTime({0}) is not valid.", now);
        return false;
    }
    if (!base) {
        DebugUtil::Log("[recall] IsEventOpen: config is null.");
        return false;
    }
    // A running event is answered here, before any look at the absence, so another return can't
    // restart it midway.
    if (openTime != 0 && now < openTime + uint64_t(base->Duration * SecondMs)) return true;
    if (!IsReturnDue(now)) return false;
    // Counted before BeginAt, which carries the number over, so the next return is measured by the
    // next entry of OpenArg.
    ++Data().OpenTimes;
    BeginAt(now);
    DebugUtil::Log("[recall] trigger: reset data");
    return true;
}

// Until this start's record of the player has come, the last login that is known is one too old.
bool RecallModel::IsReturnDue(uint64_t now) const {
    using Ferrunkit::Network::PlayerProperties::PlayerPropertiesManager;
    if (!NoticesAbsence || !PlayerPropertiesManager::Instance().IsInitialized()) return false;

    const RecallBase& base = *BaseRow();
    // Each opening moves on to the next entry, and the last one then stays: with three entries,
    // OpenTimes 0 takes the first and 5 the third.
    int away = base.OpenArg[std::min(size_t(Data().OpenTimes.Get()), base.OpenArg.size() - 1)];
    uint64_t openTime = Data().OpenTime;
    int64_t passed = int64_t(now - openTime) / SecondMs;
    if (openTime != 0 && passed < 0) {
        DebugUtil::Log("[recall] IsEventOpen: OpenTime({0}) >= lastSyncServerTime({1}).", openTime, now);
        return false;
    }
    // The same span must also lie between two openings, counted from the last start and not from
    // its end.
    if (openTime != 0 && passed < away) {
        DebugUtil::Log("[recall] IsEventOpen: lastOpenTime({0}), sync({1}), delta({2}), need({3})", openTime, now,
                       passed, away);
        return false;
    }

    using Activity::UtilsCustom::CheckOpenType;
    const int absence[] = {int(Activity::OpenType::SinceLastLogin)}, seconds[] = {away};
    // Both must hold: the type the config asks for, and an absence of that many seconds since the
    // last login.
    bool isDue = CheckOpenType(base.OpenType, base.OpenTypeParam) && CheckOpenType(absence, seconds);
    if (!isDue) DebugUtil::Log("[recall] IsEventOpen: CheckOpenType is false.");
    return isDue;
}

void RecallModel::BeginAt(uint64_t time) {
    StorageEventRecall& data = Data();
    // Clear wipes the count of openings too, so it is kept aside and put back.
    int openings = data.OpenTimes;
    data.Clear();
    data.OpenTimes = openings;
    data.OpenTime = time;
    UIEntranceUpdate{{BundleEntrance, TaskEntrance}}.Dispatch();
}

// --- The gift of the day --------------------------------------------------------------------------------------------

std::vector<Row<RecallModel::Login>> RecallModel::LoginConfigs() const {
    std::vector<Row<Login>> ladder;
    for (const Row<Login>& row : RecallConfigManager::Instance().GetConfig<Login>()) {
        if (row->Version == ContentVersion) ladder.push_back(row);
    }
    std::ranges::stable_sort(ladder, {}, [](const Row<Login>& row) { return row->Day; });
    return ladder;
}

int RecallModel::LoginBonusTimes() const { return Data().LoginBonusTimes; }

bool RecallModel::LoginCanGetReward() {
    // IsEventOpen comes first, since it may clear the record that the other two conditions read.
    return IsEventOpen() && size_t(LoginBonusTimes()) < LoginConfigs().size() && IsNewDaySince(Data().LoginBonusTime);
}

std::optional<RecallModel::LoginGift> RecallModel::DueLoginGift() {
    if (!LoginCanGetReward()) return std::nullopt;
    return LoginGift{LoginConfigs()[size_t(LoginBonusTimes())], LoginBonusTimes(), SyncTime()};
}

void RecallModel::LoginGetReward(const LoginGift& gift) {
    // The index is the number of gifts taken when this one was shown. Once it is paid the number
    // has moved on, so a second call with the same gift does nothing.
    if (gift.Index != LoginBonusTimes()) return;
    int day = GetDay(gift.ShownAt);
    GrantRow(*gift.Config, "LoginGetReward", "login", day);
    // The time of showing, not of taking: shown before the day turns and taken after it, the gift
    // leaves the new day's one due.
    Data().LoginBonusTime = gift.ShownAt;
    ++Data().LoginBonusTimes;
    Report(OpsAction::Reward, {"login", std::to_string(day)});
}

// --- The task of the day --------------------------------------------------------------------------------------------

Rows<RecallModel::Task> RecallModel::TaskConfigs() const {
    return RecallConfigManager::Instance().GetConfig<Task>().Where(
        [](const Task& task) { return task.Version == ContentVersion; });
}

Row<RecallModel::Task> RecallModel::GetConfigTask(int day) const {
    if (day == Today) day = GetDay();
    Rows<Task> tasks = TaskConfigs();
    // Days are positions in the filtered list, counted from 0. An unknown day is -1 and finds
    // none.
    return day >= 0 && size_t(day) < tasks.size() ? tasks[size_t(day)] : nullptr;
}

StorageEventRecallTask* RecallModel::GetDataTask(int day) const {
    if (day == Today) day = GetDay();
    // GetOrAdd creates the record, so the check for a task keeps days without one out of the save.
    return GetConfigTask(day) ? &*Data().Tasks.GetOrAdd(day) : nullptr;
}

RecallModel::TaskStatus RecallModel::TaskGetStatus(int day, int levelId) {
    using enum TaskStatus;
    if (!IsEventOpen()) return None;
    if (levelId == 0) levelId = _levelId;
    if (levelId > 0 && HotelConfigManager::Instance().IsLoopLevelNotLastMap(levelId)) return None;

    int today = GetDay();
    if (day == Today) day = today;
    Row<Task> task = GetConfigTask(day);
    if (!task) return None;
    if (day > today) return Locked;
    const StorageEventRecallTask& record = *GetDataTask(day);
    // Done goes before Miss, so a past day that was paid stays Done, while one that was full but
    // unpaid is Miss.
    if (record.TaskFinishTime != 0u) return Done;
    if (day < today) return Miss;
    return record.TaskProgress >= task->ObjectiveValue ? Reach : Doing;
}

RecallModel::TaskTarget RecallModel::GetTaskTargetType() const {
    Row<Task> task = GetConfigTask();
    return task ? TaskTarget(task->ObjectiveType) : TaskTarget::None;
}

// Those targets are numbered as the goals of a level.
static bool IsLevelGoal(RecallModel::TaskTarget target) {
    return target >= RecallModel::TaskTarget::Money && target <= RecallModel::TaskTarget::MatchRoom;
}

SpritePtr RecallModel::GetTaskTargetSprite() const {
    TaskTarget target = GetTaskTargetType();
    if (target == TaskTarget::PassLevel) return HotelUtils::GetCommonSprite("icon_passlevel");
    return IsLevelGoal(target) ? HotelUtils::GetMainObjectiveSprite(eConditionType(target)) : nullptr;
}

std::string RecallModel::GetTaskTargetString() const {
    switch (GetTaskTargetType()) {
        case TaskTarget::PassLevel: return Localized("UI_event_recall_task_01");
        case TaskTarget::Like: return Localized("UI_event_recall_task_02");
        case TaskTarget::Satisfaction: return Localized("UI_event_recall_task_03");
        case TaskTarget::Money: return Localized("UI_event_recall_task_04");
        case TaskTarget::MatchRoom: return Localized("UI_event_recall_task_05");
        default: return "";
    }
}

void RecallModel::OnLevelStart(const BaseEvent& event) {
    int levelId = event.Get<int>(0);
    // The level is passed in, as _levelId may still hold the previous one. Any status but Doing
    // leaves 0, and the end of that level then counts nothing.
    _levelId = TaskGetStatus(Today, levelId) == TaskStatus::Doing ? levelId : 0;
    if (_levelId == 0) return;
    Report(OpsAction::Play, {std::to_string(levelId)});
    DebugUtil::Log("OnLevelStart - LevelId:{0}", levelId);
}

// A level counts for the day on which it ends.
void RecallModel::OnLevelEnd(const BaseEvent& event) {
    bool isWon = event.Get<bool>(1);
    // The status is asked again, as the day may have turned during the level; the progress then
    // goes to the new day's task.
    if (isWon && _levelId != 0 && TaskGetStatus() == TaskStatus::Doing) CountWonLevel();
    _levelId = 0;
}

void RecallModel::CountWonLevel() {
    TaskTarget target = GetTaskTargetType();
    if (target == TaskTarget::None) return;
    if (target != TaskTarget::PassLevel && !IsLevelGoal(target)) {
        return DebugUtil::LogError("[recall] a task can't have the target {0}", int(target));
    }
    int amount = IsLevelGoal(target) ? HotelLevelCollection::Instance().GetCurrent(eConditionType(target)) : 1;
    StorageEventRecallTask& record = *GetDataTask();
    // Capped at the goal: 8 of 10 and 5 more gives 10, at which the status becomes Reach.
    record.TaskProgress = std::min(record.TaskProgress + amount, GetConfigTask()->ObjectiveValue);
    DebugUtil::Log("OnLevelSuccess - t:{0}, v:{1}, progress:{2}", int(target), amount, int(record.TaskProgress));
}

bool RecallModel::TaskGetReward(int day) {
    // Goes through Owes, so a task that isn't full or is already settled finds no entry and gives
    // false. Settle marks it paid, so a second call grants nothing.
    for (const Activity::OwedReward& reward : Owes()) {
        if (reward.Id != std::to_string(day)) continue;
        for (ItemData item : reward.Items) DebugUtil::Log("TaskGetReward:{0} - {1}", item.Id, item.Count);
        Rewards::Grant(reward.Items, reward.Reason);
        reward.Settle();
        return true;
    }
    return false;
}

std::string RecallModel::RunKey() const {
    return Data().OpenTime == 0u ? "" : "Recall_" + std::to_string(Data().OpenTime.Get());
}

uint64_t RecallModel::EndOfDay(int day) const {
    // In the server's own time, so the cheat's offset is taken out: with an offset of 1, day 1
    // ends one day after OpenTime. A negative count still works, as unsigned addition wraps.
    return Data().OpenTime + uint64_t((day + 1 - _debugDayOffset) * DayMs);
}

std::vector<Activity::OwedReward> RecallModel::Owes() {
    constexpr uint64_t minute = 60 * Activity::Utils::Second;  // the day may end while its window fills the bar
    std::vector<Activity::OwedReward> owed;
    // Goes by the saved progress and not by TaskGetStatus, so a full task stays listed after its
    // day or the event has ended; Until carries the deadline.
    for (auto [day, record] : Data().Tasks) {
        Row<Task> task = GetConfigTask(day);
        if (!task || record->TaskFinishTime != 0u || record->TaskProgress < task->ObjectiveValue) continue;
        auto settle = [this, day = day, record = record] {
            record->TaskFinishTime = std::max(SyncTime(), Data().OpenTime.Get());  // never 0, which would be unpaid
            Report(OpsAction::Reward, {"task", std::to_string(day)});
        };
        owed.push_back({.Id = std::to_string(day),
                        .Items = Rewards::Of(task->ItemId, task->ItemCount),
                        .Reason = {ItemChangeReason::ActivityRecall, "task", std::to_string(day)},
                        .Chest = ChestType::Blue,
                        .Settle = settle,
                        .Until = EndOfDay(day) + minute});
    }
    return owed;
}

bool RecallModel::CheckAutoPopTask() {
    // A full, unpaid task asks for the window each time; otherwise it is once a day, by the time
    // AutoPopTask saves.
    return IsEventOpen() && (TaskGetStatus() == TaskStatus::Reach || IsNewDaySince(Data().TaskPopTime));
}

void RecallModel::AutoPopTask() {
    if (IsEventOpen()) Data().TaskPopTime = SyncTime();
}

// --- The bundle -----------------------------------------------------------------------------------------------------

Row<RecallModel::Bundle> RecallModel::GetBundleConfig() {
    // Kept once found, so the price shown and the product bought belong to the same bundle. A
    // failure isn't kept, and the next call looks again.
    if (_bundle) return _bundle;
    Rows<Bundle> offered = Activity::SoldBundles::Offered<Bundle>(RecallConfigManager::Instance());
    if (!offered.empty()) return _bundle = offered[0];
    DebugUtil::LogError("the bundle config of recall cannot be found.");
    return nullptr;
}

// BaseRow can be used unchecked, because IsEventOpen is false without it.
bool RecallModel::BundleCanBuy() { return IsEventOpen() && Data().BundleBuyTimes < BaseRow()->BuyTimes; }

void RecallModel::Purchase() {
    if (Row<Bundle> bundle = GetBundleConfig()) StoreModel::Instance().PurchaseOffer(bundle->ShopItemId);
}

void RecallModel::OnPurchase(int shopId) {
    // Looked up by the product that was paid, not taken from GetBundleConfig, whose choice may be
    // another.
    Row<Bundle> bundle = Activity::SoldBundles::Paid(RecallConfigManager::Instance(), &Bundle::ShopItemId, shopId);
    if (!bundle) throw std::runtime_error("no bundle of the recall has this product");
    GrantRow(*bundle, "OnPurchase", "purchase", GetDay());
    // Counted before the event goes out, so listeners that ask BundleCanBuy get the new answer.
    ++Data().BundleBuyTimes;
    if (!UIManager::Instance().IsWindowOpen(UIRecallBundle::Path)) {  // from which they would fly
        for (int itemId : bundle->ItemId) Rewards::Announce(itemId);
    }
    CommonEvent::DispatchEvent(EventEnum::HOTEL_PurchaseSuccess_Recall, bundle);
    UIEntranceUpdate{{BundleEntrance, TaskEntrance}}.Dispatch();
    Report(OpsAction::Purchase, {std::to_string(shopId), std::to_string(HotelMapModel::Instance().GetLatestLevelId())});
}
