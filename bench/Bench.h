#pragma once
#include <benchmark/benchmark.h>

#include "engine/core/Nameless.h"

// Measures our way of doing something beside the bare work, in one run, as machines are noisy: what counts is how many
// times longer ours takes, and that it stays within the limit.
//   static const bool NAMELESS = Compare("sending 10,000 events", 3, PlainCalls, SendEvents);
bool Compare(const char* what, double limit, void (*bare)(benchmark::State&), void (*ours)(benchmark::State&));

// Something that is counted or measured once, and must not be more than its limit.
bool Limit(const char* what, double most, double (*measure)());
