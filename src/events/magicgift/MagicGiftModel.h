#pragma once
#include "config/events/GiftConfigs.h"
#include "events/common/offers/Event.h"
#include "save/records/StorageGifts.h"

struct HotelShopConfig;

namespace Activity::MagicGift {

using RewardRow = Tamberlo::Config::MagicGift::Rewards;

// An offer that grows with play: each level that is won adds a point, and at some of them the gift climbs to a level
// with more in it, for the same price. It can be bought once in a run. The gift's levels count from 1.
class Model : public Event<Model> {
public:
    static constexpr const char* TypeName = "Activity.MagicGift.Model";
    static constexpr const char* TaskTriggerName = "PopMagicGift";

    std::string ActivityType() const override { return "OPS_EVENT_TYPE_MAGIC_GIFT"; }
    void InitFromServerData(const Record& record) override;
    bool IsActivityOpened() override;  // and not bought

    // --- Progress ---------------------------------------------------------------------------------------------------
    int GameProgress() const { return Data().Progress; }
    int ProgressViewed() const { return Data().ProgressViewed; }
    int GiftLevel() const { return GetGiftLevel(GameProgress()); }
    int GetGiftLevel(int progress) const;
    bool IsMaxLevel(int level) const { return level == int(_thresholds.size()); }
    bool AddProgress();  // false when it counts no more
    void OnLevelEnd(bool isWon);
    void Shown();
    bool IsPopup();

    // What the bar shows: the way from one of the gift's levels to the next.
    int GetProgressForShow(int progress) const;
    int GetMaxProgress(int progress) const { return GetMaxProgressByLevel(GetGiftLevel(progress)); }
    int GetMaxProgressByLevel(int level) const;
    int GetProgressByLevel(int level) const;  // at which the next one begins; of the highest, its own

    // --- Buying -----------------------------------------------------------------------------------------------------
    const RewardRow& GetRewards(int progress) const { return *_rewards[GetGiftLevel(progress) - 1]; }
    std::string PriceString() const;
    void Purchase();
    void OnPurchase(const HotelShopConfig& product);  // throws when it can't tell what has been bought

    void ClearData();

private:
    void MeetGame() override;
    void ReadTables(const std::string& configJson);
    StorageMagicGift& Data() const;
    NotedOrder OrderOfNow() const;
    int StartOf(int level) const { return level == 1 ? 0 : _thresholds[level - 1]; }

    std::vector<int> _thresholds;  // the progress at which each level begins
    Rows<RewardRow> _rewards;      // of each level
    int _shopId = 0;
};

}  // namespace Activity::MagicGift
