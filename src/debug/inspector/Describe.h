#pragma once
#include <string>

#include "debug/inspector/TypeInfo.h"
#include "engine/core/Object.h"

// Members for the description of a class that lists no fields itself:
//   {"Room", TypeInfo::Value, .Members = {Field("Id", &Room::Id), Property("IsUnlock", &Room::IsUnlock)}}
namespace DataInspector {

// The T that a box holds a copy of, points to or refers to.
template <class T>
T& Unbox(const Boxed& box) {
    if (auto* pointer = std::any_cast<T*>(&box.Content)) return **pointer;
    if constexpr (std::is_base_of_v<Object, T>) {
        return dynamic_cast<T&>(*box.As<Ref<Object>>());
    } else {
        return const_cast<T&>(box.As<T>());
    }
}

template <class C, class T>
Member Field(std::string name, T C::* field) {
    return {std::move(name), [field](const Boxed& owner) { return Box(Unbox<C>(owner).*field); },
            [field](Boxed& owner, const Boxed& value) { Unbox<C>(owner).*field = value.As<T>(); }};
}

// What a class keeps to itself but lets others read and set.
template <class C, class T, class V>
Member Field(std::string name, T (C::*get)() const, void (C::*set)(V)) {
    using Plain = std::remove_cvref_t<T>;
    return {std::move(name), [get](const Boxed& owner) { return Box<Plain>((Unbox<C>(owner).*get)()); },
            [set](Boxed& owner, const Boxed& value) { (Unbox<C>(owner).*set)(value.As<Plain>()); }};
}

template <class C, class T>
Member Property(std::string name, T (C::*get)() const) {
    auto read = [get](const Boxed& owner) { return Box<std::remove_cvref_t<T>>((Unbox<C>(owner).*get)()); };
    return {.Name = std::move(name), .Get = read, .IsProperty = true};
}

inline Member Static(std::string name, Boxed (*get)()) {
    return {.Name = std::move(name), .Get = [get](const Boxed&) { return get(); }, .IsStatic = true};
}

// A list of these, which can't be changed itself.
Boxed BoxList(std::vector<Boxed> items);

std::vector<EntryKey> IndexKeys(size_t size);
inline size_t IndexOf(const EntryKey& key) { return size_t(std::get<int64_t>(key)); }

}  // namespace DataInspector
