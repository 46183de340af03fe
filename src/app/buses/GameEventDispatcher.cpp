#include "app/buses/GameEventDispatcher.h"

#include <algorithm>

#include "engine/core/Log.h"

void GameEventDispatcher::AddListener(const std::string& name, EventListener listener) {
    auto& listeners = _listeners[name];
    std::erase_if(listeners, [](const EventListener& one) { return !one; });  // whose object is gone
    listeners.push_back(std::move(listener));
}

void GameEventDispatcher::RemoveListener(const std::string& name, const EventListener& listener) {
    auto& listeners = _listeners[name];
    auto latest = std::find(listeners.rbegin(), listeners.rend(), listener);
    if (latest != listeners.rend()) listeners.erase(std::next(latest).base());
}

void GameEventDispatcher::Dispatch(const std::string& name, Args values) {
    const BaseEvent event(name, std::move(values));
    for (const EventListener& listener : std::vector(_listeners[name])) Guarded(name.c_str(), [&] { listener(event); });
}
