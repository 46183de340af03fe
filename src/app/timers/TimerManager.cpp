/*
 * Calls each added callback with the frame's step, from a copy of the list so that one may add
 * another.
 */
#include "app/timers/TimerManager.h"

#include "engine/scene/Clock.h"

namespace Ferrunkit {

void TimerManager::AddDelegate(Delegate<void(float)> callback) {
    if (callback) _timerDelegates.push_back(std::move(callback));
}

void TimerManager::OnFrame() {
    float seconds = Clock::Instance().Delta();
    for (auto& callback : std::vector(_timerDelegates)) callback(seconds);
}

}  // namespace Ferrunkit
