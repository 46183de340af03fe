/*
 * Adds a tab to the cheat panel with which a tester can print, advance or wipe the level rush. The
 * buttons act on the activity's model directly, so they change the same save and tasks that the
 * game uses. The reset also clears dialogue state, and fetching the time sends a heartbeat to the
 * server.
 */
#include "app/core/DebugUtil.h"
#include "engine/data/Format.h"
#include "events/levelrush/LevelRushActivityModel.h"
#include "guide/story/DialogueModel.h"
#include "net/APIManager.h"
#include "ui/cheats/Cheat.h"

void LevelRushActivityModel::DEBUG_Print() {
    std::string text = Format("活动是否开启 {0}", IsOpen());
    if (IsOpen()) {
        // The day index counts from 0, so an index of 2 in a run of 7 days prints as 3/7.
        text += Format("\n今天是第{0}/{1}天\n总共{2}个任务", GetDayNum() + 1, ActivityDays(), int(_tasks.size()));
        for (const auto& [day, task] : _tasks) text += "\n" + task->ToString();
        text += GetCurTask() ? "\n当前任务:\n" + GetCurTask()->ToString() : Format("\n当前任务null {0}", _curDay);
    }
    Ferrunkit::DebugUtil::Log("{0}", text);
    CheatReport(text);
}

void LevelRushActivityModel::DEBUG_AddFood() {
    if (LevelRushTaskPtr task = GetCurTask()) AddTargetNum(task->AddNum());
}

void LevelRushActivityModel::DEBUG_Reset() {
    // The refusal comes before anything is cleared, so a reset without rows leaves the save as it
    // was.
    if (_rows.empty()) throw CheatRefused("the level rush isn't running");
    StorageLevelRushActivity& data = GetData();
    data.Data.Clear();
    data.LastDayIdx = 0;
    data.IsPassLevel = false;
    Save::Hotel().LevelRushResetTime = 0;
    _tasks.clear();
    _curDay = 0;
    _nextResetTime = 0;
    // Comes last: the saved days and the tasks in memory must both be empty before they are set up
    // again.
    InitStorageActivityData();
}

static void ResetLevelRush(const CheatInput&) {
    constexpr int firstStory = 119;
    LevelRushActivityModel::Instance().DEBUG_Reset();
    DialogueModel::DEBUG_Clear(firstStory);
}

static std::vector<DebugCfg> GetLevelRushCfg() {
    using Ferrunkit::Network::API::APIManager;
    return {
        {"打印", "Tell the days", [](auto&) { LevelRushActivityModel::Instance().DEBUG_Print(); }},
        {"新增进度", "Add a level's flowers", [](auto&) { LevelRushActivityModel::Instance().DEBUG_AddFood(); }},
        {"清理", "Reset", &ResetLevelRush},
        {"拉取服务器时间", "Fetch the time", [](auto&) { APIManager::Instance().HeartBeat(); }, CheatPanel::Closes}};
}

static const Registered<CheatTab> NAMELESS{{56, "LevelRush", "Level rush", &GetLevelRushCfg}};
