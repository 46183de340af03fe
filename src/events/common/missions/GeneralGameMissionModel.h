#pragma once
#include <map>
#include <string>
#include <vector>

#include "app/buses/EventDispatcher.h"
#include "app/core/Manager.h"
#include "engine/core/Delegate.h"
#include "events/common/missions/MissionMonitors.h"
#include "events/common/missions/RuntimeMission.h"

struct DebugCfg;

namespace GeneralGameMission {

// Keeps and counts the missions of all features. A feature activates its group at each start, creates missions in it,
// hears of their completion by SomeGeneralMissionCompleted, and pays when TryFinishMission answers true.
class GeneralGameMissionModel : public Manager<GeneralGameMissionModel> {
public:
    static constexpr const char* TypeName = "Common.GeneralGameMission.Model.GeneralGameMissionModel";

    void Init();
    void Shutdown();
    // Is called when another save has been taken. No group is active then: activate yours again.
    void RegisterMissionDependentModule(Action onStorageReloaded);

    // In place of one with the same tag. Missions that watch how things stand are brought up to date.
    void ActivateMissionGroup(MissionGroupPtr group);
    void DisActivateMissionGroup(const std::string& groupTag);  // its missions stay in the save
    bool HasActivatedGroup(const std::string& groupTag) const { return _groups.contains(groupTag); }
    void ClearMissionForGroupTag(const std::string& groupTag);  // and deactivates that group; the others go on

    // Only in an active group.
    void CreateRuntimeMission(const std::string& groupTag, const std::string& missionTag, int configId, bool isRunning);
    std::vector<MissionPtr> AllRuntimeMissions() const { return {_missions.begin(), _missions.end()}; }
    MissionPtr FindMission(std::string_view groupTag, int configId) const;  // the first, or none

    bool TryCompleteMission(uint32_t runtimeId);  // one that runs and has reached its goal
    bool TryFinishMission(uint32_t runtimeId);    // one that is complete
    bool TryFailMission(uint32_t runtimeId);      // one that runs
    bool TryCompleteMission(const RuntimeMission& mission) { return TryCompleteMission(mission.RuntimeId()); }
    bool TryFinishMission(const RuntimeMission& mission) { return TryFinishMission(mission.RuntimeId()); }
    bool TryFailMission(const RuntimeMission& mission) { return TryFailMission(mission.RuntimeId()); }

    void HandleMissionInteresting(const MissionMonitorEvent& event);
    void HandleActiveInherentEvent();  // brings missions up to date that watch how things stand

    static std::vector<DebugCfg> GetDebugCfg();
    void Debug_ClearAllRuntimeMission();
    void Debug_PrintAllRuntimeMissionInConsole(bool dismissedToo) const;
    void Debug_ResetAllRuntimeMissionProgress(bool completeToo, bool finishedToo);
    void Debug_ResetRuntimeMissionProgress(uint32_t runtimeId);
    bool Debug_SetRuntimeMissionProgress(uint32_t runtimeId, int progress);  // of one that runs

private:
    void LoadMissions();
    void OnStorageReload();
    void OnGameEvent(const BaseEvent& event);
    void BindMissions(const std::string& groupTag, const MissionGroupPtr& group);
    RuntimeMission* Find(uint32_t runtimeId) const;
    bool TryMove(uint32_t runtimeId, RuntimeMissionState from, RuntimeMissionState to);

    uint32_t _nextRuntimeId = 1;
    std::vector<std::shared_ptr<RuntimeMission>> _missions;  // in the order of the save
    std::map<std::string, MissionGroupPtr> _groups;
    std::vector<Action> _dependentModules;
    Listening _listening;
};

}  // namespace GeneralGameMission
