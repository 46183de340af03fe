/*
 * Drives the registered AI systems from one looped timer, which starts on enable and is cancelled
 * on disable, when the systems are released too.
 */
#include "events/common/ai/AIManager.h"

#include <utility>

#include "engine/core/Random.h"

namespace Tamberlo::AI {

// The comparison is strict and draws start at 0, so a checkvalue of 0 never succeeds.
bool AIProperty::RandomCheck(int checkvalue, int total) { return Random::Instance().Range(0, total) < checkvalue; }

void AIManager::OnEnable() {
    _updateTimer = AttachTimer(*this, 1 / AIUPDATEFRAME, {this, &AIManager::UpdateAISystem}, {.IsLooped = true});
}

void AIManager::OnDisable() {
    Timer::Cancel(_updateTimer);
    // The list is emptied before the loop, so a system that calls ReleaseAISystem meanwhile
    // doesn't disturb it.
    for (const auto& system : std::exchange(_aiSystems, {})) system->ReleaseBehaviors();
}

void AIManager::ReleaseAISystem(const std::shared_ptr<BaseAISystem>& system) {
    if (!system) return;
    system->ReleaseBehaviors();
    std::erase(_aiSystems, system);
}

void AIManager::UpdateAISystem() {
    for (const auto& system : _aiSystems) system->UpdateBehaviors();
}

TimerPtr AttachTimer(Object& owner, float duration, Action onComplete, TimerOptions options) {
    options.AutoDestroyOwner = owner;
    return Timer::Register(duration, std::move(onComplete), std::move(options));
}

}  // namespace Tamberlo::AI
