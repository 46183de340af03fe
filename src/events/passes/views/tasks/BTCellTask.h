#pragma once
#include "events/passes/engine/BattleTaskModel.h"
#include "events/passes/views/PassWidget.h"

namespace BattleTask {

// The card of one task, or of a slot that has none.
class BTCellTask : public BattlePass::PassWidget {
public:
    BTCellTask(BattleTaskModel& tasks, int id) : PassWidget(tasks.BP), _tasks(tasks), _taskId(id) {}

    int TaskId() const { return _taskId; }
    Ref<Node> RefreshButton() const { return Host().Find("Root/Doing/Refresh"); }

    void OnUpdate();                // each second
    void SkipEndStatus(bool skip);  // shows its own status although the event is over
    void PlayAnimation(TaskUpdate change, float seconds);
    void FlyExp(float seconds);
    void SetPos(int position);
    void MoveTo(int slot, float seconds);

private:
    void OnCreate() override;
    void OnEnable() override;
    void UpdateStatus();
    void ShowDoing();
    void UpdateTime();
    void UpdateBPState();
    void SetProgress(float value);
    Routine TurnOver();

    void OnTaskRefresh(const BaseEvent& event);
    void OnStatusChanged(const BaseEvent& event);
    void OnClickBuyGolden();
    void OnClickRefresh();
    void OnClickAdvert();

    Ref<BattleTaskModel> _tasks;
    int _taskId;
    bool _skipEndStatus = false;
    TaskStatus _status = TaskStatus::Empty;
    RoutineHandle _turning;
};

}  // namespace BattleTask
