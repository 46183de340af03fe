#pragma once
#include "events/passes/TaskPass.h"
#include "events/passes/views/PassWindow.h"
#include "events/passes/views/tasks/BTComMain.h"

namespace Passes {

// The main window of a pass with tasks: a tab for its rewards, one for the tasks, and the way to its board.
class UIMain : public PassWindow {
public:
    enum class Tab { None, BattlePass, BattleTask };

    static Ref<UIMain> Open(TaskPass& pass);
    static Ref<UIMain> Get(const TaskPass& pass);

    void ChangeTab(Tab tab);
    Ref<Node> GetTabRT(Tab tab) const;  // its label or its button, whichever shows: a guide needs one that does
    Ref<BattleTask::BTCellTask> GetTaskCell(BattleTask::TaskType type, size_t index) const;
    Ref<Node> DoGuide(BattlePass::GuideShowType what) override;
    void OnClickBuy();  // makes the pass golden for nothing: no button of a player's has it

private:
    TaskPass& Pass() const { return static_cast<TaskPass&>(Event()); }
    void Bind() override;
    void Show(const Args& args) override;
    void AddEventListener() override;
    void OnAppeared() override;
    void OnCloseWindow(bool destroy) override;
    void ShowCounters(bool hasCurrencies, bool atOnce);

    void OnTasksViewed();
    void OnPurchaseSuccess(const BaseEvent& event);
    void OnClickRank();
    Routine ShowRankRewardTip();

    Tab _tab = Tab::None;
    Ref<BattleTask::BTComMain> _tasks;
    RoutineHandle _rankTip;
};

}  // namespace Passes
