/*
 * Keeps the tasks of a run in two lists for each type: the live one, and a snapshot of what the
 * player was last shown. GetTaskStatus works out a task's status from the clock, the locks and the
 * golden pass, and stores it. GetUpdateInfo compares the two lists without changing them;
 * ApplyUpdate then retires the finished and expired tasks, creates successors, takes a new
 * snapshot and hands the points to the pass. Load has to come first, as the lists live in the run
 * it sets.
 */
#include "events/passes/engine/BattleTaskModel.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "config/world/WorldConfigModel.h"
#include "meta/progress/OpenConditions.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

using Ferrunkit::DebugUtil;

namespace BattleTask {

using BattlePass::BpBIType;

const char* ToString(TaskType type) {
    constexpr const char* names[] = {"Daily", "Season", "Special"};
    // The index counts from Daily, so the names have to follow the enum's order from there.
    return names[int(type) - int(TaskType::Daily)];
}

const char* ToString(TargetType kind) {
    constexpr const char* names[] = {"Unknown", "LevelData", "UpgradeTimes", "CostDiamonds", "LevelGift"};
    return names[int(kind)];
}

static const char* ToString(TaskStatus status) {
    constexpr const char* names[] = {"None", "Empty", "Locked", "Wait", "Doing", "Expire", "End"};
    // The status comes from the save. As a size_t a negative one turns huge, so it too falls back
    // to "None".
    return size_t(status) < std::size(names) ? names[int(status)] : names[0];
}

static TaskStatus StoredStatus(const StorageBattleTaskData& task) { return TaskStatus(task.Status.Get()); }

const std::vector<BattleTaskItemInfo>& BattleTaskUpdateInfo::GetInfo(TaskUpdate kind) const {
    static const std::vector<BattleTaskItemInfo> none;
    auto entries = info.find(kind);
    return entries == info.end() ? none : entries->second;
}

bool BattleTaskUpdateInfo::AnythingChanged() const {
    return std::ranges::any_of(info, [](const auto& kind) { return !kind.second.empty(); });
}

// --- A run ----------------------------------------------------------------------------------------------------------

void BattleTaskModel::Load(const BattlePass::BPConfigManager& config, Shared<StorageBPHome> run, int64_t startTime,
                           int openLevel) {
    // Compared before the move, while _run is still the old run. Loading the same run again keeps
    // the current level.
    if (run != _run) _curLevelId = NoLevel;
    _config = config;
    _run = std::move(run);
    _startTime = startTime;
    _openLevel = openLevel;
    InitFirst();
}

bool BattleTaskModel::HasRaised(const BaseEvent& event) const { return event.Get<Ref<Object>>().Get() == this; }

void BattleTaskModel::Report(BpBIType action, int id, const std::string& detail) const {
    BP.Report(action, std::to_string(id), BP.Event().GetActivityInfo().activityType, detail);
}

// --- Tables ---------------------------------------------------------------------------------------------------------

Row<BTTask> BattleTaskModel::GetConfigTask(int id) const { return _config.BTTaskList.First(&BTTask::Id, id); }

Row<BTType> BattleTaskModel::GetConfigTaskType(TaskType type) const {
    return _config.BTTypeList.First(&BTType::Id, int(type));
}

Row<BTTarget> BattleTaskModel::GetConfigTaskTarget(int targetId) const {
    return _config.BTTargetList.First(&BTTarget::Id, targetId);
}

int BattleTaskModel::GetSlotCount(TaskType type) const {
    Row<BTType> row = GetConfigTaskType(type);
    // There can't be more slots than tasks in the table: 5 slots with 3 tasks give 3.
    return row ? std::min(row->SlotCount, int(_config.BTTaskList.size())) : 0;
}

TaskType BattleTaskModel::GetTaskType(int id) const {
    Row<BTTask> row = GetConfigTask(id);
    // An unknown id passes for a season task, so whoever has to tell the difference asks
    // GetConfigTask first, as GetTaskData does.
    return row ? TaskType(row->Type) : TaskType::Season;
}

int BattleTaskModel::GetTaskValueTarget(int id) const {
    Row<BTTask> row = GetConfigTask(id);
    return row ? row->TargetValue : 0;
}

int BattleTaskModel::GetTaskExp(int id) const {
    Row<BTTask> row = GetConfigTask(id);
    return row ? row->Exp : 0;
}

// --- Tasks ----------------------------------------------------------------------------------------------------------

StorageBattleTasks& BattleTaskModel::GetData(TaskType type) const {
    return *_run->BattleTask.TaskByType.GetOrAdd(int(type));
}

BattleTaskModel::Task BattleTaskModel::GetTaskData(TaskType type, int slot, bool snapshot) const {
    const auto& tasks = snapshot ? GetData(type).TasksSnapshot : GetData(type).Tasks;
    return slot >= 0 && slot < int(tasks.size()) ? tasks[slot] : Task();
}

BattleTaskModel::Task BattleTaskModel::GetTaskData(int id, bool snapshot) const {
    if (!GetConfigTask(id)) return {};
    const StorageBattleTasks& ofType = GetData(GetTaskType(id));
    for (Task task : snapshot ? ofType.TasksSnapshot : ofType.Tasks) {
        if (task->Id == id) return task;
    }
    return {};
}

std::vector<BattleTaskModel::Task> BattleTaskModel::LiveTasks() const {
    std::vector<Task> tasks;
    for (TaskType type : TaskTypes) {
        for (Task task : GetData(type).Tasks) {
            if (GetConfigTask(task->Id)) tasks.push_back(task);
        }
    }
    return tasks;
}

int BattleTaskModel::GetTaskValue(int id, bool snapshot) const {
    Task task = GetTaskData(id, snapshot);
    return task ? task->CurValue.Get() : 0;
}

// Read from the snapshot, to match what is on show. A task that isn't there gives -1, and one
// without an end (DestroyTime 0) gives a negative number too, so a result below 1 doesn't prove
// that time ran out.
int64_t BattleTaskModel::GetTaskTimeLeft(int id) const {
    Task task = GetTaskData(id, true);
    return task ? task->DestroyTime - BP.GetServerTime() : -1;
}

bool BattleTaskModel::IsFinished(const StorageBattleTaskData& task) const {
    // A target of 0, or a task that has left the table, still needs a value of 1; otherwise it
    // would be finished before it began.
    return task.CurValue >= std::max(1, GetTaskValueTarget(task.Id));
}

bool BattleTaskModel::IsAnyTaskFinished() const {
    return std::ranges::any_of(LiveTasks(), [this](const Task& task) { return IsFinished(*task); });
}

// --- Statuses -------------------------------------------------------------------------------------------------------

// What was finished in time is paid, however late the player looks.
bool BattleTaskModel::HasExpired(const StorageBattleTaskData& task) const {
    // A DestroyTime of 0 means no end. With 1000, the task is still good at 1000 and expires at
    // 1001, unless it is finished.
    return task.DestroyTime > 0 && task.DestroyTime < BP.GetServerTime() && !IsFinished(task);
}

bool BattleTaskModel::IsLocked(TaskType type) const {
    Row<BTType> row = GetConfigTaskType(type);
    return row && !Activity::UtilsCustom::CheckOpenType(row->OpenType, row->OpenTypeParam,
                                                        std::string("Task:") + ToString(type));
}

// The order decides which status wins: End before Locked, Locked before Expire, Expire before the
// unlock time. skipEndStatus asks for the status as if the event still ran. With an UnlockTime of
// 500 and the clock at 400, a season task is in Wait, or in Doing for an owner of the golden pass.
TaskStatus BattleTaskModel::StatusNow(const StorageBattleTaskData& task, bool skipEndStatus) const {
    TaskType type = GetTaskType(task.Id);
    if (!skipEndStatus && !IsActivityActive()) return TaskStatus::End;
    if (IsLocked(type)) return TaskStatus::Locked;
    if (HasExpired(task)) return TaskStatus::Expire;
    bool isOpen = BP.GetServerTime() >= task.UnlockTime || (type == TaskType::Season && BP.IsGolden());
    return isOpen ? TaskStatus::Doing : TaskStatus::Wait;
}

// More than a getter: a status that differs from the stored one is saved and sent on the bus, so
// listeners may run inside this call. Expire is final and isn't worked out again.
TaskStatus BattleTaskModel::GetTaskStatus(int id, bool skipEndStatus) {
    Task task = GetTaskData(id, false);
    if (!task) return TaskStatus::Empty;
    TaskStatus old = StoredStatus(*task);
    if (old == TaskStatus::Expire) return old;
    TaskStatus status = StatusNow(*task, skipEndStatus);
    if (status == old) return old;

    if (old == TaskStatus::Locked && status != TaskStatus::End) {  // its time begins now
        Schedule(*task, true);
        // Worked out anew, because the first answer rested on the times from before Schedule.
        status = StatusNow(*task, skipEndStatus);
    }
    task->Status = int(status);
    DebugUtil::Log("BattleTaskOnStatusChanged, task:{0}, statusOld:{1}, statusNew:{2}", id, ToString(old),
                   ToString(status));
    CommonEvent::DispatchEvent(EventEnum::BattleTaskOnStatusChanged, this, id, old, status);
    return status;
}

int BattleTaskModel::GetTaskValueGap(TaskType type, int slot, bool snapshot) {
    // With a target of 10 and a value of 4 the gap is 6. Tasks that can't make progress now count
    // as 0.
    Task task = GetTaskData(type, slot, snapshot);
    if (!task || IsLocked(type) || GetTaskStatus(task->Id, true) != TaskStatus::Doing) return 0;
    return BP.GetServerTime() < task->UnlockTime ? 0 : std::max(0, GetTaskValueTarget(task->Id) - task->CurValue);
}

// The status is asked for as if the event still ran, so the event is checked separately. Other
// types drop out first, before GetTaskStatus could store anything for them.
bool BattleTaskModel::IsDailyIn(int id, TaskStatus status) {
    return GetTaskType(id) == TaskType::Daily && GetTaskStatus(id, true) == status && IsActivityActive();
}

bool BattleTaskModel::CanRefreshDaily(int id) { return IsDailyIn(id, TaskStatus::Doing); }
bool BattleTaskModel::CanUnlockDaily(int id) { return IsDailyIn(id, TaskStatus::Wait); }

// --- Texts ----------------------------------------------------------------------------------------------------------

std::string BattleTaskModel::GetTaskDesc(int id) const {
    Row<BTTask> row = GetConfigTask(id);
    Row<BTTarget> target = row ? GetConfigTaskTarget(row->TargetId) : nullptr;
    return target ? Localized(target->Desc, row->TargetValue) : "";
}

std::string BattleTaskModel::GetTaskLockedString(int id) const {
    constexpr int levelsOfAMap = 1000;
    Row<BTType> type = GetConfigTaskType(GetTaskType(id));
    if (!type || type->OpenType.empty() || type->OpenTypeParam.empty()) return "";
    // The parameter packs map and level into one number: 3012 is level 12 of map 3.
    int levelId = type->OpenTypeParam.front();
    auto map = WorldConfigModel::GetConfigMap(levelId / levelsOfAMap);
    return Localized("UI_battlepass_task_special_unlock", map ? Localized(map->MapName) : "", levelId % levelsOfAMap);
}

std::string BattleTaskModel::GetTaskUnlockTime(int id) const {
    Task task = GetTaskData(id, true);
    return task ? CommonUtils::FormatLongToTimeStr(task->UnlockTime - BP.GetServerTime()) : "";
}

std::string BattleTaskModel::GetTaskTimeLeftString(int id) const {
    int64_t left = GetTaskTimeLeft(id);
    return left < 1 ? "" : CommonUtils::FormatLongToTimeStr(left);
}

// --- What the player is shown ---------------------------------------------------------------------------------------

BattleTaskUpdateInfo BattleTaskModel::GetUpdateInfo() const {
    // One task can yield several entries: seen at 2 and now at 5 of 5, it gives both Update and
    // Remove. A task that the snapshot doesn't hold is passed over.
    BattleTaskUpdateInfo update;
    for (const Task& task : LiveTasks()) {
        Task seen = GetTaskData(task->Id, true);
        if (!seen) continue;
        if (HasExpired(*task)) {
            // The end time goes along because ApplyUpdate hands it to CreateTask for the
            // successor.
            update.AddInfo(TaskUpdate::Expire, task->Id, task->DestroyTime);
            continue;
        }
        // Compares stored statuses, so a start shows up once GetTaskStatus has saved it, and until
        // the snapshot catches up.
        bool hasBegun = StoredStatus(*task) == TaskStatus::Doing && StoredStatus(*seen) != TaskStatus::Doing;
        if (hasBegun) update.AddInfo(TaskUpdate::Shown, task->Id);
        if (seen->CurValue != task->CurValue) update.AddInfo(TaskUpdate::Update, task->Id);
        if (IsFinished(*task)) update.AddInfo(TaskUpdate::Remove, task->Id);
    }
    return update;
}

bool BattleTaskModel::IsAnyInfoChanged(const BattleTaskUpdateInfo& update, TaskType type) const {
    auto isOfType = [&](const BattleTaskItemInfo& entry) { return GetTaskType(entry.id) == type; };
    return std::ranges::any_of(update.info,
                               [&](const auto& kind) { return std::ranges::any_of(kind.second, isOfType); });
}

// Adds up what the update promises. ApplyUpdate may pay less, as it skips entries that Retire
// refuses.
int BattleTaskModel::GetExp(const BattleTaskUpdateInfo& update) const {
    int exp = 0;
    for (const BattleTaskItemInfo& entry : update.GetInfo(TaskUpdate::Remove)) exp += GetTaskExp(entry.id);
    return exp;
}

// Checks the live task again, since the update may be older than the list. An entry whose task is
// already gone answers false, which keeps a task from being paid twice.
bool BattleTaskModel::Retire(const BattleTaskItemInfo& entry) {
    Task task = GetTaskData(entry.id, false);
    bool isPaid = entry.updateType == TaskUpdate::Remove;
    if (!task || !(isPaid ? IsFinished(*task) : HasExpired(*task))) return false;
    GetData(GetTaskType(entry.id)).Tasks.Remove(task);
    Report(isPaid ? BpBIType::TaskFinish : BpBIType::TaskExpire, entry.id);
    return true;
}

BattleTaskUpdateInfo BattleTaskModel::ApplyUpdate(BattleTaskUpdateInfo update) {
    std::vector<BattleTaskItemInfo> retired;
    int exp = 0;
    for (TaskUpdate kind : {TaskUpdate::Expire, TaskUpdate::Remove}) {
        for (const BattleTaskItemInfo& entry : update.GetInfo(kind)) {
            if (!Retire(entry)) continue;
            retired.push_back(entry);
            if (kind == TaskUpdate::Remove) exp += GetTaskExp(entry.id);
        }
    }
    // Successors wait until the retired tasks have left their lists, so CreateTask doesn't find
    // those still in place. Where none is made, the entry carries NoTask.
    for (const BattleTaskItemInfo& entry : retired) {
        Task successor = CreateTask(GetTaskType(entry.id), false, entry.expireTime);
        update.AddInfo(TaskUpdate::Create, successor ? successor->Id.Get() : NoTask);
    }
    // The snapshot comes before the points, so listeners to AddExp's events already find both
    // lists in step. BattlePassOnExpChanged itself is held back here; the BI event isn't, unless
    // there are no points.
    UpdateSnapshot();
    BP.AddExp(exp, true, false);
    return update;
}

// Copies values into new records, so that later progress on a live task leaves the snapshot as it
// was. A field added to the record and compared in GetUpdateInfo has to be copied here too.
void BattleTaskModel::TakeSnapshot(TaskType type) {
    StorageBattleTasks& ofType = GetData(type);
    if (!ofType.TasksSnapshot.empty()) ofType.TasksSnapshot.Clear();
    for (Task task : ofType.Tasks) {
        Task seen = Task::New();
        seen->Id = task->Id;
        seen->Status = task->Status;
        seen->CurValue = task->CurValue;
        seen->UnlockTime = task->UnlockTime;
        seen->CreateTime = task->CreateTime;
        seen->DestroyTime = task->DestroyTime;
        ofType.TasksSnapshot.Add(seen);
    }
}

void BattleTaskModel::UpdateSnapshot() {
    for (TaskType type : TaskTypes) TakeSnapshot(type);
}

// Brings the status alone up to date: Shown is then no longer reported for the task, while
// progress that hasn't been seen still is.
void BattleTaskModel::UpdateSnapshotStatus(int id) {
    Task task = GetTaskData(id, false), seen = GetTaskData(id, true);
    if (task && seen) seen->Status = task->Status;
}

}  // namespace BattleTask
