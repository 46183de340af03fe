/*
 * Runs an endless routine on the figure: it asks for a name, plays that animation once and waits
 * for its length.
 */
#include "ui/figures/RandomPoses.h"

#include "engine/core/Random.h"
#include "engine/scene/Routine.h"
#include "ui/figures/OssaController.h"

static Routine PoseAfterPose(Ref<OssaController> figure, std::function<std::string()> next) {
    co_await NextFrame();
    while (true) {
        std::string animation = next();
        figure->PlayOnece(animation);
        // A missing animation counts as one second, so a wrong name delays the next pose but
        // doesn't spin the loop.
        co_await Seconds(figure->GetAnimationDuration(animation));
    }
}

void KeepPosing(OssaController& figure, std::function<std::string()> next) {
    figure.StartRoutine(PoseAfterPose(figure, std::move(next)));
}

void KeepPosing(OssaController& figure, List<std::string> animations) {
    // There would be nothing to draw from.
    if (animations.empty()) return;
    KeepPosing(figure, [=] { return animations[size_t(Random::Instance().Range(0, int(animations.size())))]; });
}
