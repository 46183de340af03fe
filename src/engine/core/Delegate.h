#pragma once
#include <array>
#include <cstring>
#include <memory>

#include "engine/core/Object.h"

template <class Signature>
class Delegate;

// A function to call later, most often an object and one of its methods: {this, &Window::OnClick}.
// Two of the same object and method are equal, so a listener can be taken off again. A function object is equal only
// to its own copies. When the object is an Object that has been destroyed, the call does nothing.
template <class R, class... A>
class Delegate<R(A...)> {
public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}

    template <class T, class C>
    Delegate(T* object, R (C::*method)(A...)) : Delegate(object) {
        Bind<C>(object, method, [](const Delegate& self, A... args) -> R {
            return (self.Target<C>()->*self.Method<R (C::*)(A...)>())(std::forward<A>(args)...);
        });
    }

    // A method without parameters takes any event.
    template <class T, class C>
        requires(sizeof...(A) > 0)
    Delegate(T* object, R (C::*method)()) : Delegate(object) {
        Bind<C>(object, method,
                [](const Delegate& self, A...) -> R { return (self.Target<C>()->*self.Method<R (C::*)()>())(); });
    }

    // A function object that ends with its owner: {this, [=] { ... }}.
    template <class T, class F>
        requires std::is_invocable_r_v<R, F&, A...>
    Delegate(T* owner, F function) : Delegate(std::move(function)) {
        Own(owner);
    }

    template <class F>
        requires(std::is_invocable_r_v<R, F&, A...> && !std::is_same_v<std::remove_cvref_t<F>, Delegate>)
    Delegate(F function) {
        _function = std::make_shared<F>(std::move(function));
        _call = [](const Delegate& self, A... args) -> R {
            std::shared_ptr<void> keep = self._function;  // the function may take itself off
            return (*static_cast<F*>(keep.get()))(std::forward<A>(args)...);
        };
    }

    R operator()(A... args) const {
        if (!*this) return R();
        return _call(*this, std::forward<A>(args)...);
    }

    explicit operator bool() const { return _call && (!_owned || _owner.Goes()); }
    bool Is(const void* object) const { return _object == object; }
    bool operator==(const Delegate& other) const {
        return _object == other._object && _owner == other._owner && _method == other._method &&
               _function == other._function;
    }

private:
    using MethodBytes = std::array<void*, 2>;

    template <class T>
    explicit Delegate(T* owner)
        requires(!std::is_invocable_v<T*, A...>)
    {
        Own(owner);
    }

    template <class T>
    void Own(T* owner) {
        _object = const_cast<void*>(static_cast<const void*>(owner));
        if constexpr (std::is_base_of_v<Object, T>) {
            _owner = owner->ObjectLife();
            _owned = true;
        }
    }

    template <class C, class M>
    void Bind(C* object, M method, R (*call)(const Delegate&, A...)) {
        static_assert(sizeof(M) <= sizeof(MethodBytes));
        _object = object;
        std::memcpy(_method.data(), &method, sizeof(M));
        _call = call;
    }

    template <class C>
    C* Target() const {
        return static_cast<C*>(_object);
    }

    template <class M>
    M Method() const {
        M method;
        std::memcpy(&method, _method.data(), sizeof(M));
        return method;
    }

    void* _object = nullptr;
    Life _owner;
    bool _owned = false;
    MethodBytes _method{};
    std::shared_ptr<void> _function;
    R (*_call)(const Delegate&, A...) = nullptr;
};

using Action = Delegate<void()>;

// A place where another feature may put its own behaviour; as long as it is empty, the owner's default runs.
template <class Signature>
class Hook;
template <class R, class... A>
class Hook<R(A...)> {
public:
    Hook(Delegate<R(A...)> standard) : _standard(std::move(standard)) {}
    void Set(Delegate<R(A...)> own) { _own = std::move(own); }
    void Reset() { _own = {}; }
    R operator()(A... args) const { return (_own ? _own : _standard)(std::forward<A>(args)...); }

private:
    Delegate<R(A...)> _standard, _own;
};
