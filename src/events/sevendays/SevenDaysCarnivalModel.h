#pragma once
#include <cstdint>
#include <vector>

#include "app/core/Manager.h"
#include "config/features/RewardConfigs.h"
#include "events/common/missions/RuntimeMission.h"
#include "ui/tasks/TaskEntity.h"

struct DebugCfg;
struct StorageSevenDaysCarnival;

namespace SevenDaysCarnival {

namespace Table = Tamberlo::Config::SevenDaysCarnival;

namespace ConstDefine {
inline constexpr const char* MissionGroupTag = "7DaysCarnival";  // also the id of its entrance
inline constexpr const char* bgmName = "bg_Carnival/bg_carnival";
inline constexpr const char* carSoundName = "sfx_carnival_car";
}  // namespace ConstDefine

// Saves hold these numbers.
enum class SevenDaysCarnivalType {
    TypeNotLaunch = 0,
    TypeLaunched = 1,
    TypeComplete = 2,
    TypeDismissed = 3,
    TypeUnInit = 100,  // never stored
};

// The carnival that each new player gets once: a mission a day, whose fuel drives a car from box to box. It is no live
// event, but launches by itself. Times are seconds of the server's clock.
class SevenDaysCarnivalModel : public Manager<SevenDaysCarnivalModel>, public TaskSystem::ITask {
public:
    static constexpr const char* TypeName = "Module.SevenDaysCarnival.SevenDaysCarnivalModel";
    static constexpr const char* CheckSevenDaysCarnivalModel = "CheckSevenDaysCarnivalModel";

    bool MayLaunch = true;

    void Init();
    std::vector<TaskSystem::TaskEntity> FillTasks() override;
    static std::vector<DebugCfg> GetDebugCfg();

    static Table::SevenDaysCarnivalConfigManager& Tables() { return Table::SevenDaysCarnivalConfigManager::Instance(); }
    static Row<Table::Core> Core();  // none without tables

    // --- Its life ---------------------------------------------------------------------------------------------------
    SevenDaysCarnivalType StateType() const;
    bool IsLaunched() const { return StateType() == SevenDaysCarnivalType::TypeLaunched; }
    void TryLaunch();
    bool TryOver();  // settles it when its time is up or the car has arrived; true: it is over
    void TryDismissed(bool force);

    static uint64_t NowStamp();
    uint64_t LaunchTimeSecStamp() const;
    uint64_t Ttl() const { return _ttl; }
    uint64_t ResidueTtl() const;

    // --- Missions and their buildings -------------------------------------------------------------------------------
    static std::vector<GeneralGameMission::MissionPtr> Missions();
    static int FinishedMissionCount();
    void RefreshMission();
    uint64_t UnlockMoment(const GeneralGameMission::RuntimeMission& mission) const;  // it counts before that, too
    void RefreshRedPoint();
    bool IsMissionViewed(int missionCfgId) const;
    void SetMissionViewed(int missionCfgId);
    uint64_t LastNewUnlockBuildingTime() const;
    void RefreshLastNewUnlockBuildingTime();  // the player has seen which buildings are open

    // --- The route --------------------------------------------------------------------------------------------------
    int ArrivedRouteNodeId() const;
    void ArriveRouteNode(int id);  // grants the boxes on the way there, quietly
    bool IsArriveLastNode() const;

    void Debug_Reset();
    void Debug_ResetToNotLaunch();
    void Debug_GoDay(int days);
    void Debug_GoSec(int seconds);

private:
    static StorageSevenDaysCarnival& Data();
    void SetState(SevenDaysCarnivalType state);
    void Launch();
    bool CheckAtHome();
    bool TryPopWelcome();
    void Settle();
    void OnSomeGeneralMissionComplete() { RefreshRedPoint(); }
    void OnGeneralGameMissionStorageReloaded();

    uint64_t _ttl = 0;
    int _entranceUid = 0;
    bool _isBound = false;
};

inline SevenDaysCarnivalModel& Carnival() { return SevenDaysCarnivalModel::Instance(); }

}  // namespace SevenDaysCarnival
