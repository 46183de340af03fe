#pragma once
#include <functional>
#include <map>
#include <vector>

#include "events/passes/engine/BattlePassModel.h"

class LevelMetaData;

// Tables and saves hold the numbers of these enumerations, or their names.
namespace BattleTask {

using Tamberlo::Config::BP::BTBase;
using Tamberlo::Config::BP::BTGenerate;
using Tamberlo::Config::BP::BTTarget;
using Tamberlo::Config::BP::BTTask;
using Tamberlo::Config::BP::BTType;

enum class TaskType { Daily = 1, Season, Special };
enum class TaskStatus { Empty = 1, Locked, Wait, Doing, Expire, End };
enum class TaskUpdate { Shown = 1, Update, Remove, Create, Expire };
enum class TaskGenerateReason { Init, Normal, Diamond, Ad };
enum class TargetType { Unknown, LevelData, UpgradeTimes, CostDiamonds, LevelGift };
enum class TargetTypeLevelGift { None, LG1, LG2, LG3 };

inline constexpr TaskType TaskTypes[] = {TaskType::Daily, TaskType::Season, TaskType::Special};
inline constexpr int NoTask = -1;
const char* ToString(TaskType type);
const char* ToString(TargetType kind);

struct BattleTaskItemInfo {
    TaskUpdate updateType{};
    int id = NoTask;  // NoTask: a successor for which no row was left
    int64_t expireTime = 0;
};

// What has happened to the tasks since the player has seen them last.
struct BattleTaskUpdateInfo {
    std::map<TaskUpdate, std::vector<BattleTaskItemInfo>> info;

    const std::vector<BattleTaskItemInfo>& GetInfo(TaskUpdate kind) const;
    void AddInfo(TaskUpdate kind, int id, int64_t expireTime = 0) { info[kind].push_back({kind, id, expireTime}); }
    bool AnythingChanged() const;
};

// The tasks of a pass: a few slots of each type, filled from the tables and counted from what is played. A task goes by
// the id of its row. A finished one waits until the player has seen it; the `snapshot` is what was seen last. It lives
// as long as its pass's engine. On the bus it is the first value of:
//   BattleTaskOnStatusChanged   id, old status, new status
//   BattleTaskOnTaskRefresh     old id, new id
//   BattleTaskOnProgressChanged
class BattleTaskModel : public Object {
public:
    using Task = Shared<StorageBattleTaskData>;

    explicit BattleTaskModel(BattlePass::BattlePassModel& pass) : BP(pass) {}

    // Levels count once openLevel is passed.
    void Load(const BattlePass::BPConfigManager& config, Shared<StorageBPHome> run, int64_t startTime, int openLevel);
    void InitFirst();  // fills the slots of the types that never had a task
    void ReplaceImpossible();
    bool HasRaised(const BaseEvent& event) const;
    bool IsActivityActive() const { return BP.IsActivityOpened(); }

    BattlePass::BattlePassModel& BP;

    // --- Tables -----------------------------------------------------------------------------------------------------
    const BTBase& BtBase() const { return *_config.BTBaseList.front(); }
    const std::string& Atlas() const { return BtBase().Atlas; }
    const std::string& ResPath() const { return BtBase().ResPath; }
    int GetRefreshPrice() const { return BtBase().RefreshPrice; }
    int GetRefreshAdPlaceId() const { return BtBase().RefreshAD; }
    int GetUnlockAdPlaceId() const { return BtBase().UnlockAD; }
    Row<BTTask> GetConfigTask(int id) const;
    Row<BTType> GetConfigTaskType(TaskType type) const;
    Row<BTTarget> GetConfigTaskTarget(int targetId) const;
    int GetSlotCount(TaskType type) const;
    TaskType GetTaskType(int id) const;  // Season for NoTask
    int GetTaskValueTarget(int id) const;
    int GetTaskExp(int id) const;

    // --- Tasks ------------------------------------------------------------------------------------------------------
    StorageBattleTasks& GetData(TaskType type) const;
    Task GetTaskData(TaskType type, int slot, bool snapshot) const;
    Task GetTaskData(int id, bool snapshot) const;
    int GetTaskValue(int id, bool snapshot) const;
    int64_t GetTaskTimeLeft(int id) const;  // milliseconds
    bool IsAnyTaskFinished() const;

    // Statuses move only when these are asked: they store a new one, and tell the bus.
    TaskStatus GetTaskStatus(int id, bool skipEndStatus = false);
    int GetTaskValueGap(TaskType type, int slot, bool snapshot);  // what a running task lacks
    bool CanRefreshDaily(int id);
    bool CanUnlockDaily(int id);

    std::string GetTaskDesc(int id) const;
    std::string GetTaskLockedString(int id) const;
    std::string GetTaskUnlockTime(int id) const;
    std::string GetTaskTimeLeftString(int id) const;

    void RefreshDaily(int id, TaskGenerateReason reason);  // for diamonds, which it takes, or after an advert
    void UnlockDaily(int id);                              // after an advert

    // --- What the player is shown -----------------------------------------------------------------------------------
    BattleTaskUpdateInfo GetUpdateInfo() const;
    bool IsAnyInfoChanged(const BattleTaskUpdateInfo& info, TaskType type) const;
    int GetExp(const BattleTaskUpdateInfo& info) const;
    // Replaces expired and finished tasks, which adds Create entries, and stores the points in the pass, without
    // BattlePassOnExpChanged. Entries that no longer hold are passed over.
    BattleTaskUpdateInfo ApplyUpdate(BattleTaskUpdateInfo info);
    void UpdateSnapshot();
    void UpdateSnapshotStatus(int id);

    // --- Counting: its event passes on what happens in the game -----------------------------------------------------
    void OnLevelStart(const BaseEvent& event);
    void OnLevelEnd(int levelId, bool won);
    void OnLevelQuit();
    void OnDiamondChanged(const BaseEvent& event);
    void OnLevelGiftChanged(const BaseEvent& event);
    void OnUpgrade();
    std::string Debug_AddProgress(const std::string& arg);  // "ok", or why not

private:
    static constexpr int NoLevel = -1;
    using Amount = std::function<int(const BTTarget&)>;

    std::vector<Task> LiveTasks() const;
    bool IsFinished(const StorageBattleTaskData& task) const;
    bool HasExpired(const StorageBattleTaskData& task) const;
    bool IsLocked(TaskType type) const;
    TaskStatus StatusNow(const StorageBattleTaskData& task, bool skipEndStatus) const;
    bool IsDailyIn(int id, TaskStatus status);

    Task CreateTask(TaskType type, bool isFirst, int64_t expireTime = 0);
    Row<BTTask> ChooseRow(TaskType type, TaskGenerateReason reason);
    std::optional<int> ChooseGroup(TaskGenerateReason reason);
    Row<BTTask> DrawFromGroup(int groupId, TaskGenerateReason reason) const;
    bool CanBeDone(const BTTask& row, int done, bool countsRunning) const;
    void Issue(StorageBattleTaskData& task, const BTTask& row);
    void Replace(StorageBattleTaskData& task, const BTTask& row);
    void Schedule(StorageBattleTaskData& task, bool isFirst, int64_t expireTime = 0) const;
    bool Retire(const BattleTaskItemInfo& entry);
    void TakeSnapshot(TaskType type);
    void Report(BattlePass::BpBIType action, int id, const std::string& detail = "") const;

    void CountLevel(const LevelMetaData& facts);
    void CountGift(TargetTypeLevelGift gift, int count);
    void Count(TargetType kind, const Amount& amountFor);
    void AddTargetValue(StorageBattleTaskData& task, int amount);

    BattlePass::BPConfigManager _config;
    Shared<StorageBPHome> _run;
    int64_t _startTime = 0;
    int _openLevel = 0;
    int _curLevelId = NoLevel;  // none for a level that began before the pass was open to the player
};

}  // namespace BattleTask
