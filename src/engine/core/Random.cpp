/*
 * Steps a 64-bit state and mixes it into 32-bit numbers, from which both ranges are scaled.
 */
#include "engine/core/Random.h"

#include <random>

Random::Random() { Seed(std::random_device{}()); }

void Random::Seed(uint64_t seed) { _state = seed; }

uint32_t Random::Next() {
    uint64_t z = (_state += 0x9e3779b97f4a7c15ull);
    z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9ull;
    z = (z ^ (z >> 27)) * 0x94d049bb133111ebull;
    return uint32_t((z ^ (z >> 31)) >> 32);
}

// Scales by multiplying instead of taking a remainder: a draw of 0x80000000 in 0 to 6 gives 3.
int Random::Range(int from, int end) {
    if (end <= from) return from;
    uint64_t width = uint64_t(int64_t(end) - from);
    return int(from + int64_t(uint64_t(Next()) * width >> 32));
}

float Random::Range(float from, float to) { return from + (to - from) * float(double(Next()) / 0xffffffffu); }
