#pragma once
#include "engine/core/Singleton.h"

// What the player chose at the end of a lost level, for home to go on with.
struct GameStaticMemberManager : Singleton<GameStaticMemberManager> {
    bool IsRetryUINow = false;   // the same level again
    bool IsFailUpgrade = false;  // the upgrades
};
