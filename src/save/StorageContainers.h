/*
 * Gives records their lists and dictionaries, whose changes are counted for the save. The
 * templates StorageList and StorageDictionary only translate: ToItem and FromItem turn typed
 * values into SavedItem and back, and the bases SavedList and SavedDictionary store, check and
 * report. Numbers and texts come out as copies and are changed by Set; a record comes out as a
 * further hold on the same object, so edits to its fields need no Set.
 */
#pragma once
#include <functional>
#include <iterator>
#include <vector>

#include "engine/data/OrderedMap.h"
#include "save/StorageBase.h"

// An item as containers keep it: a number or flag, a text, or a record that others may hold too. So the containers are
// compiled once, whatever they hold.
struct SavedItem {
    SavedItem() noexcept;
    explicit SavedItem(int64_t number) noexcept;
    explicit SavedItem(std::string text) noexcept;
    explicit SavedItem(SharedRecord record);  // none has no place in the save
    SavedItem(const SavedItem&);
    SavedItem(SavedItem&&) noexcept;
    SavedItem& operator=(SavedItem&&) noexcept;
    ~SavedItem();
    bool operator==(const SavedItem&) const;
    bool Correct(const SavedField& field, const ClockSetBack& clock);  // true when its number has changed

    // The kind of the container's items decides which of the three is in use. The other two keep
    // their defaults, which lets operator== compare all of them.
    int64_t Number = 0;
    std::string Text;
    SharedRecord Record;
};

// Records are handed around as Shared, everything else as the plain value.
template <class T>
using SavedValue = std::conditional_t<IsRecord<T>, Shared<T>, T>;

template <class T>
SavedItem ToItem(SavedValue<T> value) {
    if constexpr (std::is_class_v<T>) {
        return SavedItem(std::move(value));
    } else {
        // A uint64_t above the range of int64_t turns negative here and comes back the same in
        // FromItem: 18446744073709551615 is kept as -1.
        return SavedItem(int64_t(value));
    }
}
template <class T>
SavedValue<T> FromItem(const SavedItem& item) {
    // Has to be asked first, as a record is a class too and would else be taken for a text.
    if constexpr (IsRecord<T>) {
        return Shared<T>(item.Record);
    } else if constexpr (std::is_class_v<T>) {
        return item.Text;
    } else {
        return T(item.Number);
    }
}

// ---------------------------------------------------------------------------------------------------------------------

class SavedList {
public:
    bool empty() const { return _items.empty(); }
    size_t size() const { return _items.size(); }

    void Clear();
    // Throws for an index past the end, as RemoveRange does.
    void RemoveAt(size_t index) { RemoveRange(index, 1); }
    void RemoveRange(size_t index, size_t count);
    void Reverse();
    void Correct(const SavedField& field, const ClockSetBack& clock);

protected:
    SavedList(StorageBase* record, const char* name, SavedMoment moment, SaveHaste haste, SavedKind item,
              StorageBase* (*newItem)()) noexcept;
    const SavedItem& ItemAt(size_t index) const;
    int FindItem(const SavedItem& item) const;
    void InsertItems(size_t index, std::vector<SavedItem> items);
    void SetItem(size_t index, SavedItem item);
    bool RemoveItem(const SavedItem& item);
    size_t RemoveItems(const std::function<bool(const SavedItem&)>& goes);
    void SortItems(const std::function<bool(const SavedItem&, const SavedItem&)>& isBefore);

    // Whoever changes this directly has to call SaveState::Changed as the methods do, or the
    // change goes unnoticed.
    std::vector<SavedItem> _items;

private:
    friend class StorageJson;
    SaveHaste _haste;
};

// A list in a record. Each change has the save written.
//   for (const auto& map : hotel.Maps) stars += map->GotStartNumber;
template <class T>
class StorageList : public SavedList {
public:
    using Value = SavedValue<T>;

    StorageList(StorageBase* record, const char* name, SavedMoment moment, SaveHaste haste = SaveSoon) noexcept
        : SavedList(record, name, moment, haste, SavedKindOf<T>, HowToMake<T>()) {}
    // Not there for 64-bit numbers: such a list must say which moment its items are, or NoMoment.
    StorageList(StorageBase* record, const char* name, SaveHaste haste = SaveSoon) noexcept
        requires(!MustTellMoment<T>)
        : StorageList(record, name, NoMoment, haste) {}

    // Assigning to the result does not reach the list; Set does.
    Value operator[](size_t index) const { return FromItem<T>(ItemAt(index)); }
    int IndexOf(const Value& item) const { return FindItem(ToItem<T>(item)); }  // -1 when it isn't there
    bool Contains(const Value& item) const { return IndexOf(item) >= 0; }

    void Add(Value item) { Insert(size(), std::move(item)); }
    void AddRange(const std::vector<Value>& items) { InsertRange(size(), items); }
    void Insert(size_t index, Value item) { InsertItems(index, {ToItem<T>(std::move(item))}); }
    void InsertRange(size_t index, const std::vector<Value>& items) {
        std::vector<SavedItem> added;
        // All are converted before the list is touched, so a none among records throws and leaves
        // the list as it was.
        for (const Value& item : items) added.push_back(ToItem<T>(item));
        InsertItems(index, std::move(added));
    }
    void Set(size_t index, Value item) { SetItem(index, ToItem<T>(std::move(item))); }
    bool Remove(const Value& item) { return RemoveItem(ToItem<T>(item)); }
    template <class F>
    size_t RemoveAll(F goes) {
        // The test runs while items are being taken out, so it must not change the list itself.
        return RemoveItems([&](const SavedItem& item) { return goes(FromItem<T>(item)); });
    }
    template <class F>
    void Sort(F isBefore) {
        // isBefore must be false for equal items, as std::stable_sort demands. It gets copies,
        // made anew for each comparison.
        SortItems([&](const SavedItem& a, const SavedItem& b) { return isBefore(FromItem<T>(a), FromItem<T>(b)); });
    }

    template <class F>
    auto ConvertAll(F convert) const {
        std::vector<decltype(convert(std::declval<Value>()))> converted;
        // The results stand in the order of the list, one for each item.
        for (Value item : *this) converted.push_back(convert(std::move(item)));
        return converted;
    }

    class Iterator {
    public:
        using iterator_category = std::input_iterator_tag;
        using difference_type = ptrdiff_t;
        using value_type = Value;
        using reference = Value;
        using pointer = void;

        explicit Iterator(const SavedItem* at) : _at(at) {}
        Value operator*() const { return FromItem<T>(*_at); }
        Iterator& operator++() { return ++_at, *this; }
        Iterator operator++(int) { return Iterator(_at++); }
        bool operator==(const Iterator&) const = default;

    private:
        // A bare pointer into the vector: adding or removing items during a loop can leave it
        // dangling. To remove while going through, use RemoveAll.
        const SavedItem* _at;
    };
    Iterator begin() const { return Iterator(_items.data()); }
    Iterator end() const { return Iterator(_items.data() + size()); }
};

// ---------------------------------------------------------------------------------------------------------------------

// Keys are kept as the document names them: whole numbers in decimal.
class SavedDictionary {
public:
    bool empty() const { return _entries.empty(); }
    size_t size() const { return _entries.size(); }
    void Clear();
    void Correct(const SavedField& field, const ClockSetBack& clock);

protected:
    SavedDictionary(StorageBase* record, const char* name, SavedMoment moment, SaveHaste haste, SavedKind key,
                    SavedKind item, StorageBase* (*newItem)()) noexcept;
    // Protected and not virtual, so a dictionary can't be deleted through this base.
    ~SavedDictionary();
    // Null when the key isn't there, where ItemAt throws instead.
    const SavedItem* FindItem(std::string_view key) const;
    const SavedItem& ItemAt(std::string_view key) const;
    void AddItem(std::string_view key, SavedItem item);
    void SetItem(std::string_view key, SavedItem item);
    bool RemoveItem(std::string_view key);

    using Entries = OrderedMap<std::string, SavedItem>;
    // The key is text whatever the type in the template: 11 is kept under "11".
    Entries _entries;

private:
    friend class StorageJson;
    SaveHaste _haste;
};

// A whole number in decimal, without a string on the heap.
class NumberName {
public:
    explicit NumberName(int64_t number);
    // The view points into this object and must not outlive it. A temporary lasts until the end of
    // the full expression, which is enough for a call such as FindItem(Name(key)).
    operator std::string_view() const { return {_digits, _length}; }
    static int64_t Read(std::string_view name);

private:
    // Just enough for the longest int64_t, -9223372036854775808: a sign and 19 digits.
    char _digits[20];
    size_t _length;
};

// A dictionary in a record; its entries stay in the order in which they were added. Each change has the save written.
//   for (auto [id, count] : hotel.ItemData) total += count;
//   hotel.MapReputationData.GetOrAdd(11)->Level = 1;
template <class K, class V>
class StorageDictionary : public SavedDictionary {
    // Text keys pass through as views without a copy; other keys are spelled out by NumberName for
    // the lookup.
    static constexpr bool IsText = std::is_class_v<K>;
    using Name = std::conditional_t<IsText, std::string_view, NumberName>;

public:
    using Key = std::conditional_t<IsText, std::string_view, K>;
    using Value = SavedValue<V>;

    StorageDictionary(StorageBase* record, const char* name, SavedMoment moment, SaveHaste haste = SaveSoon) noexcept
        : SavedDictionary(record, name, moment, haste, SavedKindOf<K>, SavedKindOf<V>, HowToMake<V>()) {}
    StorageDictionary(StorageBase* record, const char* name, SaveHaste haste = SaveSoon) noexcept
        requires(!MustTellMoment<V>)
        : StorageDictionary(record, name, NoMoment, haste) {}

    bool Has(Key key) const { return FindItem(Name(key)); }
    Value operator[](Key key) const { return FromItem<V>(ItemAt(Name(key))); }  // throws when there is none
    // Adds nothing for an unknown key. For records the default is a none, which throws once it is
    // dereferenced.
    Value Get(Key key, Value otherwise = Value()) const {
        auto* item = FindItem(Name(key));
        return item ? FromItem<V>(*item) : otherwise;
    }
    Value GetOrAdd(Key key) {  // adds a new record, 0, false or an empty text
        // Only a new key counts as a change: the first GetOrAdd(11) adds the entry, the second
        // just reads it.
        if (!Has(key)) {
            if constexpr (IsRecord<V>) {
                Add(key, Value::New());
            } else {
                Add(key, V());
            }
        }
        return (*this)[key];
    }

    void Add(Key key, Value value) { AddItem(Name(key), ToItem<V>(std::move(value))); }  // throws when there is one
    void Set(Key key, Value value) { SetItem(Name(key), ToItem<V>(std::move(value))); }
    // False when there was no such key, though the call counts as a change all the same.
    bool Remove(Key key) { return RemoveItem(Name(key)); }

    class Iterator {
    public:
        explicit Iterator(Entries::const_iterator at) : _at(at) {}
        // The pair is made anew at each step, so assigning to its number or text does not reach
        // the dictionary.
        std::pair<K, Value> operator*() const { return {KeyOf(_at->first), FromItem<V>(_at->second)}; }
        Iterator& operator++() { return ++_at, *this; }
        bool operator==(const Iterator&) const = default;

    private:
        // Belongs to the live entries; to add or remove during the loop, go through Keys()
        // instead.
        Entries::const_iterator _at;
    };
    Iterator begin() const { return Iterator(_entries.begin()); }
    Iterator end() const { return Iterator(_entries.end()); }
    std::vector<K> Keys() const {  // as they are now: safe to go through while entries come and go
        std::vector<K> keys;
        for (const auto& entry : _entries) keys.push_back(KeyOf(entry.first));
        return keys;
    }

private:
    static K KeyOf(const std::string& name) {
        if constexpr (IsText) {
            return name;
        } else {
            // Undoes what NumberName did for the lookup: "11" becomes 11 again.
            return K(NumberName::Read(name));
        }
    }
};
