#pragma once
#include "engine/core/Delegate.h"
#include "engine/scene/Routine.h"

// Takes a number to another one in so many seconds, in a straight line, and shows it in each frame on the way. The last
// one is left to the caller.
Routine CountTo(double from, double to, float seconds, Delegate<void(double)> show);
