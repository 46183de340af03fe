#pragma once
#include <array>

#include "player/analytics/ItemChangeReason.h"
#include "player/progress/ControlCenterModel.h"

namespace Race {

// The first day's race, and the two of the second. The numbers are in tables and in the save.
enum RaceType { Qualifier = 1, Silver, Gold };
using ByRaceType = std::array<const char*, 3>;

// All that tells the two races apart by name or number.
struct RaceKind {
    const char* ActivityType;
    bool IsForLikes;          // else for levels won
    bool RunsBeforeTheEntry;  // its first day begins with the opponents; else with the player

    const char *Entrance, *EntranceTemplate, *LoginTask, *MainTask;
    eSchedule Schedule;
    const char *ScheduleTemplate, *LoginWindow, *MainWindow, *RewardWindow, *Atlas;

    const char *StateChange, *Finish, *Stop, *AIUpdate, *TimerUpdate;  // on the bus

    struct {
        ByRaceType Names;
        const char *QualifierDesc, *GoalDesc, *RaceDesc, *Tomorrow, *Over, *EndRank, *Help, *ScheduleTip, *Progress;
    } Texts;

    ItemChangeReason Reason;
    ByRaceType StartBi, ProgressBi;
    const char* RewardBi;
    const char* FunnelName;  // under which analytics hear of its button and windows; none: they don't
    const char *NewRecordLog, *ClockWarning;
};

}  // namespace Race
