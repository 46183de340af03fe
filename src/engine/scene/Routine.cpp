/*
 * Runs coroutines in steps, once at their start and then whenever their wait is due. Each
 * RunningRoutine holds a stack of coroutine frames: awaiting an inner routine pushes it, and Step
 * resumes the innermost until one waits or the stack is empty. An error in an inner part travels
 * to the one that awaits it, and from the outermost to Guarded. Stopping ends a routine at once
 * or, from within its own step, when that step returns; the list drops those that are over after a
 * pass.
 */
#include "engine/scene/Routine.h"

#include "engine/core/Log.h"
#include "engine/core/Singleton.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"

// One started routine with all that it awaits as parts of itself, the innermost last.
class RunningRoutine : public Object {
public:
    // _hosted and _owned remember whether there was a host or owner at all, since a reference to
    // one that has gone reads the same as none.
    RunningRoutine(Routine routine, Node* host, Ref<Object> owner)
        : _host(host), _hosted(host != nullptr), _owner(owner), _owned(bool(owner)) {
        Push(routine);
    }
    ~RunningRoutine() override { DropFrames(); }

    bool Hosts(const Node& node) const { return _host.Get() == &node; }
    bool Owns(const Object& owner) const { return _owner.Get() == &owner; }
    bool Over() const { return _over; }
    void Push(Routine& part) {
        // Takes the handle out of the Routine, so that the frame is destroyed here and only once.
        Routine::Handle handle = std::exchange(part._handle, {});
        handle.promise().Runner = this;
        _parts.push_back(handle);
    }

    void Suspend(Wait wait) {
        _wait = std::move(wait);
        const Clock& clock = Clock::Instance();
        switch (_wait._kind) {
            case Wait::Kind::Seconds: _wait._from = clock.Time(); break;
            case Wait::Kind::RealSeconds: _wait._from = clock.SinceStart(); break;
            default: _wait._from = clock.Frame(); break;
        }
    }

    bool Due(bool endOfFrame) const {
        const Clock& clock = Clock::Instance();
        switch (_wait._kind) {
            case Wait::Kind::EndOfFrame: return endOfFrame;
            case Wait::Kind::Frames: return !endOfFrame && clock.Frame() >= _wait._from + _wait._amount;
            case Wait::Kind::Seconds:
                // Time must have moved on, so even a wait of 0 seconds lasts beyond the current
                // frame, and at scale 0 it does not end.
                return !endOfFrame && clock.Time() > _wait._from && clock.Time() - _wait._from >= _wait._amount;
            case Wait::Kind::RealSeconds:
                return !endOfFrame && clock.SinceStart() > _wait._from &&
                       clock.SinceStart() - _wait._from >= _wait._amount;
            case Wait::Kind::Condition: return !endOfFrame && clock.Frame() > _wait._from;
        }
        return false;
    }

    // Runs on if it is due, up to its next wait.
    void Check(bool endOfFrame) {
        if (_over || _stepping || !Due(endOfFrame)) return;
        if ((_hosted && !_host) || (_owned && !_owner)) return Stop();
        if (_wait._kind == Wait::Kind::Condition) {
            bool holds = false;
            // Calls a copy, which stays whole even if _wait is replaced during the call.
            auto condition = _wait._condition;
            if (!Guarded("condition of a routine", [&] { holds = condition(); })) return Stop();
            // The condition may itself have stopped this routine, whose frames are then gone.
            if (!holds || _over) return;
        }
        Step();
    }

    void Step() {
        _stepping = true;
        while (!_over && !_parts.empty()) {
            Routine::Handle part = _parts.back();
            part.resume();
            if (part.done()) {
                // Kept before the frame is destroyed. If an outer part is left, the loop resumes
                // it next and its await_resume throws the error there.
                _error = part.promise().Error;
                _parts.pop_back();
                part.destroy();
            } else if (_parts.back() == part) {
                break;  // it waits; otherwise it has begun an inner part, which runs at once
            }
        }
        _stepping = false;
        if (_parts.empty() && _error) {
            Guarded("routine", [&] { std::rethrow_exception(std::exchange(_error, nullptr)); });
        }
        if (_over || _parts.empty()) End();
    }

    void Stop() {
        // A coroutine that is running must not be destroyed, so during a step only the mark is set
        // and Step calls End afterwards.
        _over = true;
        if (!_stepping) End();
    }

    std::exception_ptr TakeError() { return std::exchange(_error, nullptr); }

private:
    void End() {
        _over = true;
        EndLife();
        DropFrames();
    }
    void DropFrames() {
        // Innermost first, as an outer frame holds the Routine that it awaits. Each handle leaves
        // the list before its frame's destructors run, so no call from them can meet it again.
        while (!_parts.empty()) {
            Routine::Handle part = _parts.back();
            _parts.pop_back();
            part.destroy();
        }
    }

    Ref<Node> _host;
    bool _hosted;
    Ref<Object> _owner;
    bool _owned;
    bool _stepping = false, _over = false;
    std::vector<Routine::Handle> _parts;
    Wait _wait{Wait::Kind::Frames};
    std::exception_ptr _error;
};

namespace {
struct RoutineList : Singleton<RoutineList> {
    std::vector<std::unique_ptr<RunningRoutine>> All;
    int Passes = 0;

    void Run(bool endOfFrame) {
        ++Passes;
        size_t count = All.size();  // those started meanwhile have just had their step
        for (size_t i = 0; i < count; ++i) All[i]->Check(endOfFrame);
        // Only the outermost pass erases; an inner one would shift the places that the outer loop
        // still counts by.
        if (--Passes == 0) std::erase_if(All, [](auto& routine) { return routine->Over(); });
    }
};
}  // namespace

void Routine::promise_type::Suspend(Wait wait) { Runner->Suspend(std::move(wait)); }

void Routine::await_suspend(Handle outer) {
    _runner = outer.promise().Runner;
    // Control goes back to the loop in Step, which sees a new innermost part and resumes it
    // without waiting for a frame.
    _runner->Push(*this);
}

void Routine::await_resume() {
    if (auto error = _runner->TakeError()) std::rethrow_exception(error);
}

void RoutineHandle::Stop() {
    if (_running) _running->Stop();
}

RoutineHandle Routines::Start(Routine routine, Node* host, Ref<Object> owner) {
    if (host && !host->IsActive()) return {};  // a hidden host starts nothing
    auto& list = RoutineList::Instance();
    list.All.push_back(std::make_unique<RunningRoutine>(std::move(routine), host, owner));
    RunningRoutine& running = *list.All.back();
    // Taken before the first step, in which the routine may start others and make the list move
    // its storage.
    Ref<RunningRoutine> handle = running;
    // Has to be set before the step: if that hides the host, Node::Refresh calls StopAll only
    // where this flag is set.
    if (host) host->_hasRoutines = true;
    running.Step();
    return RoutineHandle(handle);
}

void Routines::StopAll(Node& host) {
    auto& all = RoutineList::Instance().All;
    // Stopping leaves the entry in the list, so the index stays right even when this is called
    // from within a pass.
    for (size_t i = 0; i < all.size(); ++i) {
        if (all[i]->Hosts(host)) all[i]->Stop();
    }
}

void Routines::StopOwned(const Object& component) {
    auto& all = RoutineList::Instance().All;
    for (size_t i = 0; i < all.size(); ++i) {
        if (all[i]->Owns(component)) all[i]->Stop();
    }
}

void Routines::RunDue() { RoutineList::Instance().Run(false); }
void Routines::RunEndOfFrame() { RoutineList::Instance().Run(true); }
size_t Routines::Count() { return RoutineList::Instance().All.size(); }
