#pragma once
#include <algorithm>

#include "engine/core/Delegate.h"

// Something that a work sets going for a while: hot water, a fountain's spray, a show. Its facility advances it, and
// shows each change of its phase.
class TimedService {
public:
    enum class Phase { None, Starting, Serving, Ended };

    Delegate<void(Phase before)> OnChange;  // also when a phase begins anew

    Phase Now() const { return _phase; }
    bool IsServing() const { return _phase == Phase::Serving; }
    bool IsBusy() const { return _phase == Phase::Starting || IsServing(); }
    float Remaining() const { return std::max(_remaining, 0.f); }
    float PartLeft() const { return _length > 0 ? Remaining() / _length : 0; }  // for its timer

    void Reset() { Change(Phase::None, 0); }
    void Prepare() { Change(Phase::Starting, 0); }
    void Serve(float seconds) { Change(Phase::Serving, seconds); }

    // It ends with the step after the one that has used up its time, so that one is still served in full.
    void Advance(float dt) {
        if (!IsServing()) return;
        if (_remaining <= 0) return Change(Phase::Ended, 0);
        _remaining -= dt;
    }

private:
    void Change(Phase phase, float seconds) {
        _length = _remaining = seconds;
        OnChange(std::exchange(_phase, phase));
    }

    Phase _phase = Phase::None;
    float _length = 0, _remaining = 0;
};
