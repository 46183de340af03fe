#pragma once
#include <cstdint>
#include <limits>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/core/Object.h"
#include "engine/core/Singleton.h"

class StorageBase;

// How soon a change has to be safe: within a second, with the next frame, or with the next frame on the server too.
enum SaveHaste : uint8_t { SaveSoon, SaveNow, SaveAndSendNow };

// What a number of 64 bits stands for. One that is a moment says by which clock, and whether it has been or is to come.
enum SavedMoment : uint8_t { NoMoment, DeviceSince, DeviceUntil, ServerSince, ServerUntil };

// A clock that was ahead has been set right. What it wrote meanwhile goes back with it, or would hold until that date.
struct ClockSetBack {
    bool IsServer = false;
    int64_t Shown = 0, Now = 0;  // milliseconds: what it had come to, and what it shows now

    int64_t Correct(int64_t value, SavedMoment moment) const;  // seconds or milliseconds
};

// Counts the changes of the save, wherever the changed record hangs.
struct SaveState : Singleton<SaveState> {
    uint64_t LocalVersion = 0;
    bool SyncForce = false, SyncForceRemote = false;

    static void Changed(SaveHaste haste);
};

enum class SavedKind : uint8_t { Bool, Int, UInt, Int64, UInt64, Float, Text, OptionalText, Record, List, Dictionary };

template <class T>
inline constexpr SavedKind SavedKindOf = std::is_class_v<T> ? SavedKind::Record : SavedKind::Int;
template <>
inline constexpr SavedKind SavedKindOf<bool> = SavedKind::Bool;
template <>
inline constexpr SavedKind SavedKindOf<uint32_t> = SavedKind::UInt;
template <>
inline constexpr SavedKind SavedKindOf<int64_t> = SavedKind::Int64;
template <>
inline constexpr SavedKind SavedKindOf<uint64_t> = SavedKind::UInt64;
template <>
inline constexpr SavedKind SavedKindOf<float> = SavedKind::Float;
template <>
inline constexpr SavedKind SavedKindOf<std::string> = SavedKind::Text;
template <>
inline constexpr SavedKind SavedKindOf<std::optional<std::string>> = SavedKind::OptionalText;

template <class T>
constexpr bool MustTellMoment = SavedKindOf<T> == SavedKind::Int64 || SavedKindOf<T> == SavedKind::UInt64;

template <class T>
constexpr bool IsRecord = SavedKindOf<T> == SavedKind::Record;

// One field of a class of records.
struct SavedField {
    std::string_view Name;
    uint32_t Offset = 0;
    SavedKind Kind = SavedKind::Int;
    SaveHaste Haste = SaveSoon;
    SavedMoment Moment = NoMoment;
    SavedKind Key = SavedKind::Int, Item = SavedKind::Int;  // of a container
    StorageBase* (*NewItem)() = nullptr;                    // of a container of records

    const void* In(const StorageBase& record) const { return reinterpret_cast<const char*>(&record) + Offset; }
    void* In(StorageBase& record) const { return reinterpret_cast<char*>(&record) + Offset; }
};

// A record of the player's save. It lists its fields, and that is all it takes to have them saved:
//   struct StorageMapUpgradeItem : StorageBase {
//       Saved<int> Id{this, "id"};
//       Saved<int> Status{this, "status", SaveNow};
//       Saved<int64_t> OrderedAt{this, "orderedAt", DeviceSince};
//       StorageDictionary<int, int> Counts{this, "counts"};
//   };
// The fields of a class are known once its first record has been made.
class StorageBase {
public:
    StorageBase() noexcept;
    StorageBase(const StorageBase&) = delete;
    StorageBase& operator=(const StorageBase&) = delete;
    virtual ~StorageBase();

    void Clear();  // all fields back to 0, false and empty, as if each were set
    void Correct(const ClockSetBack& clock);
    std::span<const SavedField> Fields() const;

private:
    template <class T>
    friend class Saved;
    friend class SavedList;
    friend class SavedDictionary;
    friend class SharedRecord;
    struct Layout;

    void Declare(const void* place, SavedField field) noexcept;

    Layout* _layout = nullptr;
    int _holders = 0;
};

// A number, flag or text of a record. Used like the value itself; setting it to another value has it saved.
template <class T>
class Saved {
public:
    Saved(StorageBase* record, const char* name, SavedMoment moment, SaveHaste haste = SaveSoon) noexcept;
    Saved(StorageBase* record, const char* name, SaveHaste haste = SaveSoon) noexcept
        requires(!MustTellMoment<T>)
        : Saved(record, name, NoMoment, haste) {}
    Saved(const Saved&) = delete;

    const T& Get() const { return _value; }
    operator const T&() const { return _value; }
    const T* operator->() const { return &_value; }

    Saved& operator=(T value) {
        if (_value != value) {
            _value = std::move(value);
            SaveState::Changed(_haste);
        }
        return *this;
    }
    Saved& operator=(const Saved& other) { return *this = other._value; }
    Saved& operator+=(T by) { return *this = Sum(by); }
    Saved& operator-=(T by) { return *this = Difference(by); }
    T operator++() { return *this += 1; }
    T operator--() { return *this -= 1; }
    void SetQuietly(T value) { _value = std::move(value); }  // does not count as a change

    friend bool operator==(const Saved& a, const T& b)
        requires std::is_class_v<T>
    {
        return a._value == b;
    }

private:
    // Counters stop at their limits.
    T Sum(const T& by) const {
        if constexpr (std::is_integral_v<T>) {
            T sum;
            if (!__builtin_add_overflow(_value, by, &sum)) return sum;
            return by < 0 ? std::numeric_limits<T>::min() : std::numeric_limits<T>::max();
        } else {
            return _value + by;
        }
    }
    T Difference(T by) const {
        if constexpr (std::is_integral_v<T>) {
            T rest;
            if (!__builtin_sub_overflow(_value, by, &rest)) return rest;
            return by < 0 ? std::numeric_limits<T>::max() : std::numeric_limits<T>::min();
        } else {
            return _value - by;
        }
    }

    T _value{};
    SaveHaste _haste;
};

// A record within a record, used like the record itself.
template <class T>
    requires std::is_base_of_v<StorageBase, T>
class Saved<T> : public T {
public:
    Saved(StorageBase* record, const char* name) noexcept {
        record->Declare(static_cast<StorageBase*>(this), {.Name = name, .Kind = SavedKind::Record});
    }
};

// A record that several may hold: containers, and whoever goes on with it after a container has let it go.
class SharedRecord {
public:
    SharedRecord() = default;
    explicit SharedRecord(StorageBase* made) : _record(made) { Hold(); }
    SharedRecord(const SharedRecord& other) : _record(other._record) { Hold(); }
    SharedRecord(SharedRecord&& other) noexcept : _record(std::exchange(other._record, nullptr)) {}
    SharedRecord& operator=(SharedRecord other) noexcept {
        std::swap(_record, other._record);
        return *this;
    }
    ~SharedRecord() {
        if (_record) LetGo();
    }

    explicit operator bool() const { return _record; }
    bool operator==(const SharedRecord& other) const { return _record == other._record; }
    StorageBase& Base() const {
        if (!_record) throw MissingObject();
        return *_record;
    }

private:
    void Hold() {
        if (_record) ++_record->_holders;
    }
    void LetGo();

    StorageBase* _record = nullptr;
};

template <class T>
StorageBase* NewRecord() {
    return new T;
}

template <class T>
constexpr StorageBase* (*HowToMake())() {
    if constexpr (IsRecord<T>) return NewRecord<T>;
    return nullptr;
}

//   auto map = Shared<StorageMap>::New();
//   map->MapId = 11;
//   hotel.Maps.Add(map);
template <class T>
class Shared : public SharedRecord {
public:
    Shared() = default;  // none
    explicit Shared(SharedRecord record) : SharedRecord(std::move(record)) {}
    static Shared New() { return Shared(SharedRecord(NewRecord<T>())); }

    T& operator*() const { return static_cast<T&>(Base()); }
    T* operator->() const { return &**this; }
};
