#pragma once
#include "engine/scene/Component.h"

// The game's answers to what happens around it: to the save on the server, to links that open it.
class SDKEventsHandler : public Component {
    void OnCreate() override;
    void OnProfileConflict();
    void OnProfileReplaced(bool isNobodys);
};
