#include "../Bench.h"
#include "engine/Engine.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"

constexpr int Count = 10'000;
constexpr float Length = 1e6f;  // long enough to go on through all measuring

static std::vector<Node*> MakeNodes() {
    std::vector<Node*> nodes;
    for (int i = 0; i < Count; ++i) nodes.push_back(&World::Instance().SceneRoot().AddChild("node"));
    return nodes;
}

static void MoveInLoop(benchmark::State& state) {
    Engine engine({.Headless = true});
    struct Moved {
        Node* Who;
        Vec3 From, To;
        float Time, Length;
    };
    std::vector<Moved> all;
    for (Node* node : MakeNodes()) all.push_back({node, {}, {100, 100}, 0, Length});
    for (auto _ : state) {
        for (Moved& one : all) {
            one.Time += 0.02f;
            one.Who->SetLocalPosition(Lerp(one.From, one.To, EaseAt(Ease::Default, one.Time / one.Length)));
        }
    }
}

static void RunTweens(benchmark::State& state) {
    Engine engine({.Headless = true});
    for (Node* node : MakeNodes()) Tween::MoveLocal(*node, {100, 100}, Length);
    engine.Frame(0.02);
    for (auto _ : state) Tween::RunAll();
}

static const bool NAMELESS = Compare("10,000 tweens", 3, MoveInLoop, RunTweens);
