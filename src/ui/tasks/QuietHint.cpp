#include "ui/tasks/QuietHint.h"

#include <algorithm>

#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "ui/tasks/TaskSystem.h"

void QuietHint::OnEnable() { Host().GetOrAdd<CanvasGroup>().Alpha = 0; }

void QuietHint::OnFrame() {
    constexpr float AppearSeconds = 0.3f;
    const auto& queue = TaskSystem::Model::Instance();
    float& alpha = Host().GetOrAdd<CanvasGroup>().Alpha;
    const bool isQuiet = queue.IsHomeFree() && !queue.IsInCheckTask();
    alpha = isQuiet ? std::min(alpha + Clock::Instance().RealDelta() / AppearSeconds, 1.f) : 0;
}
