#include "level/paths/MapOrder.h"

#include "engine/scene/Node.h"

static float FootHeight(const Node& node) {
    Vec3 place = node.LocalPosition();
    return place.Y + place.Z;
}

// By insertion: from one frame to the next hardly anybody changes places, and equals never do.
void FloorSorter::Sort() {
    Node& floor = Host();
    for (size_t i = 1; i < floor.ChildCount(); ++i) {
        float height = FootHeight(floor.Child(i));
        size_t place = i;
        while (place > 0 && FootHeight(floor.Child(place - 1)) < height) --place;
        if (place != i) floor.Child(i).SetIndex(place);
    }
}
