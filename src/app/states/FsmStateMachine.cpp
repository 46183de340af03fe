#include "app/states/FsmStateMachine.h"

#include "app/core/DebugUtil.h"
#include "app/states/APTModel.h"

using Ferrunkit::DebugUtil;

const char* ToText(SceneType type) {
    static const char* const names[] = {"Non",     "Login",         "Loading", "Home",   "HotelGame",
                                        "Chapter", "Halloween2022", "Fish",    "SaveDog"};
    return names[size_t(type) < std::size(names) ? size_t(type) : 0];
}

void FsmStateMachine::InitCurrentState(FsmState* state, const Args& args) {
    if (state) {
        _currentState = state;
        Guarded("entering a scene", [&] { state->Enter(args); });
    } else {
        DebugUtil::LogError("can't set null state");
    }
    APTModel::StopRecording();
}

void FsmStateMachine::ChangeState(FsmState* state, const Args& args) {
    if (!state) return DebugUtil::LogError("can't use null state");
    if (_isChangingState) return DebugUtil::LogError("state is changing. ignore other changes");
    _isChangingState = true;
    APTModel::StartRecording(APTModel::APTGetState(state->Type));
    _previousState = _currentState;
    if (_previousState) Guarded("leaving a scene", [&] { _previousState->Exit(); });
    _currentState = state;
    Guarded("entering a scene", [&] { state->Enter(args); });
    _isChangingState = false;
    APTModel::StopRecording();
}

void FsmStateMachine::FsmUpdate(float seconds) {
    if (_currentState) _currentState->Update(seconds);
}
