/*
 * Splits a balance into a random whole share and a scaled float share, and joins the two again by
 * rounding and clamping to the range of an int.
 */
#include "save/records/StorageCounters.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Random.h"

static constexpr int ExactInFloat = 1 << 24;

void StorageProtectedInt::SetValue(int value) {
    if (value == GetValue()) return;
    value = std::max(value, 0);
    int share = int(std::floor(double(Random::Instance().Unit()) * value));
    // Keeps the float's part at 2^24 or less, where a float holds each whole number exactly.
    share = std::max(share, value - ExactInFloat);
    _vc0.SetQuietly(float(value - share) * Scale);
    _vc1.SetQuietly(share);
    SaveState::Changed(SaveNow);
}

int StorageProtectedInt::Join(float vc0, int vc1) {
    double sum = std::nearbyint(double(vc0) * (1 / Scale) + vc1);
    return int(std::clamp(sum, 0., double(INT32_MAX)));
}
