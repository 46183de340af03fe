#pragma once
#include <map>

#include "app/buses/EventDispatcher.h"
#include "engine/core/Singleton.h"

// A bus whose listeners hear of an event at once, inside of the call that raises it. One that throws doesn't keep it
// from the others.
class GameEventDispatcher : public Singleton<GameEventDispatcher> {
public:
    void AddListener(const std::string& name, EventListener listener);            // twice: it is called twice
    void RemoveListener(const std::string& name, const EventListener& listener);  // the latest one that equals it
    void Dispatch(const std::string& name, Args values = {});

private:
    std::map<std::string, std::vector<EventListener>> _listeners;
};
