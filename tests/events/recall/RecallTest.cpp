#include "TestPayments.h"
#include "debug/cheats/DebugModel.h"
#include "engine/ui/Canvas.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/recall/RecallModel.h"
#include "events/recall/UIRecallBundle.h"
#include "events/recall/UIRecallTask.h"
#include "level/Player.h"
#include "player/wallet/HotelItemModel.h"

namespace {

using namespace EventLevels;
using enum RecallModel::TaskStatus;

constexpr int64_t OneDay = 86'400;

// As shipped it takes 7 days away, then 14, then 30, and lasts 7. The first gift has 10 diamonds, the first task (two
// wins) 5, the bundle 80.
struct RecallGame : TestEvents {
    RecallGame() : TestEvents(TestEventsStart{.Game = {.BeforeEachStart = [] { Model().NoticesAbsence = true; }}}) {}
    static RecallModel& Model() { return RecallModel::Instance(); }
    static int Diamonds() { return HotelItemModel::Instance().ItemNumber(101); }

    bool IsWelcomedAfter(int64_t seconds) {
        Restart(seconds);
        Run(0.5);
        return Model().IsEventOpen();
    }
    void TakeGift() {
        REQUIRE(WaitFor("UIRecallLogin/Root/Tips"));
        Run(0.4);
        Picture("recall_login");
        Click("UIRecallLogin/Shade");
    }
    void CloseTasks() {
        Click("UIRecallTask/Root/CloseButton");
        Run(0.5);
    }
    void ComeBack() {
        REQUIRE(IsWelcomedAfter(8 * OneDay));
        TakeGift();
        CloseTasks();
    }
    void TapChestAway() {
        REQUIRE(WaitFor("ListGiftBag"));
        Run(0.5);
        auto tasks = Window(UIRecallTask::Path)->Host().Get<CanvasGroup>();
        CHECK((tasks && tasks->Alpha == 0));  // they stay out of its way
        for (int i = 0; i < 40 && Find("ListGiftBag"); ++i) {
            TapAt({100, 400});
            Run(0.3);
        }
        Run(0.5);
    }
};

}  // namespace

TEST_CASE("only a player who was really away is welcomed, and each time after a longer absence") {
    RecallGame game;
    for (int visit = 0; visit < 4; ++visit) CHECK_FALSE(game.IsWelcomedAfter(3 * OneDay));
    CHECK_FALSE(game.IsWelcomedAfter(7 * OneDay - 600));
    REQUIRE(game.IsWelcomedAfter(7 * OneDay));
    game.TakeGift();
    CHECK(game.IsWelcomedAfter(7 * OneDay - 600));
    CHECK_FALSE(game.IsWelcomedAfter(8 * OneDay));
    CHECK_FALSE(game.Find("UIRecallTaskButton"));
    REQUIRE(game.IsWelcomedAfter(14 * OneDay));
    CHECK(game.Model().LoginBonusTimes() == 0);
    CHECK_FALSE(game.IsWelcomedAfter(29 * OneDay));
    CHECK(game.Model().GetDay() == 29);
    CHECK(game.IsWelcomedAfter(30 * OneDay));
}

TEST_CASE("the welcome has one gift a day, skips none, and pays one that was shown when time ran out") {
    RecallGame game;
    int diamonds = game.Diamonds();
    REQUIRE(game.IsWelcomedAfter(8 * OneDay));
    REQUIRE(game.WaitFor("UIRecallLogin"));
    game.Run(1);
    game.TapAt({600, 400});
    CHECK(game.Diamonds() == diamonds);
    game.TakeGift();
    game.TapAt({600, 400});
    CHECK(game.Diamonds() == diamonds + 10);
    game.CloseTasks();
    CHECK_FALSE(game.Model().LoginCanGetReward());
    CHECK_FALSE(game.Model().CheckAutoPopTask());

    REQUIRE(game.IsWelcomedAfter(2 * OneDay));
    CHECK(game.Model().DueLoginGift()->Config->Day == 2);
    CHECK(std::vector{game.Model().TaskGetStatus(0), game.Model().TaskGetStatus(2), game.Model().TaskGetStatus(3),
                      game.Model().TaskGetStatus(7)} == std::vector{Miss, Doing, Locked, None});
    REQUIRE(game.WaitFor("UIRecallLogin/Root/Tips"));
    game.PassDays(5);
    CHECK_FALSE(game.Model().IsEventOpen());
    game.TakeGift();
    CHECK(game.Model().LoginBonusTimes() == 2);
    game.Run(2);
    CHECK_FALSE(game.Find("UIRecallTaskButton"));
    CHECK_FALSE(game.Find("UIRecallBundleButton"));
}

TEST_CASE("won levels count for the task of the welcome, and home pays it") {
    RecallGame game;
    game.ComeBack();
    game.Picture("recall_home");
    for (int wins : {1, 2}) {
        Enter(game);
        Win(game);
        REQUIRE(game.WaitFor("UIRecallTaskSchedule"));
        CHECK(game.Text("UIRecallTaskSchedule/Root/Text") == Format("{0}/2", wins - 1));
        game.Run(4);
        CHECK(game.Text("UIRecallTaskSchedule/Root/Text") == Format("{0}/2", wins));
        GoHome(game);
    }
    int diamonds = game.Diamonds();
    game.TapChestAway();
    CHECK(game.Diamonds() == diamonds + 5);
    CHECK(game.Find("Day1/Received"));
    game.CloseTasks();

    game.PassDays(3);  // to the coins
    Enter(game);
    REQUIRE(Player(game).PlayUntil([] { return Level().GetCurrent(eConditionType::Money) > 0; }));
    Win(game);
    CHECK(game.Model().GetDataTask()->TaskProgress == std::min(800, Level().GetCurrent(eConditionType::Money)));
    REQUIRE(game.WaitFor("vfx_FlyTrail"));
    game.Run(0.7);
    game.Picture("recall_result");
    RunCheat("Welcome back/Complete the task");  // the level may have brought less
    GoHome(game);
    game.TakeGift();
    game.TapChestAway();
    game.Run(1);
    CHECK(game.Find("Day2/Locked/Missed"));
    game.Click("Days/Day6");
    game.Run(0.5);
    game.Picture("recall_tasks");
}

TEST_CASE("the gift of the day is paid exactly once, wherever the game is cut off") {
    RecallGame game;
    int diamonds = game.Diamonds();
    REQUIRE(game.IsWelcomedAfter(8 * OneDay));
    auto take = [&] {
        game.Run(0.5);
        if (game.Model().LoginCanGetReward()) game.TakeGift();
        game.Frames(2);
        CHECK(game.Diamonds() == diamonds + 10);
        CHECK(game.Model().LoginBonusTimes() == 1);
    };
    CHECK(game.CutOffAtEverySave(take, take) >= 1);
}

TEST_CASE("a reached task is paid exactly once") {
    RecallGame game;
    game.ComeBack();
    int diamonds = game.Diamonds();
    RunCheat("Welcome back/Complete the task");
    SUBCASE("when its day ends while the bar runs") {
        REQUIRE(game.WaitFor("UIRecallTask"));
        game.Run(1);
        game.PassDays(1);
        game.TapChestAway();
        CHECK(game.Diamonds() == diamonds + 5);
    }
    SUBCASE("wherever the game is cut off") {
        auto goOn = [&] {
            game.Run(5);
            CHECK(game.Diamonds() == diamonds + 5);
            CHECK(game.Model().TaskGetStatus() == Done);
        };
        CHECK(game.CutOffAtEverySave([&] { game.TapChestAway(); }, goOn) >= 2);
    }
}

TEST_CASE("the bundle of the welcome is sold twice, and a late payment still brings it") {
    RecallGame game;
    game.ComeBack();
    int diamonds = game.Diamonds();
    ClickEntrance(game, "UIRecallBundleButton");
    for (int bought : {1, 2}) {
        game.Run(0.6);
        game.Picture("recall_bundle");
        game.Click("UIRecallBundle/Root/Button");
        Pay(game);
        game.Run(2);
        CHECK(game.Diamonds() == diamonds + 80 * bought);
    }
    CHECK_FALSE(game.Window(UIRecallBundle::Path));
    CHECK_FALSE(game.Find("UIRecallBundleButton"));

    game.PassDays(7);
    game.Model().OnPurchase(22);
    CHECK(game.Diamonds() == diamonds + 240);
}
