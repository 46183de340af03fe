#pragma once
#include <memory>

#include "app/core/Manager.h"
#include "config/features/RewardConfigs.h"
#include "events/dailybonus/SignBonusSubModule.h"
#include "ui/tasks/TaskEntity.h"

namespace DailyBonus {

using DayRow = Tamberlo::Config::DailyBonus::DailyBonus;
using BoxRow = Tamberlo::Config::DailyBonus::SignBonus;

// The daily sign-in: a loop of seven rewards, of which one is claimed a day, and a track of thirty steps with boxes on
// it, which moves on each day on which the window is opened. Days that are missed cost nothing. A save that has been
// under way before the second day's reward and box were added gets each of the two once, out of turn.
class DailyBonusModel : public Manager<DailyBonusModel>, public TaskSystem::ITask {
public:
    static constexpr const char* TypeName = "DailyBonusModel";
    static constexpr const char* PopDailyBonus = "PopDailyBonus";
    static constexpr int LoopDays = 7, DailyDays = 30, SecondDay = 2;

    struct Claim {
        Row<DayRow> Day;         // none: nothing was paid
        bool IsRegrant = false;  // the second day's, which doesn't use up today's claim
    };

    bool PopsAtHome = true;

    void Init();
    std::vector<TaskSystem::TaskEntity> FillTasks() override;
    static Tamberlo::Config::DailyBonus::DailyBonusConfigManager& Tables();
    static int64_t ServerTime();  // ms, by the device's clock after all
    static bool IsUnlock();
    static bool TryPopDailyBonus();
    static void ResetFinishedLoops();
    static void RefreshRedPoint();

    static int Count();
    static bool SecondeDayClaim();
    static bool CheckDailyBonus();               // there is something to claim
    static Row<DayRow> GetConfigByDay(int day);  // of this loop, from 0
    static Claim ClaimBonus();                   // quietly

    static int GiftProgress();
    static bool SecondeDayGift();
    static bool CanDoProgress();
    static Row<BoxRow> BoxAt(int step);
    static int NextGift() { return StepOfBoxAfter(GiftProgress()); }
    static int StepOfBoxAfter(int step);  // 0: there is none
    static Row<BoxRow> CanClaimGift();
    static Row<BoxRow> TryClaimGift();  // takes today's step, and quietly pays the box that is due

    const std::vector<std::unique_ptr<ISignBonusSubModule>>& SubModules() const { return _subModules; }
    void ReloadSubSignBonusModule();
    void TidySubModule();

    void DEBUG_Print() const;
    void DEBUG_Reset();
    void DEBUG_ResetDay();

private:
    void OnFrame() override;

    std::vector<std::unique_ptr<ISignBonusSubModule>> _subModules;
    int64_t _lookedAt = 0;  // the red point is that of this stamp's day; 0 before Init
};

}  // namespace DailyBonus
