#pragma once
#include <deque>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "app/core/Manager.h"
#include "ui/tasks/TaskEntity.h"

struct BaseEvent;

namespace TaskSystem {

// The queue of popups and checks that home goes through one by one, each time the player arrives. It waits while a
// window, an animation or a guide covers home, and never for a task that shows nothing.
class Model : public Manager<Model> {
public:
    static constexpr const char* TypeName = "TaskSystem.Model";

    void Init();  // once: takes the table, and binds the registered tasks
    // In place of what was bound under that name. Names that the table lacks are ignored, as are all before Init.
    void RegiterTaskNode(TaskEntity node);
    void RegiterTaskNode(ITask& provider);
    TaskComponent* GetTaskComponent(const std::string& name);

    void StartTask();  // a cycle through all tasks, unless one runs
    void StopTask();
    // Also after the end of a cycle. False for an unknown task, and for one that has run and isn't to be repeated.
    bool InsertTaskAtLast(const std::string& name, bool isRepeat = false);
    void CompleteTaskNode(const std::string& name);  // in the next frame, if it is the current one then
    bool IsInCheckTask() const { return _isInCheckTask; }
    std::string CurrentTaskName() const { return _current ? _current->Entity.EntityName : ""; }

    // Every visible window holds the queue back, so that no popup appears over it. Whoever does keeps the answer, and
    // so takes it along however it ends.
    // Without isAdd there is one holder less: what it is there for gets through.
    [[nodiscard]] Hold ChangeChokeTaskEvent(bool isAdd) { return Count(isAdd ? 1 : -1); }
    int Holders() const { return _holders; }
    bool IsHomeFree() const;
    bool IsHomeQuiet() const;  // free, and the cycle of this arrival has ended: nothing more comes up by itself

private:
    Hold Count(int holders);
    void ReadNodes();
    void ReadCaps();
    void StartProcessor();
    Routine Process(int cycle);
    bool IsAdmitted(const TaskComponent& task) const;
    bool TryRun(TaskComponent& task);
    bool CheckTaskCanContinue();
    bool IsWaitOver() const;
    void CompleteCurrent();
    void OnTaskStepComplete(const BaseEvent& event);
    bool CheckTaskGroupIsTriggered(int group) const;

    std::vector<TaskComponent> _tasks;  // by priority
    std::map<int, int> _groupCaps;      // how many tasks of a group one cycle may run
    int _maxGoal = 10;
    bool _isInit = false;
    int _holders = 0;

    int _cycle = 0;  // changes at a stop, which may come from inside of a task
    std::deque<TaskComponent*> _queue;
    std::set<const TaskComponent*> _executed;
    std::map<int, int> _groupRuns;
    bool _isStarted = false, _isInCheckTask = false;

    TaskComponent* _current = nullptr;
    bool _isCurrentRunning = false;  // executed, and not complete yet
    bool _isSeen = false;            // its window or guide
    float _freeFor = 0;              // seconds
};

}  // namespace TaskSystem
