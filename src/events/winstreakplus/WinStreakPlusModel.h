#pragma once
#include <map>

#include "config/events/CountConfigs.h"
#include "events/common/offers/Event.h"
#include "events/common/offers/Stake.h"
#include "events/common/views/RewardChest.h"

namespace WinStreakPlus {

using Step = Tamberlo::Config::WinStreakPlus::Rewards;
using Activity::RewardBoxState;

// Ladders of wins in a row, one for each round. A level that is lost or left leads back to the foot of the round's
// ladder. Levels move the real round and progress; the main window moves the viewed ones after them, and pays the boxes
// on its way. Once it has shown the last round complete, the event is over for this player.
class Model : public Activity::Event<Model> {
public:
    static constexpr const char* TypeName = "WinStreakPlus.Model";
    static constexpr const char* NoticePath = "EventWinStreakPlus/UINotice";

    std::string ActivityType() const override { return "OPS_EVENT_TYPE_WINSTREAK_PLUS"; }
    void InitFromServerData(const Activity::Record& record) override;
    bool IsActivityOpened() override;
    DownloadUtils::FileList GetOtherResFiles() override { return {}; }
    std::string GetCurrentActivityId() { return IsActivityOpened() ? ActivityId() : ""; }
    StorageWinStreakPlus& GetData() const;
    void ResetData();

    int RoundCount() const { return int(_rounds.size()); }
    const std::vector<Row<Step>>& StepsOf(int round) const;  // from the foot up; none for a round that there isn't
    int ProgressCount(int round) const;                      // the wins that complete it
    Row<Step> GetConfig(int id) const;
    static bool HasBox(const Step& step) { return !step.ItemId.IsNull() && !step.ItemCount.IsNull(); }
    static Rewards::Items GetBundleInfoTips(const Step& step) { return Rewards::Of(step.ItemId2, step.ItemCount2); }

    int Round() const { return GetData().Round; }
    int Wins();           // in a row, in the real round
    int Reached() const;  // the most of them: a box stays reached when the streak breaks
    void SetProgress(int wins);
    bool IsLevelMatch(int levelId) const;
    int GetGoldenOrderByProgress(int levelId, int wins);
    bool NeedWarning();

    int RoundViewed() const { return std::max(GetData().RoundViewed.Get(), 1); }
    int ProgressViewed() const { return GetData().ProgressViewed; }
    int MaxProgress() const { return GetData().MaxProgress; }  // boxes up to here have been paid
    bool IsAcrossRound() const { return RoundViewed() < Round(); }
    int WinsToShow() { return IsAcrossRound() ? ProgressCount(RoundViewed()) : Wins(); }  // in the viewed round
    bool IsViewedRoundComplete() const { return ProgressViewed() >= ProgressCount(RoundViewed()); }
    void SetProgressViewed(int wins);  // raises MaxProgress too
    void SetRoundViewed(int round) { GetData().RoundViewed = std::min(round, RoundCount()); }
    void ViewNextRound();
    void TryFixData();  // finishes a change of rounds that the game's end has cut short

    RewardBoxState GetRewardStatus(int id);
    Row<Step> GetRewardFirst();                         // the next box to pay
    std::vector<Activity::OwedReward> Owes() override;  // by step
    bool IsAllRewardClaimed() const;
    void EndIfAllClaimed();
    bool CheckAutoPop();

    void FillReport(LevelInfo& report);

private:
    void MeetGame() override;
    void ForgetRun() override;
    void ReadTables(const std::string& configJson);
    WidgetProgress ShownBeside(const LevelVisit& visit);
    void OnLevelStart(const BaseEvent& event);
    void OnLevelEnd(const BaseEvent& event);
    void OnLevelQuit();
    void ClimbStep();
    void OnPaid(const Step& step);

    std::map<int, Row<Step>> _configById;
    std::vector<std::vector<Row<Step>>> _rounds;
    int _levelId = 0;  // that counts, from its start until it is left
    Activity::Stake _streak;
};

}  // namespace WinStreakPlus
