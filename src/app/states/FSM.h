#pragma once
#include "engine/core/Delegate.h"
#include "engine/core/Log.h"
#include "engine/scene/Routine.h"

namespace Framework {

// A state of an entity; it may serve several of them.
template <class T>
class FSMState {
public:
    virtual ~FSMState() = default;
    virtual void Enter(T& entity) = 0;
    virtual void Update(T& entity, float seconds) { (void)entity, (void)seconds; }
    virtual void Exit(T& entity) = 0;
};

// Changes the state of an entity over some time, behind a cover if one is wanted.
template <class T>
class FSM : public Object {
public:
    explicit FSM(T& entity) : _entity(entity) {}

    void ChangeState(FSMState<T>* state, bool animate = false, Action onDone = nullptr) {
        if (!state) return Log::Error("FSM.ChangeState, new state is null!");
        if (state == CurrentState) return Log::Error("the same as current state!");
        Routines::Start(Change(state, animate, std::move(onDone)), nullptr, *this);
    }
    void Update(float seconds) {
        if (CurrentState) CurrentState->Update(_entity, seconds);
    }

    FSMState<T>* CurrentState = nullptr;  // putting one here leaves and enters nothing
    Action ShowCover;                     // it hides the screen, then opens by itself

private:
    Routine Change(FSMState<T>* state, bool animate, Action onDone) {
        if (animate) ShowCover();
        co_await Seconds(animate ? 2.5f : 0.1f);
        if (CurrentState) CurrentState->Exit(_entity);
        CurrentState = state;
        state->Enter(_entity);
        co_await Seconds(animate ? 0.5f : 0.1f);
        onDone();
    }

    T& _entity;
};

}  // namespace Framework
