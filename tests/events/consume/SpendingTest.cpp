#include "debug/cheats/DebugModel.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/consume/Variants.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "meta/TestProgress.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/upgrades/window/UpgradeWindow.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/redpoints/RedPointCenter.h"

namespace {

// Both events run, and their first windows have been seen.
struct SpendingGame : TestEvents {
    static constexpr int Diamonds = 101, Coins = 102, AnyCoins = 200, Shoes = 601, Sandglass = 602, Tea = 604;

    SpendingGame()
        : TestEvents({.Types = {"OPS_EVENT_TYPE_CONSUME_CURRENCY", "OPS_EVENT_TYPE_CONSUME_BOOSTER"}, .Level = 11029}) {
        Click("UIMain/Root/CloseButton");  // of the one that greets
        Run(0.5);
        for (int item : {Diamonds, Coins, Shoes, Sandglass, Tea, 605}) Wallet().AddItem(item, 5000);
        Restart();  // a visit at home has only so many popups
        FetchList();
        TryClick("UIMain/Root/CloseButton", 3);  // the other greets now
        Run(0.5);
    }
    static EventConsume::Model& Money() { return EventConsume::Currency::Model::Instance(); }
    static EventConsume::Model& Boosters() { return EventConsume::Booster::Model::Instance(); }
    static HotelItemModel& Wallet() { return HotelItemModel::Instance(); }
    static bool IsLit() { return Tamberlo::RedPointCenter::Instance().Get("EventConsumeCurrency") > 0; }
    static void Spend(int item, int count) { Wallet().CostItem(item, count, ItemChangeReason::Debug); }

    static std::map<int, int> Counted() {
        std::map<int, int> counts;
        for (EventConsume::Model* event : {&Money(), &Boosters()}) {
            for (auto [item, task] : event->GetData().Info) {
                if (task->ConsumeCount > 0) counts[item] = task->ConsumeCount;
            }
        }
        return counts;
    }
    void GiveTasks(int taskCount, const std::vector<int>& items) {
        std::string rows;
        for (int item : items) {
            rows += (rows.empty() ? "" : ",") + (R"({"Stage": 1, "Count": 9, "ItemID": )" + std::to_string(item) + "}");
        }
        GiveTables(R"({"base": [{"TaskCount": )" + std::to_string(taskCount) + R"(}], "reward": [)" + rows + "]}", 1);
    }
    void Claim(const std::string& cell) {
        Click(cell + "/Root/BtmGroup/GetButton");
        Run(0.5);
        REQUIRE(RunUntil([&] { return TapAt({100, 400}), !Window(UINameConst::GiftBagWindow); }));
        Run(0.5);
    }
};

}  // namespace

TEST_CASE("each spending counts once, for the task of its item") {
    using Game = SpendingGame;
    const struct {
        const char* Name;
        void (*Spend)();
        std::map<int, int> Counted;
    } cases[] = {
        {"diamonds as an item", [] { Game::Spend(Game::Diamonds, 7); }, {{Game::Diamonds, 7}}},
        {"diamonds", [] { HotelDiamondModel::Instance().CostDiamond(4, ItemChangeReason::Debug); }, {{101, 4}}},
        {"coins", [] { Game::Spend(Game::Coins, 90); }, {{Game::AnyCoins, 90}}},
        {"a booster", [] { Game::Spend(Game::Tea, 1); }, {{Game::Tea, 1}}},
        {"a booster that is no task", [] { Game::Spend(605, 1); }, {}},
        {"more than there is", [] { Game::Spend(Game::Shoes, 9999); }, {}}};
    Game game;
    for (auto& one : cases) {
        INFO(std::string(one.Name));
        RunCheat("Spending money/Reset");
        RunCheat("Spending boosters/Reset");
        one.Spend();
        game.Frames(3);
        CHECK(game.Counted() == one.Counted);
    }
}

TEST_CASE("the tasks are what the player has most of, and stay") {
    SpendingGame game;
    auto tasksOf = [&](int taskCount) {
        game.Boosters().GetData().Clear();
        game.GiveTasks(taskCount, {604, 601, 602});
        return game.Boosters().GetData().Info.Keys();
    };
    for (auto [item, count] : {std::pair{604, 20}, {601, 50}, {602, 20}}) game.Wallet().SetItemNumber(item, count);
    CHECK(tasksOf(3) == std::vector{604, 601, 602});
    std::set<std::vector<int>> drawn;
    for (int draw = 0; draw < 30; ++draw) drawn.insert(tasksOf(2));
    CHECK(drawn == std::set<std::vector<int>>{{601, 602}, {601, 604}});

    CHECK(tasksOf(5).size() == 3);
    game.Boosters().OnConsumeItemByID(601, 3);
    game.GiveTasks(5, {604, 601, 602});
    CHECK(game.Counted()[601] == 3);
    CHECK_THROWS(game.GiveTasks(1, {601, 601}));
}

TEST_CASE("a stage that is reached brings the window, whose bar fills before it can be claimed") {
    SpendingGame game;
    CHECK_FALSE(game.IsLit());
    game.Spend(game.Shoes, 6);
    game.Spend(game.Tea, 1);
    game.Spend(game.Coins, 10);
    REQUIRE(game.RunUntil([&] { return bool(game.Find("Task0")); }));
    CHECK(game.IsLit());  // although the other event, which has nothing, has counted later
    CHECK(game.Find("Task0/Root/BtmGroup/PlayButton"));
    game.Run(1);
    game.Picture("spending_boosters");
    CHECK(game.Text("Task0/Root/MidGroup/Progress/Text") == "2/2");

    int diamonds = game.Wallet().ItemNumber(game.Diamonds);
    game.Claim("Task0");
    game.Claim("Task0");
    CHECK(game.Wallet().ItemNumber(game.Diamonds) == diamonds + 5);
    CHECK(game.Text("Task0/Root/MidGroup/Progress/Text") == "6/10");
    CHECK_FALSE(game.IsLit());
    game.Click("Task0/Root/BtmGroup/PlayButton");
    game.Run(1);
    CHECK(LevelObjWindow::Get());
    CHECK_FALSE(game.Find("Task0"));
}

TEST_CASE("a stage pays exactly once, wherever the game is cut off") {
    SpendingGame game;
    game.Spend(game.Coins, 500);
    game.Run(3);
    int tea = game.Wallet().ItemNumber(game.Tea);
    auto goOn = [&] {
        game.FetchList();
        game.Money().ClaimReward(game.Money().GetRewardConfigsByItem(game.AnyCoins)[0]);
        CHECK(game.Wallet().ItemNumber(game.Tea) == tea + 1);
    };
    CHECK(game.CutOffAtEverySave([&] { game.Claim("Task1"); }, goOn) > 0);
}

TEST_CASE("the last claim closes the event until its next run") {
    SpendingGame game;
    RunCheat("Spending money/Set the progress", "4000");
    EventLevels::ClickEntrance(game, "EventConsumeCurrency_UIEntrance");
    for (const char* cell : {"Task0", "Task0", "Task0", "Task1", "Task1"}) game.Claim(cell);
    game.Run(2);
    game.Picture("spending_money");
    CHECK(game.Find("Task0/Root/BtmGroup/Finish"));
    CHECK_FALSE(game.Find("Task0/Root/MidGroup/Progress"));
    game.Claim("Task1");
    game.Click("UIMain/Root/CloseButton");
    game.Spend(game.Diamonds, 5);
    game.Run(1);
    CHECK_FALSE(game.Money().EntranceNode());
    CHECK(game.Counted()[game.Diamonds] == 4000);

    game.ToNextRound();
    CHECK(game.Money().IsActivityOpened());
    CHECK(game.Counted().empty());
}

TEST_CASE("a new day lights the badge; the window shows its first task, its help and the way to the upgrades") {
    SpendingGame game;
    game.PassDays(1);
    game.TryClick("MergeButton/Root");
    game.Run(1.5);
    game.Picture("spending_home");
    CHECK(game.Find("EventConsumeCurrency_UIEntrance/Reminder"));

    HotelWorldGuideManager::Instance().OpenGuide = true;
    game.Money().RepeatGuides();
    game.Money().OpenUI();
    Learner learner(game);
    REQUIRE(game.RunUntil([&] { return learner.FollowStep(), learner.Steps == 1; }));
    game.Click("HelpButton");
    game.Run(1);
    game.Picture("spending_help");
    game.TapAt({667, 375});
    game.Click("Task0/Root/BtmGroup/PlayButton");
    game.Run(1);
    CHECK(UpgradeWindow::Get());
}
