#pragma once

#include <list>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>

// A map that keeps its entries in the order in which their keys were first added. Entries stay where they are in
// memory, and those not removed may be used while others come and go.
//   for (auto& [name, value] : map) ...
template <class K, class V>
class OrderedMap {
public:
    // Texts are looked up without making a string of them.
    using Key = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, K>;
    using Entry = std::pair<const K, V>;
    using iterator = typename std::list<Entry>::iterator;
    using const_iterator = typename std::list<Entry>::const_iterator;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> entries) {
        for (const Entry& entry : entries) Set(entry.first, entry.second);
    }
    OrderedMap(const OrderedMap& other) : _entries(other._entries) {
        for (auto entry = _entries.begin(); entry != _entries.end(); ++entry) _places.emplace(entry->first, entry);
    }
    OrderedMap(OrderedMap&& other) noexcept { swap(other); }
    OrderedMap& operator=(OrderedMap other) noexcept { return swap(other), *this; }

    bool empty() const { return _entries.empty(); }
    size_t size() const { return _entries.size(); }
    iterator begin() { return _entries.begin(); }
    iterator end() { return _entries.end(); }
    const_iterator begin() const { return _entries.begin(); }
    const_iterator end() const { return _entries.end(); }

    bool Has(const Key& key) const { return _places.count(key) > 0; }
    V* Find(const Key& key) {
        auto place = _places.find(key);
        return place == _places.end() ? nullptr : &place->second->second;
    }
    const V* Find(const Key& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    V Get(const Key& key, V otherwise = V()) const {
        const V* value = Find(key);
        return value ? *value : otherwise;
    }

    V& operator[](const Key& key) {  // adds an entry when there is none
        if (V* value = Find(key)) return *value;
        _entries.emplace_back(K(key), V());
        _places.emplace(_entries.back().first, std::prev(_entries.end()));
        return _entries.back().second;
    }
    void Set(const Key& key, V value) { (*this)[key] = std::move(value); }

    bool Remove(const Key& key) {
        auto place = _places.find(key);
        if (place == _places.end()) return false;
        iterator entry = place->second;
        _places.erase(place);
        _entries.erase(entry);
        return true;
    }
    void clear() {
        _places.clear();
        _entries.clear();
    }
    void swap(OrderedMap& other) noexcept {
        _entries.swap(other._entries);
        _places.swap(other._places);
    }

private:
    std::list<Entry> _entries;
    std::unordered_map<Key, iterator> _places;  // keys of texts look into the entries
};
