#pragma once
#include "engine/scene/Node.h"

class HotelMapTimeReward;

// What the current hotel has earned by itself: a clock until it is there, then a click collects it.
class TakingsButton : public Component {
public:
    void Refresh();
    static void Collect(HotelMapTimeReward& takings,
                        const Node& from);  // once they are there: they fly to their counter

private:
    void OnCreate() override;
    void OnClick();
};
