/*
 * Step moves the clock's readings on by one frame; TakeFixedStep then uses up the game time gained
 * in portions of FixedStep, one for each call that answers true.
 */
#include "engine/scene/Clock.h"

#include <chrono>
#include <ctime>

void Clock::ReadDevice() {
    using namespace std::chrono;
    _utc = duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
    std::time_t now = _utc / 1000;
    std::tm local{};
    localtime_r(&now, &local);
    _zoneMinutes = int(local.tm_gmtoff / 60);
}

void Clock::SetUtc(int64_t milliseconds, int zoneMinutes) {
    _ownUtc = true;
    _utc = milliseconds;
    _utcRest = 0;
    _zoneMinutes = zoneMinutes;
}

void Clock::Step(double realSeconds) {
    ++_frame;
    _sinceStart += realSeconds;
    _realDelta = float(realSeconds);
    _realTime = float(_sinceStart);
    _exactTime += realSeconds * _scale;
    _delta = _realDelta * _scale;
    _time = float(_exactTime);
    if (!_ownUtc) return ReadDevice();
    _utcRest += realSeconds * 1000;
    // Only whole milliseconds reach _utc, the fraction waits in _utcRest: two steps of 16.6 ms add
    // 16, then 17.
    int64_t whole = int64_t(_utcRest + 1e-6);
    _utc += whole;
    _utcRest -= double(whole);
}

bool Clock::TakeFixedStep() {
    if (_fixedTime + FixedStep > _exactTime) return false;
    _fixedTime += FixedStep;
    return true;
}
