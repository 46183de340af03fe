#include "debug/cheats/DebugModel.h"
#include "engine/motion/Animator.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/WholeRun.h"
#include "events/garden/GardenModel.h"
#include "events/garden/UIMain.h"
#include "events/passes/PassReports.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/home/UIMainGroupController.h"
#include "player/progress/HotelMapUtils.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/window/UIRoot.h"

namespace {

using namespace EventLevels;
using Activity::RewardBoxState;

// The shipped path: rounds of the nodes 1-5, 6-14 and 15-26. The chests of the last two hold 15 and 40 diamonds.
struct GardenPathGame : TestEvents {
    explicit GardenPathGame(TestStart start = {}) : TestEvents({.Types = {"OPS_EVENT_TYPE_GARDEN"}, .Game = start}) {
        REQUIRE(WaitFor("UINotice"));
        Run(0.5);
        Picture("notice");
        Click("UINotice/Root/CloseButton");
        Run(0.5);
    }
    static EventGarden::Model& Model() { return EventGarden::Model::Instance(); }
    static int Diamonds() { return HotelItemModel::Instance().ItemNumber(101); }
    static bool IsChestOpen() { return bool(Window(UINameConst::GiftBagWindow)); }

    static void Stand(int node, int viewed, int lastChest) {
        for (int step : {std::min(node, 26), node}) RunCheat("Garden path/Set the node", std::to_string(step));
        Model().GetData().NodeViewed = viewed;
        Model().GetData().LastGetRewardNode = lastChest;
    }
    bool WaitFor(const char* path) {
        return RunUntil([&] { return bool(Find(path)); });
    }
    void OpenPath() {
        ClickEntrance(*this, "EventGarden_UIEntrance");
        REQUIRE(WaitFor("UIEventGarden"));
    }
    // Taps chests away.
    void WatchWalk() {
        Run(0.6);
        for (int step = 0; step < 400 && EventGarden::UIMain::Get()->IsWalking(); ++step) {
            if (IsChestOpen()) TapAt({100, 400});
            Run(0.1);
        }
    }
    std::string Pose(const char* path) const { return Find(path)->Get<Animator>()->State(); }
    void Picture(const std::string& name) { TestGame::Picture("garden_" + name); }
    void GiveTables(const std::string& rows) {
        Activity::EventModel& run = Event();
        Model().InitFromServerData({run.ActivityId(), run.ActivityType(), run.StartTime(), run.EndTime(),
                                    run.RewardEndTime(), false, R"({"rewards": [)" + rows + "]}"});
    }
};

}  // namespace

TEST_CASE("a won level walks the garden path, and one that is lost or left leads back to the start of the round") {
    using End = void (*)(GardenPathGame&);
    End won = [](GardenPathGame& game) { Win(game); }, lost = [](GardenPathGame& game) { Lose(game); };
    End left = [](GardenPathGame&) {};
    const struct {
        const char* Name;
        int Node, LastChest;
        bool Warns;
        End Ends;
        int NodeAfter, RoundAfter;
        bool HasChest;
    } cases[] = {{"won", 3, 0, true, won, 4, 1, false},
                 {"lost", 4, 0, true, lost, 1, 1, false},
                 {"left", 8, 5, true, left, 6, 2, false},
                 {"lost on a first node", 6, 5, false, lost, 6, 2, false},
                 {"won on a chest", 5, 0, true, won, 6, 2, true},
                 {"lost behind a chest that waits", 8, 0, true, lost, 6, 2, true},
                 {"won on the last node", 26, 14, true, won, 27, 3, true},
                 {"lost before the last chest was fetched", 27, 14, false, lost, 27, 3, true},
                 {"lost after the last chest", 27, 26, false, lost, 27, 3, false}};
    GardenPathGame game;
    for (auto& one : cases) {
        INFO(std::string(one.Name));
        Enter(game);
        game.Stand(one.Node, one.Node, one.LastChest);
        CHECK(game.Model().NeedWarning(-1) == one.Warns);
        one.Ends(game);
        GoHome(game);
        CHECK(game.Model().CurNode() == one.NodeAfter);
        CHECK(game.Model().CurRound() == one.RoundAfter);
        CHECK(game.Model().HasRewardCanClaim() == one.HasChest);
    }

    game.Stand(8, 8, 5);
    HotelMapUtils::GetCurMapTheme()->NotAllowedActivities = {"GARDEN"};
    for (End ends : {won, lost, left}) {
        Enter(game);
        CHECK_FALSE(game.Model().NeedWarning(-1));
        ends(game);
        CHECK_FALSE(game.Model().WidgetNode());
        GoHome(game);
        CHECK(game.Model().CurNode() == 8);
    }

    game.ToNextRound();
    CHECK(game.Model().CurNode() == 1);
    CHECK(game.Model().GetRewardStatus(5) == RewardBoxState::NotClaim);
}

TEST_CASE("the portrait walks to the player's node, and stops at each chest to pay it") {
    PassReports reports{.Topics = {"Grade", "IconClick"}};
    GardenPathGame game(reports.Start());
    int diamonds = game.Diamonds();
    game.Stand(16, 13, 5);
    CHECK(game.Model().IsShowEntranceRedPoint());
    game.OpenPath();
    CHECK_FALSE(game.Model().IsShowEntranceRedPoint());
    CHECK(game.Pose("Node9") == "checkmark");
    CHECK_FALSE(game.TryClick("ReturnBtn", 2));
    REQUIRE(game.RunUntil(game.IsChestOpen));
    CHECK(game.Model().NodeViewed() == 15);
    CHECK(game.Diamonds() == diamonds + 15);

    game.WatchWalk();
    game.Picture("main");
    CHECK(game.Pose("Node15") == "finish");
    CHECK(game.Pose("Node16") == "waiting");
    CHECK(game.Pose("Chest14/Bonus/Box/Blue") == "open_normal");
    CHECK(game.Find("Node16")->Position().X == doctest::Approx(game.Find("PlayBtn")->Position().X).epsilon(0.01));
    CHECK(reports.AllAfter(game) ==
          PassReports::Lines{"ActivityIconClick GARDEN ", "ActivityGrade GARDEN 16", "ActivityGrade GARDEN 16"});
    game.Click("ReturnBtn");
    game.Run(0.5);

    game.Stand(15, 21, 14);
    game.OpenPath();
    game.WatchWalk();
    CHECK(game.Model().NodeViewed() == 15);
    CHECK(game.Pose("Node16") == "normal");
    CHECK(game.Diamonds() == diamonds + 15);
    game.Click("PlayBtn");
    CHECK(game.RunUntil([&] { return bool(game.Window(UINameConst::LevelObjUI)); }));
}

TEST_CASE("the garden's chests pay once, wherever the game is cut off, and the last one closes the event") {
    GardenPathGame game;
    int diamonds = game.Diamonds();
    game.Stand(27, 26, 14);
    game.Restart();
    auto playOn = [&] {
        game.FetchList();
        if (game.Model().IsActivityOpened()) {
            REQUIRE(game.WaitFor("UIEventGarden"));  // by itself, for a chest waits
            game.WatchWalk();
            game.Picture("end");
            game.Click("ReturnBtn");
        }
        game.Run(1);
        CHECK(game.Diamonds() == diamonds + 40);
        CHECK(game.Model().GetCurrentActivityId() == "");
        CHECK_FALSE(game.Model().EntranceNode());
    };
    CHECK(game.CutOffAtEverySave(playOn, playOn) >= 3);
}

TEST_CASE("the garden is walked from its notice to its last chest, cut off at every save" *
          WholeRun::OnlyInLongForm()) {
    GardenPathGame game;
    const WholeRun::Ledger atStart;
    auto fetchChests = [&] {
        game.Run(1);
        if (game.Find("UINotice")) game.Click("UINotice/Root/ConfirmButton");
        if (game.Model().HasRewardCanClaim()) REQUIRE(game.WaitFor("UIEventGarden"));
        if (EventGarden::UIMain::Get()) {
            game.WatchWalk();
            game.Click("ReturnBtn");
            game.Run(0.5);
        }
        WholeRun::Ledger ledger = atStart;
        for (const auto& node : game.Model().ConfigsList()) {
            if (node->NodeIndex <= WholeRun::Wins()) ledger.EarnAll(node->ItemId, node->ItemCount);
        }
        ledger.CheckPaid();
        REQUIRE(game.Model().CurNode() == WholeRun::Wins() + 1);
    };
    auto playOn = [&](int levels) {
        fetchChests();
        for (; levels > 0 && game.Model().IsActivityOpened(); --levels) {
            WholeRun::WinLevel(game);
            fetchChests();
        }
    };
    auto script = [&] {
        game.Restart(86'400);
        game.FetchList();
        REQUIRE(game.WaitFor("UINotice"));
        playOn(26);
        CHECK(game.Model().IsAllRewardClaimed());
    };
    int cuts = game.CutOffAtEverySave(script, [&] {
        game.FetchList();
        playOn(1);
    });
    CHECK(cuts > 26);
}

TEST_CASE("a garden that ends during the walk leaves the screen free") {
    GardenPathGame game;
    game.Stand(4, 1, 0);
    game.OpenPath();
    game.Run(1.5);
    game.ToEnd();
    game.Run(1);
    CHECK_FALSE(game.Find("UIEventGarden"));
    CHECK(game.TryClick("IntegrationButton", 3));
}

TEST_CASE("beside a level, the bar leads to the round's chest") {
    const struct {
        int Node;
        bool IsResult;
        int Now, Goal;
    } cases[] = {{1, false, 0, 5},  {4, false, 3, 5},    {4, true, 3, 5},
                 {6, false, 5, 14}, {27, false, 26, 26}, {33, true, 26, 26}};
    GardenPathGame game;
    for (auto& one : cases) {
        CAPTURE(one.Node);
        game.Stand(one.Node, one.Node, 0);
        CHECK(game.Model().WayToChest(one.IsResult).Now == one.Now);
        CHECK(game.Model().WayToChest(one.IsResult).Goal == one.Goal);
    }

    game.Stand(5, 5, 0);
    Enter(game);
    Win(game);
    CHECK(game.Text("UISchedule/Root/Text") == "4/5");
    CHECK_FALSE(game.Find("UISchedule/Root/vfx_BG"));
    game.Run(3);
    CHECK(game.Text("UISchedule/Root/Text") == "5/5");
    CHECK(game.Find("UISchedule/Root/vfx_BG"));
    game.Click("UISchedule/Root/ScheduleButton");
    game.Run(0.5);
    game.Picture("result");
}

TEST_CASE("giving a level up shows the way back before it is left") {
    GardenPathGame game;
    game.Stand(9, 9, 5);
    Enter(game);
    AskToQuit(game);
    game.Run(1);
    game.Picture("warning");
    auto bar = [&] { return game.Find("ContentGroup/Progress")->Get<Slider>()->Value(); };
    CHECK(bar() == doctest::Approx(0.375));
    CHECK(game.Find("NodeRoot")->ChildCount() == 9);
    game.Click("UIWarning/Root/CloseButton");
    CHECK_FALSE(Level().IsPause);

    AskToQuit(game);
    game.Click("BottomGroup/Quit");
    game.Run(5.2);
    CHECK(bar() == doctest::Approx(0));
    CHECK(game.Model().CurNode() == 9);
    game.Run(3);
    if (ClientMgr::Instance().IsInTheGame) GoHome(game);
    CHECK(game.Model().CurNode() == 6);
}

TEST_CASE("the garden's notice comes once a day, and guides lead from it along the path") {
    GardenPathGame game;
    game.Restart();
    game.FetchList();
    game.Run(2);
    CHECK_FALSE(game.Find("UINotice"));

    game.Restart(86'400);
    game.FetchList();
    REQUIRE(game.WaitFor("UINotice"));
    auto& guides = HotelWorldGuideManager::Instance();
    guides.OpenGuide = true;
    game.Model().RepeatGuides();
    game.Run(2);
    game.Picture("guide0");
    REQUIRE(guides.IsRunning());
    game.Tap(*game.Find("ConfirmButton"));
    for (int step = 1; step <= 4; ++step) {
        game.Run(2.5);
        game.Picture(Format("guide{0}", step));
        CHECK(guides.IsRunning());
        game.TapAt({100, 400});
    }
    game.Run(1);
    CHECK_FALSE(guides.IsRunning());
    game.Click("Chest5/Bonus");
    game.Run(0.5);
    game.Picture("tip");
    game.Click("HelpBtn");
    game.Run(1);
    game.Picture("help");
    CHECK(game.Find("UIHelp"));
}

TEST_CASE("tables of the garden that can't be walked or paid are refused") {
    GardenPathGame game;
    for (const char* rows :
         {R"({"Round": 1, "NodeIndex": 1}, {"Round": 1, "NodeIndex": 3})",
          R"({"Round": 1, "NodeIndex": 1}, {"Round": 3, "NodeIndex": 2})", R"({"Round": 0, "NodeIndex": 1})",
          R"({"Round": 1, "NodeIndex": 1, "Chest": 1, "ItemId": [101, 601], "ItemCount": [1]})"}) {
        CHECK_THROWS(game.GiveTables(rows));
    }
    game.GiveTables(R"({"Round": 1, "NodeIndex": 2}, {"Round": 1, "NodeIndex": 1})");
    CHECK(game.Model().IsActivityOpened());
    CHECK(game.Model().WayToChest(false).Goal == 5);
}
