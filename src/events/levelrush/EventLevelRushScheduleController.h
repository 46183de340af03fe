#pragma once
#include "engine/scene/Component.h"

// Keeps the level rush's widget in sight only while the level counts for today's task, and tells analytics of it.
class EventLevelRushScheduleController : public Component {
private:
    void OnCreate() override;
    void Refresh();
    void HideIfOver();
};
