/*
 * Goes from node to node and pauses after each call that showed something. From 3 to 1 it calls
 * Leaves(3, 2), Arrives(2), Leaves(2, 1), Arrives(1); with equal ends it calls neither.
 */
#include "events/common/views/NodeWalk.h"

#include "ui/common/BlockInput.h"

namespace Activity {

Routine Walk(NodeWalk walk) {
    const int step = walk.To > walk.From ? 1 : -1;
    Hold block = BlockInput();
    co_await Seconds(NodeChangeInterval);
    for (int node = walk.From; node != walk.To; node += step) {
        if (walk.Leaves(node, node + step)) co_await Seconds(NodeChangeInterval);
        if (walk.Arrives(node + step)) co_await Seconds(NodeChangeInterval);
    }
    co_await NextFrame();
}

}  // namespace Activity
