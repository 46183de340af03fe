/*
 * Runs a chain of checks one after another in a single routine, Loop. A check starts when
 * _mayContinue is set, _next is within the chain and IsStopCheck is false. The flag is cleared
 * before the check runs, so the chain goes on only after something calls ContinueCheck, as RunTask
 * does at its end. RestartCheck and StopCheck both move _next back to the start, but only
 * StopCheck ends the routine.
 */
#include "guide/queue/WorldCheckModel.h"

#include "app/core/DebugUtil.h"
#include "engine/core/Log.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "player/scene/SceneFsm.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/window/UIManager.h"

// Checks that the queue knows under another name.
static constexpr std::pair<std::string_view, const char*> TasksOfChecks[] = {
    {"CheckAdsGift", "AdsGiftModel"},       {"CheckChristmasCarnival2021", "CheckChristmasCarnivalTaskMain"},
    {"CheckDailyBouns", "PopDailyBonus"},   {"CheckLikeUs", "LikeUSModel"},
    {"CheckRateUs", "RateUSModel"},         {"CheckUpgrade", "CheckPopUpgrade"},
    {"CheckWinStreak2", "WinStreak2Model"}, {"SetCanShowArrive", "SetCanShowUpgradeArrive"},
    {"UserGroupCheck", "UserGroupRequest"},
};

WorldCheckModel::Check WorldCheckModel::Named(std::string name) {
    if (name == "WaitForGuideProcess") return [] { return Instance().WaitForGuideProcess(); };
    for (auto [check, task] : TasksOfChecks) {
        // "CheckUpgrade" becomes "CheckPopUpgrade"; a name that isn't in the table is taken as the
        // task's own.
        if (name == check) name = task;
    }
    return [name] { return Instance().RunTask(name); };
}

Routine WorldCheckModel::RunTask(std::string name) {
    auto& queue = TaskSystem::Model::Instance();
    const TaskSystem::TaskComponent* task = queue.GetTaskComponent(name);
    // A missing task or a false condition skips the wait, yet still releases the chain below.
    if (task && task->Entity.TaskCondition()) {
        task->Entity.ExecuteCall();
        co_await Until([&] { return queue.IsHomeFree(); });
    }
    ContinueCheck();
}

void WorldCheckModel::ContinueCheck() {
    _mayContinue = true;
    if (!_loop.Running()) _loop = StartRoutine(Loop());
}

void WorldCheckModel::RestartCheck() {
    Ferrunkit::DebugUtil::Log("RestartCheck");
    _next = 0;
    ContinueCheck();
}

void WorldCheckModel::StopCheck() {
    Ferrunkit::DebugUtil::LogWarning("检查链被终止");
    _next = 0;
    IsChecking = false;
    _loop.Stop();
}

void WorldCheckModel::WaitForGuideThenCheck() {
    _guideWait.Stop();
    _guideWait = StartRoutine(WaitForGuideProcess());
}

Routine WorldCheckModel::WaitForGuideProcess() {
    constexpr int framesForGuideToBegin = 3;
    co_await Frames(framesForGuideToBegin);
    if (!HotelWorldGuideManager::Instance().IsRunning()) ContinueCheck();
}

bool WorldCheckModel::IsStopCheck() const {
    const ClientMgr& client = ClientMgr::Instance();
    Ref<Room> room = Gameplay::RoomManager::Instance().CurrentInRoom();
    return IsPauseCheck || HotelWorldGuideManager::Instance().IsRunning() || client.IsInTheGame || client.IsStartPlay ||
           UIManager::Instance().IsWindowOpen(UINameConst::DialogueUI) ||
           (room && room->Type() == Room::RoomType::Exhibition) ||
           SceneFsm::Instance().GetCurrSceneType() != SceneType::Home;
}

Routine WorldCheckModel::Loop() {
    while (true) {
        co_await Until([this] { return _mayContinue && _next < _chain.size() && !IsStopCheck(); });
        // A wait that is still pending could set _mayContinue during this check and release the
        // next one too early.
        _guideWait.Stop();
        IsChecking = true;
        _mayContinue = false;
        // Copied, because AddData may reallocate _chain while the check runs. _next moves on
        // beforehand, so a RestartCheck from within the check keeps its 0.
        Check check = _chain[_next++];
        try {
            co_await check();
        } catch (const std::exception& error) {
            Log::Error(std::string("a check of the chain: ") + error.what());
        }
        IsChecking = false;
    }
}
