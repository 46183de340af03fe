#include "app/core/EventDispatcher.h"

#include <algorithm>
#include <deque>
#include <mutex>
#include <unordered_map>

struct NameHash : std::hash<std::string_view> {
    using is_transparent = void;
};

struct EventDispatcher::State {
    std::mutex Lock;  // held to look something up or to put it in, never while a listener runs
    std::unordered_map<std::string, std::vector<EventListener>, NameHash, std::equal_to<>> Listeners;
    std::deque<BaseEvent> Queue;
};

EventDispatcher::EventDispatcher() : _state(std::make_shared<State>()) {}

void EventDispatcher::AddEventListener(std::string_view name, EventListener listener) {
    if (!listener) return;
    std::lock_guard hold(_state->Lock);
    _state->Listeners[std::string(name)].push_back(std::move(listener));
}

// Listeners end after the lock is given back: what they hold may use the bus in its own end.
void EventDispatcher::RemoveEventListener(std::string_view name, const EventListener& listener) {
    EventListener gone;
    std::lock_guard hold(_state->Lock);
    auto entry = _state->Listeners.find(name);
    if (entry == _state->Listeners.end()) return;
    auto& listeners = entry->second;
    auto latest = std::find(listeners.rbegin(), listeners.rend(), listener);
    if (latest == listeners.rend()) return;
    gone = std::move(*latest);
    listeners.erase(std::prev(latest.base()));
    if (listeners.empty()) _state->Listeners.erase(entry);
}

void EventDispatcher::RemoveEventListener(std::string_view name) {
    std::vector<EventListener> gone;
    std::lock_guard hold(_state->Lock);
    auto entry = _state->Listeners.find(name);
    if (entry == _state->Listeners.end()) return;
    gone = std::move(entry->second);
    _state->Listeners.erase(entry);
}

void EventDispatcher::ClearEvent() {
    decltype(_state->Listeners) gone;
    std::lock_guard hold(_state->Lock);
    gone.swap(_state->Listeners);
}

bool EventDispatcher::DispatchEvent(BaseEvent event) {
    std::lock_guard hold(_state->Lock);
    if (!_state->Listeners.contains(event.Type)) return false;
    _state->Queue.push_back(std::move(event));
    return true;
}

void EventDispatcher::DispatchEventImmediately(const BaseEvent& event) {
    std::vector<EventListener> present;  // whom the event reaches, whatever they add and remove meanwhile
    {
        std::lock_guard hold(_state->Lock);
        auto entry = _state->Listeners.find(event.Type);
        if (entry == _state->Listeners.end()) return;
        present = entry->second;
        std::erase_if(entry->second, [](const EventListener& listener) { return !listener; });  // without their object
        if (entry->second.empty()) _state->Listeners.erase(entry);
    }
    for (const EventListener& listener : present) listener(event);
}

void EventDispatcher::OnFrame() {
    auto take = [this]() -> std::optional<BaseEvent> {
        std::lock_guard hold(_state->Lock);
        if (_state->Queue.empty()) return std::nullopt;
        BaseEvent event = std::move(_state->Queue.front());
        _state->Queue.pop_front();
        return event;
    };
    while (auto event = take()) DispatchEventImmediately(*event);
}

bool CommonEvent::Dispatch(std::string_view name, Args values) {
    return EventDispatcher::Instance().DispatchEvent({std::string(name), std::move(values)});
}

void CommonEvent::DispatchEventImmediately(std::string_view name) {
    EventDispatcher::Instance().DispatchEventImmediately({std::string(name)});
}
