#include "events/common/missions/GeneralGameMissionModel.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"
#include "app/buses/SdkEventBus.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "level/ClientMgr.h"
#include "level/run/HotelLevelCollection.h"
#include "net/account/ProfileSync.h"
#include "save/Save.h"

namespace GeneralGameMission {
namespace {

using MonitorEvents = std::vector<MissionMonitorEvent>;

template <const std::string_view& Name>
MonitorEvents Once(const BaseEvent&) {
    return {{Name}};
}

MonitorEvents LevelEnded(const BaseEvent& event) {
    if (!event.Datas.Has<int>(0) || !event.Datas.Has<bool>(1)) return {};
    Ref<HotelLevelCollection> level = ClientMgr::Instance().LevelCollection;
    return {{.EventType = Monitor::LevelData, .LevelMeta = level ? &level->metaData : nullptr},
            {Monitor::RefreshCompleteMap}};
}

MonitorEvents DiamondsChanged(const BaseEvent& event) {
    int change = event.Get<int>(1);
    if (change >= 0) return {};
    return {{Monitor::CostDiamonds, -change}};
}

MonitorEvents BoosterUsed(const BaseEvent& event) { return {{Monitor::UseGameBoost, event.Get<int>(1)}}; }

// What the events of the bus mean to missions.
constexpr struct {
    std::string_view BusEvent;
    MonitorEvents (*Translate)(const BaseEvent& event);
} Intakes[] = {
    {EventEnum::HotelLevelEnd, LevelEnded},
    {EventEnum::OnDiamondChanged, DiamondsChanged},
    {EventEnum::OnCompleteRoom, Once<Monitor::RoomComplete>},
    {EventEnum::OnRoomNodeComplete, Once<Monitor::RoomNodeComplete>},
    {EventEnum::UseBoost, BoosterUsed},
    {EventEnum::UseGameBoost, BoosterUsed},
    {EventEnum::HOTEL_PURCHASE_SUCCESS, Once<Monitor::Purchased>},
    {EventEnum::HOTELCOMPONENT_START_UPGRADE, Once<Monitor::HotelUpgrade>},
    {EventEnum::FashionGain, Once<Monitor::RefreshGotFashion>},
    {EventEnum::WatchAdComplete, Once<Monitor::WatchAdCompleted>},
    {EventEnum::AccountBindStateChange, Once<Monitor::RefreshFaceBookLogin>},
};

}  // namespace

static const Registered<StartStep> NAMELESS{
    {GeneralGameMissionModel::TypeName, [] { GeneralGameMissionModel::Instance().Init(); }}};

void GeneralGameMissionModel::Init() {
    Shutdown();
    LoadMissions();
    Ferrunkit::EventManager::Instance().Subscribe<Ferrunkit::SDKEvents::ProfileReplacedEvent>(
        {this, &GeneralGameMissionModel::OnStorageReload});
    for (const auto& intake : Intakes) _listening.Add(intake.BusEvent, {this, &GeneralGameMissionModel::OnGameEvent});
}

void GeneralGameMissionModel::Shutdown() {
    _missions.clear();
    _listening.Clear();
}

void GeneralGameMissionModel::LoadMissions() {
    _groups.clear();
    _missions.clear();
    _nextRuntimeId = 1;
    for (RuntimeMission::Record record : Save::Hotel().GeneralGameMissions) {
        _missions.push_back(std::make_shared<RuntimeMission>(record));
        _nextRuntimeId = std::max(_nextRuntimeId, record->RuntimeId + 1);
    }
}

void GeneralGameMissionModel::RegisterMissionDependentModule(Action onStorageReloaded) {
    if (std::ranges::count(_dependentModules, onStorageReloaded) > 0) return;
    _dependentModules.push_back(std::move(onStorageReloaded));
}

void GeneralGameMissionModel::OnStorageReload() {
    LoadMissions();
    for (const Action& tell : std::vector(_dependentModules)) tell();
}

void GeneralGameMissionModel::ActivateMissionGroup(MissionGroupPtr group) {
    if (group && group->PrototypeFactory()) {
        _groups[group->GroupTag()] = group;
        BindMissions(group->GroupTag(), group);
    }
    HandleActiveInherentEvent();
}

void GeneralGameMissionModel::HandleActiveInherentEvent() {
    for (auto standing : {Monitor::RefreshCompleteMap, Monitor::RefreshFaceBookLogin, Monitor::RefreshGotFashion}) {
        HandleMissionInteresting({standing});
    }
}

void GeneralGameMissionModel::DisActivateMissionGroup(const std::string& groupTag) {
    if (_groups.erase(groupTag) > 0) BindMissions(groupTag, nullptr);
}

void GeneralGameMissionModel::BindMissions(const std::string& groupTag, const MissionGroupPtr& group) {
    for (const auto& mission : _missions) {
        if (mission->GroupTag() == groupTag) mission->Bind(group);
    }
}

void GeneralGameMissionModel::ClearMissionForGroupTag(const std::string& groupTag) {
    DisActivateMissionGroup(groupTag);
    Save::Hotel().GeneralGameMissions.RemoveAll([&](const auto& record) { return record->GroupTag.Get() == groupTag; });
    std::erase_if(_missions, [&](const auto& mission) { return mission->GroupTag() == groupTag; });
    _nextRuntimeId = 1;
    for (const auto& mission : _missions) _nextRuntimeId = std::max(_nextRuntimeId, mission->RuntimeId() + 1);
}

void GeneralGameMissionModel::CreateRuntimeMission(const std::string& groupTag, const std::string& missionTag,
                                                   int configId, bool isRunning) {
    auto group = _groups.find(groupTag);
    if (group == _groups.end()) return;
    auto record = RuntimeMission::Record::New();
    record->GroupTag = groupTag;
    record->MissionTag = missionTag;
    record->RuntimeId = _nextRuntimeId++;
    record->PrototypeCfgId = configId;
    Save::Hotel().GeneralGameMissions.Add(record);

    auto mission = _missions.emplace_back(std::make_shared<RuntimeMission>(record));
    mission->Bind(group->second);
    if (isRunning) mission->SetState(RuntimeMissionState::StateRunning);
    Ferrunkit::DebugUtil::Log("GameMission=====>>> 创建任务 {0}", mission->ToString());
}

MissionPtr GeneralGameMissionModel::FindMission(std::string_view groupTag, int configId) const {
    for (const auto& mission : _missions) {
        if (mission->GroupTag() == groupTag && mission->PrototypeCfgId() == configId) return mission;
    }
    return nullptr;
}

RuntimeMission* GeneralGameMissionModel::Find(uint32_t runtimeId) const {
    auto found = std::ranges::find(_missions, runtimeId, &RuntimeMission::RuntimeId);
    return found == _missions.end() ? nullptr : found->get();
}

bool GeneralGameMissionModel::TryMove(uint32_t runtimeId, RuntimeMissionState from, RuntimeMissionState to) {
    RuntimeMission* mission = Find(runtimeId);
    if (!mission || mission->State() != from) return false;
    mission->SetState(to);
    return true;
}

bool GeneralGameMissionModel::TryCompleteMission(uint32_t runtimeId) {
    RuntimeMission* mission = Find(runtimeId);
    return mission && mission->HasReachedGoal() &&
           TryMove(runtimeId, RuntimeMissionState::StateRunning, RuntimeMissionState::StateCompete);
}

bool GeneralGameMissionModel::TryFinishMission(uint32_t runtimeId) {
    return TryMove(runtimeId, RuntimeMissionState::StateCompete, RuntimeMissionState::StateFinish);
}

bool GeneralGameMissionModel::TryFailMission(uint32_t runtimeId) {
    return TryMove(runtimeId, RuntimeMissionState::StateRunning, RuntimeMissionState::StateFail);
}

void GeneralGameMissionModel::OnGameEvent(const BaseEvent& event) {
    for (const auto& intake : Intakes) {
        if (intake.BusEvent != event.Type) continue;
        for (const MissionMonitorEvent& meaning : intake.Translate(event)) HandleMissionInteresting(meaning);
    }
}

void GeneralGameMissionModel::HandleMissionInteresting(const MissionMonitorEvent& event) {
    bool hasCompleted = false;
    for (const auto& mission : _missions) hasCompleted |= MissionMonitorManager::ProcessingMission(*mission, event);
    if (hasCompleted) CommonEvent::DispatchEvent(EventEnum::SomeGeneralMissionCompleted);
}

}  // namespace GeneralGameMission
