#pragma once
#include <algorithm>
#include <climits>
#include <cstdint>
#include <functional>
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

    // The place of one of the items, each as often as its weight says; -1 when none has a weight above 0.
    template <class Items, class Weigh = std::identity>
    int PlaceByWeight(const Items& items, Weigh weigh = {}) {
        int64_t total = 0;
        for (const auto& item : items) total += std::max<int>(std::invoke(weigh, item), 0);
        return PlaceAt(Range(0, int(std::min<int64_t>(total, INT_MAX))), items, weigh);
    }
    // The first place up to which the weights come to more than what was drawn; -1 when they never do.
    template <class Drawn, class Items, class Weigh>
    static int PlaceAt(Drawn drawn, const Items& items, Weigh weigh) {
        int place = 0;
        for (const auto& item : items) {
            auto weight = std::max<Drawn>(std::invoke(weigh, item), 0);
            if (drawn < weight) return place;
            drawn -= weight;
            ++place;
        }
        return -1;
    }

    template <class T>
    void Shuffle(std::vector<T>& items) {
        for (size_t i = items.size(); i > 1; --i) std::swap(items[i - 1], items[size_t(Range(0, int(i)))]);
    }

private:
    uint64_t _state = 0;
};
