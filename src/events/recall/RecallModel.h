#pragma once
#include <optional>

#include "app/buses/EventDispatcher.h"
#include "config/hub/EventModules.h"
#include "engine/draw/Sprite.h"
#include "events/common/frame/OwedRewards.h"
#include "player/wallet/ItemData.h"

struct StorageEventRecall;
struct StorageEventRecallTask;

// The welcome for a player who was away: for some days a gift and a task each, and a bundle. No server starts it: it
// opens by itself, and its days are 24 hours from then on. It goes by the time of the server's last answer.
class RecallModel : public Manager<RecallModel>, public Activity::Debtor {
public:
    static constexpr const char* TypeName = "RecallModel";
    static constexpr const char *TaskEntrance = "RecallTask", *BundleEntrance = "RecallBundle";
    static constexpr int Today = -1;

    using Login = Tamberlo::ConfigHub::Recall::RecallLogin;
    using Task = Tamberlo::ConfigHub::Recall::RecallTask;
    using Bundle = Tamberlo::ConfigHub::Recall::Bundle;
    enum class TaskStatus { None, Locked, Doing, Reach, Done, Miss };
    enum class TaskTarget { None, Money, Like, Satisfaction, MatchRoom, PassLevel };

    bool NoticesAbsence = true;  // tests that are about something else turn it off

    void Init();
    StorageEventRecall& Data() const;
    bool IsEventOpen();                   // asking opens it, when that is due
    int64_t GetEventLeftTime() const;     // milliseconds
    int GetDay(uint64_t time = 0) const;  // from 0; of now without a time; -1 while that isn't known
    void ReportEntranceShown();           // once in a run of the game

    // --- The gift of the day ----------------------------------------------------------------------------------------
    // One that has been shown is paid, also when its day or the event is over by then.
    struct LoginGift {
        Row<Login> Config;
        int Index = 0;
        uint64_t ShownAt = 0;
    };
    std::vector<Row<Login>> LoginConfigs() const;  // in the order in which they are given; no day skips one
    int LoginBonusTimes() const;
    bool LoginCanGetReward();
    std::optional<LoginGift> DueLoginGift();
    void LoginGetReward(const LoginGift& gift);  // quietly, and once

    // --- The task of the day ----------------------------------------------------------------------------------------
    Rows<Task> TaskConfigs() const;  // one a day
    Row<Task> GetConfigTask(int day = Today) const;
    StorageEventRecallTask* GetDataTask(int day = Today) const;  // none for a day without a task
    // For a level, or with 0 for the one that is being played; below 0 for any.
    TaskStatus TaskGetStatus(int day = Today, int levelId = 0);
    TaskTarget GetTaskTargetType() const;
    SpritePtr GetTaskTargetSprite() const;
    std::string GetTaskTargetString() const;
    bool TaskGetReward(int day);                        // quietly, and once; ask for the status before it is shown
    std::vector<Activity::OwedReward> Owes() override;  // full tasks, each until its day ends
    bool CheckAutoPopTask();
    void AutoPopTask();

    // --- The bundle -------------------------------------------------------------------------------------------------
    Row<Bundle> GetBundleConfig();
    bool BundleCanBuy();
    void Purchase();
    void OnPurchase(int shopId);  // also when the event is over

    // --- Cheats -----------------------------------------------------------------------------------------------------
    uint64_t SyncTime() const;    // 0: the server hasn't answered
    void BeginAt(uint64_t time);  // with a clean record; 0: as if it had never been open
    void DebugSetDayOffset(int days) { _debugDayOffset = days; }

private:
    std::string DebtorType() const override { return "OPS_EVENT_TYPE_RECALL"; }
    std::string DebtorId() const override { return "0"; }
    std::string EntranceId() const override { return TaskEntrance; }
    std::string RunKey() const override;
    uint64_t PaysUntil() const override { return EndOfDay(GetDay()); }
    uint64_t EndOfDay(int day) const;
    bool IsReturnDue(uint64_t now) const;
    bool IsNewDaySince(uint64_t time) const { return time == 0 || GetDay() > GetDay(time); }
    void OnLevelStart(const BaseEvent& event);
    void OnLevelEnd(const BaseEvent& event);
    void OnLevelQuit() { _levelId = 0; }
    void CountWonLevel();

    Row<Bundle> _bundle;
    int _levelId = 0;  // that began while a task was running
    int _debugDayOffset = 0;
    bool _isInitialized = false, _hasShownEntrance = false;
};
