#pragma once
#include <any>
#include <initializer_list>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Object.h"

class Args;
template <class T>
constexpr bool IsRef = false;
template <class T>
constexpr bool IsRef<Ref<T>> = true;

// One value of any type, as events and windows pass them. It is read by the type it was given as; whole numbers widen
// and read as fractions too, references read as any class that the object is of.
class Value {
public:
    Value() = default;
    template <class T>
        requires(!std::is_same_v<std::remove_cvref_t<T>, Value> && !std::is_same_v<std::remove_cvref_t<T>, Args>)
    Value(T&& value) {
        using V = std::remove_cvref_t<T>;
        if constexpr (std::is_same_v<V, bool>) {
            _value = value;
        } else if constexpr (std::is_integral_v<V> || std::is_enum_v<V>) {
            _value = int64_t(value);
        } else if constexpr (std::is_floating_point_v<V>) {
            _value = double(value);
        } else if constexpr (std::is_convertible_v<T, std::string>) {
            _value = std::string(std::forward<T>(value));
        } else if constexpr (std::is_convertible_v<T, Ref<Object>>) {
            _value = Ref<Object>(value);
        } else {
            _value = V(std::forward<T>(value));
        }
    }

    bool IsNone() const { return !_value.has_value(); }

    // The value as a T, or nothing when it is of another kind.
    template <class T>
    std::optional<T> As() const {
        if constexpr (std::is_same_v<T, bool>) {
            return Exactly<bool>();
        } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
            auto whole = Exactly<int64_t>();
            return whole ? std::optional<T>(T(*whole)) : std::nullopt;
        } else if constexpr (std::is_floating_point_v<T>) {
            if (auto whole = Exactly<int64_t>()) return T(*whole);
            auto fraction = Exactly<double>();
            return fraction ? std::optional<T>(T(*fraction)) : std::nullopt;
        } else if constexpr (IsRef<T>) {
            auto object = Exactly<Ref<Object>>();
            if (!object) return std::nullopt;
            using Target = std::remove_reference_t<decltype(*std::declval<T>())>;
            return T(dynamic_cast<Target*>(object->Get()));
        } else {
            return Exactly<T>();
        }
    }

    // The value as text, whatever its kind: for logs, names and keys.
    std::string ToText() const;

private:
    template <class T>
    std::optional<T> Exactly() const {
        auto* value = std::any_cast<T>(&_value);
        return value ? std::optional<T>(*value) : std::nullopt;
    }

    std::any _value;
};

// The values that go with an event, a window or a scene, read by position. Missing or mismatched ones read as the
// default.
class Args {
public:
    Args() = default;
    Args(std::initializer_list<Value> values) : _values(values) {}
    explicit Args(std::vector<Value> values) : _values(std::move(values)) {}

    size_t Size() const { return _values.size(); }
    bool Empty() const { return _values.empty(); }
    void Add(Value value) { _values.push_back(std::move(value)); }

    template <class T>
    T Get(size_t index, T otherwise = T()) const {
        return index < _values.size() ? _values[index].As<T>().value_or(std::move(otherwise)) : std::move(otherwise);
    }
    template <class T>
    bool Has(size_t index) const {
        return index < _values.size() && _values[index].As<T>().has_value();
    }

    const Value& operator[](size_t index) const {
        static const Value none;
        return index < _values.size() ? _values[index] : none;
    }
    auto begin() const { return _values.begin(); }
    auto end() const { return _values.end(); }

private:
    std::vector<Value> _values;
};
