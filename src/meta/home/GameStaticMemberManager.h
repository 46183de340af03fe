#pragma once
#include "engine/core/Singleton.h"

// What the player chose at the end of a lost level, for home to go on with.
struct GameStaticMemberManager : Singleton<GameStaticMemberManager> {
    bool IsRetryUINow = false;   // the window before the level; whoever opens that clears it
    bool IsFailUpgrade = false;  // the upgrades
};
