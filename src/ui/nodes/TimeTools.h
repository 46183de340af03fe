#pragma once
#include <map>
#include <string>

#include "engine/core/Delegate.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"

namespace Common {

// Runs routines on a node. One that is started under a key takes the place of the one before it.
//   Common::CoroutineController::Get(*cell).Go(ShowTip(), "tip");
class CoroutineController : public Component {
public:
    static CoroutineController& Get(Node& node) { return node.GetOrAdd<CoroutineController>(); }

    void Go(Routine routine) { StartRoutine(std::move(routine)); }
    void Go(Routine routine, const std::string& key);
    void Cancel(const std::string& key);
    bool Contains(const std::string& key) const;  // whether one of that key runs
    void CancelAll();                             // those without a key too

private:
    std::map<std::string, RoutineHandle> _running;
};

// co_await Common::WaitUntilOrTimeout([this] { return _isReady; }, 3): until it holds, or for so many real seconds.
template <class F>
Wait WaitUntilOrTimeout(F holds, float seconds) {
    static_assert(std::is_trivially_destructible_v<F>);  // see Until
    double limit = Clock::Instance().SinceStart() + double(seconds);
    return Wait(Wait::Kind::Condition, 0, [=] { return Clock::Instance().SinceStart() > limit || holds(); });
}

}  // namespace Common

// Calls later, after some seconds of game time, for the game as a whole.
class TimeScheduler {
public:
    static RoutineHandle Schedule(float seconds, Action task);
    static void Stop(RoutineHandle task) { task.Stop(); }
};

// Spans and moments in seconds, as texts.
namespace TimeSpanExtensions {
std::string GetTimeStringByHourMinSec(int64_t seconds);  // "25:01:01"
std::string GetTimeStringBy_DHMS(int64_t seconds);       // "1D:01:01:01"
std::string GetDateTimeString(int64_t seconds);          // "1970/1/1 00:00:00", of seconds since then
}  // namespace TimeSpanExtensions
