#pragma once
#include "events/common/offers/Event.h"
#include "events/races/RaceKind.h"
#include "events/races/RaceRecord.h"
#include "events/races/opponents/AIContorller.h"

namespace Race {

// A race over two days, which begin when the player enters: a qualifier, then one for silver or, after a place among
// the first three, for gold. Each day pays a chest half way, and one by rank at the goal.
class Model : public Activity::EventBase {
public:
    explicit Model(const RaceKind& kind) : Kind(kind) {}

    const RaceKind& Kind;
    AIContorller AI{*this};
    int LastGain = 0;          // by the last level, for its result
    int LastAddLikeCount = 0;  // until the button at home has shown them

    virtual RaceTables& Tables() const = 0;
    virtual RaceRecord Storage() const = 0;
    virtual History Past() const = 0;
    virtual std::string GetOssaName(bool /*isBot*/) const { return ""; }  // the figure that stands for a racer

    std::string ActivityType() const override { return Kind.ActivityType; }
    void InitFromServerData(const Activity::Record& record) override;
    bool IsActivityOpened() override { return EventBase::IsActivityOpened() && IsOn(); }
    bool IsActivityInReward() override { return EventBase::IsActivityInReward() && IsOn(); }
    bool IsActivityActive() { return IsActivityOpened() || IsActivityInReward(); }
    void UpdateActivityState() { OnActivityStateUpdate(Activity::State::None, Activity::State::None); }
    bool CanAddScore(int levelId) const;

    // --- The two days. The second begins with other opponents -------------------------------------------------------
    bool HasEntered() const { return Storage().StartTime != 0; }
    void StartTwoDaySpeedRaceActivity();
    int GetTwoDaySpeedRaceStartDayCount() const;  // from 1
    std::string CurrentDaySpeedRaceActivityLeftTime() const;
    std::string TwoDaySpeedRaceActivityLeftTime() const;
    std::string TimeLeftText() override { return HasEntered() ? CurrentDaySpeedRaceActivityLeftTime() : ""; }
    int GetCurrentTwoDaySpeedRaceType() const;
    int NextRaceType() const;  // for who has reached the goal of the qualifier
    void UpdateDayRaceType();
    void GoToNextDay();
    bool IsRacing() const { return Storage().PlayerCompeleteCount < Storage().TotalCompletcOunt; }

    // --- Rewards: paid at once, then shown in a chest. A claim answers false when nothing is due --------------------
    Row<HalfRewardConfig> FindHalfRewardConfig() const;
    Row<RaceRewardConfig> FindRankRewardConfig(int rank) const;
    Row<RaceRewardConfig> GetRaceRewardByRank(int rank) const;  // the winner's for a rank that has none
    std::vector<Activity::OwedReward> Owes() override;
    bool CanGetHalfWayRewards() const;
    bool IsResultDue() const;
    bool ClaimHalfWay();
    bool ClaimResult(Action onShown);

    // --- Windows ----------------------------------------------------------------------------------------------------
    virtual void OpenMain() = 0;
    bool TryPopLoginUI();
    bool TryPopMainUI();
    bool CheckCanFinishActivity();  // when true, the main window may pop up once more
    void FinishActivity();
    std::string RaceName(int type) const;
    std::string RaceIcon(int type) const;
    void ReleaseRes() const;  // its pictures, when a window of it has closed

    void SendSpeedRunStartBi(int lineUp) const;
    void SendSpeedRunProgressBi(int progress) const;
    void SendFunnelBi(const char* event) const;

    void DebugResetStorage();
    int DebugGetNextDayRaceType() const;

protected:
    virtual bool HasRecord() const = 0;
    virtual std::vector<int> RaceTypesOfAllRuns() const = 0;
    virtual bool IsEnd() { return !IsActivityActive(); }  // it has no button and no widget

private:
    void MeetGame() override;
    void ForgetRun() override;
    void OnFrame() override;
    void OnActivityStateUpdate(Activity::State oldState, Activity::State newState) override;
    void OfferEntrance();
    void OfferWidget();
    void Listen();
    void OnEntranceMade();
    void OnEntranceClicked();
    void ShowOnEntrance(Node& button) const;
    bool HasWidget(const LevelVisit& visit);
    void ShowRank(Node& badge) const;

    bool IsOn() const;
    bool IsOver() const { return Storage().Finished && !IsResultDue(); }
    void Pay(const RaceChest& chest, const char* stage, Action onShown) const;

    bool _isReportedShown = false;
};

}  // namespace Race
