#pragma once
#include <string>
#include <vector>

#include "app/buses/EventEnum.h"
#include "app/core/Manager.h"
#include "engine/core/Delegate.h"
#include "engine/core/Value.h"

// Something that has happened, by its name, with the values that go with it.
struct BaseEvent {
    BaseEvent(std::string type, Args datas = {}) : Type(std::move(type)), Datas(std::move(datas)) {}

    // What was given at that place; the default when nothing was, or a value of another kind.
    template <class T>
    T Get(size_t index = 0) const {
        return Datas.Get<T>(index);
    }

    std::string Type;
    Args Datas;
};

using EventListener = Delegate<void(const BaseEvent&)>;

// The bus on which the parts of the game tell each other what has happened. Events wait for the next frame, so that
// whoever raises one never runs others' code inside of its own.
class EventDispatcher : public Manager<EventDispatcher> {
public:
    static constexpr const char* TypeName = "EventDispatcher";

    EventDispatcher();
    // One whose object ends ends with it. Those that stop earlier, or are of no object, belong into a Listening.
    void AddEventListener(std::string_view name, EventListener listener);   // twice: it is called twice
    void ListenOnce(std::string_view name, const EventListener& listener);  // for those who may begin once more
    void RemoveEventListener(std::string_view name, const EventListener& listener);  // the latest one that equals it
    void RemoveEventListener(std::string_view name);
    size_t ListenerCount() const;

    // Any thread may raise an event. An event that nobody listens to is refused, even if somebody does a moment later.
    bool DispatchEvent(BaseEvent event);
    void DispatchEventImmediately(const BaseEvent& event);

private:
    FrameOrder FramePlace() const override { return FrameOrder::MainBus; }
    void OnFrame() override;
    void Deliver(const BaseEvent& event, const std::vector<EventListener>& listeners);

    struct State;
    std::shared_ptr<State> _state;
};

// What somebody listens to on that bus, until it is cleared or ends.
class Listening {
public:
    Listening() = default;
    Listening(const Listening&) = delete;
    Listening& operator=(const Listening&) = delete;
    ~Listening() { Clear(); }

    void Add(std::string_view name, EventListener listener);
    void Clear();
    bool IsEmpty() const { return _all.empty(); }

private:
    std::vector<std::pair<std::string, EventListener>> _all;
};

// Raises an event in one line: CommonEvent::DispatchEvent(EventEnum::ConsumeItem, itemId, count).
struct CommonEvent {
    template <class... T>
    static bool DispatchEvent(std::string_view name, T&&... values) {
        return Dispatch(name, Args{Value(std::forward<T>(values))...});
    }
    static void DispatchEventImmediately(std::string_view name);

private:
    static bool Dispatch(std::string_view name, Args values);
};
