#pragma once

#include <atomic>
#include <initializer_list>
#include <new>
#include <string>
#include <utility>
#include <vector>

// Whatever its holders share; it goes with the last of them. Smaller and quicker than a shared_ptr, and compiled once,
// which counts in a thousand records and their lists.
class SharedObject {
public:
    SharedObject() = default;
    SharedObject(const SharedObject& other);
    SharedObject(SharedObject&& other) noexcept : _object(std::exchange(other._object, nullptr)) {}
    SharedObject& operator=(SharedObject other) noexcept { return std::swap(_object, other._object), *this; }
    ~SharedObject() {
        if (_object) Release();
    }

    template <class T, class... A>
    static SharedObject Make(A&&... arguments) {
        static_assert(alignof(T) <= sizeof(Head));
        SharedObject shared;
        void* place = Allocate(sizeof(T), [](void* object) { static_cast<T*>(object)->~T(); });
        shared._object = new (place) T(std::forward<A>(arguments)...);
        return shared;
    }

    void* Get() const { return _object; }

private:
    struct Head {  // lies before the object
        std::atomic<int> Holders;
        void (*Destroy)(void*);
    };
    static void* Allocate(size_t size, void (*destroy)(void*));
    void Release();

    void* _object = nullptr;
};

[[noreturn]] void ThrowBadIndex(size_t index, size_t size);
[[noreturn]] void ThrowNoRow();

// What a list of a record starts as when it must never be none: List<int> Rewards = EmptyList;
inline constexpr struct EmptyListTag {
} EmptyList;

// A list that its holders share: a copy of the handle is the same list. None differs from empty, but reads like it.
template <class T>
class List {
public:
    List() = default;  // none
    List(std::nullptr_t) {}
    List(EmptyListTag) : List(std::vector<T>()) {}
    List(std::initializer_list<T> items) : List(std::vector<T>(items)) {}
    explicit List(std::vector<T> items) : _items(SharedObject::Make<std::vector<T>>(std::move(items))) {}

    bool IsNull() const { return !_items.Get(); }
    bool IsSame(const List& other) const { return _items.Get() == other._items.Get(); }
    List Copy() const { return IsNull() ? List() : List(*Vector()); }

    bool empty() const { return size() == 0; }
    size_t size() const { return IsNull() ? 0 : Vector()->size(); }
    T* begin() const { return IsNull() ? nullptr : Vector()->data(); }
    T* end() const { return begin() + size(); }
    T& operator[](size_t index) const {
        if (index >= size()) ThrowBadIndex(index, size());
        return begin()[index];
    }
    T& front() const { return (*this)[0]; }
    T& back() const { return (*this)[size() - 1]; }

    // The vector itself, to change the list with; made when there was none.
    std::vector<T>& Items() {
        if (IsNull()) *this = List(std::vector<T>());
        return *Vector();
    }
    void push_back(T item) { Items().push_back(std::move(item)); }
    void clear() {
        if (!IsNull()) Vector()->clear();
    }

private:
    std::vector<T>* Vector() const { return static_cast<std::vector<T>*>(_items.Get()); }

    SharedObject _items;
};

// A shared record, or none: whoever holds a row keeps it, also when its table is sorted, reloaded or gone.
template <class T>
class Row : public SharedObject {
public:
    Row() = default;  // none
    Row(std::nullptr_t) {}
    explicit Row(T record) : SharedObject(SharedObject::Make<T>(std::move(record))) {}

    T* get() const { return static_cast<T*>(Get()); }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!Get()) ThrowNoRow();
        return *get();
    }
    explicit operator bool() const { return Get() != nullptr; }
    bool operator==(const Row& other) const { return Get() == other.Get(); }
};

// A shared list of shared rows: a table.   for (const auto& map : maps) open += map->Id < limit;
template <class T>
class Rows : public List<SharedObject> {
    using Base = List<SharedObject>;

public:
    Rows() = default;  // none
    Rows(std::nullptr_t) {}
    Rows(std::initializer_list<Row<T>> rows) : Base(std::vector<SharedObject>(rows.begin(), rows.end())) {}

    Rows Copy() const { return Rows(Base::Copy()); }  // a list of its own with the same rows
    Row<T>* begin() const { return static_cast<Row<T>*>(Base::begin()); }
    Row<T>* end() const { return static_cast<Row<T>*>(Base::end()); }
    Row<T>& operator[](size_t index) const { return static_cast<Row<T>&>(Base::operator[](index)); }
    Row<T>& front() const { return (*this)[0]; }
    Row<T>& back() const { return (*this)[this->size() - 1]; }
    void push_back(Row<T> row) { Base::push_back(std::move(row)); }

    // The first row whose field has that value, or that matches; none when there is no such row.
    template <class V>
    Row<T> First(V T::* field, const std::type_identity_t<V>& value) const {
        return First([&](const T& row) { return row.*field == value; });
    }
    Row<T> First(const auto& matches) const {
        for (const Row<T>& row : *this) {
            if (matches(*row)) return row;
        }
        return nullptr;
    }
    Rows Where(const auto& matches) const {  // a list of its own
        Rows found = std::initializer_list<Row<T>>();
        for (const Row<T>& row : *this) {
            if (matches(*row)) found.push_back(row);
        }
        return found;
    }

private:
    explicit Rows(Base list) : Base(std::move(list)) {}
};

extern template class List<SharedObject>;
extern template class List<int>;
extern template class List<float>;
extern template class List<std::string>;

// A text that tells none from empty. It can be used wherever a text can, and then reads as empty when none.
class NullableText : public std::string {
public:
    NullableText() = default;  // none
    NullableText(std::nullptr_t) {}
    NullableText(std::string text) : std::string(std::move(text)), _isSet(true) {}
    NullableText(const char* text) : std::string(text), _isSet(true) {}

    bool IsNull() const { return !_isSet && empty(); }

private:
    bool _isSet = false;
};
