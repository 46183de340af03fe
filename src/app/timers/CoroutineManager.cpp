#include "app/timers/CoroutineManager.h"

#include "engine/scene/Clock.h"
#include "engine/scene/World.h"

namespace Framework {

static const Offered<CoroutineManager> NAMELESS;

void CoroutineManager::Init() { _host = World::Instance().StayingRoot().AddChild(TypeName); }

void CoroutineManager::Release() {
    if (_host) _host->Destroy();
    _host = nullptr;
}

RoutineHandle CoroutineManager::StartCoroutine(Routine routine) {
    return _host ? _host->StartRoutine(std::move(routine)) : RoutineHandle();
}

void CoroutineManager::StopAllCoroutines() {
    if (_host) Routines::StopAll(*_host);
}

Routine MoveToForSec(Ref<Node> node, Vec3 target, float seconds) {
    Vec3 start = node->Position();
    float t = 0;
    while (t < 1) {
        t = seconds > 0 ? std::min(1.f, t + Clock::Instance().Delta() / seconds) : 1;
        node->SetPosition(Lerp(start, target, t));
        co_await NextFrame();
    }
}

}  // namespace Framework
