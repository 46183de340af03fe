#pragma once
#include <string>

#include "config/world/WorldTables.h"
#include "engine/core/Delegate.h"
#include "engine/scene/Node.h"

class Animator;

// A plane on the map of a world. It lands when the player comes by it, and leaves once, at a click. Create
// answers none for a template that isn't there.
class WorldPlane : public Component {
public:
    float PlayArrive();  // answers its seconds
    virtual void PlaneClicked();

    Action ArriveAction, NextAction;  // it has landed; it has left

private:
    void OnCreate() override;
    Routine Fly(std::string state, Action onEnd);

    Ref<Animator> _animator;
    bool _isClicked = false;
};

// The one back to the world before.
class PreWorldController : public WorldPlane {
public:
    static Ref<PreWorldController> Create(const std::string& path, Node& parent);
};

// The one to the next world. As long as that is locked it says what is missing.
class NextWorldController : public WorldPlane {
public:
    static Ref<NextWorldController> Create(const std::string& path, Node& parent);
    void PlaneClicked() override;

    Row<Tamberlo::ConfigHub::World::Worlds> tableChapter;  // the world in which it stands
};
