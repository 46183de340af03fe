#include "app/timers/Timer.h"

#include "app/timers/TimerManager.h"
#include "engine/core/Log.h"
#include "engine/scene/Clock.h"

namespace Tamberlo::AI {

struct Timer::Registered : Singleton<Registered> {
    Registered() { Ferrunkit::TimerManager::Instance().AddDelegate({this, &Registered::Advance}); }

    std::vector<TimerPtr> Timers, ToAdd;

    void Advance() {
        Timers.insert(Timers.end(), ToAdd.begin(), ToAdd.end());
        ToAdd.clear();
        for (const TimerPtr& timer : std::vector(Timers)) timer->Advance();
        std::erase_if(Timers, [](const TimerPtr& timer) { return timer->IsDone(); });
    }
};

TimerPtr Timer::Register(float duration, Action onComplete, TimerOptions options) {
    TimerPtr timer(new Timer(duration, std::move(onComplete), std::move(options)));
    Registered::Instance().ToAdd.push_back(timer);
    return timer;
}

void Timer::CancelAllRegisteredTimers() {
    for (const TimerPtr& timer : Registered::Instance().Timers) timer->Cancel();
    Registered::Instance().Timers.clear();
    Registered::Instance().ToAdd.clear();
}

void Timer::PauseAllRegisteredTimers() {
    for (const TimerPtr& timer : Registered::Instance().Timers) timer->Pause();
}

void Timer::ResumeAllRegisteredTimers() {
    for (const TimerPtr& timer : Registered::Instance().Timers) timer->Resume();
}

Timer::Timer(float duration, Action onComplete, TimerOptions options)
    : _duration(duration),
      _onComplete(std::move(onComplete)),
      _options(std::move(options)),
      _hasOwner(bool(_options.AutoDestroyOwner)),
      _startTime(Now()),
      _lastUpdateTime(_startTime) {}

float Timer::Now() const { return _options.UsesRealTime ? Clock::Instance().RealTime() : Clock::Instance().Time(); }

void Timer::Cancel() {
    if (IsDone()) return;
    _elapsedBeforeCancel = GetTimeElapsed();
    _elapsedBeforePause.reset();
}

void Timer::Pause() {
    if (!IsPaused() && !IsDone()) _elapsedBeforePause = GetTimeElapsed();
}

void Timer::Resume() {
    if (!IsDone()) _elapsedBeforePause.reset();
}

float Timer::GetTimeElapsed() const {
    if (_elapsedBeforeCancel) return *_elapsedBeforeCancel;
    if (_isCompleted || Now() >= _startTime + _duration) return _duration;
    return _elapsedBeforePause.value_or(Now() - _startTime);
}

void Timer::Advance() {
    if (IsDone()) return;
    float now = Now(), last = std::exchange(_lastUpdateTime, now);
    if (IsPaused()) {
        _startTime += now - last;
        return;
    }
    if (_options.OnUpdate) Guarded("timer", [&] { _options.OnUpdate(GetTimeElapsed()); });
    if (IsDone() || now < _startTime + _duration) return;
    Guarded("timer", [&] { _onComplete(); });
    if (_options.IsLooped) {
        _startTime = now;
    } else {
        _isCompleted = true;
    }
}

}  // namespace Tamberlo::AI

bool Framework::AdvancedTimer::Update(float seconds) {
    if (_isPaused) return false;
    _sinceCycle += seconds;
    if (_sinceCycle >= _cycle) {
        OnCycle(*this);
        _sinceCycle -= _cycle;
    }
    if (!Timer::Update(seconds)) return false;
    OnEnd(*this);
    return true;
}
