#pragma once
#include <map>
#include <string>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"

namespace Module::CustomGuest {

// A live event in which a custom guest can be won.
struct EventPutInGuest {
    Delegate<bool()> GetEventActiveWithRes;
    Delegate<std::string()> GetActivityLeftTimeString;
    Action OpenEventMainUI;
};

// The guests whom the player has won for the hotels.
class Model : public Manager<Model> {
public:
    static constexpr const char* TypeName = "Module.CustomGuest.Model";

    void RegisterPutInEvent(const std::string& activityType, EventPutInGuest event) {
        _putInEvents[activityType] = std::move(event);
    }
    void UnRegisterPutInEvent(const std::string& activityType) { _putInEvents.erase(activityType); }

private:
    std::map<std::string, EventPutInGuest> _putInEvents;
};

}  // namespace Module::CustomGuest
