#pragma once
#include <any>
#include <cstdint>
#include <functional>
#include <string>
#include <variant>
#include <vector>

namespace DataInspector {

struct TypeInfo;

// A value of any type, or null. Numbers, texts and small structures are copies, which whoever has read them writes
// back; of anything else it holds what leads to it.
struct Boxed {
    const TypeInfo* Type = nullptr;  // of a null: the declared one, if there is any
    std::any Content;

    bool IsNull() const { return !Content.has_value(); }
    template <class T>
    const T& As() const {
        return std::any_cast<const T&>(Content);
    }
};

// On a field, it chooses the visualizer in place of the value's type.
struct IMark {
    std::string Name;
};
inline const IMark UnixTimestampAttribute{"UnixTimestampAttribute"};

// A field or a property. The owner of a static one is null.
struct Member {
    std::string Name;
    std::function<Boxed(const Boxed& owner)> Get;               // none: unreadable
    std::function<void(Boxed& owner, const Boxed& value)> Set;  // none: read-only
    bool IsPublic = true, IsStatic = false, IsProperty = false;
    const IMark* Mark = nullptr;
};

using EntryKey = std::variant<int64_t, std::string>;
std::string KeyText(const EntryKey& key);

// How the entries of a list, dictionary or set are reached.
struct Entries {
    std::function<std::vector<EntryKey>(const Boxed& collection)> Keys;
    std::function<Boxed(const Boxed& collection, const EntryKey& key)> Get;
    std::function<void(Boxed& collection, const EntryKey& key, const Boxed& value)> Set;
    std::function<void(Boxed& collection, int size)> Resize;  // none: its size is its own
};

// What the inspector knows of a type. Descriptions live as long as the program.
struct TypeInfo {
    enum Kinds { Primitive, Enum, Value, Class };  // only one of a Class can be taken away and made anew

    std::string Name;
    Kinds Kind = Value;
    const TypeInfo* Base = nullptr;
    const TypeInfo* Definition = nullptr;  // what all lists, or all sets, have in common
    std::vector<const TypeInfo*> Interfaces;
    std::vector<Member> Members;  // its own, without those of its base
    Entries Items;
    std::vector<std::string> EnumNames;  // from 0 on; the content is an int64_t
    std::function<Boxed()> Create;
};

// The types that visualizers are registered for.
namespace Types {

extern const TypeInfo Type;            // a const TypeInfo*: stands for that type's static members
extern const TypeInfo String;          // a std::string
extern const TypeInfo NullableString;  // the same, or null
extern const TypeInfo DateTime, TimeSpan;
extern const TypeInfo MulticastDelegate;  // a Listening
extern const TypeInfo Array, List, Dictionary, HashSet;
extern const TypeInfo EngineObject;  // a Ref<Object>
extern const TypeInfo EngineValue;   // a colour, vector or rectangle

}  // namespace Types

// Times are in ticks of 100 ns; those of a date count from the year 1.
struct DateTime {
    enum Kinds { Unspecified, Utc, Local };
    static constexpr int64_t TicksPerSecond = 10'000'000;
    static constexpr int64_t CTIME_BEGIN = 62'135'596'800 * TicksPerSecond;  // 1970
    static constexpr int64_t LastTick = 3'155'378'975'999'999'999;           // of the year 9999

    int64_t Ticks = 0;
    Kinds Kind = Unspecified;
    bool operator==(const DateTime&) const = default;
};

struct TimeSpan {
    int64_t Ticks = 0;
    bool operator==(const TimeSpan&) const = default;
};

// What a delegate calls.
struct Listening {
    std::string Method;
    Boxed Target;
    std::vector<Listening> Others;
};

// Of bool, char, the whole numbers of 8 to 64 bits, float, double, texts, dates and spans.
template <class T>
const TypeInfo& TypeOf() {
    if constexpr (std::is_same_v<T, std::string>) {
        return Types::String;
    } else if constexpr (std::is_same_v<T, DateTime>) {
        return Types::DateTime;
    } else if constexpr (std::is_same_v<T, TimeSpan>) {
        return Types::TimeSpan;
    } else {
        static_assert(std::is_arithmetic_v<T>, "this type has no description");
        static const TypeInfo type{"primitive", TypeInfo::Primitive};
        return type;
    }
}

template <class T>
Boxed Box(T value) {
    return {&TypeOf<T>(), std::move(value)};
}

}  // namespace DataInspector
