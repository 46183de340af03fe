#pragma once
#include <cstddef>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <vector>

// Tells one life of an object from all that come before and after it in the same place.
struct Life {
    uint32_t Slot = 0;
    uint32_t Generation = 0;

    bool Goes() const { return Generation != 0 && Generations[Slot] == Generation; }
    auto operator<=>(const Life&) const = default;

    static Life Begin();
    void End();  // ending it twice is harmless
    static inline std::vector<uint32_t> Generations{0};
};

// Thrown where code uses an object that is gone or was never there.
struct MissingObject : std::runtime_error {
    MissingObject() : std::runtime_error("used an object that does not exist") {}
};

// Anything that can be destroyed while others still refer to it. Refer to it by Ref<T>, never by a kept pointer.
class Object {
public:
    Object() : _life(Life::Begin()) {}
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object() { _life.End(); }

    Life ObjectLife() const { return _life; }
    bool IsGone() const { return _gone; }  // for those who still have its memory; any thread may ask

protected:
    void EndLife() {  // from now on it reads as none, though its memory is still there
        _life.End();
        _gone = true;
    }

private:
    Life _life;
    bool _gone = false;
};

// A reference that reads as none once its object is destroyed, and throws when it is used then.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : _object(object), _life(object ? object->ObjectLife() : Life{}) {}
    Ref(T& object) : Ref(&object) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : _object(other.Get()), _life(other.ObjectLife()) {}

    T* Get() const { return _life.Goes() ? _object : nullptr; }
    explicit operator bool() const { return _life.Goes(); }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!_life.Goes()) throw MissingObject();
        return *_object;
    }

    Life ObjectLife() const { return _life; }  // stays the same after the object's end, so a Ref can be a key
    bool operator==(const Ref& other) const { return _life == other._life || (!*this && !other); }
    bool operator==(std::nullptr_t) const { return !*this; }
    bool operator<(const Ref& other) const { return _life < other._life; }

private:
    T* _object = nullptr;
    Life _life;
};

template <class T>
struct std::hash<Ref<T>> {
    size_t operator()(const Ref<T>& ref) const {
        return std::hash<uint64_t>()(uint64_t(ref.ObjectLife().Slot) << 32 | ref.ObjectLife().Generation);
    }
};
