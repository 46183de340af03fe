#pragma once
#include "config/features/RewardConfigs.h"
#include "events/common/missions/RuntimeMission.h"

namespace ActiveMission {

using namespace Tamberlo::Config::ActiveMission;

// Of the main mission; the records of a day's missions hold these numbers too.
enum class MissionStatus { None, Open, Complete, Claimed };

// Lets a mission's row in the window find its rows in the tables.
struct MissionSub : GeneralGameMission::IMissionPrototypeAddition {
    MissionSub(Row<AMSub> config, Row<AMTarget> target) : Config(config), Target(target) {}
    Row<AMSub> Config;
    Row<AMTarget> Target;
};

// The missions of the day, as the model of all missions knows them.
class RuntimeMissionGroup : public GeneralGameMission::BaseRuntimeMissionGroup,
                            GeneralGameMission::IMissionPrototypeFactory {
public:
    static constexpr const char* Tag = "ActiveTask";

    std::string GroupTag() const override { return Tag; }
    bool IsValid() const override { return true; }
    const IMissionPrototypeFactory* PrototypeFactory() const override { return this; }
    std::optional<GeneralGameMission::MissionPrototype> CreateMissionPrototype(int configId) const override;
};

// The big gift that the player is collecting tokens for, and the draw of each day's missions.
class MissionMain {
public:
    explicit MissionMain(Row<AMMain> config);  // goes on from the save, or begins anew

    const Row<AMMain> Config;

    static StorageActiveMainMission& Storage();
    MissionStatus Status() const { return MissionStatus(Storage().State.Get()); }
    void SetStatus(MissionStatus status) { Storage().State = int(status); }
    int CompleteCount() const { return Storage().CompleteCount; }

    static bool IsDrawDue();   // there has been none today
    void RefreshSubMission();  // discards the missions there are, and draws if that is due; home pays what was done

private:
    void UpdateMission();  // draws
};

}  // namespace ActiveMission
