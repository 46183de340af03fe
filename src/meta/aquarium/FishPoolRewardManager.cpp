/*
 * Measures the collection by counting the saved fish and decorations, and compares that number
 * with the ladder of reward rows. Progress is not cached, so it follows the save at once. A claim
 * sets the saved flag, pays item by item through the hotel's item model, and then has the badge
 * refreshed.
 */
#include "meta/aquarium/FishPoolRewardManager.h"

#include "meta/aquarium/FishPoolManager.h"
#include "meta/aquarium/StorageFishMainManager.h"
#include "player/wallet/HotelItemModel.h"

using FishAndDeco::StorageFishMainManager;

static const auto& Ladder() { return FishAndDeco::FishConfigManager::Instance().GetPoolAllRewardConfigs(); }

int FishPoolRewardManager::GetCurrentProgress() const {
    const auto& save = StorageFishMainManager::Instance();
    return int(save.GetAllFish().size() + save.GetAllDeco().size());
}

bool FishPoolRewardManager::IsRewardGained(int rewardId) const {
    return StorageFishMainManager::Instance().GetRewardInfo().Get(rewardId);
}

bool FishPoolRewardManager::IsRewardCanGain(int rewardId) const {
    RewardRow reward = FishAndDeco::FishConfigManager::Instance().GetPoolRewardConfig(rewardId);
    // An empty row answers false. Reaching the count exactly is enough: with 10 required, 10 owned
    // will do and 9 will not.
    return reward && GetCurrentProgress() >= reward->CollectCount && !IsRewardGained(rewardId);
}

FishAndDeco::RewardRow FishPoolRewardManager::GetCurrentCanGainRewardConfig() const {
    return Ladder().First([this](auto& reward) { return IsRewardCanGain(reward.Id); });
}

FishAndDeco::RewardRow FishPoolRewardManager::GetNextRewardConfigByProgress(int progress) const {
    return Ladder().First([=](auto& reward) { return reward.CollectCount > progress; });
}

FishAndDeco::RewardRow FishPoolRewardManager::GetLastRewardConfigByProgress(int progress) const {
    // Taking the last match as the highest step relies on rows sorted by rising CollectCount. With
    // steps at 5, 10 and 20, a progress of 12 gives the row for 10, and a progress of 4 gives
    // none.
    auto reached = Ladder().Where([=](auto& reward) { return reward.CollectCount <= progress; });
    return reached.empty() ? nullptr : reached.back();
}

bool FishPoolRewardManager::GetReward(int rewardId) {
    RewardRow reward = FishAndDeco::FishConfigManager::Instance().GetPoolRewardConfig(rewardId);
    if (!reward || IsRewardGained(rewardId)) return false;

    // Set before anything is paid, so a second call for the same id finds it gained and pays
    // nothing.
    StorageFishMainManager::Instance().GetRewardInfo().Set(rewardId, true);
    const ItemChangeReasonArgs reason(ItemChangeReason::AquariumReward, std::to_string(rewardId));
    for (size_t i = 0; i < std::min(reward->RewardList.size(), reward->CountList.size()); ++i) {
        HotelItemModel::Instance().AddItem(reward->RewardList[i], reward->CountList[i], reason);
    }
    FishAndDeco::FishPoolManager::Instance().UpdateRewardRedPoint();
    return true;
}
