#include "app/buses/EventDispatcher.h"

#include <algorithm>
#include <atomic>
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

    struct Queued {
        BaseEvent Event;
        ListenerList* Listeners;
    };

    std::mutex Lock;  // held to look something up or to put it in, never while a listener runs
    std::unordered_map<std::string, ListenerList, NameHash, std::equal_to<>>
        Listeners;                      // a name stays, once it is there
    std::atomic<uint32_t> Changes = 0;  // of any of these lists
    std::vector<Queued> Queue;

    std::vector<Queued> Round;  // taken out of the queue to be delivered, by the main thread alone
    size_t Next = 0;
    bool IsDelivering = false;

    std::pair<const std::string, ListenerList>* Asked = nullptr;  // last: events often come in runs of one name

    ListenerList* ListOf(std::string_view name) {
        if (Asked && Asked->first == name) return &Asked->second;
        auto entry = Listeners.find(name);
        if (entry == Listeners.end()) return nullptr;
        return &(Asked = &*entry)->second;
    }
    std::vector<EventListener>* Find(std::string_view name) {
        ListenerList* list = ListOf(name);
        if (!list) return nullptr;
        ++Changes;
        return &list->Own();
    }
    std::shared_ptr<const std::vector<EventListener>> Present(const ListenerList& list) {
        std::lock_guard hold(Lock);
        return list.Shared;
    }

    // When a round is over, what was raised meanwhile is the next.
    bool HasNext() {
        if (Next < Round.size()) return true;
        Round.clear();
        Next = 0;
        std::lock_guard hold(Lock);
        Round.swap(Queue);
        return !Round.empty();
    }

    // The listeners of the event before: a run of like events takes the lock once, unless a list changes meanwhile.
    class LatestList {
    public:
        const std::vector<EventListener>& Of(State& state, const ListenerList& list) {
            if (&list == _list && _changes == state.Changes) return *_listeners;
            _list = &list;
            _changes = state.Changes;
            _listeners = state.Present(list);
            return *_listeners;
        }

    private:
        const ListenerList* _list = nullptr;
        uint32_t _changes = 0;
        std::shared_ptr<const std::vector<EventListener>> _listeners;
    };
};

// Listeners end after the lock is given back: what they hold may use the bus in its own end.
static std::vector<EventListener> TakeEnded(std::vector<EventListener>& listeners) {
    auto ended = std::ranges::stable_partition(listeners, &EventListener::operator bool);
    std::vector<EventListener> taken(std::make_move_iterator(ended.begin()), std::make_move_iterator(ended.end()));
    listeners.erase(ended.begin(), ended.end());
    return taken;
}

EventDispatcher::EventDispatcher() : _state(std::make_shared<State>()) {}

void EventDispatcher::AddEventListener(std::string_view name, EventListener listener) {
    if (!listener) return;
    std::vector<EventListener> gone;
    std::lock_guard hold(_state->Lock);
    auto& listeners = _state->Listeners[std::string(name)].Own();
    if (listeners.size() == listeners.capacity()) gone = TakeEnded(listeners);
    listeners.push_back(std::move(listener));
    ++_state->Changes;
}

void EventDispatcher::ListenOnce(std::string_view name, const EventListener& listener) {
    RemoveEventListener(name, listener);
    AddEventListener(name, listener);
}

size_t EventDispatcher::ListenerCount() const {
    std::lock_guard hold(_state->Lock);
    size_t count = 0;
    for (auto& [name, listeners] : _state->Listeners) {
        count += size_t(std::ranges::count_if(*listeners.Shared, &EventListener::operator bool));
    }
    return count;
}

void EventDispatcher::RemoveEventListener(std::string_view name, const EventListener& listener) {
    EventListener gone;
    std::lock_guard hold(_state->Lock);
    auto* listeners = _state->Find(name);
    if (!listeners) return;
    auto latest = std::find(listeners->rbegin(), listeners->rend(), listener);
    if (latest == listeners->rend()) return;
    gone = std::move(*latest);
    listeners->erase(std::prev(latest.base()));
}

void EventDispatcher::RemoveEventListener(std::string_view name) {
    std::vector<EventListener> gone;
    std::lock_guard hold(_state->Lock);
    if (auto* listeners = _state->Find(name)) gone.swap(*listeners);
}

bool EventDispatcher::DispatchEvent(BaseEvent event) {
    std::lock_guard hold(_state->Lock);
    auto* list = _state->ListOf(event.Type);
    if (!list || list->Shared->empty()) return false;
    _state->Queue.emplace_back(std::move(event), list);
    return true;
}

void EventDispatcher::DispatchEventImmediately(const BaseEvent& event) {
    std::shared_ptr<const std::vector<EventListener>> present;
    {
        std::lock_guard hold(_state->Lock);
        auto* list = _state->ListOf(event.Type);
        if (!list) return;
        present = list->Shared;
    }
    Deliver(event, *present);
}

void EventDispatcher::Deliver(const BaseEvent& event, const std::vector<EventListener>& listeners) {
    bool anyGone = false;
    for (const EventListener& listener : listeners) {
        if (listener) {
            listener(event);
        } else {
            anyGone = true;
        }
    }
    if (!anyGone) return;
    std::vector<EventListener> gone;
    std::lock_guard hold(_state->Lock);
    if (auto* present = _state->Find(event.Type)) gone = TakeEnded(*present);
}

// A listener that throws ends the round of this frame; what is left waits for the next. One that puts the game aside
// asks for a round within this one, which goes on anyway.
void EventDispatcher::OnFrame() {
    if (std::exchange(_state->IsDelivering, true)) return;
    Hold round([state = _state.get()] { state->IsDelivering = false; });
    State::LatestList latest;
    while (_state->HasNext()) {
        const State::Queued& queued = _state->Round[_state->Next++];
        Deliver(queued.Event, latest.Of(*_state, *queued.Listeners));
    }
}

void Listening::Add(std::string_view name, EventListener listener) {
    EventDispatcher::Instance().AddEventListener(name, listener);
    _all.emplace_back(name, std::move(listener));
}

void Listening::Clear() {
    auto all = std::exchange(_all, {});
    if (!EventDispatcher::HasInstance()) return;
    for (auto& [name, listener] : all) EventDispatcher::Instance().RemoveEventListener(name, listener);
}

bool CommonEvent::Dispatch(std::string_view name, Args values) {
    return EventDispatcher::Instance().DispatchEvent({std::string(name), std::move(values)});
}

void CommonEvent::DispatchEventImmediately(std::string_view name) {
    EventDispatcher::Instance().DispatchEventImmediately({std::string(name)});
}
