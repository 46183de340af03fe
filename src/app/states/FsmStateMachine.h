#pragma once
#include "app/states/SceneType.h"
#include "engine/core/Value.h"

// One scene: what is set up when the game comes to it, and taken down when it leaves.
class FsmState {
public:
    explicit FsmState(SceneType type) : Type(type) {}
    virtual ~FsmState() = default;
    virtual void Enter(const Args& args) = 0;
    virtual void Update(float seconds) { (void)seconds; }
    virtual void Exit() = 0;

    const SceneType Type;
};

// Which scene the game is in. It measures how long each change takes.
class FsmStateMachine {
public:
    void InitCurrentState(FsmState* state, const Args& args);
    void ChangeState(FsmState* state, const Args& args);  // refused from inside an Enter or Exit
    void ReverToPreviousState() { ChangeState(_previousState, {}); }
    void FsmUpdate(float seconds);

    FsmState* GetCurrentState() const { return _currentState; }
    FsmState* GetPreviousState() const { return _previousState; }
    bool IsChanging() const { return _isChangingState; }

private:
    FsmState* _currentState = nullptr;
    FsmState* _previousState = nullptr;
    bool _isChangingState = false;
};
