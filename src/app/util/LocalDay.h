#pragma once
#include "engine/scene/Clock.h"

namespace Ferrunkit::Utils {

// The number of the date that the device shows. Each date has its own, also where summer time begins or ends: the
// moment of midnight doesn't tell dates apart there.
inline int GetLocalDayNumber() {
    constexpr int64_t Day = 86'400'000;
    return int(Clock::Instance().LocalMilliseconds() / Day) + 1;  // saves know a date by the day after it
}

}  // namespace Ferrunkit::Utils
