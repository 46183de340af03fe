/*
 * Adds a tab of debug commands for the daily missions. Most commands write straight into the save
 * or into the runtime missions, and the usual code then reacts as it would in play. Finishing a
 * mission, for example, only raises its progress and sends an event, upon which Model marks it
 * complete. The resets also tell the listeners a Pause that Model itself doesn't take on.
 */
#include <algorithm>
#include <climits>

#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"
#include "events/activemission/Model.h"
#include "events/common/frame/Utils.h"
#include "events/common/missions/GeneralGameMissionModel.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/HotelWorldGuideStepEnum.h"
#include "ui/cheats/Cheat.h"

namespace ActiveMission {

static const Registered<CheatTab> NAMELESS{{25, "活跃任务", "Daily missions", &Model::GetDebugCfg}};

static void ForgetGuides() {
    HotelWorldGuideManager::Instance().ClearStep(HotelWorldGuideStepEnum::WorldGuide_ActiveMission_1);
    HotelWorldGuideManager::Instance().ClearStep(HotelWorldGuideStepEnum::WorldGuide_ActiveMission_2);
}

static void SetProgressOf(int id, int progress) {
    auto mission = Model::GetMissionInfo(id);
    if (!mission) return;
    // Only the runtime mission changes here. The saved record follows when Model hears the event
    // below, and only while a main mission runs.
    GeneralGameMission::GeneralGameMissionModel::Instance().Debug_SetRuntimeMissionProgress(mission->RuntimeId(),
                                                                                            progress);
    CommonEvent::DispatchEvent(EventEnum::SomeGeneralMissionCompleted);
}

static void CompleteAll(const CheatInput&) {
    for (int id : MissionMain::Storage().CurrentSubMission.Keys()) SetProgressOf(id, INT_MAX);
}

static void SetProgressAt(const CheatInput& input) {
    std::vector<int> ids = MissionMain::Storage().CurrentSubMission.Keys();
    if (ids.empty()) throw CheatRefused("there are no missions today");
    // Places count from 0 and stop at the last mission: with 3 missions, place 7 gives min(7, 2) =
    // 2.
    SetProgressOf(ids[std::min(size_t(input.CountOr(0)), ids.size() - 1)], input.NumberOr(0, 2));
}

// RefreshTime stays, so after a draw today no new missions come before the next day.
static void ClearMissions(const CheatInput&) {
    Model::ResetMission(true);
    MissionMain::Storage().Clear();
    Model::Data().Token = 0;
}

std::vector<DebugCfg> Model::GetDebugCfg() {
    return {
        {"重置活动", "Begin anew", [](auto&) { Instance().DebugReset(); }},
        {"设置所有任务进度max", "Complete all", CompleteAll},
        {"设置指定任务(0,1)进度", "Set the progress (1: place from 0, 2: value)", SetProgressAt},
        {"跨天刷新任务", "Draw as on a new day", [](auto&) { Instance().DebugNextDay(); }},
        {"增加能量", "Add tokens (1: count)", [](auto& in) { Data().Token += in.NumberOr(0); }},
        {"设定能量", "Set the tokens (1: count)", [](auto& in) { Data().Token = in.NumberOr(0); }},
        {"清除引导", "Forget the guides", [](auto&) { ForgetGuides(); }},
        {"重置当前任务", "Reset the main mission", [](auto&) { Instance().DebugResetCurrent(); }},
        {"清除任务数据", "Clear missions and tokens", ClearMissions},
    };
}

void Model::DebugReset() {
    ForgetGuides();
    OnTaskStatusEvent(Status::None, Status::Pause);  // closes its windows
    ResetMission(true);
    Data().Clear();
    // Comes last, because it builds the main mission from what the save holds by then.
    TakeUpSave();
}

void Model::DebugNextDay() {
    constexpr auto day = int64_t(Activity::Utils::Day);
    // One day back from now is always the day before, so IsDrawDue answers true whatever the hour.
    Data().RefreshTime = int64_t(Activity::Utils::GetServerTime()) - day;
    // With no main mission the changed date is enough: the next MissionMain draws when it is made.
    if (!_currentTask) return;
    MissionMain::Storage().StartTime -= day;
    _currentTask->RefreshSubMission();
    TellChange();
}

// Keeps the tokens, the main mission's id and the time of the last draw.
void Model::DebugResetCurrent() {
    OnTaskStatusEvent(Status::None, Status::Pause);
    ResetMission(true);
    StorageActiveMainMission& record = MissionMain::Storage();
    record.CurrentSubMission.Clear();
    record.State = int(MissionStatus::Open);
    record.CompleteCount = 0;
}

}  // namespace ActiveMission
