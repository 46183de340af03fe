#pragma once
#include "config/events/TrackConfigs.h"
#include "events/common/offers/Event.h"
#include "events/common/views/RewardChest.h"
#include "save/Save.h"

namespace EventGarden {

using NodeConfig = Tamberlo::Config::EventGarden::Rewards;
using Activity::RewardBoxState;

// A path of numbered nodes, in rounds that each end with a chest. A won level is a step forward; one that is lost or
// left leads back to the round's first node. With the last chest the event is over for this player.
class Model : public Activity::Event<Model> {
public:
    static constexpr const char* TypeName = "EventGarden.Model";
    static constexpr const char* NoticePath = "EventGarden/UINotice";
    static constexpr auto Guide1 = HotelWorldGuideStepEnum::WorldGuide_Garden_1;
    static constexpr auto Guide2 = HotelWorldGuideStepEnum::WorldGuide_Garden_2;

    std::string ActivityType() const override { return "OPS_EVENT_TYPE_GARDEN"; }
    void InitFromServerData(const Activity::Record& record) override;
    bool IsActivityOpened() override { return EventBase::IsActivityOpened() && !IsAllRewardClaimed(); }
    DownloadUtils::FileList GetOtherResFiles() override { return {}; }
    std::string GetCurrentActivityId() { return IsActivityOpened() ? ActivityId() : ""; }
    StorageEventGarden& GetData() const;
    void ResetData();

    const std::vector<Row<NodeConfig>>& ConfigsList() const { return _nodes; }  // node 1 first, without gaps
    Row<NodeConfig> GetConfigByNode(int node) const;
    int GetFirstNodeByRound(int round) const;  // 0 for a round that there isn't
    Row<NodeConfig> GetRoundReward(int round) const;
    Row<NodeConfig> CurRoundReward() const { return GetRoundReward(CurRound()); }
    Row<NodeConfig> FirstChestFrom(int node) const;

    int CurRound() const { return GetData().CurRound; }
    int CurNode() const { return GetData().CurNode; }        // the next one to win; at the end, one past the last
    int NodeViewed() const { return GetData().NodeViewed; }  // where the main window has shown the player last
    // A step forward, or back to the round's first node. Past the last node there is nothing left to win or lose.
    void SetCurNode(bool isReset);
    void RefreshMaxNodeAndCurRound();
    bool IsLevelMatch(int levelId) const;  // below 0: the current one
    bool NeedWarning(int levelId);
    void OnLevelEnd(int levelId, bool won);

    Row<NodeConfig> NextChest() const { return FirstChestFrom(GetData().LastGetRewardNode + 1); }  // to be paid
    RewardBoxState GetRewardStatus(int node) const;
    bool HasRewardCanClaim() const;
    bool IsAllRewardClaimed() const;
    std::vector<Activity::OwedReward> Owes() override;  // by node
    static Rewards::Items GetBundleInfoTips(const NodeConfig& chest);

    WidgetProgress WayToChest(bool isResult) const;
    bool IsShowEntranceRedPoint() const { return RedPoint().IsDue(); }

private:
    void MeetGame() override;
    void OfferEntrance();
    void OfferWidget();
    void OfferGuides();
    void ReadTables(const std::string& configJson);
    void OpenNotice();
    void OnEntranceClick();
    OnceADay RedPoint() const { return OnceADay(GetData().LastHideEntranceRedPoint); }
    Row<NodeConfig> WidgetChest(bool isResult) const;
    void OnLevelQuit();

    std::vector<Row<NodeConfig>> _nodes;
    bool _ignoreLevelQuit = false;  // the level that is left next has ended, and been counted
    bool _hasShownEntrance = false;
    bool _isWidgetOfResult = false;
};

}  // namespace EventGarden
