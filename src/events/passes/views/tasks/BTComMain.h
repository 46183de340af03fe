#pragma once
#include <map>

#include "engine/content/Template.h"
#include "events/passes/views/tasks/BTCellTask.h"

namespace BattleTask {

// The row of cards of one type of task.
class BTComTasks : public Component {
public:
    BTComTasks(BattleTaskModel& tasks, TaskType type) : _tasks(tasks), _type(type) {}

    const std::vector<Ref<BTCellTask>>& Cells() const { return _cells; }  // by slot
    void UpdateSnapshot(const BattleTaskUpdateInfo& applied);             // new cards wait to the right of the row
    void UpdatePosAnimation(float seconds);

private:
    void OnCreate() override;
    void CreateCell(int id, int position);
    void DestroyCell(int id);

    Ref<BattleTaskModel> _tasks;
    TaskType _type;
    TemplatePtr _templet;
    std::vector<Ref<BTCellTask>> _cells;
};

// The tasks as the player has seen them last. It plays what has happened since, has the engine pay and replace the
// finished ones, and raises BattleTaskOnViewed.
class BTComMain : public BattlePass::PassWidget {
public:
    explicit BTComMain(BattleTaskModel& tasks) : PassWidget(tasks.BP), _tasks(tasks) {}

    // Not while it plays. withSpecial: the special task slides into view or out of it, as there is one to do.
    void UpdateState(bool withSpecial);
    Ref<BTCellTask> GetTaskCell(TaskType type, size_t index) const;

private:
    void OnCreate() override;
    void OnUpdate();
    void OnStatusChanged(const BaseEvent& event);
    void OnProgressChanged(const BaseEvent& event);
    std::vector<Ref<BTCellTask>> AllCells() const;
    std::vector<Ref<BTCellTask>> CellsOf(const BattleTaskUpdateInfo& update, TaskUpdate change) const;
    void SkipEndStatus(bool skip);

    Routine PlayChanges(bool withSpecial);
    Routine PlayOnCards(BattleTaskUpdateInfo update);
    void PlayAll(const BattleTaskUpdateInfo& update, TaskUpdate change);
    bool HasSpecialToDo() const;
    float RowsPlace(bool showsSpecial) const;
    Routine SlideSpecial();

    Ref<BattleTaskModel> _tasks;
    std::map<TaskType, Ref<BTComTasks>> _lists;
    RoutineHandle _playing;
};

}  // namespace BattleTask
