#pragma once
#include <deque>
#include <map>
#include <memory>

#include "app/core/Manager.h"
#include "app/util/RandomUtil.h"
#include "engine/core/Delegate.h"
#include "events/activemission/MissionMain.h"
#include "events/common/frame/OwedRewards.h"
#include "ui/tasks/TaskEntity.h"

struct BaseEvent;
struct DebugCfg;

namespace ActiveMission {

enum class Status {
    None,     // the player hasn't come so far
    Start,    // the first main mission runs
    Pause,    // all are done
    Restart,  // a later one runs
};

// The daily missions. A few are drawn each day at 00:00 UTC, each worth a chest. All of a day bring a token, and enough
// tokens the main mission's gift. A mission is paid when the main window has shown it complete.
class Model : public Manager<Model>, public TaskSystem::ITask, public Activity::Debtor {
public:
    static constexpr const char* TypeName = "ActiveMission.Model";
    static constexpr const char* GUID = "ActiveMission";  // of its entrance and red point
    static constexpr const char *CheckFilterNotice = "CheckActiveMissionNotice",
                                *CheckFilterMain = "CheckActiveMissionMain";

    Listeners<Status, Status> OnTaskStatusEvent;  // old and new; they are equal when only the missions have changed

    void Init();
    Status GetStatus() const { return _status; }
    bool IsRunning() const { return _status == Status::Start || _status == Status::Restart; }
    MissionMain* CurrentTask() const { return _currentTask.get(); }
    void CheckMission();  // starts the main mission that is due

    // --- Tables and save --------------------------------------------------------------------------------------------
    static ActiveMissionConfigManager& ConfigMgr() { return ActiveMissionConfigManager::Instance(); }
    static Row<AMBase> ConfigBase();
    static Row<AMSub> GetSubTaskConfigByID(int id);
    static Row<AMTarget> GetTargetByID(int id);
    static Row<AMSub> GetRandomConfig(int missionType);
    static StorageActiveMission& Data();
    static void SetHasNewMission(bool hasNew);

    // --- The missions of the day ------------------------------------------------------------------------------------
    static void ResetMission(bool isClear);
    static int CreateSubTask(int idOrType, bool isType);  // answers its id, or -1
    static GeneralGameMission::MissionPtr GetMissionInfo(int id);
    bool CheckHasMissionCompleted();  // something waits to be paid

    // --- Claims -----------------------------------------------------------------------------------------------------
    std::deque<int> RewardQueue;  // missions that the window has shown complete, in the order of their chests
    void ShowMainReward();        // if it has been earned
    std::vector<Activity::OwedReward> Owes() override;  // by mission, until the day ends

    static void SendBiEvent(std::string_view name, const std::string& data2 = "", const std::string& data3 = "");
    static std::vector<DebugCfg> GetDebugCfg();

private:
    void OnFrame() override;
    std::vector<TaskSystem::TaskEntity> FillTasks() override;

    bool IsUnlocked() const;
    void TakeUpSave();
    void CheckPop();
    void CreateMain();
    void SetStatus(Status status);
    void TellChange() { SetStatus(_status); }
    void CheckNewDay();
    void UpdateMissionInfo();
    void OnSomeGeneralMissionComplete();
    void OnLevelEnd(const BaseEvent& event);

    void ShowReward();
    std::string DebtorType() const override { return "TASK"; }
    std::string DebtorId() const override { return GUID; }
    std::string EntranceId() const override { return GUID; }
    std::string RunKey() const override;
    uint64_t PaysUntil() const override;
    void Claim(Row<AMSub> mission, bool isDayDone);
    bool OnPaid(int id);  // true: it was the day's last one
    Row<AMReward> GetRandomReward();
    Row<AMReward> RewardOf(int id);
    Routine ShowGift(Row<AMSub> mission, Row<AMReward> reward, bool isDayDone);
    Routine ShowMainRewardEffect(std::vector<ItemData> gains);

    void DebugReset();
    void DebugNextDay();
    void DebugResetCurrent();

    Status _status = Status::None;
    std::unique_ptr<MissionMain> _currentTask;
    RandomUtil _randomReward;
    std::map<int, Row<AMReward>> _rewards;  // as drawn, by the mission that has been done
    RoutineHandle _presentation;            // of a claim: the next one waits for its end
    int _guid = 0;                          // of the entrance's registration
    float _timer = 1;
};

}  // namespace ActiveMission
