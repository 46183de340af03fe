#pragma once
#include "app/buses/EventDispatcher.h"
#include "engine/scene/Node.h"

class Image;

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
