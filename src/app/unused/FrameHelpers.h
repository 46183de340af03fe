#pragma once
#include <vector>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"

namespace Ferrunkit {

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
