/*
 * Plays the win streak event, in which wins in a row fill a bar and open boxes, while the streak
 * also turns orders golden. StreakGame closes the first window and sets a streak through the
 * model, so a case begins at the number of wins it needs. From there wins and losses go through
 * real levels, the result screen and home, where the window moves its bar and pays the boxes.
 * Other cases hand in tables of their own, or break the game off, to check the order of boxes and
 * that each pays once.
 */
#include "config/world/WorldConfigModel.h"
#include "debug/cheats/DebugModel.h"
#include "engine/data/Json.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/WholeRun.h"
#include "events/common/frame/Model.h"
#include "events/common/frame/ProxyCustom.h"
#include "events/common/frame/Utils.h"
#include "events/winstreak/UIMain.h"
#include "events/winstreak/WinStreak2Model.h"
#include "level/Player.h"
#include "level/facts/GameBIManager.h"
#include "level/guests/Guest.h"
#include "level/guests/PatienceTimer.h"
#include "level/orders/OrderAttrManager.h"
#include "meta/TestProgress.h"
#include "meta/home/UIMainGroupController.h"
#include "player/progress/HotelMapUtils.h"
#include "player/wallet/HotelItemModel.h"

namespace {

using namespace EventLevels;
using WinStreak2::UIMain;

// Diamonds is an item id; Longest is the number of wins at which the shipped streak stops. The bar
// shows wins divided by it, so 4 wins read 0.2 and 12 read 0.6.
constexpr int Diamonds = 101, Longest = 20;

// Its window of the first day has been seen.
struct StreakGame : TestEvents {
    explicit StreakGame(int wins = 0) : TestEvents("OPS_EVENT_TYPE_WIN_STREAK2") {
        // The click also proves that the window came up by itself on the first day.
        Click("UIWinStreak/Root/CloseButton");
        Run(0.5);
        Model().Debug_SetWinTimes(wins);
        // Kept equal to the streak, so that the game starts with no win or loss still to be shown.
        Model().LastWinCount = wins;
    }
    static WinStreak2::WinStreak2Model& Model() { return WinStreak2::WinStreak2Model::Instance(); }
    static int Streak() { return Model().GetWinLevelContinuousAmount(); }
    static int Owned(int item) { return HotelItemModel::Instance().ItemNumber(item); }
    float Bar(const char* path) const { return Find(path)->Get<Slider>()->Value(); }
    // Taps up to 30 times, half a second apart, until the window has closed behind the chest. The
    // bound keeps a stuck window from hanging the test, and the check then reports it.
    void TapThroughChest() {
        for (int taps = 0; taps < 30 && Window(UIMain::Path); ++taps) {
            TapAt({100, 400});
            Run(0.5);
        }
        CHECK_FALSE(Window(UIMain::Path));
    }
};

}  // namespace

TEST_CASE("a streak stops at its longest, and has no widget in a hotel whose theme doesn't allow it") {
    StreakGame game(Longest);
    for (bool isAllowed : {true, false}) {
        // The theme is changed before the level is entered and stays so, which is why the allowed
        // round comes first.
        if (!isAllowed) HotelMapUtils::GetCurMapTheme()->NotAllowedActivities = {"WIN_STREAK2"};
        Enter(game);
        // The streak is already 20, so the win that follows must leave it at 20.
        CHECK(game.Streak() == Longest);
        Win(game);
        CHECK(bool(game.Model().WidgetNode()) == isAllowed);
        GoHome(game);
        CHECK(game.Streak() == Longest);
    }
}

TEST_CASE("a win in the very frame in which the player closes the game counts for the streak") {
    StreakGame game(2);
    Enter(game);
    int level = ClientMgr::Instance().CurLevelId();
    // The routine of the win is started by hand and given a single frame, so the restart falls
    // between the saved win and its arrival at the streak.
    Routines::Start(WholeRun::WinWithoutChapterChest());
    game.Frames(1);
    // If the streak were already 3 here, the case would no longer test the gap, so it stops.
    REQUIRE(game.Streak() == 2);  // it is still on the bus

    game.Restart();
    game.Run(1);
    CHECK(ClientMgr::Instance().CurLevelId() == level + 1);
    // The win was not lost with the process: after the restart the level has moved on and the
    // streak has caught up from 2 to 3.
    CHECK(game.Streak() == 3);
}

TEST_CASE("nobody joins the streak in the last hotel before its levels loop, but who has joined stays") {
    StreakGame game;
    WorldConfigModel::Instance().MaxMainLineMapId = 11;
    // The event is still open although the hotel limit was lowered, as this player is already in;
    // after the reset below the same place no longer lets him join.
    CHECK(game.Model().IsActivityOpened());
    RunCheat("Win streak/Reset");
    CHECK_FALSE(game.Model().IsActivityOpened());
    StandAt(11031);
    CHECK(game.Model().IsActivityOpened());
}

TEST_CASE("a streak turns orders golden, whose guests keep their patience") {
    StreakGame game(4);
    Enter(game);
    auto& orders = OrderAttrManager::Instance();
    CHECK(orders.GetOrderCountRemain(OrderAttrType::WinStreak2) == 2);

    Ref<Guest> golden;
    // Places in the guest list can be empty, and a guest may have no orders yet, so both are
    // tested before the time. If several guests match, the last one is kept.
    auto findGolden = [&] {
        for (auto& guest : Level().CurrentGuestList) {
            if (guest && !guest->orders.empty() && guest->IsTimeStart()) golden = guest;
        }
        return bool(golden);
    };
    REQUIRE(Player(game).PlayUntil(findGolden));
    game.Run(3);
    game.Picture("streak_golden");
    // Three seconds have passed since the guest was found, so an ordinary timer would have moved
    // off 0.
    CHECK(golden->NeedsIndicator()->Get<PatienceTimer>()->RunTime() == 0);
    CHECK(golden->NeedsIndicator()->Get<Image>("Timer/Green/Background")->Picture()->Name == "m_goldorder");

    REQUIRE(Player(game).PlayUntil([&] { return orders.GetOrderCountFinished(OrderAttrType::WinStreak2) == 1; }));
    Win(game);
    const LevelInfo& report = GameBIManager::Instance().LevelInfo;
    CHECK(Json::Parse(report.ActivityData)["golden_orders_completed"].Text() == "1");
    // The report counts the win just made: 4 before the level and 5 after it.
    CHECK(Json::Parse(report.WinStreak2Level)["win_count"].Text() == "5");
}

TEST_CASE("the win that reaches a box is counted beside the result, and home opens the box") {
    StreakGame game(11);
    game.Tap(*UIMainGroupController::Instance()->GoTinyGame());
    REQUIRE(game.WaitFor("UIWinStreakSchedule"));
    game.Run(1);
    CHECK(game.Text("UIWinStreakSchedule/Root/Text") == "Wins in a row: 11");
    game.Click("UIWinStreakSchedule/Root/ScheduleButton");
    game.Run(0.5);
    game.Picture("streak_goal");
    UIManager::Instance().CloseWindow(UINameConst::LevelObjUI, true);

    Enter(game);
    Win(game);
    // The result starts from the old count and turns to 12 within the next seconds; the glow
    // behind it belongs to the box reached at 12.
    CHECK(game.Text("UIWinStreakSchedule/Root/Text") == "Wins in a row: 11");
    CHECK_FALSE(game.Find("UIWinStreakSchedule/Root/vfx_BG"));
    game.Run(2.5);
    game.Picture("streak_result");
    CHECK(game.Text("UIWinStreakSchedule/Root/Text") == "Wins in a row: 12");
    CHECK(game.Bar("UIWinStreakSchedule/Root/Slider") == doctest::Approx(0.6));
    CHECK(game.Find("UIWinStreakSchedule/Root/vfx_BG"));

    GoHome(game);
    REQUIRE(game.RunUntil([&] {
        // The upgrade window can come up first and would stand in the way, so it is closed at each
        // poll until the streak's window appears.
        UIManager::Instance().CloseWindow(UINameConst::UpgradeUI, true);
        return bool(game.Window(UIMain::Path));
    }));
    int diamonds = game.Owned(Diamonds);
    // The window opens at the old value, 11 / 20 = 0.55, and moves to 12 / 20 = 0.6 during the
    // four seconds below, in which it refuses to be closed.
    CHECK(game.Bar("UIWinStreak/Root/Slider") == doctest::Approx(0.55));
    CHECK_FALSE(game.TryClick("UIWinStreak/Root/CloseButton", 4));
    game.Picture("streak_main");
    CHECK(game.Bar("UIWinStreak/Root/Slider") == doctest::Approx(0.6));
    REQUIRE(game.RunUntil([&] { return bool(game.Window(UINameConst::GiftBagWindow)); }));
    // The diamonds are in the wallet as soon as the chest shows. Tapping it away must add nothing,
    // which the same check after it proves.
    CHECK(game.Owned(Diamonds) == diamonds + 10);
    game.TapThroughChest();
    CHECK(game.Owned(Diamonds) == diamonds + 10);
    CHECK(game.Model().GetCurrentStage() == 2);
    CHECK_FALSE(game.Model().CanGetReward());
}

TEST_CASE("the streak's boxes pay once, wherever the game is cut off") {
    StreakGame game(6);
    game.Model().GetStorageActivityData().WinLevelContinuousAmount = Longest;  // past two boxes, of 10 and 25 diamonds
    int diamonds = game.Owned(Diamonds);
    // Serves both as the play that is cut off and as what follows the cut, so it must work from
    // any state: it opens the window if it isn't there and claims just what is still due. The
    // total is measured from before the first claim, 10 + 25 = 35.
    auto claimAll = [&] {
        game.FetchList();
        for (int visit = 0; visit < 2 && game.Model().CanGetReward(); ++visit) {
            if (!game.Window(UIMain::Path)) UIMain::Open(false);
            game.TapThroughChest();
        }
        CHECK(game.Owned(Diamonds) == diamonds + 35);
        CHECK(game.Model().IsRewardAllClaimed());
    };
    CHECK(game.CutOffAtEverySave(claimAll, claimAll) >= 2);
}

TEST_CASE("boxes are claimed in turn, and the last one closes the event") {
    StreakGame game;
    // The boxes are given in reverse, 5 wins before 3, but must pay by wins: first 5 + 10 = 15
    // diamonds from the box at 3, whose two entries of the same item add up, then 1 from the box
    // at 5.
    game.GiveTables(R"({"base": [{"MaxWinLevelAmout": 5}], "config": [
        {"WinTimes": 5, "Item": [101], "Count": [1], "ChestShow": 2},
        {"WinTimes": 3, "Item": [101, 101], "Count": [5, 10], "ChestShow": 1}]})");
    // Enough for both boxes at once, yet each visit through the entrance opens one.
    game.Model().GetStorageActivityData().WinLevelContinuousAmount = 5;
    for (int paid : {15, 1}) {
        int diamonds = game.Owned(Diamonds);
        ClickEntrance(game, "WinStreak2_UIEntrance");
        REQUIRE(game.WaitFor("UIWinStreak"));
        game.TapThroughChest();
        CHECK(game.Owned(Diamonds) == diamonds + paid);
    }
    game.Run(0.5);
    CHECK(game.Model().GetCurrentActivityId() == "");
    CHECK_FALSE(game.Model().EntranceNode());
}

TEST_CASE("a streak of the game's own chain ends its run with the last box") {
    // Passed as the game's preparation, so the third day and the status are set before the chain
    // decides which event to run.
    auto onThirdDay = [] {
        Activity::Configure::GetData().Custom.LoginTime = 3;
        Activity::Configure::GetData().Custom.Status = int(Activity::eCustomStatus::NonNovice);
    };
    TestEvents game({.Types = {"OPS_EVENT_TYPE_WIN_STREAK2"}, .HasChains = true, .Game = {.Prepare = onThirdDay}});
    auto& model = StreakGame::Model();
    REQUIRE(model.Mode() == Activity::ActivityMode::CustomMode);
    game.Click("UIWinStreak/Root/CloseButton");
    game.Run(0.5);
    model.Debug_SetWinTimes(model.MaxWinLevelAmount);
    // Taken while the event is still on, because the end of this very run is asked about after the
    // last box.
    Activity::EntityBase* run = model.Entity();
    int diamonds = StreakGame::Owned(Diamonds);
    ClickEntrance(game, "WinStreak2_UIEntrance");
    REQUIRE(game.RunUntil([&] { return bool(game.Window(UINameConst::GiftBagWindow)); }));
    CHECK(StreakGame::Owned(Diamonds) > diamonds);
    // Each poll taps once and then looks whether the chest has gone.
    CHECK(game.RunUntil([&] { return game.TapAt({100, 400}), !game.Window(UINameConst::GiftBagWindow); }));
    CHECK(run->ManualEnd());
    CHECK(game.TryClick("IntegrationButton", 3));
}

TEST_CASE("leaving a level warns only while there is a streak, and its loss is shown at home") {
    StreakGame game(4);
    Enter(game);
    AskToQuit(game);
    CHECK(game.Text("UIWinStreakWarning/Root/CountText") == "x4");
    game.Run(1);
    game.Picture("streak_warning");
    game.Click("UIWinStreakWarning/Root/CloseButton");
    // Closing the warning goes back to the level, which runs on with the streak intact.
    CHECK_FALSE(Level().IsPause);
    CHECK(game.Streak() == 4);

    AskToQuit(game);
    game.Click("BottomGroup/Quit");
    game.Run(3);
    // Quitting may leave the game on a screen of the level or already at home, so the way home is
    // taken just when it is needed.
    if (ClientMgr::Instance().IsInTheGame) GoHome(game);
    REQUIRE(game.WaitFor("UIWinStreak"));
    // The window shows the loss as a movement: it opens at the old 4 / 20 = 0.2 and the bar falls
    // to 0.
    CHECK(game.Bar("UIWinStreak/Root/Slider") == doctest::Approx(0.2));
    game.Run(4);
    CHECK(game.Bar("UIWinStreak/Root/Slider") == 0);

    Enter(game);
    AskToQuit(game);
    CHECK_FALSE(game.Find("UIWinStreakWarning"));
}

TEST_CASE("the streak's window comes by itself once a day, and explains itself") {
    StreakGame game(1);
    game.Restart();
    game.FetchList();
    game.Run(2);
    // The window was already seen today by the constructor, so a restart on the same day must not
    // bring it again.
    CHECK_FALSE(game.Window(UIMain::Path));
    game.TryClick("MergeButton/Root");
    game.Run(1);
    game.Picture("streak_home");

    game.Restart(86'400);
    game.FetchList();
    // No entrance was clicked after the day passed, so this works just if the window has opened by
    // itself.
    game.Click("HelpButton");
    game.Run(1);
    CHECK(game.Find("UIWinStreakHelp"));
    game.TapAt({667, 375});
    game.Click("Slider/1/Bonus");
    game.Run(0.5);
    game.Picture("streak_tip");
    CHECK_FALSE(game.Find("UIWinStreakHelp"));
}

TEST_CASE("tables of the streak that can't be shown or paid are refused") {
    StreakGame game;
    // Each box breaks one rule: 6 wins lie beyond the longest streak of 5, two items have a single
    // count, and the chest picture 4 isn't accepted.
    for (const char* box : {R"({"WinTimes": 6, "Item": [101], "Count": [1], "ChestShow": 1})",
                            R"({"WinTimes": 2, "Item": [101, 601], "Count": [1], "ChestShow": 1})",
                            R"({"WinTimes": 2, "Item": [101], "Count": [1], "ChestShow": 4})"}) {
        CHECK_THROWS(game.GiveTables(std::string(R"({"base": [{"MaxWinLevelAmout": 5}], "config": [)") + box + "]}"));
    }
    CHECK_THROWS(game.GiveTables(R"({"base": [{"MaxWinLevelAmout": 1000000}], "config": []})"));
    // This table is valid but has no box, so it loads without an error and the event stays closed.
    game.GiveTables(R"({"base": [{"MaxWinLevelAmout": 5}], "config": [{"WinTimes": 1, "GoldOrder": 1}]})");
    CHECK_FALSE(game.Model().IsActivityOpened());
}
