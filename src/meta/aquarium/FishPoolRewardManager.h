#pragma once
#include "meta/aquarium/FishConfigManager.h"

// How far the player's collection has come, and the ladder of rewards for that.
class FishPoolRewardManager : public Singleton<FishPoolRewardManager> {
public:
    using RewardRow = FishAndDeco::RewardRow;

    int GetCurrentProgress() const;  // all fish and decorations, each copy, wherever it is
    bool IsRewardGained(int rewardId) const;
    bool IsRewardCanGain(int rewardId) const;
    RewardRow GetCurrentCanGainRewardConfig() const;
    bool HasAnyRewardCanClaim() const { return bool(GetCurrentCanGainRewardConfig()); }
    RewardRow GetNextRewardConfig() const { return GetNextRewardConfigByProgress(GetCurrentProgress()); }
    RewardRow GetNextRewardConfigByProgress(int progress) const;
    RewardRow GetLastRewardConfigByProgress(int progress) const;

    bool GetReward(int rewardId);  // pays it once, reached or not: ask IsRewardCanGain first
};
