#pragma once
#include <string>
#include <vector>

#include "engine/scene/Node.h"
#include "level/paths/MapOrder.h"

// A place that actors walk to and through. In a template:
//   <Point point="12" at="-40 80" links="3 4" oneway="5" key="SpawnWaiter"/>
class PointNode : public Component {
public:
    int id = 0;
    int orderInLayer = MapOrder::Floor;  // of whoever stands here; sorting="300" says another
    std::vector<PointNode*> connects;    // one step away, through the passages that are open now

    Vec2 LocalPosition() const { return Host().LocalPosition().Flat(); }  // the same in every layer of the map

    // As the template says them.
    std::vector<int> Links, OneWayLinks;
    std::vector<std::string> Keys;
};

std::vector<int> ReadPointIds(std::string_view text);  // "3 4 12"
