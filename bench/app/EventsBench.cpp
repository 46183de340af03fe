#include <unordered_map>

#include "Bench.h"
#include "app/buses/EventDispatcher.h"
#include "engine/Engine.h"
#include "engine/scene/World.h"

constexpr int Count = 10'000;

class CoinCounter : public Component {
public:
    void OnCoins(const BaseEvent& event) { _coins += event.Get<int>(); }

private:
    int _coins = 0;
};

// Finds the listener by the event's name and calls it at once.
static void CallListener(benchmark::State& state) {
    Engine engine({.Headless = true});
    auto& counter = World::Instance().SceneRoot().AddChild("counter").Add<CoinCounter>();
    std::unordered_map<std::string, EventListener> listeners{
        {EventEnum::CHANGE_GOLD, {&counter, &CoinCounter::OnCoins}}};
    for (auto _ : state) {
        for (int i = 0; i < Count; ++i) {
            BaseEvent event(EventEnum::CHANGE_GOLD, {i});
            listeners.find(event.Type)->second(event);
        }
    }
}

static void SendEvents(benchmark::State& state) {
    Engine engine({.Headless = true});
    auto& counter = World::Instance().SceneRoot().AddChild("counter").Add<CoinCounter>();
    EventDispatcher::Instance().AddEventListener(EventEnum::CHANGE_GOLD, {&counter, &CoinCounter::OnCoins});
    engine.Frame(0.02);
    for (auto _ : state) {
        for (int i = 0; i < Count; ++i) CommonEvent::DispatchEvent(EventEnum::CHANGE_GOLD, i);
        World::Instance().RunPass(Pass::Frame);
    }
}

static const bool NAMELESS = Compare("sending 10,000 events", 3, CallListener, SendEvents);
