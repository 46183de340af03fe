#pragma once
#include "config/events/CountConfigs.h"
#include "events/common/offers/Event.h"
#include "events/common/offers/Stake.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/Rewards.h"

namespace WinStreak2 {

// Counts the levels won in a row. The streak brings golden orders, and boxes at some lengths; a level that is lost or
// left ends it. With the last box the event is over for this player.
class WinStreak2Model : public Activity::Event<WinStreak2Model> {
public:
    static constexpr const char* TypeName = "WinStreak2.WinStreak2Model";
    using Config = Tamberlo::Config::WinStreak2::Config;

    std::string ActivityType() const override { return "OPS_EVENT_TYPE_WIN_STREAK2"; }
    void InitFromServerData(const Activity::Record& record) override;
    bool IsActivityOpened() override;  // the player joins when this is first true
    std::string GetCurrentActivityId() { return IsActivityOpened() ? ActivityId() : ""; }
    StorageActivityWinStreak2& GetStorageActivityData() const;

    int MaxWinLevelAmount = 0;
    int LastWinCount = 0;  // the streak that the player has seen last
    int GetWinLevelContinuousAmount();
    int GetWinLevelReward();  // the streak at the last claim
    float GetProgress();
    bool IsLevelMatch(int levelId) const;  // below 0: the current one
    int GetGoldenOrderCount();
    bool NeedWarning();

    // A stage is a box, counted from 0; they are claimed in turn.
    int RewardCount() const { return int(_stages.size()); }
    int GetCurrentStage();
    int GetRewardBoxLevel(int stage) const { return _stages.at(stage)->WinTimes; }
    ChestType GetRewardBoxType(int stage) const { return ChestType(_stages.at(stage)->ChestShow - 1); }
    Rewards::Items GetRewardInfoTips(int stage) const;
    bool IsRewardAllClaimed() const { return GetStorageActivityData().LastRewardStage >= RewardCount(); }
    bool CanGetReward();
    std::vector<Activity::OwedReward> Owes() override;  // by stage

    void FillReport(LevelInfo& report);
    std::string Debug_ResetAll();
    std::string Debug_SetWinTimes(int wins);

private:
    void MeetGame() override;
    void ForgetRun() override;
    void ReadTables(const std::string& configJson);
    void OfferWidget();
    bool CheckAutoPop();
    void AutoPop();
    OnceADay DailyPop() const;
    void OnLevelStart(const BaseEvent& event);
    void OnLevelEnd(const BaseEvent& event);
    void ReportBroken(int streak);
    void OnPaid(int stage);

    std::map<int, int> _goldenOrders;  // by streak
    std::vector<Row<Config>> _stages;
    int _levelId = 0;  // that counts, from its start until it is left
    Activity::Stake _streak, _rewardMark;
};

}  // namespace WinStreak2
