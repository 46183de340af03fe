#include <climits>

#include "app/core/DebugUtil.h"
#include "events/common/missions/GeneralGameMissionModel.h"
#include "save/Save.h"
#include "save/StorageManager.h"
#include "ui/cheats/Cheat.h"

namespace GeneralGameMission {

static const Registered<CheatTab> NAMELESS{{26, "通用任务", "Missions", &GeneralGameMissionModel::GetDebugCfg}};

static void SetProgressByCheat(int runtimeId, int progress) {
    if (GeneralGameMissionModel::Instance().Debug_SetRuntimeMissionProgress(uint32_t(runtimeId), progress)) return;
    throw CheatRefused("no running mission has this id");
}

std::vector<DebugCfg> GeneralGameMissionModel::GetDebugCfg() {
    auto reset = [](bool completeToo, bool finishedToo) {
        return [=](auto&) { Instance().Debug_ResetAllRuntimeMissionProgress(completeToo, finishedToo); };
    };
    std::vector<DebugCfg> cheats = {
        {"清除所有任务", "Delete all", [](auto&) { Instance().Debug_ClearAllRuntimeMission(); }},
        {"打印所有任务信息到控制台", "Log all", [](auto&) { Instance().Debug_PrintAllRuntimeMissionInConsole(false); }},
        {"重置所有任务进度(R)", "Reset running ones", reset(false, false)},
        {"重置所有任务进度(包括Complete)", "Reset complete ones too", reset(true, false)},
        {"重置所有任务进度(R/C/F)", "Reset finished ones too", reset(true, true)},
        {"设定任务进度到Max", "Complete one (1: runtime id)",
         [](auto& in) { SetProgressByCheat(in.Number(), INT_MAX); }},
        {"设定任务进度", "Set the progress (1: runtime id, 2: value)",
         [](auto& in) { SetProgressByCheat(in.Number(), in.Number(2)); }},
    };
    for (DebugCfg& cheat : cheats) cheat.Afterwards = CheatPanel::Closes;
    return cheats;
}

void GeneralGameMissionModel::Debug_ClearAllRuntimeMission() {
    _missions.clear();
    Save::Hotel().GeneralGameMissions.Clear();
    StorageManager::Instance().SaveToLocal();
}

void GeneralGameMissionModel::Debug_PrintAllRuntimeMissionInConsole(bool dismissedToo) const {
    for (const auto& mission : _missions) {
        if (!dismissedToo && mission->State() == RuntimeMissionState::StateDismissed) continue;
        Ferrunkit::DebugUtil::LogWarning("{0}", mission->ToString());
    }
}

void GeneralGameMissionModel::Debug_ResetAllRuntimeMissionProgress(bool completeToo, bool finishedToo) {
    using enum RuntimeMissionState;
    for (const auto& mission : _missions) {
        RuntimeMissionState state = mission->State();
        if (state == StateRunning || (completeToo && state == StateCompete) || (finishedToo && state == StateFinish)) {
            Debug_ResetRuntimeMissionProgress(mission->RuntimeId());
        }
    }
}

void GeneralGameMissionModel::Debug_ResetRuntimeMissionProgress(uint32_t runtimeId) {
    RuntimeMission* mission = Find(runtimeId);
    if (!mission) return;
    mission->SetProgress(0);
    mission->SetState(RuntimeMissionState::StateRunning);
}

bool GeneralGameMissionModel::Debug_SetRuntimeMissionProgress(uint32_t runtimeId, int progress) {
    RuntimeMission* mission = Find(runtimeId);
    if (!mission || !mission->IsRunning()) return false;
    mission->SetProgress(progress);
    MissionMonitorManager::TrySetMissionComplete(*mission);
    return true;
}

}  // namespace GeneralGameMission
