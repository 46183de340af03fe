#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Delegate.h"

// A state that is known by its name.
class CustomFSMState {
public:
    explicit CustomFSMState(std::string name) : Name(std::move(name)) {}
    virtual ~CustomFSMState() = default;
    virtual void OnEnter() {}
    virtual void OnExit() {}
    virtual void OnStateChange(const std::string& innerState) { (void)innerState; }
    virtual void Update() {}
    virtual void FixedUpdate() {}

    const std::string Name;
};

// Changes between named states. A change waits for the next update; until then a later one replaces it, unless it
// was asked for as one that can't be replaced.
class HierarchicalStateMachine {
public:
    using States = std::vector<std::shared_ptr<CustomFSMState>>;

    explicit HierarchicalStateMachine(std::string owner, bool enableDebug = false)  // the owner's name, for the log
        : _owner(std::move(owner)), _enableDebug(enableDebug) {}
    void Init(const States& states, const std::string& first);

    void ChangeState(const std::string& name, bool canBeReplaced = true);
    void ForceChangeState(const std::string& name);  // at once
    void CleanPendingState();
    void Update();
    void FixedUpdate();

    CustomFSMState* CurrentState() const { return _current; }
    CustomFSMState* PreviousState() const { return _previous; }
    std::string CurrentStateName() const { return _current ? _current->Name : ""; }
    std::string PreviousStateName() const { return _previous ? _previous->Name : ""; }
    CustomFSMState* GetStateByName(const std::string& name) const;

    Delegate<void(const std::string& previous, const std::string& current)> StateChanged;

private:
    void Change(const std::string& name);

    std::string _owner;
    bool _enableDebug;
    std::map<std::string, std::shared_ptr<CustomFSMState>> _states;
    CustomFSMState* _current = nullptr;
    CustomFSMState* _previous = nullptr;
    std::string _pending;
    bool _canReplacePending = true;
};
