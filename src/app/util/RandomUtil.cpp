#include "app/util/RandomUtil.h"

#include <algorithm>
#include <climits>

void RandomUtil::AddRandomConfig(const std::vector<RandomConfig>& entries) {
    _entries.insert(_entries.end(), entries.begin(), entries.end());
}

void RandomUtil::RemoveRandomConfig(RandomConfig entry) {
    auto found = std::ranges::find(_entries, entry);
    if (found != _entries.end()) _entries.erase(found);
}

void RandomUtil::RemoveRandomConfig(int id) {
    auto found = std::ranges::find(_entries, id, &RandomConfig::Id);
    if (found != _entries.end()) _entries.erase(found);
}

const RandomUtil::RandomConfig* RandomUtil::GetRandomValue() {
    int64_t total = 0;
    for (const RandomConfig& entry : _entries) total += std::max(entry.Weight, 0);
    int drawn = _random.Range(0, int(std::min<int64_t>(total, INT_MAX)));
    for (const RandomConfig& entry : _entries) {
        if (drawn < entry.Weight) return &entry;
        drawn -= std::max(entry.Weight, 0);
    }
    return nullptr;
}
