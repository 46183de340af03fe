#include "ui/nodes/TimeTools.h"

#include <algorithm>

#include "engine/data/Format.h"
#include "ui/common/CommonUtils.h"

namespace Common {

void CoroutineController::Go(Routine routine, const std::string& key) {
    Cancel(key);
    _running[key] = StartRoutine(std::move(routine));
}

void CoroutineController::Cancel(const std::string& key) {
    auto running = _running.find(key);
    if (running == _running.end()) return;
    RoutineHandle routine = running->second;
    _running.erase(running);
    routine.Stop();
}

bool CoroutineController::Contains(const std::string& key) const {
    auto running = _running.find(key);
    return running != _running.end() && running->second.Running();
}

void CoroutineController::CancelAll() {
    _running.clear();
    StopRoutines();
}

}  // namespace Common

RoutineHandle TimeScheduler::Schedule(float seconds, Action task) {
    return Routines::Start(CommonUtils::DelayWork(seconds, std::move(task)));
}

namespace TimeSpanExtensions {

constexpr int64_t Hour = 3600, Day = 24 * Hour;

std::string GetTimeStringByHourMinSec(int64_t seconds) {
    seconds = std::max<int64_t>(seconds, 0);
    return Format("{0:D2}:{1:D2}:{2:D2}", seconds / Hour, seconds / 60 % 60, seconds % 60);
}

std::string GetTimeStringBy_DHMS(int64_t seconds) {
    seconds = std::max<int64_t>(seconds, 0);
    return Format("{0}D:{1}", seconds / Day, GetTimeStringByHourMinSec(seconds % Day));
}

std::string GetDateTimeString(int64_t seconds) { return FormatDate({seconds * 1000}, "yyyy/M/d HH:mm:ss"); }

}  // namespace TimeSpanExtensions
