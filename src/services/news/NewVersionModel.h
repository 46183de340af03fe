#pragma once
#include "meta/present/Rewards.h"

// A gift for those who have updated the game, once for each version.
class NewVersionModel {
public:
    static constexpr const char* TaskTriggerName = "NewVersionReward";

    static void Check(int version);  // the game has been updated to this one
    static bool TryShowReward();     // true: it was due, and its window is open
    static Rewards::Items Gift();
    static bool Claim();  // grants it quietly; false when it isn't due
};
