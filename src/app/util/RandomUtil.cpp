#include "app/util/RandomUtil.h"

#include <algorithm>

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
    int place = _random.PlaceByWeight(_entries, &RandomConfig::Weight);
    return place < 0 ? nullptr : &_entries[size_t(place)];
}
