#pragma once
#include "events/passes/PassEvent.h"
#include "events/passes/engine/BattleTaskModel.h"

namespace Passes {

class PassBoard;

// A pass whose levels come from tasks, with or without a board of other players.
class TaskPass : public PassEvent {
public:
    explicit TaskPass(const PassDescriptor& descriptor);
    ~TaskPass() override;
    static std::vector<Ref<TaskPass>> All();  // whether they run or not; the oldest first

    BattleTask::BattleTaskModel BT{BP};
    PassBoard& Board() const;  // only where the descriptor HasBoard

    StorageBPSimple& GetData() const { return static_cast<StorageBPSimple&>(PassEvent::GetData()); }
    bool IsJoinedActivity() override;
    std::vector<Activity::OwedReward> Owes() override;  // finished tasks count, shown or not
    void Join() { GetData().IsJoinGame = true; }        // its notice or its main window has opened

    DownloadUtils::FileList GetOtherResFiles() override { return {}; }
    std::vector<DebugCfg> GetDebugCfg() override;

private:
    void MeetGame() override;
    void CountForTasks();
    void CheckTables() const override;
    void LoadRun() override;
    void ShowPurchase() override;
    void OnLevelByExp() override;

    void OnUpgrade(const BaseEvent& event);
    void OnExpChanged(const BaseEvent& event);

    std::unique_ptr<PassBoard> _board;
    std::vector<uint64_t> _upgradeCache;  // when those were made that no run has counted
};

}  // namespace Passes
