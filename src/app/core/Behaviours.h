#pragma once
#include <vector>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"

namespace Ferrunkit {

// Tells plain functions, for the rest of the game, when the application loses its focus or is put aside.
class ManagerBehaviour : public Manager<ManagerBehaviour> {
public:
    static constexpr const char* TypeName = "Ferrunkit.ManagerBehaviour";

    void AddApplicationFocusDelegate(Delegate<void(bool focused)> callback) { Add(_focus, std::move(callback)); }
    void AddApplicationPauseDelegate(Delegate<void(bool paused)> callback) { Add(_pause, std::move(callback)); }

private:
    using List = std::vector<Delegate<void(bool)>>;
    static void Add(List& list, Delegate<void(bool)> callback);
    static void Tell(List list, bool state);
    void OnFocus(bool focused) override { Tell(_focus, focused); }
    void OnPause(bool paused) override { Tell(_pause, paused); }

    List _focus, _pause;
};

// Calls plain functions once a frame.
class GeneralUpdate : public Manager<GeneralUpdate> {
public:
    static constexpr const char* TypeName = "Ferrunkit.GeneralUpdate";
    void Register(Action update);

private:
    void OnFrame() override;
    std::vector<Action> _updates;
};

}  // namespace Ferrunkit

// Gives a plain object the frames of the node that this is on.
class LigoUpdateHelper : public Component {
public:
    void Init(Action update) { UpdateCallback = std::move(update); }
    Action UpdateCallback;

private:
    void OnFrame() override { UpdateCallback(); }
};

// Holds the place of another component, and makes way for it when its node comes to life.
class LigoBehaviourBridge : public Component {
protected:
    virtual Ref<Component> AddTargetComponent() { return nullptr; }

private:
    void OnCreate() override;
};
