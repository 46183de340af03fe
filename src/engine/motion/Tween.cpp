/*
 * Runs the tweens once a frame and carries out what their handles ask. RunAll() advances each
 * tween's own time, Move() turns that time into a part of the running loop, and Show() puts it on
 * the target; MoveOn() takes over where a tween begins or loops end. A sequence takes its steps
 * out of the shared list and moves them by its own time instead. A tween that ends is only marked
 * by Drop() and stays allocated until Clean() at the end of RunAll(), so callbacks may end, make
 * or regroup tweens while the list is run.
 */
#include "engine/motion/Tween.h"

#include "engine/core/Log.h"
#include "engine/motion/RunningTween.h"
#include "engine/scene/Clock.h"

namespace {
struct TweenList : Singleton<TweenList> {
    std::vector<std::unique_ptr<RunningTween>> All;  // in the order they were made; null where a sequence took one
    bool Ended = false;

    void Clean() {
        // Drop() and Take() set the mark; without it no slot can have become free, and the search
        // is spared.
        if (!std::exchange(Ended, false)) return;
        std::vector<std::unique_ptr<RunningTween>> ended;  // freed last: what their callbacks hold may use the list
        for (auto& tween : All) {
            if (tween && !tween->ObjectLife().Goes()) ended.push_back(std::move(tween));
        }
        std::erase(All, nullptr);
    }
};
}  // namespace

// --- One tween ------------------------------------------------------------------------------------------------------

Tween RunningTween::Start(std::unique_ptr<RunningTween> tween) {
    // Frame() adds no time in this frame, so a new tween starts at its very beginning and not one
    // frame's length into it.
    tween->_madeIn = Clock::Instance().Frame();
    Tween handle{Ref<RunningTween>(*tween)};
    TweenList::Instance().All.push_back(std::move(tween));
    return handle;
}

inline void RunningTween::ShowLoop(double part) {
    Show(_backwards ? 1 - part : part);
    if (_calls && Live()) Tell(&Calls::Update);
}

// Time is absolute, counted from the end of the delay, so a negative one still waits. A lost
// target has to be noticed here, before Begin() or Show() could touch it.
inline void RunningTween::Move(double time) {
    if (!Live() || time < -Clock::Tolerance) return;
    if (Lost()) return Drop();
    if (_state == State::Waits || time >= _loopAt + _length - Clock::Tolerance) return MoveOn(time);
    ShowLoop((time - _loopAt) / _length);
}

// The rarer ways: it begins, or loops end.
void RunningTween::MoveOn(double time) {
    if (_state == State::Waits) {
        _state = State::Runs;
        Begin();
        Tell(&Calls::Start);
    }
    // One long frame may end several loops. With a length of 1, three loops and a time of 2.5, two
    // loops end, each shown at its full 1, and the line after this loop shows the third at 0.5.
    while (Live() && time >= _loopAt + _length - Clock::Tolerance) {
        ShowLoop(1);
        if (Live()) EndLoop();
        if (_length <= Clock::Tolerance && _loops < 0) return;  // endless and without length: once a frame
    }
    // The tolerance can end a loop slightly early, and the time since its end would then be
    // negative.
    if (Live()) ShowLoop(std::max(time - _loopAt, 0.) / _length);
}

inline void RunningTween::Frame(float gameSeconds, float realSeconds, int frame) {
    float seconds = _realTime ? realSeconds : gameSeconds;
    if (_paused || seconds <= 0) return;
    if (_madeIn != frame) _time += double(seconds) * _speed;
    Move(_time);
}

void RunningTween::RunTo(double seconds) {
    // Speed is applied before the delay, as in Total(): with speed 2 and delay 1, second 1.5 of
    // the sequence is 2 * 1.5 - 1 = 2 here.
    if (!Guarded("a tween", [&] { Move(seconds * _speed - _delay); })) Drop();
}

void RunningTween::EndLoop() {
    // Endless tweens have -1 here, which the rising count does not meet.
    bool last = ++_loop == _loops;
    _loopAt += _length;
    _backwards = _turns && _loop % 2 == 1;
    if (last) _state = State::Done;  // whoever asks from now on hears that it has ended
    // A step stays merely Done, since GoBackTo() may start it again. Other tweens end before their
    // last callbacks are told, which still works because the object is freed only in Clean().
    if (last && !_isStep) Drop();
    Tell(&Calls::Loop);
    if (last) return Tell(&Calls::Complete);
    // The callback may have killed the tween or destroyed its target, so both are asked again
    // before Rewind() writes anything.
    if (Live() && Lost()) Drop();
    if (Live() && !_turns) Rewind();
}

// Only values go back; what lies ahead again happens again.
void RunningTween::GoBackTo(double seconds) {
    // A step that has not begun has nothing to restore, and one that ended before this time keeps
    // its end. The state becomes Runs and not Waits, so the first value is not read again and
    // Start is not told twice.
    if (_state == State::Waits || _state == State::Over || Lost() || seconds > Total()) return;
    double time = std::max(seconds * _speed - _delay, 0.);
    _state = State::Runs;
    // With a length of 1, two loops and a time of 1.2 this is loop 1, at part 0.2, or 0.8 if it
    // turns. At the exact end, time 2, the limit keeps it in loop 1 at part 1.
    _loop = _length > 0 ? std::min(int(time / _length), _loops - 1) : 0;
    _loopAt = _loop * _length;
    _backwards = _turns && _loop % 2 == 1;
    double part = _length > 0 ? std::min((time - _loopAt) / _length, 1.) : 0;
    Show(_backwards ? 1 - part : part);
}

void RunningTween::Complete() {
    // Moves to the end of the last loop, so a waiting tween still begins and each remaining loop
    // is shown and told.
    if (_loops > 0 && !Guarded("a tween", [&] { Move(_length * _loops); })) Drop();
}

void RunningTween::Kill() {
    if (!Live()) return;
    // Ended first, so that a callback which kills it again finds nothing to do.
    Drop();
    StopSteps();
    Tell(&Calls::Kill);
}

void RunningTween::Drop() {
    _state = State::Over;
    EndLife();
    TweenList::Instance().Ended = true;
}

void RunningTween::Call(Action action) {
    if (action) Guarded("a tween's callback", action);
}

RunningTween::Calls& RunningTween::Listeners() {
    if (!_calls) _calls = std::make_unique<Calls>();
    return *_calls;
}

// --- Sequences ------------------------------------------------------------------------------------------------------

class TweenSequence : public RunningTween {
public:
    // Without a target it can only be lost through an owner. Its length grows with each step.
    TweenSequence() : RunningTween(0, nullptr) {}

    void Add(double at, RunningTween* tween) {
        auto step = Take(tween);
        if (!step) return;
        _lastAt = at;
        // The step's delay, loops and speed are measured now, so they have to be set before it is
        // added.
        _length = std::max(_length, at + step->Total());
        // Steps with the same time keep the order in which they were added.
        _steps.insert(std::ranges::upper_bound(_steps, at, {}, &Step::At), Step{at, std::move(step)});
    }
    double End() const { return _length; }
    double LastAt() const { return _lastAt; }

private:
    struct Step {
        double At;
        std::unique_ptr<RunningTween> What;
    };

    static std::unique_ptr<RunningTween> Take(RunningTween* tween) {
        auto& all = TweenList::Instance().All;
        // Searched from the end, where new tweens are. A null pointer would match a slot that was
        // emptied earlier, hence the check for it below.
        auto place = std::ranges::find(all.rbegin(), all.rend(), tween, &std::unique_ptr<RunningTween>::get);
        if (!tween || place == all.rend()) return nullptr;  // ended, or a step already
        (*place)->_isStep = true;
        (*place)->_loops = std::abs((*place)->_loops);
        // The slot is left null and not erased, as RunAll() may be walking the list by index; the
        // mark lets Clean() remove it.
        TweenList::Instance().Ended = true;
        return std::move(*place);
    }

    // From one border of a step to the next, so that all happens in the order of its time even in a long frame.
    void Show(double part) override {
        double time = part * _length;
        // Happens on the way back of a sequence that turns, where the parts fall.
        if (time < _at) return GoBack(time);
        do {
            // With steps from 0 to 1 and from 1 to 2, a frame from 0.9 to 1.3 stops at 1 first:
            // the first step ends, the second begins, and only then it moves on to 1.3.
            double next = time;
            for (auto& step : _steps) {
                for (double border : {step.At, step.At + step.What->Total()}) {
                    if (border > _at && border < next) next = border;
                }
            }
            _at = next;
            // By index, since a callback may add steps and so move the vector's contents; it may
            // also kill the sequence.
            for (size_t i = 0; i < _steps.size() && Live(); ++i) {
                if (_steps[i].At <= _at) _steps[i].What->RunTo(_at - _steps[i].At);
            }
        } while (_at < time && Live());
    }
    void Rewind() override { GoBack(0); }
    void GoBack(double time) {
        _at = time;
        // Backwards, so that where several steps change the same value, the earliest one writes
        // last and its value stays.
        for (size_t i = _steps.size(); i-- > 0;) _steps[i].What->GoBackTo(std::max(time - _steps[i].At, 0.));
    }
    void StopSteps() override {
        for (size_t i = 0; i < _steps.size(); ++i) _steps[i].What->Kill();
    }

    std::vector<Step> _steps;  // by their time
    double _at = 0, _lastAt = 0;
};

Tween Tween::Sequence() { return RunningTween::Start(std::make_unique<TweenSequence>()); }

// Null for an ended handle and for a tween that is no sequence; the step offered to it then stays
// in the list and runs by itself.
static TweenSequence* AsSequence(const Ref<RunningTween>& tween) { return dynamic_cast<TweenSequence*>(tween.Get()); }

Tween& Tween::Append(Tween step) {
    if (auto* sequence = AsSequence(_running)) sequence->Add(sequence->End(), step._running.Get());
    return *this;
}
Tween& Tween::Join(Tween step) {
    if (auto* sequence = AsSequence(_running)) sequence->Add(sequence->LastAt(), step._running.Get());
    return *this;
}
Tween& Tween::Insert(float at, Tween step) {
    if (auto* sequence = AsSequence(_running)) sequence->Add(std::max(at, 0.f), step._running.Get());
    return *this;
}
// A step that shows nothing and calls nothing, but moves the end at which the next one is
// appended.
Tween& Tween::Wait(float seconds) { return Append(Call(seconds, nullptr)); }
Tween& Tween::Then(Action call) { return Append(Call(0, std::move(call))); }

// --- Delayed calls --------------------------------------------------------------------------------------------------

Tween Tween::Call(float seconds, Action call, bool realTime) {
    // The plain base class shows nothing; the call hangs on the end of its loop, so that Repeat()
    // gets it once a round. Another OnLoop() on this handle would replace it.
    auto delayed = RunningTween::Start(std::make_unique<RunningTween>(seconds, nullptr));
    return delayed.SetRealTime(realTime).OnLoop(std::move(call));
}

Tween Tween::Repeat(float first, float every, Action call, bool realTime) {
    // The first loop ends after delay and length together, thus at first. With first 0.5 and every
    // 2 the delay is -1.5: the time starts at 1.5 and reaches 2 after half a second.
    return Call(every, std::move(call), realTime).SetLoops(-1).SetDelay(first - every);
}

// --- The handle -----------------------------------------------------------------------------------------------------

Tween& Tween::SetEase(Ease ease) {
    if (_running) _running->_ease = ease;
    return *this;
}
Tween& Tween::SetDelay(float seconds) {
    // This sets the time anew, so it belongs before the start. Steps don't use _time; RunTo()
    // subtracts _delay for them.
    if (_running) _running->_delay = seconds, _running->_time = -seconds;
    return *this;
}
Tween& Tween::SetLoops(int count, Loop how) {
    // EndLoop() counts before it compares, so a count of 0 would never be reached.
    if (_running) _running->_loops = count ? count : 1, _running->_turns = how == Loop::BackAndForth;
    return *this;
}
Tween& Tween::SetRealTime(bool real) {
    if (_running) _running->_realTime = real;
    return *this;
}
Tween& Tween::SetSpeed(float scale) {
    if (_running) _running->_speed = std::max(scale, 0.f);
    return *this;
}
Tween& Tween::SetOwner(Ref<Object> owner) {
    if (_running) _running->_owner = owner;
    return *this;
}

Tween& Tween::OnStart(Action call) {
    if (_running) _running->Listeners().Start = std::move(call);
    return *this;
}
Tween& Tween::OnUpdate(Action call) {
    if (_running) _running->Listeners().Update = std::move(call);
    return *this;
}
Tween& Tween::OnLoop(Action call) {
    if (_running) _running->Listeners().Loop = std::move(call);
    return *this;
}
Tween& Tween::OnComplete(Action call) {
    if (_running) _running->Listeners().Complete = std::move(call);
    return *this;
}
Tween& Tween::OnKill(Action call) {
    if (_running) _running->Listeners().Kill = std::move(call);
    return *this;
}

bool Tween::Running() const { return _running && _running->Live(); }
void Tween::Pause() {
    // Only Frame() heeds this; a step is moved by its sequence and goes on.
    if (_running) _running->_paused = true;
}
void Tween::Play() {
    if (_running) _running->_paused = false;
}
void Tween::Complete() {
    if (_running) _running->Complete();
}
void Tween::Kill() {
    if (_running) _running->Kill();
}
Wait Tween::Ended() const {
    return Until([tween = *this] { return !tween.Running(); });
}

// --- All of them ----------------------------------------------------------------------------------------------------

template <class F>
static void ForEachNow(F&& call) {  // those there are at this moment
    // The calls may make tweens, which can move the list's memory, or end others, so references
    // are gathered first and each is tested before its turn. Steps are not in the list and are
    // reached only through their sequence.
    std::vector<Ref<RunningTween>> all;
    for (auto& tween : TweenList::Instance().All) {
        if (tween) all.push_back(*tween);
    }
    for (auto& tween : all) {
        if (tween) call(*tween);
    }
}

void Tween::KillAll(const Object& target) {
    ForEachNow([&](RunningTween& tween) {
        if (tween.BelongsTo(target)) tween.Kill();
    });
}
void Tween::CompleteAll(const Object& target) {
    ForEachNow([&](RunningTween& tween) {
        if (tween.BelongsTo(target)) tween.Complete();
    });
}
void Tween::PauseAll(const Object& target, bool paused) {
    ForEachNow([&](RunningTween& tween) {
        if (tween.BelongsTo(target)) tween._paused = paused;
    });
}
void Tween::CompleteEverything() {
    ForEachNow([](RunningTween& tween) { tween.Complete(); });
}

// Ended tweens and emptied slots count until the next Clean().
size_t Tween::Count() { return TweenList::Instance().All.size(); }

void Tween::RunAll() {
    auto& list = TweenList::Instance();
    const Clock& clock = Clock::Instance();
    size_t count = list.All.size(), next = 0;  // those made meanwhile begin with the next frame
    while (next < count) {
        // One guard spans many tweens. As next lies outside and rises before the tween runs, a
        // failure drops just that tween, and the outer loop goes on with the one after it.
        bool fine = Guarded("a tween", [&] {
            while (next < count) {
                RunningTween* tween = list.All[next++].get();
                if (tween) tween->Frame(clock.Delta(), clock.RealDelta(), clock.Frame());
            }
        });
        if (!fine && list.All[next - 1]) list.All[next - 1]->Drop();
    }
    list.Clean();
}

// --- Eases ----------------------------------------------------------------------------------------------------------

static float EaseIn(Ease in, float t) {
    switch (in) {
        case Ease::InSine: return 1 - std::cos(t * Pi / 2);
        case Ease::InQuad: return t * t;
        case Ease::InCubic: return t * t * t;
        case Ease::InQuart: return t * t * t * t;
        case Ease::InExpo: return std::exp2(10 * (t - 1));
        case Ease::InCirc: return 1 - std::sqrt(1 - t * t);
        case Ease::InBack: return t * t * (2.70158f * t - 1.70158f);
        default: return t;
    }
}

float EaseAt(Ease ease, float part) {
    // The ends are exact whatever the curve, which those who compare the eased part with 1 rely
    // on.
    if (part <= 0) return 0;
    if (part >= 1) return 1;
    if (ease == Ease::Linear) return part;
    if (ease == Ease::OutQuad) return part * (2 - part);
    // After Linear the eases stand in threes, In, Out and InOut, and new ones must keep to that.
    // OutCubic is 8: kind 2, direction 1, built from InCubic at 7; half way it gives 1 - 0.5 * 0.5
    // * 0.5 = 0.875.
    int kind = (int(ease) - 1) / 3, direction = (int(ease) - 1) % 3;
    Ease in = Ease(kind * 3 + 1);
    if (direction == 0) return EaseIn(in, part);
    if (direction == 1) return 1 - EaseIn(in, 1 - part);
    // Two halves of the same curve, the second one mirrored: InOutQuad gives 0.125 at 0.25 and
    // 0.875 at 0.75.
    return part < 0.5f ? EaseIn(in, 2 * part) / 2 : 1 - EaseIn(in, 2 - 2 * part) / 2;
}
