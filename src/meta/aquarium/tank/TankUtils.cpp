/*
 * Helpers for the tank: they set layers, make item objects from templates and give routines that
 * wait in real time, which PlayAnimAsync uses through DelaySecond.
 */
#include "meta/aquarium/tank/TankUtils.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "ui/common/CommonUtils.h"

namespace FishAndDeco {

// Only the nodes there at the time of the call are moved; what is added later needs its own call.
void MoveToTankLayer(Node& object) {
    object.Visit([](Node& node) {
        node.Layer = TankLayer;
        return true;
    });
}

Ref<Node> MakeItemObject(const std::string& path, const std::string& resName, Node& parent) {
    auto look = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(Format(path, resName));
    if (look) return look->MakeIn(parent);
    Ferrunkit::DebugUtil::LogError("资源加载失败:{0}", resName);
    return nullptr;
}

}  // namespace FishAndDeco

namespace TaskUtil {

static constexpr float AskEvery = 0.1f;

Routine DelaySecond(float seconds) {
    // Fractions of a millisecond are cut off: 0.0125 becomes 12 ms, and less than one millisecond
    // doesn't wait at all.
    int milliseconds = int(seconds * 1000);
    if (milliseconds > 0) co_await RealSeconds(float(milliseconds) / 1000);
}

Routine WaitWhenParamIsTrue(bool (*condition)()) {
    while (!condition()) co_await RealSeconds(AskEvery);
}

Routine WaitWhenParamIsFalse(bool (*condition)()) {
    while (condition()) co_await RealSeconds(AskEvery);
}

// Both arguments are taken by value because the routine may go on after the caller's own are gone.
Routine PlayAnimAsync(Ref<Animator> animator, std::string state) {
    if (!animator || state.empty()) co_return;
    animator->Play(state);
    co_await DelaySecond(CommonUtils::GetAnimTime(*animator, state));
}

}  // namespace TaskUtil
