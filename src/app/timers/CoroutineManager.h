#pragma once
#include "app/core/SubSystem.h"
#include "engine/scene/Node.h"

namespace Framework {

// Runs routines for whoever isn't a component. They go on through scene changes.
class CoroutineManager : public GlobalSystem<CoroutineManager> {
public:
    static constexpr const char* TypeName = "Framework.CoroutineManager";

    void Init() override;
    void Release() override;

    RoutineHandle StartCoroutine(Routine routine);
    void StopCoroutine(RoutineHandle routine) { routine.Stop(); }
    void StopAllCoroutines();

private:
    Ref<Node> _host;
};

// Moves a node in a straight line to a place in the world.
Routine MoveToForSec(Ref<Node> node, Vec3 target, float seconds);

}  // namespace Framework
