#pragma once
#include "app/buses/EventDispatcher.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"

// How much there is of all that could pile up from level to level.
struct Census {
    size_t Nodes = 0, Components = 0;
    size_t Listeners = EventDispatcher::Instance().ListenerCount();
    size_t Tweens = Tween::Count();
    size_t RunningRoutines = Routines::Count();

    Census() {
        for (Node* root : {&World::Instance().SceneRoot(), &World::Instance().StayingRoot()}) {
            root->Visit([&](Node& node) {
                Components += node.Components().size();
                return ++Nodes > 0;
            });
        }
    }
};
