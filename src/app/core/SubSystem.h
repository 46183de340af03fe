#pragma once
#include <memory>
#include <string_view>

#include "engine/core/Object.h"

namespace Framework {

// A service that the game makes at its start, in the order of a list, and ends in the reverse order. Override the steps
// that it takes part in.
class SubSystem {
public:
    virtual ~SubSystem() = default;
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

}  // namespace Framework
