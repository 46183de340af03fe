#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "app/core/Manager.h"
#include "config/features/RewardConfigs.h"

struct StorageGrowthFound;
struct StorageMap;
struct UIChestItemDetail;

namespace Growth {

using Reward = Tamberlo::Config::Growth::Reward;

// The growth fund: a ladder of rewards for levels passed, most of them for those who have bought it. It is offered to
// players who meet it early enough, for a limited time from its first showing. Who has bought it keeps it until all
// rows are claimed.
class Model : public Manager<Model> {
public:
    using Base = Tamberlo::Config::Growth::Base;
    enum class ItemStatus { locked, canGet, cantGet, got };  // cantGet: reached, but the fund isn't bought
    enum class OpenType { Not = 1, NeedBuy };

    static constexpr const char *TypeName = "Growth.Model", *TaskTriggerName = "GrowthGuide";

    bool IsOffered = true;  // false: it never shows

    void Init();
    static StorageGrowthFound& GetData();
    static StorageMap& GetHotelData();  // of the latest hotel
    static int CurrentLevel();          // the next to be played there
    const Row<Base>& GetBaseConfig() const { return _config; }
    static const Rows<Reward>& GetRewardConfig();

    bool CanShow();                // the first call notes the player's level, which decides for good
    void StartCountdown();         // unless it has begun
    int64_t SecondsToEnd() const;  // below 0 afterwards
    int64_t RemainTime() const;    // seconds

    bool CheckGet(int rewardId) const;
    bool IsGetAll() const;
    ItemStatus GetStatus(const Reward& reward, int checkLevel) const;
    int FindLevelIndex(int level) const;  // of the last row at or below it; -1: none
    bool Claim(const Reward& reward);     // false: it isn't due
    // Adds this level's row to what its chest shows. The row is still to be claimed.
    void AddStamp(int levelId, std::vector<UIChestItemDetail>& chest);

    bool IsBuy() const;
    std::string GetPrice() const;
    void Purchase();  // unless it is bought, or over
    void OnPurchase();

    int GetRewardLevel() const;  // of the last row that the level played last has reached; 0: none
    bool NeedShowRedPoint() const;
    void SetRedLevel() { _redPointLevel = GetRewardLevel(); }
    void RedCheck() const;

    bool HadGetFirstLevelReward() const;
    bool CheckGuide();

private:
    void OnFrame() override;
    bool IsOver() const;  // its time; who has bought it has no end
    void SendReached();

    Row<Base> _config;
    int _redPointLevel = 0;  // up to which the player has looked
};

}  // namespace Growth
