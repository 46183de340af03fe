#pragma once
#include "config/events/CountConfigs.h"
#include "events/common/offers/Event.h"
#include "player/wallet/ItemData.h"

struct DebugCfg;
struct StorageEventConsume;
struct StorageEventConsumeEntry;

namespace EventConsume {

using Tamberlo::Config::EventConsume::Base;
using Tamberlo::Config::EventConsume::Reward;

// All in which the events differ.
struct Variant {
    struct Tables {
        Rows<Base> BaseList;
        Rows<Reward> RewardList;
    };

    const char* ActivityType;
    const char* Name;  // of its entrance
    const char* Task;  // of home's queue
    const char* AnalyticsKey;
    HotelWorldGuideStepEnum GuideStep;
    Tables (*ReadTables)(const std::string& configJson);
    void (*Go)();  // to where its items are spent
};

// Rewards spending. Each task is an item with a ladder of stages, which the player claims one by one; with the last
// one of all the event is over for them.
class Model : public Activity::EventBase {
public:
    explicit Model(const Variant& variant) : Kind(variant) {}
    const Variant& Kind;

    std::string ActivityType() const override { return Kind.ActivityType; }
    void InitFromServerData(const Activity::Record& record) override;
    bool IsActivityOpened() override { return !_isAllRewardClaimed && EventBase::IsActivityOpened(); }
    bool HasData() const;
    StorageEventConsume& GetData() const;

    void OpenUI();
    void CloseUI();
    std::string WindowPath(const char* name) const { return _base.ResPath + "/" + name; }

    const Rows<Reward>& GetRewardConfigsByItem(int itemId) const;
    Row<Reward> GetCurrentConfig(int itemId) const;  // the next stage, or the last one when all are claimed
    bool HasAnyReward();
    bool IsAllGained() const;
    bool ClaimReward(const Row<Reward>& stage);  // grants quietly; that it has been reached is up to the caller
    std::vector<Activity::OwedReward> Owes() override;

    void OnConsumeItemByID(int itemId, int count);
    void OnConsumeItemByType(eBoosterType type, int count);

    bool WantsAttention();
    void SendBI(const char* event, const std::string& data2 = "", const std::string& data3 = "") const;
    std::vector<DebugCfg> GetDebugCfg();

private:
    void MeetGame() override;
    void ForgetRun() override;
    void ReadTables(const std::string& configJson);
    void EnsureTasks();
    Activity::OwedReward RewardOf(const Reward& stage);
    void OnPaid(const Reward& stage);
    void OnConsumeItem(const BaseEvent& event);
    void TryPop();
    void SendProgressBI(int itemId, int before, int now) const;
    std::optional<HotelWorldGuideData> PointAtFirstTask() const;
    void DebugReset();
    void DebugSetProgress(int count);

    Base _base;
    std::vector<int> _items;  // in the order of the table
    std::map<int, Rows<Reward>> _ladders;
    bool _isAllRewardClaimed = false;
};

// The events share one badge: it is lit while either has something.
void RefreshRedPoint();

}  // namespace EventConsume
