#include "TestEngine.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Pointer.h"
#include "events/races/opponents/RaceAISystem.h"
#include "events/races/unused/AITest.h"

namespace {

using namespace Race;
using namespace Tamberlo::AI;

void TickFor(RaceAISystem& system, double seconds, double step = 0.125) {
    for (double passed = 0; passed < seconds; passed += step) {
        Clock::Instance().Step(step);
        system.UpdateBehaviors();
    }
}

// A leaf that answers by its letter, and notes that it was asked.
struct Scripted : BTNode {
    Scripted(char answer, std::string& asked) : Answer(answer), Asked(asked) {}
    BTNodeStates Run() override {
        Asked += Answer;
        return Answer == 's' ? SUCCESS : Answer == 'f' ? FAILED : RUNNING;
    }
    char Answer;
    std::string& Asked;
};

template <class Branch>
void CheckBranch(std::string_view answers, BTNodeStates result, std::string_view expectedAsked) {
    std::string asked;
    BTNodes leaves;
    for (char answer : answers) leaves.push_back(std::make_unique<Scripted>(answer, asked));
    Branch branch(std::move(leaves));
    CHECK(branch.Evaluate() == result);
    CHECK(branch.CurrentNodeStates() == result);
    CHECK(asked == std::string(expectedAsked));
}

}  // namespace

TEST_CASE("a selector stops at the first success, a sequence at the first failure") {
    using enum BTNodeStates;
    CheckBranch<Selector>("", FAILED, "");
    CheckBranch<Selector>("rf", FAILED, "rf");
    CheckBranch<Selector>("fsf", SUCCESS, "fs");
    CheckBranch<Sequence>("", SUCCESS, "");
    CheckBranch<Sequence>("rs", RUNNING, "rs");
    CheckBranch<Sequence>("rfs", FAILED, "rf");
}

TEST_CASE("an opponent's interval follows the standings and the buffs") {
    struct Case {
        int PlayerScore, PlayerRank, Rank;
        bool IsFirstRace, WasRevived;
        float Interval;
    };
    TestEngine engine;
    const RaceAIGlobal rules{.TotalCount = 10,
                             .CompletionBuff = 2500,
                             .FirstRacebuff = 2000,
                             .FirstRankBuff = 1000,
                             .SubRank = 3,
                             .SubRankBuff = 1500,
                             .RelifeBuffRate = 10'000,
                             .RelifeBuffValue = -12'000};
    for (Case one : {Case{1, 2, 4, false, false, 100},
                     {0, 2, 4, false, false, 125},
                     {0, 2, 4, true, false, 145},
                     {1, 2, 5, false, false, 85},
                     {1, 1, 4, false, false, 75},
                     {1, 2, 4, false, true, 10}}) {
        RaceAISystem system(rules, nullptr);
        auto& racer = system.CreateAIBehavior({.Interval = 100});
        racer.MyRanak = one.Rank;
        system.SetPlayerCompeleteCount(one.PlayerScore);
        system.Global.PlayerRank = one.PlayerRank;
        system.Global.FirstlyRace = one.IsFirstRace;
        if (one.WasRevived) system.SetPlayerBuffBehavior(RaceAIBuffType::RLIFE);
        TickFor(system, 1);
        CHECK(racer.RuntimeCompletionInterval == one.Interval);
    }
}

TEST_CASE("a buff lasts its seconds at any frame rate") {
    TestEngine engine;
    for (double framesASecond : {15, 60, 144}) {
        RaceAISystem system({.TotalCount = 10, .ItemBuffValue = 5000, .ItemBuffTime = 30}, nullptr);
        auto& racer = system.CreateAIBehavior({.Interval = 100});
        system.SetPlayerBuffBehavior(RaceAIBuffType::USEITEM);  // has no chance
        TickFor(system, 1);
        CHECK(racer.RuntimeCompletionInterval == 100);
        system.SetRealPlayerBuffBehavior(RaceAIBuffType::USEITEM);
        TickFor(system, 29.5, 1 / framesASecond);
        CHECK(racer.RuntimeCompletionInterval == 150);
        TickFor(system, 1, 1 / framesASecond);
        CHECK(racer.RuntimeCompletionInterval == 100);
    }
}

TEST_CASE("attempts succeed by chance or in their turn, and end at the goal") {
    TestEngine engine;
    int attempts = 0;
    RaceAISystem system({.TotalCount = 10}, [&] { ++attempts; });
    auto& steady = system.CreateAIBehavior({.Interval = 10, .CompleteInterval = 3, .SingleNumber = 1});
    auto& lucky = system.CreateAIBehavior({.Interval = 10, .CompleteRate = 10'000, .SingleNumber = 3});
    TickFor(system, 85);
    CHECK(steady.CompleteCount == 2);
    CHECK(lucky.CompleteCount == 10);
    CHECK(attempts == 8 + 4);
}

TEST_CASE("a test scene races opponents of its own, and the space key ends that") {
    TestEngine engine;
    Node& scene = engine.Root("scene");
    scene.SetActive(false);
    AITest& race = scene.Add<AITest>();
    race.AiGlobal = {.TotalCount = 10};
    race.AiDatas = {{.Interval = 100}, {.Interval = 1, .CompleteRate = 10'000, .SingleNumber = 1}};
    race.ListAICreate = {1, 0, 1};
    AITest::UIAIElement row;
    for (Ref<Label>* label :
         {&row.txtName, &row.txtRank, &row.txtCompleteCount, &row.txtCompletionCount, &row.txtInterval, &row.txtRate}) {
        *label = scene.AddChild("label").Add<Label>();
    }
    race.UIAIElements = {row};
    scene.SetActive(true);
    engine.Run(3.5);
    CHECK(AIManager::Instance().DEBUGMODE);
    CHECK(row.txtCompleteCount->Text() == "3");
    CHECK(row.txtRate->Text() == "100 %");
    CHECK(race.PlayerRank == 4);  // behind who began with the same score
    for (int wins = 0; wins < 5; ++wins) race.OnPlayerComplete();
    CHECK(race.PlayerRank == 1);
    Input::Instance().Tap(Key::Space);
    engine.Run(3);
    CHECK(row.txtCompleteCount->Text() == "3");
}
