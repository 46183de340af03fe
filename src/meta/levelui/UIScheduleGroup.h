#pragma once
#include "player/progress/ControlCenterModel.h"

// Offers the children "Point1", "Point2" and so on of a group to the live events that have registered a schedule.
struct UIScheduleGroup {
    static void Init(Node& group, UIScheduleSource source);
};
