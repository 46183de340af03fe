#pragma once
#include <string>

#include "engine/scene/Node.h"

// The ways from the map into the challenge cup. Each answers none for a hotel that doesn't get it.
namespace CupOnMap {
Ref<Node> PlaceCar(int mapId, Node& place);  // at the last hotel of the game
// There once its levels are won; and at the cup's hotel of the day, where it takes the other place.
Ref<Node> PlaceBubble(int mapId, Node& place, const Node& placeOfTheDay);
}  // namespace CupOnMap

// A label that tells how far a hotel is from opening.
class RestaurantUnlockProgressController : public Component {
public:
    static Ref<RestaurantUnlockProgressController> Create(Node& parent);
    void UpdateLockProgress(const std::string& text);
};
