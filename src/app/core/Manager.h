#pragma once
#include <atomic>

#include "engine/scene/Component.h"

// What the managers of all classes have in common.
class ManagerBase : public Component {
protected:
    virtual void InitImmediately() {}  // once, right after it was made; not for one that a scene brought along

    static Component* FindInScenes(Component* (*match)(Component&));
    static void TakeIn(std::unique_ptr<Component> manager, const char* typeName);
    static void Init(ManagerBase& manager) { manager.InitImmediately(); }
};

// A component of which the game has one: that of the loaded scenes, or one that is made at the first use and survives
// scene changes.
//   class CoinModel : public Manager<CoinModel> {
//   public:
//       static constexpr const char* TypeName = "CoinModel";
//       CoinModel();  // where it holds much: made in its own file, or each that asks for it would compile that
template <class T>
class Manager : public ManagerBase {
public:
    // The first use is the main thread's; afterwards any thread may ask.
    static T& Instance() {
        T* known = s_instance.load(std::memory_order_acquire);
        return known && !known->IsGone() ? *known : FindOrMake();
    }
    static bool HasInstance() {
        T* known = s_instance.load(std::memory_order_acquire);
        return known && !known->IsGone();
    }

protected:
    ~Manager() override {
        if (s_instance == this) s_instance = nullptr;
    }

private:
    static std::unique_ptr<T> Create() {
        if constexpr (requires { T::MakeForGame(); }) {  // where the game's is of a class that knows more
            return T::MakeForGame();
        } else {
            return std::make_unique<T>();
        }
    }
    static T& FindOrMake() {
        Component* found = FindInScenes([](Component& one) -> Component* { return dynamic_cast<T*>(&one); });
        if (found) {
            s_instance = static_cast<T*>(found);
            return *s_instance;
        }
        auto made = Create();
        T& instance = *made;
        s_instance = &instance;
        TakeIn(std::move(made), T::TypeName);
        Init(instance);
        return instance;
    }

    static inline std::atomic<T*> s_instance = nullptr;
};
