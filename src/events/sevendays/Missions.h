#pragma once
#include <string>

#include "events/common/missions/RuntimeMission.h"

namespace SevenDaysCarnival {

// What the carnival knows of a mission besides its goal.
struct SevenDaysCarnivalMissionAddition : GeneralGameMission::IMissionPrototypeAddition {
    int Score = 0;
    int UnlockTimeOffset = 0;  // seconds from the launch until its building opens
    std::string DescKey;       // its text takes the goal
    std::string JumpFlag;
};

const SevenDaysCarnivalMissionAddition* AdditionOf(const GeneralGameMission::RuntimeMission& mission);  // or none

// Makes missions of the table's rows.
class MissionFactory : public GeneralGameMission::IMissionPrototypeFactory {
public:
    std::optional<GeneralGameMission::MissionPrototype> CreateMissionPrototype(int cfgId) const override;
};

// The carnival's missions: they complete by themselves, and the player finishes them.
class RuntimeMissionGroup : public GeneralGameMission::BaseRuntimeMissionGroup {
public:
    static GeneralGameMission::MissionGroupPtr Instance();

    std::string GroupTag() const override;
    bool IsValid() const override { return true; }
    const MissionFactory* PrototypeFactory() const override { return &_factory; }

private:
    MissionFactory _factory;
};

// Leads from home to where a mission with this flag gets on. One that it doesn't know leads nowhere.
void JumpTo(std::string jumpFlag);

}  // namespace SevenDaysCarnival
