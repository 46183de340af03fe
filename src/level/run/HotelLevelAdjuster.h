#pragma once
#include "config/core/LevelTables.h"
#include "config/world/WorldTables.h"

// How much faster than usual things go. All rates are 1 but in a level at top speed.
class HotelLevelAdjuster {
public:
    using Maps = Tamberlo::ConfigHub::World::Maps;
    enum class Rate { EmployeeSpeed = 1, GuestSpeed, ComponentDt, GuestPatienceDt, TimelineDt };
    static constexpr float StandardRate = 1;

    static void SetCurMapConfig(Row<Maps> map);
    static void SetCurLevelConfig(Row<HotelLevelConfig> level);
    static Row<Maps> CurMapConfig();
    static Row<HotelLevelConfig> CurLevelConfig();

    static bool IsEnableTopspeedAdjust();
    static float EmployeeSpeedRate() { return Get(Rate::EmployeeSpeed); }
    static float GuestSpeedRate() { return Get(Rate::GuestSpeed); }
    static float ComponentDtRate() { return Get(Rate::ComponentDt); }
    static float GuestPatienceDtRate() { return Get(Rate::GuestPatienceDt); }
    static float TimelineDtRate() { return Get(Rate::TimelineDt); }
    static void SetDebugRate(Rate rate, float value);  // in place of the map's; 0: the map's again
    static float DebugRate(Rate rate);

    static bool IsEnableEndlessAdjust();
    static unsigned EndlessLevelRound();
    static int EndlessLevelMoney();
    static void SetEndlessLevelRound(unsigned round);  // round 0 begins without money
    static void AddEndlessLevelMoney(int money);       // counts only while the first guests come

private:
    static float Get(Rate rate);
};
