/*
 * Shows the share of time past: from 100 to 200 in 2 seconds, it is 125 after 0.5.
 */
#include "ui/widgets/CountTo.h"

#include "engine/scene/Clock.h"

Routine CountTo(double from, double to, float seconds, Delegate<void(double)> show) {
    for (double past = 0; past < double(seconds) && show; past += double(Clock::Instance().Delta())) {
        show(from + (to - from) * past / double(seconds));
        co_await NextFrame();
    }
}
