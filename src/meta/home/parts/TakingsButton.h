#pragma once
#include "engine/scene/Node.h"

// What the current hotel has earned by itself: a clock until it is there, then a click collects it.
class TakingsButton : public Component {
public:
    void Refresh();

private:
    void OnCreate() override;
    void OnClick();
};
