#pragma once

#include <cstddef>
#include <cstdint>
#include <span>

#include "engine/data/List.h"
#include "engine/data/OrderedMap.h"

// How records and the types of their fields are described to the one reader and writer that serve them all.

struct FieldType;

struct FieldInfo {
    std::string_view Name;
    size_t Offset;
    const FieldType* Type;
};

struct RecordInfo {
    std::string_view Name;
    std::span<const FieldInfo> Fields;
    SharedObject (*New)();

    const FieldInfo* Find(std::string_view name, bool exact = true) const;
};

enum class FieldKind : uint8_t {
    Bool,
    Int8,
    UInt8,
    Int16,
    UInt16,
    Int32,
    UInt32,
    Int64,
    UInt64,
    Float,
    Double,
    Text,
    NullableText,
    Record,
    Row,
    List,
    TextMap,
    IntMap
};

struct FieldKey {
    std::string_view Text;
    int64_t Number = 0;
};

struct FieldType {
    using Visitor = void (*)(void* context, const FieldKey& key, const void* item);

    FieldKind Kind;
    const FieldType* Item = nullptr;                            // of what holds others
    const RecordInfo& (*Record)() = nullptr;                    // of a record
    void (*Reset)(void* holder, bool isNull) = nullptr;         // makes it none, or empty
    void* (*Add)(void* holder, const FieldKey& key) = nullptr;  // gives the place of a new item
    void (*Visit)(const void* holder, Visitor, void* context) = nullptr;
    bool (*IsNull)(const void* holder) = nullptr;
};

template <class T>
struct FieldTypeOf;

template <class T>
constexpr FieldKind PlainFieldKind() {
    if constexpr (std::is_enum_v<T>) {
        return PlainFieldKind<std::underlying_type_t<T>>();
    } else if constexpr (std::is_same_v<T, bool>) {
        return FieldKind::Bool;
    } else if constexpr (std::is_floating_point_v<T>) {
        return sizeof(T) == 4 ? FieldKind::Float : FieldKind::Double;
    } else {
        static_assert(std::is_integral_v<T>, "no field can be of this type");
        int power = sizeof(T) == 1 ? 0 : sizeof(T) == 2 ? 1 : sizeof(T) == 4 ? 2 : 3;
        return static_cast<FieldKind>(static_cast<int>(FieldKind::Int8) + 2 * power + std::is_unsigned_v<T>);
    }
}

template <class T>
struct FieldTypeOf {
    static constexpr FieldType Make() {
        if constexpr (std::is_class_v<T>) {
            static_assert(std::is_same_v<typename T::Self, T>, "a derived record lists its fields itself");
            return {FieldKind::Record, nullptr, &T::Fields};
        } else {
            return {PlainFieldKind<T>()};
        }
    }
    static constexpr FieldType Type = Make();
};

template <>
struct FieldTypeOf<std::string> {
    static constexpr FieldType Type{FieldKind::Text};
};

template <>
struct FieldTypeOf<NullableText> {
    static constexpr FieldType Type{FieldKind::NullableText};
};

template <class T>
struct FieldTypeOf<Row<T>> {
    static constexpr FieldType Type{FieldKind::Row, &FieldTypeOf<T>::Type};
};

template <class T>
struct FieldTypeOf<std::vector<T>> {
    static_assert(!std::is_same_v<T, bool>, "a vector of bool has no places to read into");
    using Holder = std::vector<T>;
    static void Reset(void* holder, bool) { static_cast<Holder*>(holder)->clear(); }
    static void* Add(void* holder, const FieldKey&) { return &static_cast<Holder*>(holder)->emplace_back(); }
    static void Visit(const void* holder, FieldType::Visitor visitor, void* context) {
        for (const T& item : *static_cast<const Holder*>(holder)) visitor(context, {}, &item);
    }
    static constexpr FieldType Type{FieldKind::List, &FieldTypeOf<T>::Type, nullptr, Reset, Add, Visit};
};

template <class T>
struct FieldTypeOf<List<T>> {
    using Holder = List<T>;
    static void Reset(void* holder, bool isNull) {
        *static_cast<Holder*>(holder) = isNull ? Holder() : Holder(std::vector<T>());
    }
    static void* Add(void* holder, const FieldKey&) {
        std::vector<T>& items = static_cast<Holder*>(holder)->Items();
        if (items.empty()) items.reserve(8);  // most lists are short: spares them growing step by step
        return &items.emplace_back();
    }
    static void Visit(const void* holder, FieldType::Visitor visitor, void* context) {
        for (const T& item : *static_cast<const Holder*>(holder)) visitor(context, {}, &item);
    }
    static bool IsNull(const void* holder) { return static_cast<const Holder*>(holder)->IsNull(); }
    static constexpr FieldType Type{FieldKind::List, &FieldTypeOf<T>::Type, nullptr, Reset, Add, Visit, IsNull};
};

template <>
struct FieldTypeOf<SharedObject> {
    static constexpr FieldType Type{FieldKind::Row};
};

template <class T>
struct FieldTypeOf<Rows<T>> {
    using Any = FieldTypeOf<List<SharedObject>>;
    static constexpr FieldType Type{
        FieldKind::List, &FieldTypeOf<Row<T>>::Type, nullptr, Any::Reset, Any::Add, Any::Visit, Any::IsNull};
};

template <class K, class V>
struct FieldTypeOf<OrderedMap<K, V>> {
    static constexpr bool IsText = std::is_same_v<K, std::string>;
    using Holder = OrderedMap<K, V>;
    static void Reset(void* holder, bool) { static_cast<Holder*>(holder)->clear(); }
    static void* Add(void* holder, const FieldKey& key) {
        if constexpr (IsText) {
            return &(*static_cast<Holder*>(holder))[key.Text];
        } else {
            return &(*static_cast<Holder*>(holder))[static_cast<K>(key.Number)];
        }
    }
    static void Visit(const void* holder, FieldType::Visitor visitor, void* context) {
        for (const auto& [key, value] : *static_cast<const Holder*>(holder)) {
            if constexpr (IsText) {
                visitor(context, {key}, &value);
            } else {
                visitor(context, {{}, static_cast<int64_t>(key)}, &value);
            }
        }
    }
    static constexpr FieldType Type{
        IsText ? FieldKind::TextMap : FieldKind::IntMap, &FieldTypeOf<V>::Type, nullptr, Reset, Add, Visit};
};

extern template struct FieldTypeOf<List<SharedObject>>;
extern template struct FieldTypeOf<List<int>>;
extern template struct FieldTypeOf<List<float>>;
extern template struct FieldTypeOf<List<std::string>>;
