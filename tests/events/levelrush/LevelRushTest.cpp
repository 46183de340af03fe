#include <set>

#include "TestOffers.h"
#include "debug/cheats/DebugModel.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/levelrush/LevelRushActivityModel.h"
#include "events/levelrush/LevelRushController.h"
#include "guide/story/DialogueModel.h"
#include "level/orders/OrderAttrManager.h"
#include "player/wallet/HotelEnergyModel.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/window/UIRoot.h"

namespace {

using namespace EventLevels;

// Five days, from 22:13 UTC on the first. A task lasts 24 hours.
struct RushGame : TestEvents {
    explicit RushGame(TestStart start = {})
        : TestEvents(TestEventsStart{.Types = {"OPS_EVENT_TYPE_LEVELRUSH"}, .Game = std::move(start)}) {
        Frames(2);
    }
    static LevelRushActivityModel& Model() { return LevelRushActivityModel::Instance(); }
    static LevelRushTask& Task() { return *Model().GetCurTask(); }
    static int Quota() { return OrderAttrManager::Instance().GetOrderCountRemain(OrderAttrType::LevelRush); }
    static void Serve(int count) {
        OrderAttrManager::Instance().SetOrderCountFinished(OrderAttrType::LevelRush, count);
    }
    static int Owned(int itemId) { return HotelItemModel::Instance().ItemNumber(itemId); }
    static void Fill() { Model().AddTargetNum(Task().TargetNum()); }

    void Begin() {  // as leaving a won level's result does
        CommonEvent::DispatchEvent(EventEnum::HOTEL_LEVEL_PASS_CONTINUE);
        Frames(2);
    }
    void PassHours(int hours) {
        PassSeconds(hours * 3600);
        Run(1.1);
    }
    void OpenPots() {
        if (!Find("UIEventLevelRush")) ClickEntrance(*this, "EventLevelRush_UIEntrance");
        REQUIRE(WaitFor("UIEventLevelRush"));
    }
    void TakeRewards() {
        REQUIRE(RunUntil([] { return bool(Window(UINameConst::ListGiftBagWindow)); }));
        for (int tap = 0; tap < 40 && Window(UINameConst::ListGiftBagWindow); ++tap) {
            TapAt({60, 400});
            Run(0.4);
        }
        Run(0.5);
    }
    float Bar() const { return Find("MainGroup/ProgressGroup/Slider")->Get<Slider>()->Value(); }
    void GiveTasks(const std::string& tasks, const std::string& base = R"({"Id": 1})") {
        GiveTables(R"({"levelrushbase": [)" + base + R"(], "levelrushtask": [)" + tasks + "]}");
    }
};

}  // namespace

TEST_CASE("the level rush begins with a won level, tells its story and then shows its pots") {
    RushGame game;
    DialogueModel::Instance().IsTold = true;
    Enter(game);
    CHECK(game.Quota() == 0);
    Win(game);
    CHECK_FALSE(game.Model().IsOpen());
    game.Click("ContinueButton");
    game.Frames(2);
    CHECK(game.Model().IsDoing());
    SUBCASE("at home") { GoHome(game); }
    SUBCASE("after a power cut on the way there") {
        ClientMgr::Instance().SetShouldShowLevelReward(false);
        game.Run(1.5);
        game.Restart();
        game.FetchList();
        DialogueModel::Instance().IsTold = true;
        TaskSystem::Model::Instance().StopTask();
        TaskSystem::Model::Instance().StartTask();
    }
    REQUIRE(game.RunUntil([] {
        UIManager::Instance().CloseWindow(UINameConst::UpgradeUI, true);
        return DialogueModel::IsChapterTriggered(119);
    }));
    game.Run(1.5);
    game.Picture("rush_story");
    CHECK(game.RunUntil([&] {
        game.TapAt({600, 100});
        return bool(game.Find("UIEventLevelRush"));
    }));
    game.Click("UIEventLevelRush/Root/CloseButton");
    game.Run(1);
    CHECK(game.Find("LevelRushIcon"));
}

TEST_CASE("only a won level brings its flowers, and moves on to the next quota") {
    using End = void (*)(RushGame&);
    const struct {
        const char* Name;
        End Ends;
        bool Counts;
    } cases[] = {{"lost", [](RushGame& game) { Lose(game), GoHome(game); }, false},
                 {"won", [](RushGame& game) { Win(game), GoHome(game); }, true}};
    RushGame game;
    game.Begin();
    auto quotas = game.Task().Cfg()->CollectionValueInLevel;
    for (auto& one : cases) {
        INFO(std::string(one.Name));
        Enter(game);
        CHECK(game.Quota() == quotas[0]);
        game.Serve(2);
        one.Ends(game);
        CHECK(game.Task().GetNum() == (one.Counts ? quotas[0] : 0));
        CHECK(game.Task().AddNum() == quotas[one.Counts ? 1 : 0]);
    }
    for (size_t level = 1; level < quotas.size(); ++level) game.Model().AddTargetNum(1);
    CHECK(game.Task().AddNum() == quotas[0]);

    int collected = game.Task().GetNum();
    ClientMgr::Instance().SetCurLevelId(11005);
    game.Model().AddTargetNum(1);
    CHECK(game.Task().GetNum() == collected);
}

TEST_CASE("flowers that were served are warned of, and counted up beside the result") {
    RushGame game;
    game.Begin();
    Enter(game);
    game.Serve(2);
    AskToQuit(game);
    REQUIRE(game.WaitFor("LevelRushFailed"));
    CHECK(game.Text("LevelRushFailed/Root/CountText") == "x2");
    game.Run(0.6);
    game.Picture("rush_warning");
    game.Click("LevelRushFailed/Root/CloseButton");
    CHECK(TestOffers::IsHeard("sfx_ui_Common_Cancel"));
    CHECK(Level().IsPause);  // until the window has gone
    game.Run(0.6);
    CHECK_FALSE(Level().IsPause);

    Win(game);
    REQUIRE(game.WaitFor("UIEventLevelRushSchedule"));
    std::string goal = "/" + std::to_string(game.Task().TargetNum());
    CHECK(game.Text("UIEventLevelRushSchedule/Root/Text") == "0" + goal);
    game.Run(3);
    game.Picture("rush_result");
    CHECK(game.Text("UIEventLevelRushSchedule/Root/Text") == std::to_string(game.Task().GetNum()) + goal);
    game.PassHours(5 * 24 - 12);
    CHECK_FALSE(game.Find("UIEventLevelRushSchedule"));
}

TEST_CASE("who leaves their flowers behind leaves the level, from its pause as from the offer to go on") {
    RushGame game;
    game.Begin();
    Enter(game);
    game.Serve(2);
    SUBCASE("from its pause") {
        AskToQuit(game);
        game.Click("LevelRushFailed/Root/BottomGroup/Quit");
        REQUIRE(game.RunToHome());
    }
    SUBCASE("from the offer") {
        Level().End();
        game.Click("LevelChance/Root/BGGroup/CloseButton");
        game.Click("LevelRushFailed/Root/BottomGroup/Continue");
        game.Click("LevelChance/Root/BGGroup/CloseButton");
        game.Click("LevelRushFailed/Root/BottomGroup/Quit");
        REQUIRE(game.WaitFor("RetryButton"));
    }
    CHECK(game.Task().GetNum() == 0);
    CHECK_FALSE(game.Find("LevelRushFailed"));
}

TEST_CASE("the window of the rush, built anew, shows what has been collected since it opened") {
    RushGame game;
    game.Begin();
    game.OpenPots();
    game.Run(2);
    REQUIRE(game.Bar() == 0);
    game.Model().AddTargetNum(1);
    UIManager::Instance().GetOpenedWindowByPath<LevelRushController>(LevelRushController::Path)->OnClickOpenStart();
    game.Run(2);
    CHECK(game.Bar() > 0);
}

TEST_CASE("a task gives way to today's after a midnight, once it is claimed or has run out") {
    RushGame game;
    auto& model = game.Model();
    std::set<int> rows;
    for (auto& [day, task] : model.Tasks()) rows.insert(task->Id());
    CHECK(rows.size() == 5);

    game.Begin();
    game.Fill();
    CHECK(game.Task().Claim());
    CHECK_FALSE(game.Task().Claim());
    game.PassHours(1);
    CHECK(model.CurDay() == 0);
    CHECK_FALSE(model.CanDo());
    game.PassHours(5);  // 04:13
    CHECK(model.CurDay() == 1);
    game.PassHours(23);
    CHECK(model.CurDay() == 1);
    CHECK(model.CanDo());
    game.PassHours(26);
    CHECK(model.CurDay() == 3);
    game.OpenPots();
    game.Click("Day5/Lock/RewardBox");
    game.Run(0.3);
    game.Picture("rush_days");
    CHECK(game.Find("Day1/UnlockFinish"));
    CHECK(game.Find("Day2/UnlockUnFinish"));
    CHECK(game.Find("Day4/UnlockDoing"));
    game.PassHours(25);
    CHECK(game.Find("Day4/UnlockUnFinish"));
    CHECK(game.Find("Day5/UnlockDoing"));

    model.AddTargetNum(1);
    game.Restart();
    game.FetchList();
    game.Frames(2);
    CHECK(game.Model().CurDay() == 4);
    CHECK(game.Task().GetNum() == 1);

    game.ToNextRound();
    game.PassHours(48);
    CHECK_FALSE(game.Model().IsOpen());
    game.Begin();
    CHECK(game.Model().CurDay() == 2);
    CHECK_FALSE(game.Model().IsGetReward(0));
    CHECK(game.Model().GetDataByDay(4)->GetNum() == 0);
}

TEST_CASE("the pots show what has been collected since, and a full task grows its flower") {
    RushGame game({.Size = {1000, 750}, .Language = "de"});
    game.Begin();
    RunCheat("Level rush/Add a level's flowers");
    float seen = game.Task().Progress();
    game.OpenPots();
    CHECK(game.Bar() == doctest::Approx(seen));
    game.Run(1);
    game.Picture("rush_german");
    game.Click("UIEventLevelRush/Root/CloseButton");
    game.Run(0.5);

    game.Fill();
    game.OpenPots();
    CHECK(game.Bar() == doctest::Approx(seen));
    REQUIRE(game.RunUntil([&] { return game.Task().IsGetReward(); }));
    CHECK(game.Bar() == 1);
    game.Run(0.7);
    game.Picture("rush_watering");
    game.TakeRewards();
    game.Picture("rush_grown");
    CHECK(game.Find("Day1/UnlockFinish"));
    game.Click("MainGroup/StartButton");
    CHECK(game.RunUntil([] { return !TestGame::Window(LevelRushController::Path); }));
    CHECK(UIMask::MaskCount() == 0);
}

TEST_CASE("the way from the pots to the level offers missing energy, and that offer doesn't come along") {
    RushGame game;
    HotelEnergyModel::Instance().CostEnergy(1, ItemChangeReason::Debug);
    game.OpenPots();
    game.Click("MainGroup/StartButton");
    CHECK(game.RunUntil([] { return bool(TestGame::Window(UINameConst::PurchaseLifeUI)); }));
    game.Click("PlayButtonGroup");
    REQUIRE(game.RunUntil([] { return ClientMgr::Instance().IsInTheGame && Level().IsStart; }));
    CHECK_FALSE(game.Window(UINameConst::PurchaseLifeUI));
}

TEST_CASE("a day of the level rush is paid once, wherever the game is cut off") {
    RushGame game;
    game.Begin();
    game.Fill();
    int item = game.Task().Cfg()->TaskBonus.back(), expected = game.Owned(item) + game.Task().Cfg()->BonusNum.back();
    game.Run(2);
    auto claim = [&] {
        game.FetchList();
        game.Frames(2);
        game.OpenPots();
        game.Run(2);
        CHECK(game.Task().IsGetReward());
        CHECK(game.Owned(item) == expected);
    };
    CHECK(game.CutOffAtEverySave(claim, claim) >= 1);
}

TEST_CASE("tables of the level rush that can't be played are refused, and the same run keeps its tasks") {
    RushGame game;
    game.Begin();
    game.Model().AddTargetNum(2);
    const std::string task = R"({"Id": 1, "TaskCollectionValue": 5, "CollectionValueInLevel": [1]})";
    game.GiveTasks(task);
    CHECK(game.Task().GetNum() == 2);
    CHECK_THROWS(game.GiveTasks(task, ""));
    for (const char* tasks :
         {"", R"({"Id": 1, "TaskCollectionValue": 5})", R"({"Id": 1, "CollectionValueInLevel": [1]})"}) {
        CHECK_THROWS(game.GiveTasks(tasks));
    }
}
