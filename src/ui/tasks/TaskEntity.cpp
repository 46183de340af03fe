#include "ui/tasks/TaskEntity.h"

#include <algorithm>

#include "engine/core/Random.h"

namespace TaskSystem {

bool TaskComponent::CanExecute(int maxGoal) const {
    return TriggerGoal <= 0 || Random::Instance().Range(0, maxGoal + 1) >= TriggerGoal;
}

bool TaskComponent::CheckCondition() {
    if (Entity.TaskCondition()) return true;
    TriggerGoal = std::max(TriggerGoal - 1, 0);
    return false;
}

void TaskComponent::Execute() {
    ++TriggerGoal;
    Entity.ExecuteCall();
}

}  // namespace TaskSystem
