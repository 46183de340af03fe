#pragma once
#include <memory>
#include <string_view>

#include "app/core/Registered.h"
#include "engine/core/Nameless.h"
#include "engine/core/Object.h"

namespace Framework {

// A service that the game makes at its start, in the order of a list, and ends in the reverse order. Override the steps
// that it takes part in.
class SubSystem : public Object {
public:
    virtual void Init() {}  // at registration, before others can reach it; those registered earlier are there
    virtual void Start() {}
    virtual void Update(float seconds) { (void)seconds; }
    virtual void OnApplicationPause(bool paused) { (void)paused; }
    virtual void Release() {}
    virtual void ToGlobal() {}
};

// A subsystem that is reached by its class: RoomManager::Instance().
template <class T>
class GlobalSystem : public SubSystem {
public:
    static T& Instance() {  // throws as long as none is registered
        if (!s_instance) throw MissingObject();
        return *s_instance;
    }
    static bool HasInstance() { return s_instance; }
    void ToGlobal() final { s_instance = static_cast<T*>(this); }

protected:
    ~GlobalSystem() override {
        if (s_instance == this) s_instance = nullptr;
    }

private:
    static inline T* s_instance = nullptr;
};

struct SubSystemMaker {
    std::string_view Name;
    std::unique_ptr<SubSystem> (*Make)();
};

// Offers a subsystem to the game, which makes it when its turn comes. One line in the subsystem's own file:
//   static const Framework::Offered<RoomManager> NAMELESS;
template <class T>
class Offered : Registered<SubSystemMaker> {
public:
    Offered() : Registered({T::TypeName, [] { return std::unique_ptr<SubSystem>(std::make_unique<T>()); }}) {}
};

}  // namespace Framework
