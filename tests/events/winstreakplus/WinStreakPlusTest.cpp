/*
 * Plays the snowman ladder, where wins in a row climb through three rounds and boxes on the way
 * pay out. The model holds where the player stands, and beside it what the window has last shown
 * and paid; Stand and HaveSeen set the two by cheat, and the gap between them is what the next
 * window plays and pays. OpenLadder, Watch and Close then walk through that window. The cases
 * compare bar, boxes and diamonds with that gap, also after losses, cut-offs and changed tables.
 */
#include "debug/cheats/DebugModel.h"
#include "engine/data/Json.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/winstreakplus/UIMain.h"
#include "events/winstreakplus/WinStreakPlusModel.h"
#include "level/facts/GameBIManager.h"
#include "level/orders/OrderAttrManager.h"
#include "player/progress/HotelMapUtils.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/window/UIRoot.h"

namespace {

using namespace EventLevels;

// The shipped rounds take 5, 10 and 15 wins. Diamonds lie at the top of the second (12), and at 10 and 15 of the third
// (10, 30).
struct SnowmanGame : TestEvents {
    SnowmanGame() : TestEvents("OPS_EVENT_TYPE_WINSTREAK_PLUS") {
        // The first start brings a notice, which has to be closed before the home screen can be
        // clicked.
        REQUIRE(WaitFor("UINotice"));
        Run(0.5);
        Picture("snowman_notice");
        Click("UINotice/Root/CloseButton");
        Run(0.5);
    }
    static WinStreakPlus::Model& Model() { return WinStreakPlus::Model::Instance(); }
    static int Diamonds() { return HotelItemModel::Instance().ItemNumber(101); }
    static bool IsChestOpen() { return bool(Window(UINameConst::GiftBagWindow)); }

    // Sets the true position, not what the window has shown, so boxes between the two are still to
    // be paid.
    static void Stand(int round, int wins) {
        RunCheat("Snowman streak/Set the round", std::to_string(round));
        RunCheat("Snowman streak/Set the wins", std::to_string(wins));
    }
    // Sets the paid wins along with the seen ones, so that boxes up to this point are not paid
    // again.
    static void HaveSeen(int round, int wins) {
        RunCheat("Snowman streak/Set the seen round", std::to_string(round));
        RunCheat("Snowman streak/Set the seen wins", std::to_string(wins));
        RunCheat("Snowman streak/Set the paid wins", std::to_string(wins));
    }
    void OpenLadder() {
        ClickEntrance(*this, "EventWinStreakPlus_UIEntrance");
        REQUIRE(WaitFor("UIWinStreakPlus"));
    }
    // Taps chests away.
    void Watch() {
        Run(0.6);
        // A mask lies over the screen while the ladder plays its steps. The loop goes on until
        // neither mask nor chest is left, for at most 600 steps of a tenth of a second, about a
        // minute.
        for (int step = 0; step < 600 && (UIMask::MaskCount() > 0 || IsChestOpen()); ++step) {
            if (IsChestOpen()) TapAt({100, 400});
            Run(0.1);
            // With no chest open, one more frame lets the next step begin before the loop looks
            // again.
            if (!IsChestOpen()) Frames(1);
        }
    }
    void Close() {
        Click("UIWinStreakPlus/Root/CloseButton");
        Run(0.5);
    }
    float Bar() const { return Find("ShowGroup/Slider")->Get<Slider>()->Value(); }
    void GiveSteps(const std::string& rows) { GiveTables(R"({"rewards": [)" + rows + "]}"); }
};

}  // namespace

TEST_CASE("the top of a round leads to the next one, the last stays full, and a loss leaves the round as it is") {
    using End = void (*)(SnowmanGame&);
    // Lambdas without captures turn into the plain function pointers that the table below stores.
    End won = [](SnowmanGame& game) { Win(game), GoHome(game); };
    End lost = [](SnowmanGame& game) { Lose(game), GoHome(game); };
    End left = [](SnowmanGame& game) { GoHome(game); };
    // The fifth win of round 1 leads to round 2 with 0 wins, while the last round stays at 15. A
    // loss clears the wins but keeps the round, and leaving without a streak is not counted as a
    // failure.
    const struct {
        const char* Name;
        int Round, Wins, Golden;
        End Ends;
        int RoundAfter, WinsAfter, Failures;
    } cases[] = {{"won at the top", 1, 4, 2, won, 2, 0, 0},
                 {"won with the last round full", 3, 15, 0, won, 3, 15, 0},
                 {"lost", 2, 4, 2, lost, 2, 0, 1},
                 {"left without a streak", 2, 0, 0, left, 2, 0, 0}};
    SnowmanGame game;
    for (auto& one : cases) {
        INFO(std::string(one.Name));
        // The rows share one game, so position and failures of the row before must be cleared
        // first.
        RunCheat("Snowman streak/Reset");
        game.Stand(one.Round, one.Wins);
        Enter(game);
        CHECK(OrderAttrManager::Instance().GetOrderCountRemain(OrderAttrType::WinStreakPlus) == one.Golden);
        CHECK(game.Model().NeedWarning() == (one.Wins > 0));
        one.Ends(game);
        CHECK(game.Model().Round() == one.RoundAfter);
        CHECK(game.Model().Wins() == one.WinsAfter);
        CHECK(game.Model().GetData().LevelFailAmount == one.Failures);
    }
}

TEST_CASE("the ladder reports its round, and has no widget in a hotel whose theme doesn't allow it") {
    SnowmanGame game;
    game.Stand(3, 3);
    // Set before entering, so that the level is started under the changed theme; the streak is
    // still reported there.
    HotelMapUtils::GetCurMapTheme()->NotAllowedActivities = {"WINSTREAK_PLUS"};
    Enter(game);
    Win(game);
    CHECK(Json::Parse(GameBIManager::Instance().LevelInfo.WinStreakPlusLevel)["turns"].Text() == "3");
    CHECK_FALSE(game.Model().WidgetNode());
}

TEST_CASE("the win that completes a round is shown as its top, and home pays it and raises the snowman") {
    SnowmanGame game;
    game.Stand(2, 9);
    // Position and last view agree at 9 wins, so the level's win is the one step left for home to
    // show.
    game.HaveSeen(2, 9);
    Enter(game);
    Win(game);
    game.Run(3);
    game.Picture("snowman_result");
    // The position itself moves on to round 3 with 0 wins, but the result must show the 10 that
    // were reached.
    CHECK(game.Text("UISchedule/Root/Text") == "Wins in a row: 10");
    GoHome(game);
    REQUIRE(game.RunUntil([&] {
        UIManager::Instance().CloseWindow(UINameConst::UpgradeUI, true);
        return bool(game.Find("UIWinStreakPlus"));
    }));
    int diamonds = game.Diamonds();
    // The window starts from the old view, 9 / 10 = 0.9, and raises the snowman only while it is
    // watched.
    CHECK(game.Bar() == doctest::Approx(0.9));
    CHECK_FALSE(game.Find("SnowGroup/Level2"));
    game.Watch();
    CHECK(game.Diamonds() == diamonds + 12);
    CHECK(game.Find("SnowGroup/Level2"));
    CHECK(game.Text("ShowGroup/Round") == "Round 3/3");
    // One line for each win of the third round, which takes 15.
    CHECK(game.Find("LineGroup")->ChildCount() == 15);
    CHECK(game.Bar() == 0);
}

TEST_CASE("a lost streak takes the bar down, and boxes that were paid stay open") {
    SnowmanGame game;
    int diamonds = game.Diamonds();
    game.Stand(3, 12);
    // From 2 wins in round 2 to 12 in round 3 the ladder passes two boxes with diamonds: 12 at the
    // top of round 2 and 10 at the tenth win of round 3, 22 together.
    game.HaveSeen(2, 2);
    game.OpenLadder();
    game.Watch();
    game.Picture("snowman_main");
    CHECK(game.Diamonds() == diamonds + 22);
    CHECK(game.Bar() == doctest::Approx(0.8));
    game.Click("HelpButton");
    game.Run(1);
    game.Picture("snowman_help");
    game.TapAt({667, 375});
    game.Close();

    // First the streak is lost, then it is back at 10. Just the loss asks for the window by
    // itself, and the box at 10 stays marked as passed both times without paying again.
    for (int wins : {0, 10}) {
        game.Stand(3, wins);
        CHECK(game.Model().CheckAutoPop() == (wins == 0));
        game.OpenLadder();
        game.Watch();
        CHECK(game.Bar() == doctest::Approx(wins / 15.0));
        CHECK(game.Find("Box10/Point1/Pass"));
        CHECK_FALSE(game.Model().CheckAutoPop());
        game.Close();
    }
    CHECK(game.Diamonds() == diamonds + 22);
}

TEST_CASE("the ladder's boxes pay once, wherever the game is cut off, and the last one closes the event") {
    SnowmanGame game;
    int diamonds = game.Diamonds();
    // From round 2 to the very top lie 12 + 10 + 30 = 52 diamonds, counted once however often the
    // play is cut off.
    game.Stand(3, 15);
    game.HaveSeen(2, 4);
    game.Run(2);
    auto playOn = [&] {
        game.FetchList();
        // After a cut behind the last box the event may already be over; then just the final state
        // is checked.
        if (game.Model().IsActivityOpened()) {
            // The window may come by itself within a second; if not, the entrance leads to it.
            if (!game.RunUntil([&] { return bool(game.Find("UIWinStreakPlus")); }, 1)) game.OpenLadder();
            game.Watch();
            game.Picture("snowman_done");
            CHECK_FALSE(game.Find("SnowGroup/Level0"));
            game.Click("BottomGroup/OKButton");
        }
        game.Run(1);
        CHECK(game.Diamonds() == diamonds + 52);
        CHECK(game.Model().GetCurrentActivityId() == "");
        CHECK_FALSE(game.Model().EntranceNode());
    };
    CHECK(game.CutOffAtEverySave(playOn, playOn) >= 5);
}

TEST_CASE("leaving a level warns of the ladder's streak, which only quitting costs") {
    SnowmanGame game;
    game.Stand(2, 3);
    Enter(game);
    AskToQuit(game);
    REQUIRE(game.WaitFor("UIWarning"));
    CHECK(game.Text("UIWarning/Root/CountText") == "x3");
    game.Run(0.6);
    game.Picture("snowman_warning");
    game.Click("BottomGroup/Continue");
    game.Run(0.6);
    // Going on with the level costs nothing, neither the streak nor the pause.
    CHECK(game.Model().Wins() == 3);
    CHECK_FALSE(Level().IsPause);

    AskToQuit(game);
    game.Click("BottomGroup/Quit");
    // The loss arrives some time after the click, so it is waited for.
    CHECK(game.RunUntil([&] { return game.Model().Wins() == 0; }));
}

TEST_CASE("tables of the ladder that can't be climbed are refused, and shorter ones pay nothing twice") {
    SnowmanGame game;
    game.Stand(3, 1);
    // Refused are a ladder that starts with round 2, a step at 0 wins, one at a million wins, and
    // a second list of items without counts.
    for (const char* rows : {R"({"Id": 1, "Round": 2, "WinTimes": 1})", R"({"Id": 1, "Round": 1, "WinTimes": 0})",
                             R"({"Id": 1, "Round": 1, "WinTimes": 1000000})",
                             R"({"Id": 1, "Round": 1, "WinTimes": 1, "ItemId2": [101]})"}) {
        CHECK_THROWS(game.GiveSteps(rows));
    }

    // Announced before the tables are loaded, since the repeated id is reported during the load.
    // Unlike the rows above, it doesn't make the load throw.
    game.ExpectError("Id(1) repeated");
    game.GiveSteps(
        R"({"Id": 1, "Round": 1, "WinTimes": 2, "ItemId": [101], "ItemCount": [1], "ItemId2": [101], "ItemCount2": [7]},
                       {"Id": 1, "Round": 1, "WinTimes": 9}, {"Id": 2, "Round": 1, "WinTimes": 3})");
    int diamonds = game.Diamonds();
    game.OpenLadder();
    game.Watch();
    // The player stood in round 3, beyond the single round of the new table. The window pays
    // exactly the 7 of ItemCount2, without the 1 of ItemCount, and the ladder is then finished.
    CHECK(game.Diamonds() == diamonds + 7);
    CHECK_FALSE(game.Model().IsActivityOpened());
}
