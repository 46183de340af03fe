#pragma once
#include <string>

#include "app/buses/EventDispatcher.h"
#include "engine/scene/Node.h"

class Image;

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

// A hotel's sign as a board with six stars, and a time that gives way to a button when it is over.
class RestaurantTimingRewardGeneratorController : public Component {
public:
    static Ref<RestaurantTimingRewardGeneratorController> Create(Node& parent);
    void SetData(int mapId);
    void UpdateProgress(int stars);
    void UpdateByEvent(const BaseEvent& event) { UpdateProgress(event.Get<int>(1)); }
    static void SetStarImage(Image& star);  // empty, to be filled from the left

    bool IsTimeEnd = false;

private:
    void OnCreate() override;
    void ShowButton(bool isShown);
    Routine CountDown();
    void ConfirmButtonClicked();
    void NotificationButtonClicked();

    int _mapId = 0;
    bool _isClicked = false;
};
