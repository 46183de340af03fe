#include "events/common/missions/RuntimeMission.h"

#include <algorithm>

#include "engine/data/Format.h"

namespace GeneralGameMission {

static constexpr int GoalWithoutPrototype = 100;

static std::string NameOf(RuntimeMissionState state) {
    using enum RuntimeMissionState;
    static constexpr std::pair<RuntimeMissionState, const char*> names[] = {
        {StateFreeze, "StateFreeze"},       {StateRunning, "StateRunning"},
        {StatePause, "StatePause"},         {StateCompete, "StateCompete"},
        {StateFail, "StateFail"},           {StateFinish, "StateFinish"},
        {StateDismissed, "StateDismissed"}, {StateDisActivated, "StateDisActivated"}};
    for (auto [named, name] : names) {
        if (named == state) return name;
    }
    return std::to_string(int(state));
}

int RuntimeMission::MaxProgressValue() const { return _prototype ? _prototype->ProgressMax : GoalWithoutPrototype; }

RuntimeMissionState RuntimeMission::State() const {
    auto stored = RuntimeMissionState(_record->State.Get());
    if (stored == RuntimeMissionState::StateDismissed || GroupActivated()) return stored;
    return RuntimeMissionState::StateDisActivated;
}

std::string RuntimeMission::ToString() const {
    return Format(
        "RuntimeMission RuntimeId : {0} GroupTag : {1} MissionTag : {2} PrototypeCfgId : {3} ProgressValue : {4}/{5} "
        "State : {6}",
        RuntimeId(), GroupTag(), MissionTag(), PrototypeCfgId(), ProgressValue(), MaxProgressValue(), NameOf(State()));
}

void RuntimeMission::SetProgress(int64_t value) {
    _record->ProgressValue = int(std::min<int64_t>(value, MaxProgressValue()));
}

void RuntimeMission::Bind(MissionGroupPtr group) {
    _group = std::move(group);
    const IMissionPrototypeFactory* factory = _group ? _group->PrototypeFactory() : nullptr;
    _prototype = factory ? factory->CreateMissionPrototype(PrototypeCfgId()) : std::nullopt;
}

}  // namespace GeneralGameMission
