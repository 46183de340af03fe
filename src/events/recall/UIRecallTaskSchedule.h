#pragma once
#include "engine/scene/Component.h"
#include "player/progress/ControlCenterModel.h"

// Today's task beside the goal of a level, and beside the result. There, what has been gained flies over to it before
// its bar counts.
class UIRecallTaskSchedule : public Component {
public:
    static bool TryCreate(Node& point, UIScheduleSource source, eMapMode mode, int levelId);
    UIRecallTaskSchedule(int day, int gained) : _day(day), _gained(gained) {}

private:
    void OnEnable() override { StartRoutine(TakeInGain()); }
    Routine TakeInGain();
    void FlyIcons(const Node& from, int count);

    int _day, _gained;
};
