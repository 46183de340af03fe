#pragma once
#include "engine/scene/Component.h"

// The game's answers to what happens around it: to account and save on the server, to downloads and updates, to links
// that open it. It listens for as long as it lives.
class SDKEventsHandler : public Component {
    void OnCreate() override;

    template <class Event>
    void Listen(void (*answer)(const Event&));
    template <class Event>
    void LogOnly(const char* name);
};
