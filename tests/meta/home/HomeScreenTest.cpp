/*
 * Plays the home screen as a player would: buttons slide out for windows and back in, the map is
 * entered and left, and notices, tips and flights come and go. Most tests put the player at a
 * level with StandAt before the game starts, then act by clicks or by the screen's static
 * functions, and let the game run until the movement is over. IsSeen judges by the place on the
 * screen, because a button that has made way is moved out and may still be active. The screen, the
 * window manager and the scene machine are shared instances, so steps within a test build on one
 * another.
 */
#include "engine/draw/Screen.h"
#include "engine/ui/Controls.h"
#include "events/activemission/UIMain.h"
#include "meta/TestProgress.h"
#include "meta/decoration/TestRoom.h"
#include "meta/home/HomePaths.h"
#include "meta/home/UIDeliveryPanelController.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/rooms/RoomManager.h"
#include "meta/scene/FadeController.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/flights/FlyPlaces.h"
#include "player/progress/HotelReputationModel.h"
#include "player/scene/CutSceneCtrl.h"
#include "player/scene/SceneFsm.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/HotelItemModel.h"
#include "services/ads/shop/UIRvShopMain.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

namespace {

using HomeScreen = UIMainGroupController;

// Goes by the middle of the node, so one that is half outside still counts as seen if its centre
// is within the screen. A centre exactly on the edge doesn't.
bool IsSeen(const Ref<Node>& node) {
    Vec2 place = node->GetAbove<Canvas>()->RootCanvas().LocalToScreen(*node, node->Area().Center());
    Vec2 screen = Screen::Instance().Size();
    return node->IsActive() && place.X > 0 && place.Y > 0 && place.X < screen.X && place.Y < screen.Y;
}

// The scene can have changed while the cover still lies over it, so both are awaited; clicks come
// after that.
void WaitForScene(TestGame& game, SceneType scene) {
    REQUIRE(
        game.RunUntil([=] { return SceneFsm::Instance().GetCurrSceneType() == scene && !CutSceneCtrl::IsPlaying(); }));
}

}  // namespace

TEST_CASE(
    "all buttons of home can be clicked at any shape of the screen, also after they made way during a change of it") {
    TestGame game({.Prepare = [] { StandAt(11007); }});
    CHECK_FALSE(game.Find("BtnFishPool"));
    // These two flags and the fish bring up buttons that a player at this level would lack, so
    // that they are tried at each shape as well.
    Save::Hotel().StorageChallengeCup.IsUnlockChallengeCup = true;
    Save::Hotel().CustomGuest.UnlockFlag = 1;
    HotelItemModel::Instance().AddItem(5001, 1);  // a fish opens the aquarium
    for (Vec2 size : {Vec2(1024, 768), Vec2(2520, 1080), Vec2(1334, 750)}) {
        CAPTURE(size.X);
        // The screen changes while the buttons are out, so the places they return to must fit the
        // new shape and not the one they left.
        HomeScreen::HideOtherUIForPopPanel();
        Screen::Instance().Resize(int(size.X), int(size.Y));
        game.Run(0.6);
        for (auto& button : HomeScreen::Instance()->Host().GetAll<Button>(false)) {
            CHECK_MESSAGE(!IsSeen(button->Host()), button->Host().Path());
        }
        REQUIRE(HomeScreen::TryAnimShow());
        game.Run(0.6);
        auto buttons = HomeScreen::Instance()->Host().GetAll<Button>(false);
        // Keeps the loop below from passing because hardly any buttons were found.
        CHECK(buttons.size() >= 12);
        for (auto& button : buttons)
            CHECK_MESSAGE((IsSeen(button->Host()) && game.CanClick(button->Host())), button->Host().Path());
    }
    game.Click("BtnFishPool");
    CHECK(game.RunUntil([] { return SceneFsm::Instance().GetCurrSceneType() == SceneType::Fish; }));
}

TEST_CASE("the buttons stay out while a level's reward waits, and the last wish to slide holds") {
    TestGame game;
    Ref<Node> play = HomeScreen::Instance()->GoTinyGame();
    game.Run(1);
    // Taken while the button rests, to compare with later, when it has slid away.
    Vec2 place = play->Position().Flat();
    // Both wishes fall into the same frame, and the second one wins.
    HomeScreen::TryAnimShow();
    HomeScreen::HideOtherUIForPopPanel();
    ClientMgr::Instance().SetShouldShowLevelReward(true);
    CHECK_FALSE(HomeScreen::TryAnimShow());
    game.Run(1);
    CHECK_FALSE(IsSeen(play));
    CHECK_FALSE(game.Find("CoinButton"));
    // The resting place is still known while the button is out; its present position would be
    // somewhere off the screen.
    CHECK((HomeScreen::Instance()->RestingPlaceOf(*play) - place).Length() < 0.001f);

    ClientMgr::Instance().SetShouldShowLevelReward(false);
    HomeScreen::Close();
    // Brings the screen back even after it was closed, now that no reward is waiting.
    CHECK(HomeScreen::TryAnimShow());
    // The buttons can't be clicked while they slide in. The first try gives up after 0.3 s, the
    // second succeeds before 0.7 s have passed.
    CHECK_FALSE(game.TryClick("IntegrationButton", 0.3));
    CHECK(game.TryClick("IntegrationButton", 0.4));
}

TEST_CASE("a van stands for each delivery and makes way for the menu, which folds at a press elsewhere") {
    TestGame game({.Prepare = [] { StandAt(11007), HotelCoinModel::Instance().SetCoin(9000); }});
    auto upgrades = ClientMgr::Instance().UpgradeModel;
    upgrades->StartUpgrade(102);
    game.Run(0.6);
    REQUIRE(game.Find("Content/102"));
    std::string before = game.Text("Content/102");
    game.Run(1.1);
    // Compares the clock as text, which works as long as both have the same number of digits.
    CHECK(game.Text("Content/102") < before);

    HomeScreen::RefreshUI();
    game.Click("IntegrationButton");
    game.Run(1);
    CHECK(game.CanClick(*game.Find("LetterButton")));
    // The van has moved out of sight to make room, but it still exists.
    CHECK_FALSE(IsSeen(game.Find("Content/102")));
    game.TapAt({600, 20});
    game.Run(0.4);
    CHECK_FALSE(game.Find("IntegrationUI"));

    game.Click("IntegrationButton");
    game.Run(1);
    // A press on the menu's own button doesn't fold it. Moving the same press away does, before it
    // is let go.
    Input::Instance().Press({1264, 696});  // on the button
    game.Run(0.4);
    CHECK(game.Find("IntegrationUI"));
    Input::Instance().Move({600, 20});
    game.Run(0.4);
    CHECK_FALSE(game.Find("IntegrationUI"));
    // Ends the held press, so that the click on the van begins a new one.
    Input::Instance().Release();

    game.Click("Content/102");
    REQUIRE(game.Window(UINameConst::UpgradeUI));
    CHECK(game.Window(UINameConst::UpgradeUI)->WindowType == UIWindowType::PopupTip);
    upgrades->SpeedUp(102);
    // Speeding up ends the delivery at once, and the van leaves although the upgrade's window is
    // still open.
    game.Frames(2);
    CHECK_FALSE(game.Find("Delivery/Viewport/Content/102"));
}

// The window opened by the click is replaced and so doesn't come back to call the buttons in;
// closing the replacement has to do it.
TEST_CASE("the buttons come back when another window has taken the place of the one that they made way for") {
    TestGame game({.Prepare = [] { StandAt(11007), HotelCoinModel::Instance().SetCoin(9000); }});
    ClientMgr::Instance().UpgradeModel->StartUpgrade(102);
    for (std::string button : {"Content/102", "BtnNextGoToLevel"}) {
        CAPTURE(button);
        game.Click(button);
        // Makes sure that the buttons had really made way; otherwise their being seen at the end
        // would prove nothing.
        REQUIRE(HomeScreen::Instance()->IsUIOut());
        UIManager::Instance().OpenWindow(UINameConst::UILackOfStarHelp, UIWindowType::Normal);  // the stars' counter
        UIManager::Instance().CloseWindow(UINameConst::UILackOfStarHelp, true);
        game.Run(1);
        CHECK(IsSeen(HomeScreen::Instance()->GoTinyGame()));
        CHECK(game.Find("StarButton"));
    }
}

// The wish to come back is refused while the mailbox covers the screen, yet it isn't lost: after
// the mailbox closes, the buttons return without being asked again.
TEST_CASE("the buttons come back though who they made way for has gone beneath another window") {
    TestGame game({.Prepare = [] { StandAt(11007); }});
    for (std::string button : {HomePaths::Play, HomePaths::RoomReturn}) {  // at home, and over the map
        CAPTURE(button);
        HomeScreen::HideOtherUIForPopPanel();
        UIManager::Instance().OpenWindow(UINameConst::FBMailBox);
        game.Run(0.6);
        CHECK_FALSE(HomeScreen::TryAnimShow());
        UIManager::Instance().CloseWindow(UINameConst::FBMailBox, true);
        game.Run(0.6);
        CHECK(IsSeen(game.Find(button)));
        CHECK(game.Find("StarButton"));
        // The first round ends by travelling to the map, where the second one checks the button
        // that leads back. Four seconds cover the journey.
        if (button == HomePaths::Play) game.Click("BtnRoomList");
        game.Run(4);
    }
}

TEST_CASE("a window that comes up right after a look for guides has the screen and the purse to itself") {
    struct Look {
        bool IsHomeOut, IsPurseOnTop, HasStars;
        bool operator==(const Look&) const = default;
    };
    auto lookOf = [](const TestGame& game, const std::string& path) {
        // The window with the higher order is drawn on top, so comparing two of them tells whether
        // the purse lies over the window.
        auto orderOf = [&](const std::string& window) { return game.Window(window)->Host().Get<Canvas>()->Order(); };
        return Look{HomeScreen::Instance()->IsUIOut(), orderOf(UINameConst::UICurrencyGroup) > orderOf(path),
                    bool(game.Find("StarButton"))};
    };
    for (std::string path : {UINameConst::UpgradeUI, ActiveMission::UIMain::Path, RVShop::UIRvShopMain::Path}) {
        CAPTURE(path);
        // A new game for each window keeps the tasks and orders of the last one out of the
        // comparison.
        TestRoom game({}, {.Prepare = [] { StandAt(11007); }, .HasDailyMissions = true});
        auto open = [=] { UIManager::Instance().OpenWindow(path, UIWindowType::Fixed); };
        open();
        game.Run(1);
        // Each window treats the purse in its own way, so the look after opening it by hand is the
        // measure for the same window coming from the queue.
        const Look byHand = lookOf(game, path);
        UIManager::Instance().CloseWindow(path, true);
        game.Run(2);

        auto& queue = TaskSystem::Model::Instance();
        queue.RegiterTaskNode({"CheckUpgradeReward", [] { return true; }, open});  // next after those that look
        queue.StartTask();
        game.Run(1);
        CHECK(lookOf(game, path) == byHand);
        UIManager::Instance().CloseWindow(path, true);
        game.Run(0.6);
        CHECK(IsSeen(HomeScreen::Instance()->GoTinyGame()));
        CHECK(game.Find("StarButton"));
    }
}

TEST_CASE("the play button shows the kind of the level, and a locked one says why until the next press") {
    TestGame game({.Prepare = [] { StandAt(11005); }});
    // Changes the table's entry itself, so the button must be refreshed before it shows the new
    // kind.
    HotelConfigManager::Instance().GetAnyHotelLevelConfigById(11005)->LevelType = LevelType::TopSpeed;
    HomeScreen::RefreshUI();
    CHECK(game.Find("BtnNextGoToLevel/TopSpeed"));
    CHECK_FALSE(game.Find("BtnNextGoToLevel/Normal"));
    CHECK_FALSE(game.Find("LevelLock"));
    ClientMgr::Instance().DebugAllLevelType = LevelType::Endless;  // lies over the level's own
    HomeScreen::RefreshUI();
    CHECK(game.Find("BtnNextGoToLevel/Endless"));
    // The kind for all levels is added to the level's own picture and doesn't replace it.
    CHECK(game.Find("BtnNextGoToLevel/TopSpeed"));

    game.Run(1);
    StandAt(11031);
    HotelMapModel::Instance().SetGotStartNumber(11, 999);
    HomeScreen::RefreshUI();
    CHECK(game.Find("LevelLock"));
    CHECK_FALSE(game.Find("LevelTip"));
    game.Click("BtnNextGoToLevel");
    // Three seconds show that the reason doesn't go away with time; the tap afterwards takes it
    // away.
    game.Run(3);
    CHECK(game.Find("LevelTipLock"));
    CHECK_FALSE(game.Window(UINameConst::LevelObjUI));
    game.TapAt({600, 20});
    game.Run(0.4);
    CHECK_FALSE(game.Find("LevelTipLock"));

    // Who comes from elsewhere reads it in a notice, which leads nowhere.
    CHECK_FALSE(LevelObjWindow::TryOpen(UIWindowType::PopupTip));
    // TryOpen has returned false and shown this notice in place of the level's window.
    CHECK(game.Text("MiddleGroup/Title") == Localized("UI_LevelLocked_desc"));
    game.Click("ButtonGroup/YesButton");
    game.Run(1);
    CHECK_FALSE(CutSceneCtrl::IsPlaying());
}

TEST_CASE("at home the first levels too tell their goals before they begin") {
    TestGame game({.Prepare = [] { StandAt(11003); }});
    game.Run(1);
    // A tap near the rim must count for the whole button, not just its middle.
    game.TapAt({1300, 70});  // the edge of the play button
    CHECK(game.RunUntil([] { return bool(TestGame::Window(UINameConst::LevelObjUI)); }, 2));
}

TEST_CASE("what is won where home's buttons are gone flies to where they were") {
    TestGame game({.Prepare = [] { StandAt(11007); }});
    for (std::string_view place : {FlyPlaces::GoToGame, FlyPlaces::HeadRoot}) {
        // Brings the screen back for the second place, since the round before has closed it.
        HomeScreen::Show();
        game.Run(1);
        auto shown = FlyPlaces::Find(place);
        REQUIRE(shown);
        HomeScreen::HideOtherUIForPopPanel();
        // Closes the screen in the middle of the slide. The place found afterwards has to be where
        // the button rested, not the point it had reached.
        game.Run(0.2);  // on their way out
        HomeScreen::Close();
        auto remembered = FlyPlaces::Find(place);
        REQUIRE(remembered);
        CHECK((*remembered - *shown).Length() < 0.01f);
    }
}

TEST_CASE("reputation fills its bar across a level's end with numbers that count from the beginning") {
    TestGame game;
    auto& fame = HotelReputationModel::Instance();
    // The totals run on from level to level: if the levels took 100 and 150, first would be 100
    // and second 250.
    int first = fame.GetReputationConfig(11, 0)->ExpToNextLv,
        second = first + fame.GetReputationConfig(11, 1)->ExpToNextLv;
    fame.GetRoomReputation(11, 1)->NodeReputationData.Set("1", first + 7);
    HomeScreen::Instance()->ShowReputationTip(1, 0);
    // The second tip replaces the first. The total is first + 7, so a gain of 10 starts at first -
    // 3: with 100 and 250 the bar goes from 97/100 to 107/250.
    HomeScreen::Instance()->ShowReputationTip(10, 0);
    game.Frames(2);
    REQUIRE(game.Find("ProgressTipBox"));
    std::vector<std::string> read;
    // Notes every new text until the box has gone, so the last entry is what the bar showed at the
    // end.
    REQUIRE(game.RunUntil([&] {
        if (!game.Find("ProgressTipBox")) return true;
        if (read.empty() || read.back() != game.Text("ExpBar")) read.push_back(game.Text("ExpBar"));
        return false;
    }));
    CHECK(read.front() == Format("{0}/{1}", first - 3, first));
    CHECK(read.back() == Format("{0}/{1}", first + 7, second));
    // Reads the number before the slash. Starting again from zero at the new level would break the
    // order.
    CHECK(std::ranges::is_sorted(read, {}, [](const std::string& text) { return std::stoi(text); }));
}

TEST_CASE("the map's button leads to the world and back into the room; a world that isn't there leads home") {
    TestGame game;
    game.Click("BtnRoomList");
    WaitForScene(game, SceneType::Chapter);
    for (const char* gone : {"BtnNextGo", "BtnUpgrade", "BtnJournal", "BtnRoomList"})
        CHECK_MESSAGE(!game.Find(gone), gone);
    game.Click("BtnRoomReturn");
    WaitForScene(game, SceneType::Home);
    CHECK(Gameplay::RoomManager::Instance().CurrentInRoom());
    CHECK_FALSE(game.Find("BtnRoomReturn"));

    SceneFsm::Instance().ChangeSceneWithEffect(SceneType::Chapter, {}, {999999});
    // Waits for the scene alone, without the cover, because the world leads home by itself and may
    // be gone before the cover is. Having seen it proves that the journey began.
    REQUIRE(game.RunUntil([] { return SceneFsm::Instance().GetCurrSceneType() == SceneType::Chapter; }));
    WaitForScene(game, SceneType::Home);
    CHECK(game.TryClick("BtnUpgrade", 2));
}

TEST_CASE("home repairs a highest level that belongs to no hotel") {
    // The player stands in hotel 12 while the highest level names a hotel 98. Starting the game
    // puts it back to the level of the player.
    TestGame game({.Prepare = [] { StandAt(12003), ClientMgr::Instance().SetMaxLevel(98001); }});
    CHECK(ClientMgr::Instance().MaxLevel() == 12003);
}

TEST_CASE("the panel of deliveries lists the styles that the room has, and gives the screen back") {
    TestGame game;
    int closed = 0;
    // Of the five ids, 300101_9 and 7_1 have no style in this room and are left out, which leaves
    // three.
    UIDeliveryPanelController::Show({"300101_1", "300101_2", "300101_9", "7_1", "300101_3"}, [&] { ++closed; });
    game.Run(1);
    CHECK(game.Find("Scroll View/Viewport/Content")->ChildCount() == 3);
    CHECK_FALSE(game.Find("ButtonRight"));
    CHECK(HomeScreen::Instance()->IsUIOut());
    game.Click("CollectButton");
    CHECK(closed == 1);
    // The buttons slide back after the panel closes, hence the time allowed for the click.
    CHECK(game.TryClick("IntegrationButton", 2));

    // Four styles are more than the panel shows at once, so it gets the arrow. Here no function is
    // given to call at the end.
    UIDeliveryPanelController::Show({"300101_1", "300101_2", "300101_3", "300107_1"}, nullptr);
    game.Click("ButtonRight");
    game.Run(0.2);
    // One is the right end of the scrolled width, reached with a single press.
    CHECK(game.Find("Scroll View")->Get<ScrollRect>()->Position().X == doctest::Approx(1));
}

TEST_CASE("nothing can be clicked while a new button flies to its place, unless the flight is cut off") {
    TestGame game;
    game.Run(1);
    int landed = 0;
    HomeScreen::Instance()->ShowBtnUnlockAnimation(HomeScreen::Instance()->UpgradeBtn(), [&] { ++landed; });
    // The click is tried for two seconds and stays blocked. The flight then lands within two more.
    CHECK_FALSE(game.TryClick("IntegrationButton", 2));
    REQUIRE(game.RunUntil([&] { return landed == 1; }, 2));
    CHECK_FALSE(game.Find("BtnUnlockAnim"));
    CHECK(game.TryClick("IntegrationButton", 0.2));

    HomeScreen::Instance()->ShowBtnUnlockAnimation(HomeScreen::Instance()->UpgradeBtn(), nullptr);
    game.Run(1);
    // Closing the screen in mid-flight must also lift the block on clicks, or the screen would
    // come back dead.
    HomeScreen::Close();
    game.Frames(2);
    HomeScreen::Show();
    CHECK(game.TryClick("IntegrationButton", 1));
}

TEST_CASE("each cover tells its stages in order, and the dark sheet comes and goes") {
    TestGame game;
    for (auto kind : {SceneCover::Normal, SceneCover::Black, SceneCover::Sakura}) {
        std::string stages;
        CutSceneCtrl::Instance().Play(kind, [&](SceneCover::Stage stage) { stages += std::to_string(stage); }, 0);
        REQUIRE(game.RunUntil([] { return !CutSceneCtrl::IsPlaying(); }));
        // Each stage is told once and in order; a repeated or skipped one would change the string.
        CHECK(stages == "012");
    }

    FadeController& sheet = FadeController::Instance();
    std::string done;
    sheet.Hide(1, [&] { done += "idle "; });
    // Hiding a sheet that isn't shown calls back at once, before a frame has run.
    CHECK(done == "idle ");
    sheet.Show(0.5f, [&] { done += "shown "; });
    game.Run(0.6);
    sheet.Hide(0.5f, [&] { done += "hidden"; });
    // The sheet stays active while it fades out and is switched off at the end.
    CHECK(sheet.IsActive());
    game.Run(0.6);
    CHECK(done == "idle shown hidden");
    CHECK_FALSE(sheet.IsActive());
}

TEST_CASE("a player who has gone back to an older hotel is led to the newest, or reminded of it once it is begun") {
    struct Case {
        int LevelId;
        bool WasWelcomed;
        int MapId;
        bool HasHint;
    };
    // A hotel that isn't begun (12001) draws the player in if its welcome has been shown; without
    // that, the player stays and gets no hint. Once it is begun (12002), the player stays in hotel
    // 11 and the hint points to the newer one.
    for (Case one : {Case{12001, true, 12, false}, Case{12001, false, 11, false}, Case{12002, true, 11, true}}) {
        CAPTURE(one.LevelId);
        CAPTURE(one.WasWelcomed);
        TestGame game({.Prepare = [=] {
            StandAt(one.LevelId);
            HotelMapModel::Instance().GetStorageByMapID(12)->AlreadyShowDialog = one.WasWelcomed;
            // Comes second, so that hotel 12 is reached already when the player goes back to 11.
            StandAt(11007);
        }});
        // The hint takes its time to appear, so the case that has one runs longer; being there
        // after 12 s also shows that the player isn't led away.
        game.Run(one.HasHint ? 12 : 1);  // it stays
        CHECK(ClientMgr::Instance().CurMapId() == one.MapId);
        CHECK(bool(game.Find("BtnRoomList/DecorateTip_3")) == one.HasHint);
        // The hint goes out with the buttons and comes back with them.
        HomeScreen::Instance()->HideOtherUIForPopPanel(false);
        game.Run(1);
        CHECK_FALSE(game.Find("BtnRoomList/DecorateTip_3"));
        HomeScreen::TryAnimShow();
        game.Run(1);
        CHECK(bool(game.Find("BtnRoomList/DecorateTip_3")) == one.HasHint);
    }
}

TEST_CASE("home tells once that the trial of an outfit has ended") {
    constexpr int captain = 101;
    TestGame game({.Prepare = [] { StandAt(13003); }});
    REQUIRE(HotelFashionModel::Instance().TryFashion(captain));
    game.SkipSeconds(3600);
    game.Run(1.5);
    auto isTold = [] {
        // Looks through the labels of the whole screen, wherever the notice is placed.
        return std::ranges::any_of(UIRoot::Instance().mRoot->GetAll<Label>(false),
                                   [](auto& label) { return label->Text() == Localized("UI_fashion_desc0"); });
    };
    HomeScreen::RefreshUI();
    game.Run(1);
    CHECK(isTold());
    // Lets the first notice disappear, so that the search below would find a second one and not
    // the first.
    game.Run(5);
    HomeScreen::RefreshUI();
    game.Run(1);
    CHECK_FALSE(isTold());
}

TEST_CASE("new wands light the button that shows all places, until it has been used that day") {
    TestGame game({.Prepare = [] { StandAt(11007); }});
    // Adds the wands, has the button look again, and tells whether its point is on.
    auto isLitAfter = [&](int wands) {
        if (wands > 0) MagicWandModel::Instance().AddMagicWand(wands, {});
        HomeScreen::Instance()->InitDisplayAllEntry();
        return HomeScreen::Instance()->Host().FindDeep("BtnDisplayAll")->Find("RedPoint")->IsOn();
    };
    CHECK_FALSE(isLitAfter(0));
    CHECK(isLitAfter(1));
    game.Click("BtnDisplayAll");
    // More wands on the same day don't light it again; after the next day begins, they do.
    CHECK_FALSE(isLitAfter(1));
    game.SkipDays(1);
    CHECK(isLitAfter(1));
}
