#pragma once
#include "engine/scene/Node.h"

class Label;

// Counts down the run that is going on, ends it when its time is over, and opens the window of its levels.
class KeepWinButtonController : public Component {
public:
    static Ref<KeepWinButtonController> Create(Node& parent);

private:
    void OnCreate() override;
    void OnFrame() override;

    Ref<Label> _timeText;
    int64_t _shownSeconds = -1;
};
