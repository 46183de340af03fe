#include "events/common/missions/MissionMonitors.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/util/StringExtension.h"
#include "engine/data/Format.h"
#include "events/common/missions/RuntimeMission.h"
#include "level/facts/LevelMetaData.h"
#include "net/account/AccountManager.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/HotelMapModel.h"
#include "save/Save.h"

namespace GeneralGameMission {
namespace {

using Happening = MissionMonitorEvent;

int CountOf(const MissionPrototype&, const Happening& event) { return event.Count; }
int Nothing(const MissionPrototype&, const Happening&) { return 0; }

int LevelFact(const MissionPrototype& mission, const Happening& event) {
    if (!event.LevelMeta) return 0;
    try {
        if (!event.LevelMeta->CalExpression(mission.MonitorCondition)) return 0;
    } catch (const ExpressionError& error) {
        Ferrunkit::DebugUtil::LogWarning("the condition of mission {0} can't be read: {1}", mission.Guid, error.what());
        return 0;
    }
    return event.LevelMeta->GetData(mission.MonitorTarget).value_or(0);
}

int MapCompleted(const MissionPrototype& mission, const Happening&) {
    int mapId = StringExtension::ToInt(mission.MonitorTarget);
    return mapId > 0 && HotelMapModel::Instance().IsCompleteNormalLevel(mapId);
}

int AccountBound(const MissionPrototype&, const Happening&) {
    return Ferrunkit::Account::AccountManager::Instance().HasBindFacebook();
}

int Outfits(const MissionPrototype&, const Happening&) { return int(Save::Hotel().FashionData.Fashions.size()); }

enum class ChangeMode { Addition, Override };

struct MissionMonitor {
    std::string_view MonitorName;
    ChangeMode Mode;
    int (*ProgressMission)(const MissionPrototype& mission, const Happening& event);
};

constexpr MissionMonitor Monitors[] = {
    {Monitor::CostDiamonds, ChangeMode::Addition, CountOf},
    {Monitor::LevelData, ChangeMode::Addition, LevelFact},
    {Monitor::LevelGift, ChangeMode::Addition, Nothing},
    {Monitor::HotelUpgrade, ChangeMode::Addition, CountOf},
    {Monitor::RoomComplete, ChangeMode::Addition, CountOf},
    {Monitor::RoomNodeComplete, ChangeMode::Addition, CountOf},
    {Monitor::UseGameBoost, ChangeMode::Addition, CountOf},
    {Monitor::Purchased, ChangeMode::Addition, CountOf},
    {Monitor::WatchAdCompleted, ChangeMode::Addition, CountOf},
    {Monitor::RefreshCompleteMap, ChangeMode::Override, MapCompleted},
    {Monitor::RefreshFaceBookLogin, ChangeMode::Override, AccountBound},
    {Monitor::RefreshGotFashion, ChangeMode::Override, Outfits},
};

const MissionMonitor* FindMonitor(std::string_view name) {
    auto found = std::ranges::find(Monitors, name, &MissionMonitor::MonitorName);
    return found == std::end(Monitors) ? nullptr : found;
}

}  // namespace

bool MissionMonitorManager::ProcessingMission(RuntimeMission& mission, const MissionMonitorEvent& event) {
    const MissionPrototype* prototype = mission.Prototype();
    if (!prototype || prototype->MonitorName != event.EventType || !mission.IsRunning()) return false;
    const MissionMonitor* monitor = FindMonitor(event.EventType);
    if (!monitor) return false;

    int64_t progress = monitor->ProgressMission(*prototype, event);
    if (monitor->Mode == ChangeMode::Addition) progress += mission.ProgressValue();
    if (progress == mission.ProgressValue()) return false;

    mission.SetProgress(progress);
    bool isComplete = TrySetMissionComplete(mission);
    if (auto* reported = prototype->GetAddtion<MissionStandardBIAddition>()) {
        SendProgressChangedBiEvent(reported->MissionTagForBi, mission.PrototypeCfgId(), mission.ProgressValue(),
                                   mission.MaxProgressValue());
    }
    return isComplete;
}

bool MissionMonitorManager::TrySetMissionComplete(RuntimeMission& mission) {
    if (mission.State() == RuntimeMissionState::StateCompete) return true;
    if (!mission.Group() || !mission.Group()->IsAutoSetComplete() || !mission.HasReachedGoal()) return false;
    mission.SetState(RuntimeMissionState::StateCompete);
    return true;
}

void SendProgressChangedBiEvent(std::string_view tag, int configId, int progress, int goal) {
    ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_TASK_PROGRESS", std::string(tag), std::to_string(configId),
                           Format("{{ {0}:{1} }}", goal, progress));
}

}  // namespace GeneralGameMission
