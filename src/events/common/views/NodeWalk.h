#pragma once
#include "engine/core/Delegate.h"
#include "engine/scene/Routine.h"

namespace Activity {

// The way of the player's portrait along a path, forward or back. Both calls answer whether they have shown anything;
// then a pause follows.
struct NodeWalk {
    int From = 0, To = 0;
    Delegate<bool(int node, int next, float pause)> Leaves;
    Delegate<bool(int node)> Arrives;
};

// Blocks input meanwhile. Pauses are 0.8 s, and shorter on a way of more than four nodes, which takes no longer.
Routine Walk(NodeWalk walk);

}  // namespace Activity
