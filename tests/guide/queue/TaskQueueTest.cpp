#include <set>

#include "TestGame.h"
#include "app/core/BackKeyGuard.h"
#include "guide/queue/TaskCheckButtonGainEffect.h"
#include "guide/queue/WorldCheckModel.h"
#include "ui/tasks/TaskSystem.h"

namespace {

using Names = std::vector<std::string>;

// Rows of the table in their order: two that always come, a gift that can wait, and three offers.
constexpr const char *First = "LevelRewardCheck", *Second = "CheckUpgradeReward", *Gift = "CheckExhibitionLevelGift";
constexpr const char* OfferTasks[] = {"CheckSpecialPack", "PiggyBankCheck", "PopMagicGift"};
constexpr const char* SomeWindow = "Home/UILikeUs";

bool s_isGuideShown = false;
const Registered<BackKeyGuard> NAMELESS{{"the guide of a test", [] { return s_isGuideShown; }, true}};

// A home whose queue has come to its end, with tasks of the test's own.
struct QueueGame : TestGame {
    QueueGame() { REQUIRE(RunToEnd()); }
    ~QueueGame() override { s_isGuideShown = false; }

    static TaskSystem::Model& Queue() { return TaskSystem::Model::Instance(); }
    bool RunToEnd(double seconds = 5) {
        return RunUntil([] { return !Queue().IsInCheckTask(); }, seconds);
    }
    // Always due; Ran tells of it.
    void Add(const std::string& name, Action action = [] {}, Delegate<bool()> wait = nullptr) {
        auto execute = [=, this] {
            Ran.push_back(name);
            action();
        };
        Queue().RegiterTaskNode({name, [] { return true; }, execute, wait});
    }

    Names Ran;
};

}  // namespace

TEST_CASE("two things that can wait come at an arrival, the offers in turns, and all that can't wait beside them") {
    QueueGame game;
    for (const char* name : {OfferTasks[0], OfferTasks[1], OfferTasks[2], Gift, Second, First}) game.Add(name);
    game.Queue().RegiterTaskNode({"NotInTheTable", [] { return true; }});
    std::set<std::string> offers;
    for (int arrival = 0; arrival < 20; ++arrival) {
        game.Queue().StartTask();
        game.Frames(5);
        game.Queue().StartTask();  // one that runs isn't begun again
        REQUIRE(game.RunToEnd());
        REQUIRE(game.Ran.size() == 4);
        offers.insert(game.Ran.back());
        CHECK(game.Ran == Names{First, Second, Gift, game.Ran.back()});

        game.Queue().InsertTaskAtLast(Gift, true);  // still the same arrival
        game.Queue().InsertTaskAtLast(First, true);
        REQUIRE(game.RunToEnd());
        CHECK(game.Ran.size() == 5);
        CHECK(std::exchange(game.Ran, {}).back() == First);
    }
    CHECK(offers == std::set<std::string>(std::begin(OfferTasks), std::end(OfferTasks)));
    CHECK(Save::Hotel().TaskGoal.Keys().empty());
}

TEST_CASE("an arrival takes one draw, however many tasks there are: a new event shifts nobody else's luck") {
    QueueGame game;
    Random::Instance().Seed(1);
    game.Queue().StartTask();
    Random expected(1);
    expected.Next();
    CHECK(Random::Instance().Next() == expected.Next());
}

TEST_CASE("home's queue waits as long as a task holds it, and goes on by itself afterwards") {
    QueueGame game;
    Hold hold;
    bool isOver = false;
    Action release;
    SUBCASE("a window that never reports") {
        game.Add(First, [] { UIManager::Instance().OpenWindow(SomeWindow); });
        release = [&] { game.Click("BaseBoard/CloseButton"); };
    }
    SUBCASE("an animation, although the task has reported") {
        game.Add(First, [&] {
            hold = game.Queue().ChangeChokeTaskEvent(true);
            game.Queue().CompleteTaskNode(First);
        });
        release = [&] { hold.Release(); };
    }
    SUBCASE("a guide") {
        game.Add(First, [] { s_isGuideShown = true; });
        release = [] { s_isGuideShown = false; };
    }
    SUBCASE("a wait of its own, which another task's report doesn't end") {
        game.Add(First, [&] { game.Queue().CompleteTaskNode(Second); }, [&] { return isOver; });
        release = [&] { isOver = true; };
    }
    SUBCASE("a wait of its own, which its report ends") {
        game.Add(First, [] {}, [] { return false; });
        release = [&] { game.Queue().CompleteTaskNode(First); };
    }
    game.Add(Second);

    game.Queue().StartTask();
    CHECK_FALSE(game.RunToEnd(3));
    CHECK(game.Ran == Names{First});
    release();
    CHECK(game.RunToEnd());
    CHECK(game.Ran == Names{First, Second});
}

TEST_CASE("a task that fails is reported, and the next one has its turn") {
    QueueGame game;
    auto fail = []() -> bool { throw std::runtime_error("out of order"); };
    std::string stage;
    SUBCASE("Condition") { stage = "Condition", game.Queue().RegiterTaskNode({First, fail}); }
    SUBCASE("Execute") {
        stage = "Execute", game.Add(First, [=] { fail(); });
    }
    SUBCASE("Wait") {
        stage = "Wait", game.Add(First, [] {}, fail);
    }
    game.ExpectError(Format("{0} {1}: out of order", First, stage));
    game.Add(Second);

    game.Queue().StartTask();
    CHECK(game.RunToEnd());
    CHECK(game.Ran.back() == Second);
}

TEST_CASE("a task may stop the queue from inside, and a new cycle then runs alone") {
    QueueGame game;
    game.Add(First, [&] {
        if (game.Ran.size() == 1) game.Queue().StopTask();
    });
    game.Add(Second);
    game.Queue().StartTask();
    REQUIRE(game.RunUntil([&] { return !game.Ran.empty(); }));
    CHECK_FALSE(game.Queue().IsInCheckTask());
    CHECK(game.Queue().CurrentTaskName().empty());

    game.Queue().StartTask();
    CHECK(game.RunToEnd());
    CHECK(game.Ran == Names{First, First, Second});
}

TEST_CASE("a task that the player keeps leaving comes ever more seldom, but not one whose guide has led away") {
    QueueGame game;
    bool isOver = false, leadsAway = false;
    SUBCASE("left") {}
    SUBCASE("led away") { leadsAway = true; }
    game.Add(First, [&] { isOver = false; }, [&] { return isOver; });

    constexpr int visits = 120, mostRuns = 11;
    for (int visit = 0; visit < visits; ++visit) {
        game.Queue().StartTask();
        game.Frames(5);
        isOver = leadsAway;
        game.Queue().StopTask();
    }
    CHECK(game.Ran.size() == (leadsAway ? visits : mostRuns));
    CHECK(Save::Hotel().TaskGoal.Get(First) == (leadsAway ? 0 : mostRuns));

    game.Restart();
    CHECK_FALSE(Save::Hotel().TaskGoal.Has(First));
}

TEST_CASE("a task can be put in late: once a visit unless it is to be repeated, and not after home was left") {
    QueueGame game;
    bool isOver = false;
    game.Add(First);
    game.Add(Second, [] {}, [&] { return isOver; });
    CHECK_FALSE(game.Queue().InsertTaskAtLast("NotInTheTable"));
    CHECK(game.Queue().InsertTaskAtLast(First));
    CHECK_FALSE(game.Queue().InsertTaskAtLast(First));
    CHECK(game.RunToEnd());
    CHECK(game.Ran.size() == 1);

    CHECK(game.Queue().InsertTaskAtLast(First, true));
    CHECK(game.RunToEnd());
    CHECK(game.Ran.size() == 2);

    game.Queue().InsertTaskAtLast(Second, true);
    REQUIRE(game.RunUntil([&] { return game.Ran.back() == Second; }));
    CHECK_FALSE(game.Queue().InsertTaskAtLast(Second));
    CHECK(game.Queue().InsertTaskAtLast(Second, true));
    isOver = true;
    CHECK(game.RunToEnd());
    CHECK(game.Ran.size() == 4);

    game.Queue().StopTask();
    game.Queue().InsertTaskAtLast(First, true);
    game.Run(1);
    CHECK(game.Ran.size() == 4);
}

TEST_CASE("all entrances show their gains at once, and the queue gives them three seconds") {
    struct Entrance : TaskSystem::ICheckButtonGainEffect {
        bool CheckDoGainEffect() override { return ++Asked == 1; }
        int Asked = 0;
    };
    QueueGame game;
    auto& effects = TaskSystem::TaskCheckButtonGainEffect::Instance();
    Entrance one, other;
    auto gone = std::make_unique<Entrance>();
    for (Entrance* entrance : {&one, gone.get(), &one, &other}) effects.Register(*entrance);
    gone.reset();

    game.Queue().StartTask();
    CHECK_FALSE(game.RunToEnd(2.9));
    CHECK(game.RunToEnd(0.5));
    CHECK(one.Asked == 1);
    CHECK(other.Asked == 1);
}

TEST_CASE("the chain of checks runs the queue's tasks by their older names, one after the other") {
    QueueGame game;
    game.Add("PopDailyBonus", [] { UIManager::Instance().OpenWindow(SomeWindow); });
    game.Add("WinStreak2Model");
    auto& chain = WorldCheckModel::Instance();
    for (const char* name : {"CheckDailyBouns", "TempNext", "CheckWinStreak2"}) chain.AddData(chain.Named(name));

    chain.IsPauseCheck = true;
    chain.ContinueCheck();
    chain.ContinueCheck();
    game.Run(1);
    CHECK(game.Ran.empty());
    chain.IsPauseCheck = false;
    game.Run(1);
    CHECK(game.Ran == Names{"PopDailyBonus"});
    game.Click("BaseBoard/CloseButton");
    game.Run(1);
    CHECK(game.Ran == Names{"PopDailyBonus", "WinStreak2Model"});

    chain.RestartCheck();
    game.Run(1);
    CHECK(game.Ran.size() == 3);
}

TEST_CASE("a click that was meant for home doesn't answer a window that has just come up there") {
    QueueGame game;
    game.Add(First, [] { UIManager::Instance().OpenWindow(SomeWindow); });
    game.Queue().StartTask();
    REQUIRE(game.RunUntil([&] { return bool(game.Find("BaseBoard/CloseButton")); }));
    game.Run(0.3);  // it is there, and at rest
    game.Tap(*game.Find("BaseBoard/CloseButton"));
    game.Run(0.5);
    REQUIRE(game.Find("BaseBoard/CloseButton"));
    game.Tap(*game.Find("BaseBoard/CloseButton"));
    CHECK(game.RunUntil([&] { return !game.Find("BaseBoard/CloseButton"); }));
}
