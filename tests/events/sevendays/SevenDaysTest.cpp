#include "TestAds.h"
#include "TestGame.h"
#include "debug/cheats/DebugModel.h"
#include "events/common/missions/GeneralGameMissionModel.h"
#include "events/sevendays/SevenDaysCarnivalModel.h"
#include "events/sevendays/views/Popups.h"
#include "events/sevendays/views/UICarnivalMain.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "meta/TestProgress.h"
#include "meta/fashion/HotelFashionController.h"
#include "meta/home/UIMainGroupController.h"
#include "player/wallet/HotelItemModel.h"
#include "services/binding/HotelFBLoginFirstController.h"
#include "services/store/window/UIStore.h"
#include "ui/redpoints/RedPointCenter.h"

using namespace SevenDaysCarnival;
using enum SevenDaysCarnivalType;
using GeneralGameMission::GeneralGameMissionModel;

namespace {

constexpr int Diamonds = 101, UnlockLevel = 11026, CaptainsCoat = 2101;
constexpr const char* BoxWindow = CarnivalSpecialGiftBagOpenController::Path;

int OwnedDiamonds() { return HotelItemModel::Instance().ItemNumber(Diamonds); }
bool IsLit() { return Tamberlo::RedPointCenter::Instance().Get("SevenDaysCarnival") > 0; }
bool IsIdle() { return UICarnivalMain::Instance() && UICarnivalMain::Instance()->IsIdle(); }

void Complete(int missionId) {
    auto& missions = GeneralGameMissionModel::Instance();
    missions.Debug_SetRuntimeMissionProgress(missions.FindMission("7DaysCarnival", missionId)->RuntimeId(), 9999);
}

// A player whose carnival has run for some days, and who has seen its welcome.
struct CarnivalGame : TestGame {
    explicit CarnivalGame(int days = 0, std::string language = "")
        : TestGame({.Prepare = [days] { Begin(days); }, .Language = language}) {}

    static void Begin(int days) {
        StandAt(UnlockLevel);
        Carnival().Debug_Reset();
        Carnival().Debug_GoDay(days);
        Carnival().RefreshLastNewUnlockBuildingTime();
    }
    void Look(const std::string& name, double after = 0.6) {
        Run(after);
        Picture("carnival-" + name);
    }
    void Enter() {
        UICarnivalMain::OpenUI();
        REQUIRE(RunUntil(IsIdle));
        Run(0.6);
    }
    void ClickBuilding(int number) {
        std::string name = "Building0" + std::to_string(number);
        UICarnivalMain::Instance()->StartRoutine(UICarnivalMain::Aim(Find(name)));
        Click(name);
    }
    // Takes whatever is shown on the way.
    bool DriveUntil(const std::function<bool()>& holds) {
        auto tapThrough = [&] {
            if (Window(BoxWindow) || Window(UINameConst::GiftBagWindow)) TapAt({40, 400});
            if (Window(UINameConst::UIPurchaseFashion)) TryClick("UIPurchaseFashion/Root/CloseButton");
            return holds();
        };
        return RunUntil(tapThrough, 90);
    }
};

}  // namespace

TEST_CASE("the carnival launches for a player who is far enough and has been here for an hour") {
    TestGame game({.Prepare = [] { StandAt(UnlockLevel - 1); }});
    auto launchesAfter = [](uint64_t seconds) {
        Save::Common().InstalledAt = (uint64_t(Clock::Instance().UtcSeconds()) - seconds) * 1000;
        Carnival().TryLaunch();
        return Carnival().IsLaunched();
    };
    Carnival().MayLaunch = true;
    CHECK(!launchesAfter(3601));
    StandAt(UnlockLevel);
    CHECK(!launchesAfter(3600));

    ++Carnival().Tables().RoteNodeInfosList.back()->Id;
    CHECK(!launchesAfter(3601));
    --Carnival().Tables().RoteNodeInfosList.back()->Id;

    HotelItemModel::Instance().AddItem(CaptainsCoat, 1, ItemChangeReason::CarnivalReward);
    CHECK(launchesAfter(3601));
    CHECK(Carnival().ResidueTtl() == 7 * 86'400);
    CHECK(GeneralGameMissionModel::Instance().FindMission("7DaysCarnival", 5)->HasReachedGoal());  // owned already
    game.Restart();
    CHECK(Carnival().Missions().size() == 7);
}

TEST_CASE("the carnival welcomes the player with a tour, and again when a building has opened") {
    CarnivalGame game;
    CHECK(!game.Window(UIWelcomeEnterTip::Path));
    game.Look("home");
    game.Restart(86'400);
    REQUIRE(game.RunUntil([] { return bool(UIWelcomeEnterTip::Instance()); }));
    game.Look("welcome");
    game.Click("CarnivalEnterTip/Root/CloseButton");
    game.Restart();
    game.Run(2);
    CHECK(!UIWelcomeEnterTip::Instance());

    auto& guides = HotelWorldGuideManager::Instance();
    guides.OpenGuide = true;
    UIWelcomeEnterTip::OpenUI();
    Learner learner(game);
    auto hasLearnt = [&] {
        learner.FollowStep();
        return guides.IsFinished(HotelWorldGuideStepEnum::WorldGuide_SevenDaysCarnival_2);
    };
    REQUIRE(game.RunUntil(hasLearnt, 60));
    CHECK(learner.Steps == 8);
    CHECK(!UICarnivalMain::Instance()->AnyPopup());
    game.Click("ReturnButton");
    CHECK(game.RunUntil([] { return UIMainGroupController::Instance() && !UICarnivalMain::Instance(); }));
}

TEST_CASE("buildings and boxes tell what they hold, and an arrow leads to fuel") {
    CarnivalGame game(0, "de");
    Complete(7);
    Carnival().RefreshRedPoint();
    CHECK(!IsLit());  // its building is locked
    game.Enter();
    game.Look("first-day");
    CHECK(game.Find("Building01/New"));
    game.Click("Building01");
    CHECK(game.Text("BG/Slider/Count") == "0/5");
    CHECK(!game.Find("Building01/New"));
    game.Look("mission");
    game.Click("BG/CloseButton");

    game.Click("Node04/BPRewardBox/BoxBG");
    CHECK(game.Text("Tips/Content/Text") == "Fässer nötig: 2");
    game.Look("box-tip");
    game.Run(3);
    CHECK(!game.Find("Tips/Content"));

    game.Click("Building02");
    CHECK(game.Text("TipContentItem_1/Timer").starts_with("23:59"));
    game.Look("locked");
    Carnival().Debug_GoDay(1);
    CHECK(game.RunUntil([] { return !UICarnivalMain::Instance()->AnyPopup(); }, 1));
    CHECK(game.Find("Building02/Lock"));  // until the window is opened anew
    CHECK(!game.Find("Building02/New"));
    game.Click("HelpButton");
    game.Look("help");
    game.TapAt({40, 400});
    game.Click("ReturnButton");
    game.Run(1);
    game.Enter();
    CHECK((game.Find("Building02/New") && !game.Find("Building02/Lock")));
    game.Click("ReturnButton");

    RunCheat("Seven-day carnival/Let days pass", "5");
    for (int mission = 1; mission <= 7; ++mission) Carnival().SetMissionViewed(mission);
    Carnival().RefreshRedPoint();
    CHECK(IsLit());
    game.Enter();
    CHECK(!game.Find("RightButton"));  // the view has gone to the fuel
    game.ClickBuilding(1);
    game.Click("BG/CloseButton");
    game.Click("RightButton");
    game.Click("Building07");
    CHECK(!IsLit());
}

TEST_CASE("a mission leads to where it gets on") {
    CarnivalGame game(6);
    Carnival().Tables().GameMissionList[5]->JumpFlag = "STORE";
    Carnival().Debug_Reset();
    Carnival().Debug_GoDay(6);
    const std::pair<int, const char*> ways[] = {{1, UINameConst::LevelObjUI},   {2, UINameConst::UpgradeUI},
                                                {3, UINameConst::WatchVideoUI}, {4, HotelFBLoginFirstController::Path},
                                                {5, UINameConst::UIFashion},    {6, Store::UIStore::Path}};
    for (auto [building, window] : ways) {
        CAPTURE(building);
        game.Enter();
        game.ClickBuilding(building);
        game.Click("GoButton");
        game.Run(1);
        CHECK(!UICarnivalMain::Instance());
        CHECK(game.Window(window));
        UIManager::Instance().CloseWindow(window, true);
        game.Run(1);
    }
}

TEST_CASE("videos, an account and an outfit, each had by its building, complete their missions") {
    constexpr int pagesUniform = 105;
    CarnivalGame game(6);
    auto goFrom = [&](int building) {
        UIManager::Instance().CloseAllOpenWindows(true);
        game.Run(1);
        game.Enter();
        game.ClickBuilding(building);
        game.Click("GoButton");
        game.Run(1);
    };
    auto isComplete = [](int id) { return Carnival().Missions()[size_t(id - 1)]->HasReachedGoal(); };

    for (int video = 0; video < 3; ++video) {
        HouseFilms::Load(game);
        goFrom(3);
        game.Click("WatchButton");
        HouseFilms::Watch(game);
        game.Run(2);
        game.SkipSeconds(3600);
    }
    CHECK(isComplete(3));

    goFrom(4);
    game.Click("FirstButton");
    CHECK(game.RunUntil([&] { return isComplete(4); }));
    game.Run(3);

    HotelItemModel::Instance().AddItem(Diamonds, 60, ItemChangeReason::CarnivalReward);
    goFrom(5);
    auto wardrobe = UIManager::Instance().GetOpenedWindowByPath<HotelFashionController>(UINameConst::UIFashion);
    wardrobe->ListRollToItem(pagesUniform);
    game.Run(0.3);
    game.Tap(*wardrobe->GetFashionItemRectTransform(pagesUniform)->Find("Root/BtBuyPrice"));
    game.Click("Content/BtBuyPrice");
    CHECK(game.RunUntil([&] { return isComplete(5); }));
    CHECK(Carnival().Missions()[5]->ProgressValue() == 60);
}

TEST_CASE("fuel drives the car to its end, over a restart, and the closing show settles the carnival") {
    CarnivalGame game(6);
    int before = OwnedDiamonds();
    RunCheat("Seven-day carnival/Complete all");
    game.Enter();
    game.Look("fuel");
    game.Click("Building01");
    game.Click("Building02");
    CHECK(UICarnivalMain::Instance()->State() == CarnivalState::StateSupFuel);
    game.Look("flight", 0.4);
    game.Tap(*game.Find("ReturnButton"));
    game.Look("drive", 1.3);
    REQUIRE(game.RunUntil([] { return bool(TestGame::Window(BoxWindow)); }));
    CHECK(OwnedDiamonds() == before + 10);
    game.Look("box", 2.2);

    game.CutOff();
    CHECK(Carnival().ArrivedRouteNodeId() == 2);
    UICarnivalMain::OpenUI();
    REQUIRE(game.DriveUntil(IsIdle));
    CHECK(Carnival().ArrivedRouteNodeId() == 4);
    game.Run(0.6);
    for (int building = 3; building <= 7; ++building) {
        game.ClickBuilding(building);
        if (building < 7) REQUIRE(game.DriveUntil(IsIdle));
    }
    REQUIRE(game.DriveUntil([] { return UICarnivalMain::Instance()->State() == CarnivalState::StateCongratulations; }));
    game.Look("parade", 3.2);
    REQUIRE(game.RunUntil([] { return bool(TestGame::Window(UICongratulations::Path)); }, 3));
    CHECK(game.Find("Building07"));
    game.Look("end", 2);
    game.Click("Congratulations");
    game.Run(1);
    CHECK(Carnival().StateType() == TypeComplete);
    CHECK(!game.Window(UINameConst::GiftBagWindow));
    CHECK(!game.Find("UIEntrance/Disc"));
    game.Restart();
    CHECK(OwnedDiamonds() == before + 100);
    CHECK(Save::Hotel().FashionData.Fashions.size() == 1);
}

TEST_CASE("a box of the carnival is paid once, whenever the game is cut off") {
    CarnivalGame game;
    int before = OwnedDiamonds();
    Complete(1);
    auto fetchFuel = [&] {
        UICarnivalMain::OpenUI();
        REQUIRE(game.DriveUntil(IsIdle));
        game.Click("Building01");
        REQUIRE(game.DriveUntil(IsIdle));
        CHECK(OwnedDiamonds() == before + 10);
    };
    game.Restart();
    CHECK(game.CutOffAtEverySave(fetchFuel, fetchFuel) >= 2);
}

TEST_CASE("when the time is up, fuel that was never fetched still pays its boxes") {
    CarnivalGame game(6);
    int before = OwnedDiamonds();
    for (int mission : {2, 4, 7}) Complete(mission);
    SUBCASE("at home") {
        Carnival().Debug_GoSec(int(Carnival().ResidueTtl()));
        CHECK(!Carnival().TryOver());  // its last second
    }
    SUBCASE("while the player is away") { game.Restart(3 * 86'400); }
    SUBCASE("on the fairground") {
        game.Enter();
        Carnival().Debug_GoDay(1);
        game.Click("Congratulations");
    }
    REQUIRE(game.RunUntil([] { return bool(TestGame::Window(UINameConst::GiftBagWindow)); }));
    CHECK(Carnival().StateType() == TypeComplete);
    CHECK(Carnival().TryOver());
    CHECK(OwnedDiamonds() == before + 25);
    CHECK(!IsLit());
    CHECK(!UICarnivalMain::Instance());
    REQUIRE(game.DriveUntil([] { return !TestGame::Window(UINameConst::GiftBagWindow); }));
    game.Restart();
    CHECK(OwnedDiamonds() == before + 25);
}
