#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/core/Object.h"

class Node;
class RunningRoutine;

// What a routine waits for. Write co_await Frames(2), Seconds(0.5f), Until([&] { return _done; }), EndOfFrame().
class Wait {
public:
    enum class Kind { Frames, EndOfFrame, Seconds, RealSeconds, Condition };

    explicit Wait(Kind kind, float amount = 0, std::function<bool()> condition = nullptr)
        : _kind(kind), _amount(amount), _condition(std::move(condition)) {}

    bool await_ready() const noexcept { return _kind == Kind::Frames && _amount <= 0; }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> routine) {
        routine.promise().Suspend(std::move(*this));
    }
    void await_resume() const noexcept {}

private:
    friend class RunningRoutine;
    Kind _kind;
    float _amount;  // frames, or seconds
    std::function<bool()> _condition;
    double _from = 0;  // set when the wait begins
};

inline Wait Frames(int count) { return Wait(Wait::Kind::Frames, float(count)); }
inline Wait NextFrame() { return Frames(1); }
inline Wait EndOfFrame() { return Wait(Wait::Kind::EndOfFrame); }  // after drawing
inline Wait Seconds(float game) { return Wait(Wait::Kind::Seconds, game); }
inline Wait RealSeconds(float real) { return Wait(Wait::Kind::RealSeconds, real); }
template <class F>
Wait Until(F&& holds) {
    // g++ 12 destroys a lambda twice that is written inside of a co_await: it mustn't own what it captures. Capture by
    // reference, or give it a name first. The same holds for lambdas given to a routine that is awaited.
    static_assert(std::is_lvalue_reference_v<F> || std::is_trivially_destructible_v<F>);
    return Wait(Wait::Kind::Condition, 0, std::forward<F>(holds));
}

// A function that goes on over several frames and reads like the steps it takes. Take parameters by value: they must
// outlive the wait. Start it on the component, node or host that it belongs to; it ends with that one.
class [[nodiscard]] Routine {
public:
    struct promise_type {
        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { Error = std::current_exception(); }
        void Suspend(Wait wait);

        RunningRoutine* Runner = nullptr;
        std::exception_ptr Error;
    };
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(_handle, other._handle);
        return *this;
    }
    ~Routine() {
        if (_handle) _handle.destroy();
    }

    // co_await OtherRoutine() runs it as a part of this one; what it throws arrives here.
    bool await_ready() const noexcept { return false; }
    void await_suspend(Handle outer);
    void await_resume();

private:
    friend class RunningRoutine;
    explicit Routine(Handle handle) : _handle(handle) {}
    Handle _handle;
    RunningRoutine* _runner = nullptr;  // while another routine awaits this one
};

// A routine that has been started. An empty or ended one can be stopped and asked without harm.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(Ref<RunningRoutine> running) : _running(running) {}
    bool Running() const { return bool(_running); }
    void Stop();  // from inside itself too: the step that runs then finishes
    Wait Ended() const {
        return Until([running = _running] { return !running; });
    }

private:
    Ref<RunningRoutine> _running;
};

// The runner of all routines. A null host: it belongs to the game as a whole.
class Routines {
public:
    static RoutineHandle Start(Routine routine, Node* host = nullptr, Ref<Object> owner = nullptr);
    static void StopAll(Node& host);                 // those of its components too
    static void StopOwned(const Object& component);  // those started by one component
    static void RunDue();
    static void RunEndOfFrame();
    static size_t Count();
};

// Gives something back however its scope ends: at the end of a routine, by an exception, or when the routine is
// stopped. Keep one across a wait to hold a screen blocker, a place in a queue, a pause.
class Hold {
public:
    Hold() = default;
    explicit Hold(std::function<void()> giveBack) : _giveBack(std::move(giveBack)) {}
    Hold(Hold&& other) noexcept : _giveBack(std::exchange(other._giveBack, nullptr)) {}
    Hold& operator=(Hold&& other) noexcept {
        Release();
        _giveBack = std::exchange(other._giveBack, nullptr);
        return *this;
    }
    ~Hold() { Release(); }
    void Release() {
        if (auto giveBack = std::exchange(_giveBack, nullptr)) giveBack();
    }

private:
    std::function<void()> _giveBack;
};
