#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "save/records/StorageMissions.h"

namespace GeneralGameMission {

// Saves hold these numbers.
enum class RuntimeMissionState {
    None = 0,  // made, and never started
    StateFreeze = 1,
    StateRunning = 2,
    StatePause = 3,
    StateCompete = 7,  // its goal is reached
    StateFail = 8,
    StateFinish = 10,  // its reward is taken
    StateDismissed = 15,
    StateDisActivated = 100,  // never stored: its group isn't active
};

// What a feature attaches to its missions, to read it back later.
struct IMissionPrototypeAddition {
    virtual ~IMissionPrototypeAddition() = default;
};

// Has each change of a mission's progress reported under this tag.
struct MissionStandardBIAddition : IMissionPrototypeAddition {
    explicit MissionStandardBIAddition(std::string tag) : MissionTagForBi(std::move(tag)) {}
    std::string MissionTagForBi;
};

// What a mission counts, and how far.
struct MissionPrototype {
    std::string Guid;
    std::string MonitorName, MonitorTarget, MonitorCondition;  // see MissionMonitors.h
    int ProgressMax = 0;
    std::vector<std::shared_ptr<const IMissionPrototypeAddition>> Additions;

    template <class T>
    const T* GetAddtion() const {  // the first that is a T, or none
        for (const auto& addition : Additions) {
            if (auto* found = dynamic_cast<const T*>(addition.get())) return found;
        }
        return nullptr;
    }
};

class IMissionPrototypeFactory {
public:
    virtual ~IMissionPrototypeFactory() = default;
    virtual std::optional<MissionPrototype> CreateMissionPrototype(int configId) const = 0;  // logs when it has none
};

// The missions of one feature.
class BaseRuntimeMissionGroup {
public:
    virtual ~BaseRuntimeMissionGroup() = default;
    virtual std::string GroupTag() const = 0;
    virtual bool IsValid() const = 0;  // while it isn't, its missions stand still
    virtual bool IsAutoSetComplete() const { return true; }
    virtual const IMissionPrototypeFactory* PrototypeFactory() const { return nullptr; }
};
using MissionGroupPtr = std::shared_ptr<const BaseRuntimeMissionGroup>;

// A mission's record in the save, and what its group says it means.
class RuntimeMission {
public:
    using Record = StorageList<StorageGeneralRuntimeGameMission>::Value;
    explicit RuntimeMission(Record record) : _record(std::move(record)) {}

    const std::string& GroupTag() const { return _record->GroupTag; }
    const std::string& MissionTag() const { return _record->MissionTag; }
    uint32_t RuntimeId() const { return _record->RuntimeId; }
    int PrototypeCfgId() const { return _record->PrototypeCfgId; }
    int ProgressValue() const { return _record->ProgressValue; }
    int MaxProgressValue() const;
    bool HasReachedGoal() const { return ProgressValue() >= MaxProgressValue(); }
    RuntimeMissionState State() const;
    bool IsRunning() const { return State() == RuntimeMissionState::StateRunning; }
    const MissionPrototype* Prototype() const { return _prototype ? &*_prototype : nullptr; }
    const BaseRuntimeMissionGroup* Group() const { return _group.get(); }
    bool GroupActivated() const { return _group && _group->IsValid(); }
    std::string ToString() const;

    void SetProgress(int64_t value);  // at most to its goal
    void SetState(RuntimeMissionState state) { _record->State = int(state); }
    void Bind(MissionGroupPtr group);  // none unbinds

private:
    Record _record;
    MissionGroupPtr _group;
    std::optional<MissionPrototype> _prototype;
};

// What features get to see. It stays safe to read after it was cleared or the save replaced, but counts no more.
using IReadOnlyRuntimeMission = const RuntimeMission;
using MissionPtr = std::shared_ptr<IReadOnlyRuntimeMission>;

}  // namespace GeneralGameMission
