#pragma once
#include "config/events/GiftConfigs.h"
#include "events/common/offers/Event.h"

struct StorageSimplePass;

namespace SimplePass {

using Box = Tamberlo::Config::SimplePass::Rewards;

enum class RewardBoxState { None, NotClaim, CanClaim, Claimed };

// Counts the levels won on the main map. Its window pays a chest at some of the counts; after the last one it is over.
class Model : public Activity::Event<Model> {
public:
    static constexpr const char* TypeName = "SimplePass.Model";
    std::string ActivityType() const override { return "OPS_EVENT_TYPE_SIMPLE_PASS"; }

    void InitFromServerData(const Activity::Record& record) override;
    bool IsActivityOpened() override;

    StorageSimplePass& GetData() const;
    int Wins() const;
    int WinsViewed() const;  // up to which chests are paid
    void SetProgressViewed(int wins);
    float GetProgress(bool viewed) const;  // one of the two, from 0 to 1
    void OnLevelEnd(int levelId, bool won);
    int MaxProgress() const { return _boxes.empty() ? 0 : _boxes.back()->WinTimes; }
    bool IsAllRewardClaimed() const { return WinsViewed() >= MaxProgress(); }
    void EndIfAllClaimed();

    const Rows<Box>& Boxes() const { return _boxes; }  // by rising wins
    Row<Box> GetConfig(int id) const { return _boxes.First(&Box::Id, id); }
    Row<Box> GetConfigByProgress(int wins) const { return _boxes.First(&Box::WinTimes, wins); }
    RewardBoxState GetRewardStatus(int id) const;
    Row<Box> GetRewardFirst() const;  // that is reached and not paid

    std::vector<Activity::OwedReward> Owes() override;  // by rising wins

    bool CheckAutoPop();

private:
    void MeetGame() override;
    OnceADay DailyPop() const;
    void AutoPop();
    void Accept(const Row<Box>& box);

    Rows<Box> _boxes;
};

}  // namespace SimplePass
