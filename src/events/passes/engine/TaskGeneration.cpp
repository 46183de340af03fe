// Which task comes into a slot, and when it opens.
#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "engine/core/AnyOf.h"
#include "engine/core/Random.h"
#include "events/common/frame/Utils.h"
#include "events/passes/engine/BattleTaskModel.h"
#include "player/progress/ControlCenterModel.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/Currencies.h"

using Ferrunkit::DebugUtil;

namespace BattleTask {

using BattlePass::BpBIType;

static const char* ToString(TaskGenerateReason reason) {
    constexpr const char* names[] = {"Init", "Normal", "Diamond", "Ad"};
    return names[int(reason)];
}

void BattleTaskModel::InitFirst() {
    for (TaskType type : TaskTypes) {
        if (GetData(type).Total > 0) continue;
        for (int slot = 0; slot < GetSlotCount(type); ++slot) {
            if (!CreateTask(type, true)) DebugUtil::LogError("init task failed:{0}", ToString(type));
        }
        TakeSnapshot(type);
    }
}

BattleTaskModel::Task BattleTaskModel::CreateTask(TaskType type, bool isFirst, int64_t expireTime) {
    Row<BTTask> row = ChooseRow(type, isFirst ? TaskGenerateReason::Init : TaskGenerateReason::Normal);
    if (!row) return {};
    Task task = Task::New();
    Issue(*task, *row);
    Schedule(*task, isFirst, expireTime);
    GetData(type).Tasks.Add(task);
    Report(BpBIType::TaskCreate, row->Id, isFirst ? "init" : "normal");
    return task;
}

void BattleTaskModel::Issue(StorageBattleTaskData& task, const BTTask& row) {
    ++GetData(TaskType(row.Type)).Total;
    task.Guid = ++_run->BattleTask.Total;
    task.Id = row.Id;
    task.CurValue = 0;
}

void BattleTaskModel::Replace(StorageBattleTaskData& task, const BTTask& row) {
    int old = task.Id;
    Task seen = GetTaskData(old, true);
    Issue(task, row);
    if (seen) {
        seen->Guid = task.Guid;
        seen->Id = row.Id;
        seen->CurValue = 0;
    }
    CommonEvent::DispatchEvent(EventEnum::BattleTaskOnTaskRefresh, this, old, row.Id);
}

// --- Which ----------------------------------------------------------------------------------------------------------

Row<BTTask> BattleTaskModel::ChooseRow(TaskType type, TaskGenerateReason reason) {
    if (type == TaskType::Special) return _config.BTTaskList.First(&BTTask::Type, int(type));
    if (type == TaskType::Daily) {
        auto group = ChooseGroup(reason);
        return group ? DrawFromGroup(*group, reason) : nullptr;
    }
    Rows<BTTask> season = _config.BTTaskList.Where([=](const BTTask& row) { return TaskType(row.Type) == type; });
    std::ranges::stable_sort(season, {}, [](const Row<BTTask>& row) { return row->UnlockTime; });
    int next = GetData(type).Total;
    return next < int(season.size()) ? season[next] : nullptr;
}

// The later rules of a reason hold until it has come up so many times, and its first one from then on.
static Row<BTGenerate> RuleFor(const Rows<BTGenerate>& all, TaskGenerateReason reason, int times) {
    Rows<BTGenerate> rules = all.Where([=](const BTGenerate& rule) { return rule.Type == ToString(reason); });
    if (rules.empty()) return nullptr;
    std::ranges::stable_sort(rules, {}, [](const Row<BTGenerate>& rule) { return rule->Times; });
    auto later = std::find_if(rules.begin() + 1, rules.end(), [=](const auto& rule) { return rule->Times > times; });
    return later == rules.end() ? rules.front() : *later;
}

// Below 0 when the rule doesn't fit.
static int GroupIndexBy(const BTGenerate& rule, int times) {
    if (rule.Group.empty()) return -1;
    if (rule.GroupWeight.empty()) return times % int(rule.Group.size());
    if (rule.GroupWeight.size() != rule.Group.size()) return -1;
    return Random::Instance().PlaceByWeight(rule.GroupWeight);
}

std::optional<int> BattleTaskModel::ChooseGroup(TaskGenerateReason reason) {
    auto& generated = GetData(TaskType::Daily).GenerateTimes;
    int times = generated.Get(ToString(reason)) + 1;
    generated.Set(ToString(reason), times);

    Row<BTGenerate> rule = RuleFor(_config.BTGenerateList, reason, times);
    int index = rule ? GroupIndexBy(*rule, times) : -1;
    if (index >= 0) return rule->Group[index];
    DebugUtil::LogError("err config in BTGenerate:{0}", rule ? std::to_string(rule->Id) : ToString(reason));
    return std::nullopt;
}

Row<BTTask> BattleTaskModel::DrawFromGroup(int groupId, TaskGenerateReason reason) const {
    std::map<int, Rows<BTTask>> groups;
    for (const Row<BTTask>& row : _config.BTTaskList) {
        if (TaskType(row->Type) == TaskType::Daily) groups[row->GroupId].push_back(row);
    }
    if (!groups.contains(groupId)) {
        DebugUtil::LogError("the group:{0} cannot be found in task groups(count:{1})", groupId, groups.size());
        return nullptr;
    }
    auto isUnlocked = [&](const BTTask& row) {
        Row<BTTarget> target = GetConfigTaskTarget(row.TargetId);
        return !target || ControlCenterModel::CheckUnlockType(target->UnlockType, target->UnlockParam);
    };
    Rows<BTTask> candidates = groups[groupId].Where([&](const BTTask& row) {
        return !GetTaskData(row.Id, false) && CanBeDone(row, 0, false) &&
               (reason == TaskGenerateReason::Init || isUnlocked(row));
    });
    DebugUtil::Log("task group {0}: {1} of {2} can be drawn", groupId, candidates.size(), groups[groupId].size());
    return AnyOf(candidates);
}

// Nobody can upgrade more than there is.
bool BattleTaskModel::CanBeDone(const BTTask& row, int done, bool countsRunning) const {
    Row<BTTarget> target = GetConfigTaskTarget(row.TargetId);
    return !target || target->Type1 != ToString(TargetType::UpgradeTimes) ||
           HotelUpgradeModel::UpgradesLeft(countsRunning) >= row.TargetValue - done;
}

// What was left when a task was drawn may be gone by the time that it opens.
void BattleTaskModel::ReplaceImpossible() {
    for (Task task : GetData(TaskType::Daily).Tasks) {
        Row<BTTask> row = GetConfigTask(task->Id);
        if (!row || CanBeDone(*row, task->CurValue, true)) continue;
        if (Row<BTTask> other = DrawFromGroup(row->GroupId, TaskGenerateReason::Normal)) Replace(*task, *other);
    }
}

// --- When -----------------------------------------------------------------------------------------------------------

// expireTime: of the task before it, if that one wasn't finished.
void BattleTaskModel::Schedule(StorageBattleTaskData& task, bool isFirst, int64_t expireTime) const {
    constexpr int64_t second = Activity::Utils::Second, day = Activity::Utils::Day;
    Row<BTTask> row = GetConfigTask(task.Id);
    auto type = TaskType(row->Type);
    int64_t now = BP.GetServerTime(), opens = now, ends = 0;
    if (type == TaskType::Daily) {
        opens = _startTime + ((now - _startTime) / day + (isFirst ? 0 : 1)) * day;
    } else if (type == TaskType::Season) {
        opens = _startTime + row->UnlockTime * second;
    } else {
        Row<BTType> special = GetConfigTaskType(type);
        int64_t cooldown = special ? special->Cd * second : 0;
        if (!isFirst) opens = std::max(now, (expireTime > 0 ? expireTime : now) + cooldown);
        if (row->Duration >= 1) ends = opens + row->Duration * second;
    }
    task.CreateTime = now;
    task.UnlockTime = opens;
    task.DestroyTime = ends;
    task.CurValue = 0;
    TaskStatus status = now < opens ? TaskStatus::Wait : TaskStatus::Doing;
    task.Status = int(IsLocked(type) ? TaskStatus::Locked : status);
}

// --- At the player's wish -------------------------------------------------------------------------------------------

void BattleTaskModel::RefreshDaily(int id, TaskGenerateReason reason) {
    Task task = GetTaskData(id, false);
    if (!CanRefreshDaily(id) || !GetTaskData(id, true)) return;
    Row<BTTask> row = ChooseRow(TaskType::Daily, reason);
    if (!row) return;
    if (reason == TaskGenerateReason::Diamond) {
        ItemChangeReasonArgs why = BP.ReasonOf(BpBIType::ItemChangeTask);
        why.Data1 = std::to_string(BP.GetCurrentLevel());
        if (!HotelDiamondModel::Instance().CostDiamond(GetRefreshPrice(), why)) return;
    }
    Replace(*task, *row);
    Report(BpBIType::TaskRefresh, id, ToString(reason));
    Report(BpBIType::TaskCreate, row->Id, "refresh");
}

void BattleTaskModel::UnlockDaily(int id) {
    if (!CanUnlockDaily(id) || !GetTaskData(id, true)) return;
    GetTaskData(id, false)->UnlockTime = BP.GetServerTime();
    Report(BpBIType::TaskAdUnlock, id);
}

}  // namespace BattleTask
