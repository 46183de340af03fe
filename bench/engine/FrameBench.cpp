#include <ctime>

#include "Bench.h"
#include "TestGame.h"
#include "engine/Engine.h"
#include "engine/scene/World.h"
#include "engine/ui/Pointer.h"

// --- Hooks ----------------------------------------------------------------------------------------------------------

constexpr int Count = 5'000;

class Counting : public Component {
public:
    virtual void Count() { ++_calls; }

private:
    void OnFrame() override { ++_calls; }
    int _calls = 0;
};

static std::vector<Counting*> MakeNodes() {
    std::vector<Counting*> all;
    for (int i = 0; i < Count; ++i) all.push_back(&World::Instance().SceneRoot().AddChild("node").Add<Counting>());
    return all;
}

static void CallPlainly(benchmark::State& state) {
    Engine engine({.Headless = true});
    auto all = MakeNodes();
    for (auto _ : state) {
        for (Counting* one : all) one->Count();
        benchmark::ClobberMemory();
    }
}

static void CallHooks(benchmark::State& state) {
    Engine engine({.Headless = true});
    MakeNodes();
    engine.Frame(0.02);
    for (auto _ : state) World::Instance().RunPass(Pass::Frame);
}

static const bool NAMELESS = Compare("5,000 hooks of a frame", 3, CallPlainly, CallHooks);

// --- How fast tests play --------------------------------------------------------------------------------------------

static void PassMillisecond(benchmark::State& state) {
    for (auto _ : state) {
        std::clock_t end = std::clock() + CLOCKS_PER_SEC / 1000;
        while (std::clock() < end) continue;
    }
}

static void PlaySecond(benchmark::State& state) {
    TestGame game;
    Input::Instance().Move({600, 300});  // all that is under the pointer is looked for in each frame
    game.Run(2);
    for (auto _ : state) game.Run(1);
}

static const bool NAMELESS = Compare("a second of a quiet scene, beside a millisecond", 1, PassMillisecond, PlaySecond);
