#include "events/common/views/NodeWalk.h"

#include <algorithm>
#include <cstdlib>

#include "ui/common/BlockInput.h"

namespace Activity {

Routine Walk(NodeWalk walk) {
    constexpr float nodeChangeInterval = 0.8f, longestWalk = 7.2f;
    int pauses = 1 + 2 * std::abs(walk.To - walk.From), step = walk.To > walk.From ? 1 : -1;
    float pause = std::min(nodeChangeInterval, longestWalk / float(pauses));

    Hold block = BlockInput();
    co_await Seconds(pause);
    for (int node = walk.From; node != walk.To; node += step) {
        if (walk.Leaves(node, node + step, pause)) co_await Seconds(pause);
        if (walk.Arrives(node + step)) co_await Seconds(pause);
    }
    co_await NextFrame();
}

}  // namespace Activity
