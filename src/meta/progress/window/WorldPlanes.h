#pragma once
#include <string>

#include "config/world/WorldTables.h"
#include "engine/core/Delegate.h"
#include "engine/scene/Node.h"

class Animator;

// A plane on the map of a world. It lands when the player comes by it, and leaves once, at a click.
class WorldPlane : public Component {
public:
    static constexpr const char* TemplatePath = "UI/TarvikMaps/WorldCommon/Plane";

    float PlayArrive();  // answers its seconds
    virtual void PlaneClicked();

    Action ArriveAction, NextAction;  // it has landed; it has left

protected:
    static Node& MakeIn(const std::string& path, Node& parent);

private:
    void OnCreate() override;
    void Fly(const std::string& state, Action onEnd);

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
