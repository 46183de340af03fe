#pragma once
#include <vector>

#include "engine/core/Random.h"

// A pool of ids to draw from, each as likely as its weight says. What is drawn stays in it.
class RandomUtil {
public:
    struct RandomConfig {
        int Id = 0;
        int Weight = 0;  // 0 and below: never drawn
        bool operator==(const RandomConfig&) const = default;
    };

    RandomUtil() : RandomUtil(Random::Instance().Next()) {}
    explicit RandomUtil(uint64_t seed) : _random(seed) {}

    void AddRandomConfig(RandomConfig entry) { _entries.push_back(entry); }
    void AddRandomConfig(const std::vector<RandomConfig>& entries);
    void RemoveRandomConfig(RandomConfig entry);
    void RemoveRandomConfig(int id);  // the first that has it
    void Clear() { _entries.clear(); }

    const RandomConfig* GetRandomValue();  // none when nothing has weight; it holds until the pool changes

private:
    std::vector<RandomConfig> _entries;
    Random _random;
};
