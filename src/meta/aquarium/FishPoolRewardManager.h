#pragma once
#include "engine/core/Log.h"
#include "engine/core/Singleton.h"

// How far the player's aquariums have come.
class FishPoolRewardManager : public Singleton<FishPoolRewardManager> {
public:
    int GetCurrentProgress() const {
        NOT_BUILT("the aquarium: how many fish and decorations it holds");
        return 0;
    }
};
