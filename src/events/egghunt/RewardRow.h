#pragma once
#include <map>

#include "engine/scene/Node.h"
#include "meta/present/Rewards.h"

namespace Easter2022 {

// What has been found and not claimed yet, one cell an item. It only shows the model's numbers.
class RewardRow : public Component {
public:
    void Refresh();  // hidden when it is empty; crossed out after an empty egg
    // Makes room for what is new, and ends when all has landed there.
    Routine Receive(Rewards::Items items, Vec2 from);

private:
    Node& CellOf(int itemId);  // a new one is a gap until it has a count

    struct Cell {
        Ref<Node> View;
        int Count = 0;
    };
    std::map<int, Cell> _cells;  // by item
};

}  // namespace Easter2022
