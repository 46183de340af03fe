#pragma once
#include <cstdint>
#include <utility>
#include <vector>

#include "engine/core/Singleton.h"

// The one source of chance in the game; a test seeds it and gets the same game each time.
class Random : public Singleton<Random> {
public:
    Random();
    explicit Random(uint64_t seed) { Seed(seed); }
    void Seed(uint64_t seed);

    uint32_t Next();
    int Range(int from, int end);       // from included, end excluded; from when the range is empty
    float Range(float from, float to);  // both included
    float Unit() { return Range(0.f, 1.f); }

    template <class T>
    void Shuffle(std::vector<T>& items) {
        for (size_t i = items.size(); i > 1; --i) std::swap(items[i - 1], items[size_t(Range(0, int(i)))]);
    }

private:
    uint64_t _state = 0;
};
