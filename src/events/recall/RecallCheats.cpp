/*
 * Adds a cheat tab that steers the welcome event: start it anew, close it, fill today's task or
 * shift its clock. Each action changes RecallModel and then tells home. Starting and filling
 * refuse with a message while the server's time is unknown.
 */
#include "events/recall/RecallModel.h"
#include "save/Save.h"
#include "ui/cheats/Cheat.h"
#include "ui/tasks/TaskSystem.h"

static RecallModel& ModelWithTime() {
    if (RecallModel::Instance().SyncTime() != 0) return RecallModel::Instance();
    throw CheatRefused(
        "The server time has not been obtained. The activity cannot be started. Please try again later.");
}

static void TellHome() {
    CommonEvent::DispatchEvent(EventEnum::ACTIVITY_UPDATE);
    TaskSystem::Model::Instance().StartTask();
}

static void ReOpen(const CheatInput&) {
    RecallModel& model = ModelWithTime();
    // The offset goes first: with 2 days still in it, SyncTime would give an opening time two days
    // ahead of the clock that then applies.
    model.DebugSetDayOffset(0);
    model.BeginAt(model.SyncTime());
    TellHome();
}

static void Close(const CheatInput&) {
    RecallModel::Instance().DebugSetDayOffset(0);
    RecallModel::Instance().BeginAt(0);
    TellHome();
}

static void CompleteTask(const CheatInput&) {
    // Indexed by TaskStatus, so the order must match that enum.
    constexpr const char* names[] = {"None", "Locked", "Doing", "Reach", "Done", "Miss"};
    RecallModel& model = ModelWithTime();
    if (auto status = model.TaskGetStatus(); status != RecallModel::TaskStatus::Doing) {
        throw CheatRefused(Format("cannot finish task when the task status is {0}.", names[size_t(status)]));
    }
    // A full bar makes the status Reach, not Done; the reward is still to be collected.
    model.GetDataTask()->TaskProgress = model.GetConfigTask()->ObjectiveValue;
    TellHome();
}

static void ShiftDays(const CheatInput& input) {
    // Replaces the offset and doesn't add to it: 2 and then 3 gives 3 days.
    RecallModel::Instance().DebugSetDayOffset(input.Number());
    TellHome();
}

static std::vector<DebugCfg> GetRecall() {
    return {{"重开活动", "Open it anew", &ReOpen, CheatPanel::Closes},
            {"关闭活动", "Close it", &Close, CheatPanel::Closes},
            {"完成任务", "Complete the task", &CompleteTask, CheatPanel::Closes},
            {"时间偏移(day)", "Shift its clock (1: days)", &ShiftDays, CheatPanel::Closes}};
}

static const Registered<CheatTab> NAMELESS{{58, "回归活动", "Welcome back", &GetRecall}};
