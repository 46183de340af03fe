#pragma once

// How the player has come to the aquarium, for a scene that asks.
struct FsmFishPoolData {
    bool isRetry = false, fromLevel = false, success = false, fromLogin = false;
    int lastLevelBet = 0;
    int rewardCoinCount = 0, rewardSilverFishCount = 0, rewardGoldFishCount = 0, rewardStarCount = 0;
};
