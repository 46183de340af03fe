#pragma once
#include <cstdint>

#include "engine/core/Singleton.h"

// All the time there is in the game, read once at the start of a frame and constant within it. Live, it follows the
// machine's clocks; a test steps it by hand.
class Clock : public Singleton<Clock> {
public:
    static constexpr double Tolerance = 1e-4;  // seconds that the sum of many frames may lack

    static constexpr float FixedStep = 0.02f;

    float Time() const { return _time; }          // game time: scaled, stands still at scale 0
    float Delta() const { return _delta; }        // the frame's step of game time
    float RealTime() const { return _realTime; }  // the same without scale, in the steps that the frames had
    float RealDelta() const { return _realDelta; }
    double SinceStart() const { return _sinceStart; }  // real seconds since the start, in double precision
    int Frame() const { return _frame; }

    float Scale() const { return _scale; }
    void SetScale(float scale) { _scale = scale < 0 ? 0 : scale; }

    int64_t UtcMilliseconds() const { return _utc; }  // the device's clock
    int64_t UtcSeconds() const { return _utc / 1000; }
    int ZoneMinutes() const { return _zoneMinutes; }  // what local time is ahead of UTC
    int64_t LocalMilliseconds() const { return _utc + int64_t(_zoneMinutes) * 60000; }

    // From now on the device's clock stands at this time and goes on with the frames' steps alone.
    void SetUtc(int64_t milliseconds, int zoneMinutes = 0);

    void Step(double realSeconds);  // begins a frame
    bool TakeFixedStep();           // true for each fixed step that is due

private:
    float _time = 1, _delta = 0, _realTime = 1, _realDelta = 0, _scale = 1;  // some rules take time 0 for "never"
    double _exactTime = 1, _sinceStart = 1, _fixedTime = 1;
    int _frame = 0;
    int64_t _utc = 0;
    double _utcRest = 0;
    int _zoneMinutes = 0;
    bool _ownUtc = false;

    void ReadDevice();

public:
    Clock() { ReadDevice(); }
};
