/*
 * Runs routines with at most one per key, starts delayed calls and turns seconds into texts.
 */
#include "ui/nodes/TimeTools.h"

#include "app/util/TimeUtils.h"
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
    // The entry goes before Stop, so that whatever Stop sets off finds the key already free.
    _running.erase(running);
    routine.Stop();
}

bool CoroutineController::Contains(const std::string& key) const {
    auto running = _running.find(key);
    // A finished routine leaves its entry in the map, so the handle is asked too.
    return running != _running.end() && running->second.Running();
}

// The map knows only the routines with a key; StopRoutines reaches the others as well.
void CoroutineController::CancelAll() {
    _running.clear();
    StopRoutines();
}

}  // namespace Common

RoutineHandle TimeScheduler::Schedule(float seconds, Action task) {
    return Routines::Start(CommonUtils::DelayWork(seconds, std::move(task)));
}

namespace TimeSpanExtensions {

std::string GetTimeStringByHourMinSec(int64_t seconds) {
    return Ferrunkit::Utils::GetTimeString("%hh:%mm:%ss", seconds);
}

std::string GetTimeStringBy_DHMS(int64_t seconds) {
    return Ferrunkit::Utils::GetTimeString("%dD:%hh:%mm:%ss", seconds);
}

std::string GetDateTimeString(int64_t seconds) { return FormatDate({seconds * 1000}, "yyyy/M/d HH:mm:ss"); }

}  // namespace TimeSpanExtensions
