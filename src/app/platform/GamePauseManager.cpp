/*
 * Gathers the reasons for a pause as bits, Pay and Share making 8 | 16 = 24, and clears them at
 * the return, after the callbacks, which can still read them.
 */
#include "app/platform/GamePauseManager.h"

#include <utility>

#include "app/core/DebugUtil.h"
#include "engine/scene/Clock.h"

using Ferrunkit::DebugUtil;

void GamePauseManager::RegisterPauseReason(PauseReason reason) {
    if (HasInstance()) Instance()._pauseReasons |= reason;
}

void GamePauseManager::OnApplicationPause(bool paused) {
    double now = Clock::Instance().SinceStart();
    if (paused) {
        _pausedAt = now;
        return;
    }
    DebugUtil::Log("pause time : {0},  pause reason = {1}", now - _pausedAt, int(_pauseReasons));
    // The list is emptied before the calls, so a callback added by one of them waits for the next
    // return.
    for (auto& callback : std::exchange(_callbacks, {})) Guarded("return to the game", callback);
    _pauseReasons = 0;
}
