#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace Activity {

enum class State { None, Open, InReward, Closed };  // None: not begun, or not for this player yet
const char* ToText(State state);

// Who chooses the time of a run: the server, or one of the game's own chains. The numbers are in the save.
enum class ActivityMode { OperatingMode, CustomMode };
const char* ToText(ActivityMode mode);

// One run of an event, as the server lists it. Times are milliseconds since 1970 on the server's clock.
struct Record {
    std::string ActivityId, ActivityType;
    uint64_t StartTime = 0, EndTime = 0, RewardEndTime = 0;  // of a chain's run, only its entity knows the ends
    bool ManualEnd = false;
    std::string ConfigJson;  // the event's tables
    std::string ActivitySubType;
    ActivityMode Mode = ActivityMode::OperatingMode;
    std::string UserData;  // the row of a chain's run
    std::vector<std::string> ResourcePath;
    bool IsTest = false;

    bool IsCustom() const { return Mode == ActivityMode::CustomMode; }
    const std::string& Guid() const { return IsCustom() ? UserData : ActivityId; }
};

}  // namespace Activity
