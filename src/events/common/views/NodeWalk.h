#pragma once
#include "engine/core/Delegate.h"
#include "engine/scene/Routine.h"

namespace Activity {

constexpr float NodeChangeInterval = 0.8f;  // seconds

// The way of the player's portrait along a path, forward or back. Both calls answer whether they have shown anything;
// then a pause follows.
struct NodeWalk {
    int From = 0, To = 0;
    Delegate<bool(int node, int next)> Leaves;
    Delegate<bool(int node)> Arrives;
};

// Blocks input meanwhile.
Routine Walk(NodeWalk walk);

}  // namespace Activity
