#pragma once
#include <algorithm>
#include <memory>
#include <optional>
#include <vector>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"

namespace Tamberlo::AI {

class Timer;
using TimerPtr = std::shared_ptr<Timer>;

struct TimerOptions {
    Delegate<void(float)> OnUpdate = {};  // each frame, with the seconds that have passed
    bool IsLooped = false;
    bool UsesRealTime = false;          // else game time, which stands still with the game
    Ref<Object> AutoDestroyOwner = {};  // the timer ends with it, without a word
};

// Counts a span of time down, once or over and over, and tells when it is over.
class Timer {
public:
    static TimerPtr Register(float duration, Action onComplete, TimerOptions options = {});

    static void Cancel(const TimerPtr& timer) { timer ? timer->Cancel() : void(); }
    static void Pause(const TimerPtr& timer) { timer ? timer->Pause() : void(); }
    static void Resume(const TimerPtr& timer) { timer ? timer->Resume() : void(); }
    static void CancelAllRegisteredTimers();
    static void PauseAllRegisteredTimers();
    static void ResumeAllRegisteredTimers();

    void Cancel();
    void Pause();
    void Resume();

    float Duration() const { return _duration; }
    bool IsLooped() const { return _options.IsLooped; }
    void SetLooped(bool looped) { _options.IsLooped = looped; }
    bool IsCompleted() const { return _isCompleted; }
    bool IsPaused() const { return _elapsedBeforePause.has_value(); }
    bool IsCancelled() const { return _elapsedBeforeCancel.has_value(); }
    bool IsDone() const { return _isCompleted || IsCancelled() || (_hasOwner && !_options.AutoDestroyOwner); }

    float GetTimeElapsed() const;
    float GetTimeRemaining() const { return _duration - GetTimeElapsed(); }
    float GetRatioComplete() const { return GetTimeElapsed() / _duration; }
    float GetRatioRemaining() const { return GetTimeRemaining() / _duration; }

private:
    struct Registered;  // which the TimerManager advances
    Timer(float duration, Action onComplete, TimerOptions options);
    float Now() const;
    void Advance();

    float _duration;
    Action _onComplete;
    TimerOptions _options;
    bool _hasOwner;
    float _startTime, _lastUpdateTime;
    bool _isCompleted = false;
    std::optional<float> _elapsedBeforeCancel, _elapsedBeforePause;
};

}  // namespace Tamberlo::AI

namespace Framework {

// A countdown that its owner moves on by hand, where no clock of the game goes. Nothing in the game needs one now.
class Timer {
public:
    explicit Timer(float interval) : _interval(interval) {}
    virtual ~Timer() = default;
    virtual bool Update(float seconds) {  // true when it is over
        float sum = _current + seconds;
        _current = std::min(sum, _interval);
        return sum >= _interval;
    }
    bool IsOver() const { return _current >= _interval; }
    float Normalize() const { return _interval <= 0 ? 1 : _current / _interval; }
    float Current() const { return _current; }
    float Interval() const { return _interval; }

private:
    float _current = 0, _interval;
};

// One that tells of each cycle on its way, and can be held.
class AdvancedTimer : public Timer {
public:
    AdvancedTimer(float interval, float cycle) : Timer(interval), _cycle(cycle) {}
    bool Update(float seconds) override;
    void Pause() { _isPaused = true; }
    void Start() { _isPaused = false; }
    Delegate<void(AdvancedTimer&)> OnCycle, OnEnd;

private:
    float _cycle, _sinceCycle = 0;
    bool _isPaused = false;
};

}  // namespace Framework
