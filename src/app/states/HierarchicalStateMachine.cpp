#include "app/states/HierarchicalStateMachine.h"

#include <utility>

#include "app/core/DebugUtil.h"

using Ferrunkit::DebugUtil;

void HierarchicalStateMachine::Init(const States& states, const std::string& first) {
    for (auto& state : states) _states[state->Name] = state;
    Change(first);
}

CustomFSMState* HierarchicalStateMachine::GetStateByName(const std::string& name) const {
    auto state = _states.find(name);
    return state == _states.end() ? nullptr : state->second.get();
}

void HierarchicalStateMachine::ChangeState(const std::string& name, bool canBeReplaced) {
    if (!_pending.empty()) {
        const char* what = _canReplacePending ? "{0} ChangeState will replace state {1} with {2}"
                                              : "{0} Reject state changing from {1} to {2}";
        if (_enableDebug) DebugUtil::LogWarning(what, _owner, _pending, name);
        if (!_canReplacePending) return;
    }
    _pending = name;
    _canReplacePending = canBeReplaced;
}

void HierarchicalStateMachine::ForceChangeState(const std::string& name) {
    Change(name);
    CleanPendingState();
}

void HierarchicalStateMachine::CleanPendingState() {
    _pending.clear();
    _canReplacePending = true;
}

void HierarchicalStateMachine::Update() {
    if (!_pending.empty()) {
        Change(std::exchange(_pending, ""));
        _pending.clear();  // with what the entered state may have asked for
    }
    _canReplacePending = true;
    if (_current) _current->Update();
}

void HierarchicalStateMachine::FixedUpdate() {
    if (_current) _current->FixedUpdate();
}

// "Outer::Inner" leaves it to the outer state to switch what is inside of it.
void HierarchicalStateMachine::Change(const std::string& name) {
    size_t separator = name.find("::");
    CustomFSMState* next = GetStateByName(name.substr(0, separator));
    if (!next) return DebugUtil::LogError("{0} Invalid state name: {1}", _owner, name);
    _previous = _current;
    if (_current && (separator == name.npos || _current != next)) _current->OnExit();
    if (_enableDebug) DebugUtil::Log("{0} Change state from {1} to {2}", _owner, PreviousStateName(), next->Name);
    _current = next;
    if (separator == name.npos) {
        next->OnEnter();
    } else {
        DebugUtil::LogWarning("Transfer to internal state {0}", next->Name);
        next->OnStateChange(name.substr(separator + 2));
    }
    if (StateChanged) StateChanged(PreviousStateName(), CurrentStateName());
    DebugUtil::Log("{0}:{1}", _owner, CurrentStateName());
}
