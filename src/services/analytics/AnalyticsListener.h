#pragma once
#include "engine/scene/Component.h"

// Starts analytics with the game, and tells them what the main bus says of rooms, story and reputation.
class AnalyticsListener : public Component {
    void OnCreate() override;
    void OnFrame() override;
    void OnQuit() override;
};
