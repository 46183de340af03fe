/*
 * Evaluates children in order, stopping at the first that decides the result.
 */
#include "events/common/ai/BehaviourTree.h"

namespace Tamberlo::AI {

// A running child doesn't count as success: the next is tried, and if none succeeds the result is
// FAILED.
BTNodeStates Selector::Run() {
    for (const auto& node : _nodes) {
        if (node->Evaluate() == SUCCESS) return SUCCESS;
    }
    return FAILED;
}

BTNodeStates Sequence::Run() {
    bool isRunning = false;
    for (const auto& node : _nodes) {
        BTNodeStates result = node->Evaluate();
        if (result == FAILED) return FAILED;
        isRunning |= result == RUNNING;
    }
    return isRunning ? RUNNING : SUCCESS;
}

}  // namespace Tamberlo::AI
