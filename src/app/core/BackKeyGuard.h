#pragma once
#include "app/core/Registered.h"

// A state of the game that must not be left by the back key, nor be covered by a popup that had to wait: a level that
// runs, a guide, the waiting spinner. Each feature names its own:
//   static const Registered<BackKeyGuard> NAMELESS{{"in a level", [] { return ClientMgr::Instance().IsInLevel(); }}};
struct BackKeyGuard {
    const char* Name;
    bool (*Holds)();
    bool StopsPopups = false;
};
