#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Delegate.h"

namespace TaskSystem {

// Something that home looks after whenever the player arrives. Its turn is that of the row of this name in the table
// "maintasknode"; without one it never comes. A feature adds its own from its own file:
//   static const Registered<TaskSystem::TaskEntity> NAMELESS{{"PopDailyBonus", &IsBonusDue, &OpenCalendar}};
struct TaskEntity {
    std::string EntityName;
    Delegate<bool()> TaskCondition = {};  // it may open the window itself
    Action ExecuteCall = {};              // none: it is complete at once
    Delegate<bool()> WaitCall = {};       // holds the queue on purpose, until it answers true
    // A task that nobody completes is done when nothing has covered home for so many seconds. None: a moment, and with
    // a WaitCall never.
    std::optional<float> Patience = {};
};

// The action of a task whose condition has shown it: the queue waits for that to begin.
inline void AlreadyShown() {}

// A feature whose tasks come and go with it, such as a live event.
class ITask {
public:
    virtual ~ITask() = default;
    virtual std::vector<TaskEntity> FillTasks() = 0;
};

// A row of the table, with what has been bound to it. A task that the player keeps walking away from comes ever more
// seldom: its goal rises with each run, and is cleared only when it completes.
struct TaskComponent {
    TaskEntity Entity;
    int ID = 0, Group = 0, Priority = 0;
    int TriggerGoal = 0;

    bool CanExecute(int maxGoal) const;  // by chance
    bool CheckCondition();
    void Execute();
    void Complete() { TriggerGoal = 0; }
};

}  // namespace TaskSystem
