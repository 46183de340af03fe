#include "TestGame.h"
#include "debug/cheats/DebugModel.h"
#include "engine/motion/Tween.h"
#include "events/EventLevels.h"
#include "events/activemission/Model.h"
#include "events/activemission/UIHelp.h"
#include "events/activemission/UIMain.h"
#include "events/activemission/UINotice.h"
#include "events/common/frame/Utils.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "meta/TestProgress.h"
#include "net/account/ProfileSync.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/tasks/TaskSystem.h"

using namespace ActiveMission;

namespace {

constexpr int Diamonds = 101;

Model& Daily() { return Model::Instance(); }
std::vector<int> Today() { return MissionMain::Storage().CurrentSubMission.Keys(); }
int Owned(int itemId) { return HotelItemModel::Instance().ItemNumber(itemId); }

void Look(TestGame& game, const std::string& name, double after = 1.2) {
    game.Run(after);
    game.Picture("daily-" + name);
}

// A player who has the daily missions, and knows them.
struct DailyGame : TestGame {
    explicit DailyGame(int mainIndex = 0, int tokens = 0, std::string language = "")
        : TestGame({.Prepare = [=] { Begin(mainIndex, tokens); }, .Language = language, .HasDailyMissions = true}) {}

    static void Begin(int mainIndex, int tokens) {
        StandAt(11009);
        int last = int(Model::ConfigMgr().AMMainList.size()) - 1;
        Model::Data().CurrentMissionIndex = std::min(mainIndex, last);
        Model::Data().Token = tokens;
        MissionMain::Storage().StartTime = 1;
    }
    void Look(const std::string& name, double after = 1.2) { ::Look(*this, name, after); }
    void TakeChest() {
        REQUIRE(RunUntil([] { return bool(Window(UINameConst::GiftBagWindow)); }));
        Ref<UIWindow> chest = Window(UINameConst::GiftBagWindow);
        auto tapUntilGone = [&] { return TapAt({40, 400}), !chest || !chest->IsOpen(); };
        Run(2);
        REQUIRE(RunUntil(tapUntilGone));
    }
    void FinishTheDay() {
        UIMain::Open();
        size_t count = Today().size();
        RunCheat("Daily missions/Complete all");
        for (size_t i = 0; i < count; ++i) TakeChest();
    }
    void ToBeforeMidnight(int seconds) {
        constexpr int64_t day = 86'400;
        SkipSeconds(day - int64_t(Activity::Utils::GetServerTime() / 1000) % day - seconds);
    }
};

// Each chest holds 7 diamonds.
void FixTheChests() {
    for (const auto& reward : Model::ConfigMgr().AMRewardList) {
        reward->RewardId = Diamonds;
        reward->RewardCount = 7;
    }
}

}  // namespace

TEST_CASE("the daily missions introduce themselves after the win that unlocks them, and show the player around") {
    TestLevel game(11008, {.Game = {.Prepare = [] {}, .HasDailyMissions = true}});
    CHECK(Daily().GetStatus() == Status::None);
    REQUIRE(Player(game).Play());
    game.Quit();
    game.SeeWhatIsDue();
    REQUIRE(game.RunUntil([&] { return bool(game.Window(UINotice::Path)); }));
    CHECK(Tamberlo::RedPointCenter::Instance().Get(Model::GUID) == 1);
    game.Run(2);
    game.Click("UINotice/Root/CloseButton");
    game.Run(2);
    HotelWorldGuideManager::Instance().OpenGuide = true;
    UINotice::Open();
    Learner learner(game);
    for (int step = 0; step < 4; ++step) {
        REQUIRE(game.RunUntil([] { return HotelWorldGuideManager::Instance().IsRunning(); }));
        game.Run(1);
        REQUIRE(learner.FollowStep());
    }
    CHECK(HotelWorldGuideManager::Instance().IsFinished(HotelWorldGuideStepEnum::WorldGuide_ActiveMission_2));
    CHECK(Tamberlo::RedPointCenter::Instance().Get(Model::GUID) == 0);
    HotelWorldGuideManager::Instance().OpenGuide = false;

    game.Click("HelpBtn");
    Look(game, "help");
    REQUIRE(game.Window(UIHelp::Path));
    game.TapAt({667, 375});
    game.Click("UIMain/Root/BtnNextGo/BtnNextGoToLevel");
    Look(game, "play");
    CHECK_FALSE(UIMain::Get());
    CHECK(game.Window(UINameConst::LevelObjUI));

    game.Restart();
    Look(game, "home", 3);
    CHECK_FALSE(game.Window(UINotice::Path));
    game.Click("UIEntrance");
    game.Click("CloseBtn");
    game.Click("UIEntrance");  // home has come back
    CHECK(game.RunUntil([] { return bool(UIMain::Get()); }));
}

TEST_CASE("a mission that is complete at the first visit opens its chest after the guide") {
    DailyGame game;
    game.Run(2);
    Model::Data().IsPop = true;  // the notice hasn't had its turn yet
    HotelWorldGuideManager::Instance().OpenGuide = true;
    RunCheat("Daily missions/Set the progress", "0", "9999");
    game.Frames(2);
    UIMain::Open();
    Learner learner(game);
    for (int step = 0; step < 3; ++step) {
        game.Run(1.5);
        CHECK_FALSE(game.Window(UINameConst::GiftBagWindow));
        REQUIRE(learner.FollowStep());
    }
    game.TakeChest();
    CHECK(Daily().CurrentTask()->CompleteCount() == 1);
}

TEST_CASE("the daily missions begin with the win that unlocks them, count levels, and pay at home") {
    TestLevel game(11008, {.Game = {.Prepare = [] {}, .HasDailyMissions = true}});
    Model::ConfigMgr().AMMainList[0]->SubMissionIds = {1, 1, 99};  // too few: a shorter day
    Model::GetSubTaskConfigByID(1)->MissionParam = 1;
    FixTheChests();
    REQUIRE(Player(game).Play());
    REQUIRE(game.RunUntil([] { return Daily().IsRunning(); }));
    REQUIRE(Today() == std::vector{1});
    CHECK(Model::GetMissionInfo(1)->ProgressValue() == 0);

    game.Quit();
    game.SeeWhatIsDue();
    game.Enter(11001);
    REQUIRE(Player(game).Play());
    REQUIRE(game.RunUntil([] { return Model::GetMissionInfo(1)->HasReachedGoal(); }));
    CHECK(Model::Data().Token == 0);
    game.Quit();
    game.SeeWhatIsDue();
    CHECK(UIMain::Get());
    CHECK(Model::Data().Token == 1);
}

TEST_CASE("missions that a level completes are paid after it, once, whatever else has come by then") {
    DailyGame game;
    FixTheChests();
    const int diamonds = Owned(Diamonds);
    auto& queue = TaskSystem::Model::Instance();
    Hold shown;
    auto comeUp = [&] {
        shown = queue.ChangeChokeTaskEvent(true);
        Tween::Call(0.3f, [&] { shown.Release(); });
    };
    for (const char* chest : {"LevelRewardCheck", "CheckUpgradeReward"}) {
        queue.RegiterTaskNode({chest, [] { return true; }, comeUp});
    }
    EventLevels::Enter(game);
    for (const char* mission : {"0", "1"}) RunCheat("Daily missions/Set the progress", mission, "9999");
    EventLevels::Win(game);
    EventLevels::GoHome(game);
    for (int chest = 0; chest < 2; ++chest) game.TakeChest();
    CHECK(Owned(Diamonds) == diamonds + 14);
    UIMain::Get()->CloseWindowWithinUIMgr(true);

    EventLevels::Enter(game);
    EventLevels::Win(game);
    EventLevels::GoHome(game);
    game.Run(3);
    CHECK_FALSE(UIMain::Get());
}

TEST_CASE("upgrades are asked for only while there are as many left") {
    constexpr int twoUpgrades = 7, days = 40;
    DailyGame game;
    auto areAskedFor = [&] {
        for (int day = 0; day < days; ++day) {
            RunCheat("Daily missions/Draw as on a new day");
            REQUIRE(Today().size() == 3);
            if (std::ranges::count(Today(), twoUpgrades)) return true;
        }
        return false;
    };
    CHECK(areAskedFor());
    auto facilities = ClientMgr::Instance().UpgradeModel->GetAllCanUgradItems();
    for (auto& facility : facilities) facility->UpgradeNow(facility->MaxLevel());
    facilities.front()->UpgradeNow(facilities.front()->MaxLevel() - 1);
    CHECK_FALSE(areAskedFor());
}

TEST_CASE("daily missions pay one by one, bring a token together, and change at midnight") {
    DailyGame game(0, 3);
    FixTheChests();
    int diamonds = Owned(Diamonds);
    std::vector<int> first = Today();
    REQUIRE(first.size() == 3);
    UIMain::Open();
    RunCheat("Daily missions/Set the progress", "0", "9999");
    RunCheat("Daily missions/Set the progress", "1", "1");
    game.TakeChest();
    game.Look("one-claimed");
    CHECK(Owned(Diamonds) == diamonds + 7);

    game.CutOff();
    FixTheChests();
    CHECK(Today() == first);
    CHECK(Model::GetMissionInfo(first[1])->ProgressValue() == 1);
    UIMain::Open();
    RunCheat("Daily missions/Complete all");
    game.Look("chest", 3);
    CHECK(Owned(Diamonds) == diamonds + 14);  // the third waits for this chest
    CHECK(Model::Data().Token == 3);
    game.TakeChest();
    CHECK(game.Text("Complete/Token") == "3/5");  // the stamp has yet to fly
    game.TakeChest();
    game.Look("token", 0.6);
    CHECK(game.Text("Complete/Token") == "3/5");
    game.Look("day-done", 2);
    CHECK(Owned(Diamonds) == diamonds + 21);
    CHECK(game.Text("Complete/Token") == "4/5");

    game.Restart();
    CHECK(Today().empty());
    game.ToBeforeMidnight(5);
    UIMain::Open();
    game.Run(2);
    CHECK(game.Text("RefreshBig/TimeBg/Time").starts_with("00:00:0"));
    CHECK(Today().empty());
    game.Look("new-day", 4.5);
    REQUIRE(Today().size() == 3);
    for (int id : Today()) CHECK(id > 10);  // the last stamp is a harder one
    CHECK(game.Find("UISubMission"));
    CHECK_FALSE(Model::Data().CanRrefresh);

    game.Restart(86'000);
    game.Run(3);
    RunCheat("Daily missions/Complete all");
    game.ToBeforeMidnight(2);
    CHECK(Daily().CheckHasMissionCompleted());
    game.Run(3.5);
    CHECK(Model::Data().CanRrefresh);
    CHECK(Model::Data().Token == 5);
    CHECK(Save::Hotel().GeneralGameMissions.size() == 3);
    game.Restart();
    game.TakeChest();  // of what was done the day before, and not fetched
}

TEST_CASE("the last token brings the big gift once, and the next one's curtain") {
    DailyGame game(0, 4);
    FixTheChests();
    int diamonds = Owned(Diamonds);
    game.FinishTheDay();
    SUBCASE("watched") {
        game.Look("gift", 2.2);
        game.Look("next-gift", 3);
        CHECK(game.Text("Complete/Token") == "0/6");
    }
    SUBCASE("the window is closed meanwhile") {
        UIManager::Instance().CloseWindow(UIMain::Path, true);
        game.Run(1);
    }
    SUBCASE("the power fails before it is paid") {
        game.CutOff();
        game.Run(8);
    }
    CHECK(Owned(Diamonds) == diamonds + 21 + 60);
    CHECK(Daily().GetStatus() == Status::Restart);
    CHECK(Model::Data().CurrentMissionIndex == 1);
    CHECK(Model::Data().Token == 0);
    CHECK(Today().empty());
    game.Restart(86'400);
    CHECK(Today().size() == 3);
}

TEST_CASE("a big gift that is taken a day late leaves the missions of that day") {
    DailyGame game(0, 4);
    game.FinishTheDay();
    game.CutOff(86'400);
    REQUIRE(game.RunUntil([] { return Model::Data().CurrentMissionIndex == 1; }));
    game.Run(1);
    CHECK(Today().size() == 3);
    game.FinishTheDay();
    CHECK(game.RunUntil([] { return Model::Data().Token == 1; }));
}

TEST_CASE("an outfit stands behind the curtain, and is shown when it is won") {
    DailyGame game(2, 6, "de");
    UIMain::Open();
    game.Look("outfit", 2);
    CHECK(game.Find("Reward/Skin/Root")->ChildCount() == 1);
    game.FinishTheDay();
    game.Click("UIPurchaseFashion/Root/CloseButton");
    CHECK(game.RunUntil([] { return Model::Data().CurrentMissionIndex == 3; }));
    CHECK(Save::Hotel().FashionData.Fashions.size() == 1);

    Model::Data().CurrentMissionIndex = 1;  // as if it had been bought before its turn
    MissionMain::Storage().State = int(MissionStatus::Claimed);
    game.Restart();
    CHECK(Model::Data().CurrentMissionIndex == 3);
}

TEST_CASE("who has bought the outfit of the daily missions meanwhile gets diamonds in its place") {
    constexpr int worth = 25;
    DailyGame game(2, 6);
    const int outfit = Daily().CurrentTask()->Config->RewardID;
    HotelItemModel::Instance().AddItem(outfit, 1, {}, false, nullptr, false);
    FixTheChests();
    game.FinishTheDay();
    const int diamonds = Owned(Diamonds);
    REQUIRE(game.RunUntil([] { return Model::Data().CurrentMissionIndex == 3; }));
    CHECK(Owned(Diamonds) == diamonds + worth);
}

TEST_CASE("after the last gift the daily missions are over for good") {
    DailyGame game(999, 10);
    REQUIRE(game.RunUntil([] { return Daily().GetStatus() == Status::Pause; }));
    game.Run(1);
    CHECK_FALSE(UIMain::Get());
    CHECK_FALSE(game.Find("UIEntrance"));
    game.Restart(86'400);
    CHECK(Daily().GetStatus() == Status::Pause);
}

TEST_CASE("the daily missions go on from a save that has been taken over") {
    DailyGame game(0, 2);
    Model::Data().CurrentMissionIndex = 3;
    Model::Data().Token = 6;  // enough for the gift of the save before
    Model::Data().RefreshTime = 1;
    Ferrunkit::EventManager::Instance().Trigger<Ferrunkit::SDKEvents::ProfileReplacedEvent>().Trigger();
    CHECK(Daily().CurrentTask()->Config->Id == 4);
    CHECK_FALSE(Daily().CheckHasMissionCompleted());
    CHECK(Model::GetMissionInfo(Today().at(0))->IsRunning());
}
