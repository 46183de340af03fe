#include "ui/tasks/TaskSystem.h"

#include "app/buses/EventDispatcher.h"
#include "app/core/BackKeyGuard.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "config/features/ScheduleConfigs.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/Clock.h"
#include "save/Save.h"
#include "ui/common/BlockInput.h"

namespace TaskSystem {

using Ferrunkit::DebugUtil;
using Tamberlo::Config::ControlCenter::ControlCenterConfigManager;

static const Registered<StartStep> NAMELESS{{Model::TypeName, [] { Model::Instance().Init(); }}};

constexpr std::string_view NeverPutOff = "RetryPlayCheck";  // the player has asked for it
constexpr float UsualPatience = 0.25f;                      // seconds: enough for one window to follow another

static void SaveGoal(const TaskComponent& task) {
    auto& goals = Save::Hotel().TaskGoal;
    if (task.TriggerGoal > 0) {
        goals.Set(task.Entity.EntityName, task.TriggerGoal);
    } else if (goals.Has(task.Entity.EntityName)) {
        goals.Remove(task.Entity.EntityName);
    }
}

// --- Which tasks there are ------------------------------------------------------------------------------------------

void Model::Init() {
    if (std::exchange(_isInit, true)) return;
    ReadNodes();
    ReadCaps();
    if (!Save::Hotel().TaskGoal.empty()) Save::Hotel().TaskGoal.Clear();
    for (const TaskEntity& node : Registered<TaskEntity>::All()) RegiterTaskNode(node);
    EventDispatcher::Instance().AddEventListener(EventEnum::TaskStepComplete, {this, &Model::OnTaskStepComplete});
}

void Model::ReadNodes() {
    for (const auto& row : ControlCenterConfigManager::Instance().MainTaskNodeList) {
        if (GetTaskComponent(row->TaskName)) {
            DebugUtil::LogError("the task {0} stands twice in its table", row->TaskName);
        } else {
            _tasks.push_back({{row->TaskName}, row->Id, row->Group, row->Priority});
        }
    }
    std::ranges::stable_sort(_tasks, {}, [](const TaskComponent& task) { return std::pair(task.Priority, task.ID); });
}

void Model::ReadCaps() {
    const auto& bases = ControlCenterConfigManager::Instance().MainBaseList;
    if (bases.empty()) return;
    const auto& base = *bases.front();
    if (base.TaskMaxGoal > 0) _maxGoal = base.TaskMaxGoal;
    for (size_t i = 0; i < std::min(base.GroupIds.size(), base.MaxTriggerCounts.size()); ++i) {
        _groupCaps.emplace(base.GroupIds[i], base.MaxTriggerCounts[i]);
    }
}

void Model::RegiterTaskNode(TaskEntity node) {
    if (TaskComponent* task = GetTaskComponent(node.EntityName)) task->Entity = std::move(node);
}

void Model::RegiterTaskNode(ITask& provider) {
    for (TaskEntity& node : provider.FillTasks()) RegiterTaskNode(std::move(node));
}

TaskComponent* Model::GetTaskComponent(const std::string& name) {
    auto found = std::ranges::find_if(_tasks, [&](auto& task) { return task.Entity.EntityName == name; });
    return found == _tasks.end() ? nullptr : &*found;
}

// --- A cycle --------------------------------------------------------------------------------------------------------

void Model::StartTask() {
    if (_isInCheckTask) return;
    _groupRuns.clear();
    _executed.clear();
    std::vector<TaskComponent*> tasks;
    for (TaskComponent& task : _tasks) {
        task.TriggerGoal = Save::Hotel().TaskGoal.Get(task.Entity.EntityName, task.TriggerGoal);
        tasks.push_back(&task);
    }
    // Any of those with the same priority may be the first. It takes one draw, however many tasks there are.
    Random(Random::Instance().Next()).Shuffle(tasks);
    std::ranges::stable_sort(tasks, {}, &TaskComponent::Priority);
    _queue.assign(tasks.begin(), tasks.end());
    _isStarted = true;
    StartProcessor();
}

// The goal of a task that is cut short stays raised in the save.
void Model::StopTask() {
    DebugUtil::Log("Stop Task");
    if (_isCurrentRunning && IsWaitOver()) CompleteCurrent();  // its guide has led the player away
    if (_isCurrentRunning) _current->Complete();
    ++_cycle;
    _queue.clear();
    _executed.clear();
    _current = nullptr;
    _isStarted = _isInCheckTask = _isCurrentRunning = false;
    CommonEvent::DispatchEvent(EventEnum::TaskForceStop);
}

bool Model::InsertTaskAtLast(const std::string& name, bool isRepeat) {
    TaskComponent* task = GetTaskComponent(name);
    if (!task || (_executed.contains(task) && !isRepeat)) return false;
    _executed.erase(task);
    _queue.push_back(task);
    if (_isStarted) StartProcessor();
    return true;
}

void Model::StartProcessor() {
    if (!std::exchange(_isInCheckTask, true)) StartRoutine(Process(_cycle));
}

Routine Model::Process(int cycle) {
    DebugUtil::Log("Task Excute Start");
    while (cycle == _cycle && !_queue.empty()) {
        if (!IsHomeFree()) {
            co_await NextFrame();
            continue;
        }
        TaskComponent& task = *_queue.front();
        _queue.pop_front();
        _current = &task;
        if (!IsAdmitted(task) || !TryRun(task)) continue;
        _executed.insert(&task);  // what is put in again from now on runs again
        do {
            co_await NextFrame();
            if (cycle != _cycle) co_return;
        } while (!CheckTaskCanContinue());
        DebugUtil::Log("Task Execute End [{0}], Go next", task.Entity.EntityName);
    }
    if (cycle != _cycle) co_return;
    _isInCheckTask = false;
    _current = nullptr;
    DebugUtil::Log("Task Excute Completed");
    CommonEvent::DispatchEvent(EventEnum::AllTaskComplete);
}

// --- One task -------------------------------------------------------------------------------------------------------

bool Model::IsAdmitted(const TaskComponent& task) const {
    if (_executed.contains(&task) || CheckTaskGroupIsTriggered(task.Group)) return false;
    return task.Entity.EntityName == NeverPutOff || task.CanExecute(_maxGoal);
}

bool Model::CheckTaskGroupIsTriggered(int group) const {
    auto cap = _groupCaps.find(group), runs = _groupRuns.find(group);
    return cap != _groupCaps.end() && runs != _groupRuns.end() && runs->second >= cap->second;
}

// False when there is nothing to wait for: it isn't due, has failed, or has stopped the queue.
bool Model::TryRun(TaskComponent& task) {
    const std::string name = task.Entity.EntityName;
    bool isDue = false;
    if (!Guarded((name + " Condition").c_str(), [&] { isDue = task.CheckCondition(); })) return false;
    if (!isDue) SaveGoal(task);
    if (!isDue || _current != &task) return false;

    DebugUtil::Log("Task Execute [{0}]", name);
    if (task.Group > 0) ++_groupRuns[task.Group];
    _isCurrentRunning = true;
    _isSeen = false;
    _freeFor = 0;
    if (!Guarded((name + " Execute").c_str(), [&] { task.Execute(); })) {
        _isCurrentRunning = false;
        return false;
    }
    SaveGoal(task);
    if (!task.Entity.ExecuteCall) CompleteCurrent();
    return _current == &task;
}

// A click that was meant for home is no answer to what has just come up there.
static Routine LetItBeSeen() {
    constexpr float seconds = 0.4f;
    Hold shield = BlockInput();
    co_await RealSeconds(seconds);
}

bool Model::CheckTaskCanContinue() {
    bool isFree = IsHomeFree();
    constexpr float atOnce = 0.5f;  // later it is what the player has opened
    if (!isFree && !std::exchange(_isSeen, true) && _freeFor < atOnce) StartRoutine(LetItBeSeen());
    _freeFor = isFree ? _freeFor + Clock::Instance().RealDelta() : 0;
    const TaskEntity& node = _current->Entity;
    bool isOutOfPatience = (node.Patience || !node.WaitCall) && _freeFor >= node.Patience.value_or(UsualPatience);
    if (_isCurrentRunning && (isOutOfPatience || IsWaitOver())) CompleteCurrent();
    return isFree && !_isCurrentRunning;
}

// A wait that fails is over too.
bool Model::IsWaitOver() const {
    const TaskEntity& node = _current->Entity;
    bool isOver = true;
    Guarded((node.EntityName + " Wait").c_str(), [&] { isOver = node.WaitCall(); });
    return isOver;
}

void Model::CompleteCurrent() {
    if (!std::exchange(_isCurrentRunning, false)) return;
    _current->Complete();
    SaveGoal(*_current);
}

void Model::CompleteTaskNode(const std::string& name) {
    if (!name.empty()) CommonEvent::DispatchEvent(EventEnum::TaskStepComplete, name);
}

void Model::OnTaskStepComplete(const BaseEvent& event) {
    if (_current && event.Get<std::string>(0) == _current->Entity.EntityName) CompleteCurrent();
}

// --- What holds it back ---------------------------------------------------------------------------------------------

Hold Model::Count(int holders) {
    _holders += holders;
    return Hold([queue = Ref<Model>(this), holders] {
        if (queue) queue->_holders -= holders;
    });
}

bool Model::IsHomeFree() const {
    auto stopsPopups = [](const BackKeyGuard& guard) { return guard.StopsPopups && guard.Holds(); };
    return _holders <= 0 && std::ranges::none_of(Registered<BackKeyGuard>::All(), stopsPopups);
}

bool Model::IsHomeQuiet() const { return _isStarted && !_isInCheckTask && IsHomeFree(); }

}  // namespace TaskSystem
