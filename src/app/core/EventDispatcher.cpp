#include "app/core/EventDispatcher.h"

#include <algorithm>
#include <mutex>
#include <unordered_map>

struct NameHash : std::hash<std::string_view> {
    using is_transparent = void;
};

struct EventDispatcher::State {
    // Whom an event reaches. A delivery holds on to the list as it stands: changes meanwhile go into a copy.
    struct ListenerList {
        std::shared_ptr<std::vector<EventListener>> Shared = std::make_shared<std::vector<EventListener>>();

        std::vector<EventListener>& Own() {
            if (Shared.use_count() > 1) Shared = std::make_shared<std::vector<EventListener>>(*Shared);
            return *Shared;
        }
    };

    std::mutex Lock;  // held to look something up or to put it in, never while a listener runs
    std::unordered_map<std::string, ListenerList, NameHash, std::equal_to<>> Listeners;
    std::vector<BaseEvent> Queue;

    std::vector<BaseEvent> Round;  // taken out of the queue to be delivered, by the main thread alone
    size_t Next = 0;
};

EventDispatcher::EventDispatcher() : _state(std::make_shared<State>()) {}

void EventDispatcher::AddEventListener(std::string_view name, EventListener listener) {
    if (!listener) return;
    std::lock_guard hold(_state->Lock);
    _state->Listeners[std::string(name)].Own().push_back(std::move(listener));
}

// Listeners end after the lock is given back: what they hold may use the bus in its own end.
void EventDispatcher::RemoveEventListener(std::string_view name, const EventListener& listener) {
    EventListener gone;
    std::lock_guard hold(_state->Lock);
    auto entry = _state->Listeners.find(name);
    if (entry == _state->Listeners.end()) return;
    auto& listeners = entry->second.Own();
    auto latest = std::find(listeners.rbegin(), listeners.rend(), listener);
    if (latest == listeners.rend()) return;
    gone = std::move(*latest);
    listeners.erase(std::prev(latest.base()));
    if (listeners.empty()) _state->Listeners.erase(entry);
}

void EventDispatcher::RemoveEventListener(std::string_view name) {
    State::ListenerList gone;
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
    std::shared_ptr<const std::vector<EventListener>> present;
    {
        std::lock_guard hold(_state->Lock);
        auto entry = _state->Listeners.find(event.Type);
        if (entry == _state->Listeners.end()) return;
        present = entry->second.Shared;
    }
    bool anyGone = false;
    for (const EventListener& listener : *present) {
        if (listener) {
            listener(event);
        } else {
            anyGone = true;
        }
    }
    if (anyGone) RemoveGone(event.Type);
}

// Takes off the listeners whose objects have ended.
void EventDispatcher::RemoveGone(std::string_view name) {
    std::lock_guard hold(_state->Lock);
    auto entry = _state->Listeners.find(name);
    if (entry == _state->Listeners.end()) return;
    std::erase_if(entry->second.Own(), [](const EventListener& listener) { return !listener; });
    if (entry->second.Shared->empty()) _state->Listeners.erase(entry);
}

// A listener that throws ends the round of this frame; what is left waits for the next.
void EventDispatcher::OnFrame() {
    std::vector<BaseEvent>& round = _state->Round;
    while (true) {
        if (_state->Next == round.size()) {
            round.clear();
            _state->Next = 0;
            std::lock_guard hold(_state->Lock);
            round.swap(_state->Queue);
            if (round.empty()) return;
        }
        BaseEvent event = std::move(round[_state->Next++]);
        DispatchEventImmediately(event);
    }
}

bool CommonEvent::Dispatch(std::string_view name, Args values) {
    return EventDispatcher::Instance().DispatchEvent({std::string(name), std::move(values)});
}

void CommonEvent::DispatchEventImmediately(std::string_view name) {
    EventDispatcher::Instance().DispatchEventImmediately({std::string(name)});
}
