#pragma once
#include "app/core/Manager.h"

// The developer's window over the game, which F1 shows and hides: options, the log, and facts of the system.
class DebugConsole : public Manager<DebugConsole> {
public:
    static constexpr const char* TypeName = "DebugConsole";

    bool IsShown = false;

private:
    void OnFrame() override;
};
