#include <set>

#include "debug/cheats/DebugModel.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/shells/CollectFishModel.h"
#include "events/shells/UIGetReward.h"
#include "events/shells/UIMain.h"
#include "level/Player.h"
#include "meta/aquarium/FishPoolManager.h"
#include "meta/aquarium/StorageFishMainManager.h"
#include "ui/window/UIRoot.h"

namespace {

using namespace EventLevels;

// The shipped boxes cost 5, 10, 15, 20 and 30 shells.
struct ShellGame : TestEvents {
    static constexpr const char *Entrance = "EventCollectFish_UIEntrance", *Bar = "Progress/DescriptionText";

    ShellGame() : TestEvents("OPS_EVENT_TYPE_COLLECT_FISH") {
        REQUIRE(WaitFor("UIFishPoolNotice"));
        CloseMain();
    }
    static EventCollectFish::Model& Model() { return EventCollectFish::Model::Instance(); }
    static int Shells() { return Model().CurHasItemCount(); }
    static void SetShells(int count) { RunCheat("Shell hunt/Set the shells", std::to_string(count)); }
    static int Owned(int itemId) {
        using namespace FishAndDeco;
        int placed =
            StorageFishMainManager::Instance().GetCount(*FishConfigManager::Instance().GetItemConfig(itemId), AnyPool);
        return placed + FishPoolManager::Instance().GetPendingItemCount(itemId);
    }
    static int AllOwned() {
        int count = 0;
        for (const auto& item : FishAndDeco::FishConfigManager::Instance().ItemConfigList()) count += Owned(item->Id);
        return count;
    }
    void CloseMain() {
        Click("UIFishPoolNotice/Root/CloseButton");
        Run(0.5);
    }
    void OpenBox() {
        Click("ContentGroup/ContinueButton");
        Picture("shells_box");
        TapAt({600, 400});
        Run(0.7);
        Picture("shells_opening");
        REQUIRE(WaitFor("UIFishGetRewardPanel"));
        Run(0.6);
        Picture("shells_reward");
        Click("UIFishGetRewardPanel/Shade");
        REQUIRE(WaitFor("UIFishPoolNotice"));
    }
    void GiveBox(const std::string& box) {
        std::string tables = R"({"base": [{"CurrencyTypeId": )" + std::to_string(Model().CurrencyId()) + "}], " +
                             R"("rewards": [{"BoxIndex": 1, "Round": 2, "BoxId": 1}], "box": [{"BoxId": 1, )" + box +
                             "}]}";
        GiveTables(tables);
    }
};

}  // namespace

TEST_CASE("a served shell is counted beside the result, and rises from the button at home") {
    ShellGame game;
    std::set<int> counts;
    for (int i = 0; i < 100; ++i) counts.insert(game.Model().CreateOrderNumber(TestEvents::FirstLevel()));
    CHECK(counts == std::set{2, 3, 4, 5});

    Enter(game);
    REQUIRE(Player(game).PlayUntil([&] { return game.Model().OrdersServed() == 1; }));
    CHECK(game.Shells() == 0);
    Win(game);
    REQUIRE(game.WaitFor("UISchedule"));
    CHECK(game.Text("UISchedule/Root/Text") == "0/5");
    game.Run(3);
    CHECK(game.Text("UISchedule/Root/Text") == "1/5");
    game.Picture("shells_result");
    GoHome(game);
    CHECK(game.Shells() == 1);
    if (!game.Find(game.Entrance)) game.Click("MergeButton/Root");
    REQUIRE(game.WaitFor("Awards/Root/Num"));
    CHECK(game.Text("Awards/Root/Num") == "+1");
}

TEST_CASE("beside the result all shells are counted, also those beyond a full box") {
    ShellGame game;
    game.SetShells(4);
    Enter(game);
    REQUIRE(Player(game).PlayUntil([&] { return game.Model().OrdersServed() == 2; }));
    Win(game);
    REQUIRE(game.WaitFor("UISchedule"));
    CHECK(game.Text("UISchedule/Root/Text") == "4/5");
    game.Run(4);
    CHECK(game.Text("UISchedule/Root/Text") == "6/5");
}

TEST_CASE("a full box comes by itself, though the player has been there today and nothing else may come") {
    ShellGame game;
    ClickEntrance(game, game.Entrance);
    game.Run(1);
    game.CloseMain();
    for (bool isFull : {false, true}) {
        game.SetShells(isFull ? 5 : 0);
        Enter(game);
        Win(game);
        ClientMgr::Instance().LastLevelFail = true;
        GoHome(game);
        CHECK(game.WaitFor("UIFishPoolNotice") == isFull);
    }
}

TEST_CASE("the warning of the shell hunt tells the shells of the level, and takes one answer") {
    ShellGame game;
    Enter(game);
    REQUIRE(Player(game).PlayUntil([&] { return game.Model().OrdersServed() == 1; }));
    std::string answers;
    game.Model().OpenWarning([&] { answers += "quit"; }, [&] { answers += "stay"; });
    CHECK(game.Text("UIFishPoolResurgence/Root/CountText") == "x1");
    game.Click("UIFishPoolResurgence/Root/BottomGroup/Quit");
    game.Run(1);
    CHECK(answers == "quit");
}

TEST_CASE("the bar stops at the shells that are there, and full ones open box after box") {
    ShellGame game;
    game.SetShells(4);
    ClickEntrance(game, game.Entrance);
    game.Run(3);
    CHECK(game.Text(game.Bar) == "4/5");
    CHECK(game.Model().ItemCountViewed() == 4);
    CHECK_FALSE(game.Model().GetCurBoxRewards());
    game.Picture("shells_main");
    game.Click("HelpButton");
    game.Run(0.6);
    game.Picture("shells_help");
    game.Click("UIHelp/Shade");
    game.CloseMain();

    game.SetShells(18);
    ClickEntrance(game, game.Entrance);
    game.OpenBox();
    CHECK(game.Text(game.Bar) == "0/10");
    game.OpenBox();
    game.Run(3);
    CHECK(game.Text(game.Bar) == "3/15");
    CHECK(game.AllOwned() == 2);
    CHECK(game.Shells() == 3);

    game.ToNextRound();
    CHECK(UIMask::MaskCount() == 0);
    CHECK(game.Model().CurBoxIndex() == 3);
    CHECK(game.Shells() == 3);
}

TEST_CASE("a box holds only what has a weight and room in the aquarium, and the last one repeats") {
    constexpr int clown = 5001, blue = 5002, castle = 5105;  // there is but one castle
    ShellGame game;
    RunCheat("Shell hunt/Set the box", "4");
    game.SetShells(100);
    game.GiveBox(R"("Items": [5001, 5105], "ItemsCount": [1, 1], "ItemsRate": [0, 5])");
    CHECK(game.Model().GetCurBoxRewards());
    game.Run(0.6);
    game.Picture("shells_decoration");
    CHECK_FALSE(game.Model().GetCurBoxRewards());
    CHECK(game.Shells() == 98);

    game.GiveBox(R"("Items": [5001, 5105, 5002], "ItemsCount": [1, 1, 2], "ItemsRate": [0, 50, 1])");
    for (int i = 0; i < 3; ++i) CHECK(game.Model().GetCurBoxRewards());
    CHECK(std::vector{game.Owned(clown), game.Owned(castle), game.Owned(blue)} == std::vector{0, 1, 6});

    game.GiveBox(R"("Items": [5001, 5002], "ItemsCount": [1], "ItemsRate": [1, 1])");
    game.ExpectError("BoxId=1");
    CHECK_FALSE(game.Model().GetCurBoxRewards());
    CHECK(game.Shells() == 92);
}

TEST_CASE("a box of fish is paid exactly once, wherever the game is cut off") {
    ShellGame game;
    game.SetShells(7);
    game.Restart();
    auto open = [&] {
        game.FetchList();
        if (game.Shells() == 7) EventCollectFish::UIMain::Open();
        if (game.Shells() == 7) game.OpenBox();
        game.Run(1);
    };
    auto goOn = [&] {
        open();
        CHECK(game.AllOwned() == 1);
        CHECK(game.Shells() == 2);
        CHECK(game.Model().CurBoxIndex() == 2);
    };
    CHECK(game.CutOffAtEverySave(open, goOn) >= 2);
}

TEST_CASE("a shell hunt that ends while its box is opening keeps the shells and leaves nothing behind") {
    ShellGame game;
    game.SetShells(5);
    ClickEntrance(game, game.Entrance);
    game.Click("ContentGroup/ContinueButton");
    game.ToEnd();
    game.Run(2);
    CHECK(game.Shells() == 5);
    CHECK_FALSE(game.Find("UIFishPoolOpenBox"));
    CHECK_FALSE(game.Find(game.Entrance));
    CHECK(UIMask::MaskCount() == 0);
}
