#pragma once
#include <optional>
#include <vector>

#include "engine/data/OrderedMap.h"

// Maps by their values, and maps out of others.
namespace DictionaryExtensions {

template <class K, class V>
std::optional<K> FindKeyByValue(const OrderedMap<K, V>& map, const V& wanted) {  // the last key that has it
    std::optional<K> found;
    for (auto& [key, value] : map) {
        if (value == wanted) found = key;
    }
    return found;
}

template <class K, class V>
bool RemoveByValue(OrderedMap<K, V>& map, const V& wanted) {  // that one alone
    std::optional<K> key = FindKeyByValue(map, wanted);
    return key && map.Remove(*key);
}

template <class K, class V>
void Merge(OrderedMap<K, V>& map, const OrderedMap<K, V>& more) {  // what the map has already stays
    for (auto& [key, value] : more) {
        if (!map.Has(key)) map.Set(key, value);
    }
}

// Of an id that comes twice, the later amount holds. Throws when there are fewer amounts than ids.
inline OrderedMap<int, int> RewardDoubleListToDictionary(const std::vector<int>& ids, const std::vector<int>& amounts) {
    OrderedMap<int, int> rewards;
    for (size_t i = 0; i < ids.size(); ++i) rewards.Set(ids[i], amounts.at(i));
    return rewards;
}

}  // namespace DictionaryExtensions
