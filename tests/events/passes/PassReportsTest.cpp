#include "events/passes/PassReports.h"

#include "TestOffers.h"
#include "events/passes/PassGame.h"
#include "events/passes/views/PassViews.h"

using Lines = PassReports::Lines;

TEST_CASE("analytics hear of a pass's tasks, new levels and purchases") {
    const std::string type = "OPS_EVENT_TYPE_BP_CHRISTMAS_2022";
    PassReports reports;
    PassGame game(reports.Start());
    auto isCreation = [](const std::string& line) { return line.starts_with("BattlepassTaskCreate"); };
    CHECK(std::ranges::count_if(reports.After(game), isCreation) == 6);

    game.GiveTables({});
    game.BP().AddExp(1, true, true);
    CHECK(reports.After(game).empty());

    game.BP().AddExp(game.BP().GetExpNeeded(0), true, true);
    CHECK(reports.After(game) == Lines{"ops 3 1", "ActivityGrade " + type + " 1"});

    game.BT().GetTaskData(51, false)->CurValue = 2;
    game.BT().ApplyUpdate(game.BT().GetUpdateInfo());
    CHECK(reports.After(game) == Lines{"BattlepassTaskFinish 51 " + type, "BattlepassTaskCreate 51 " + type, "ops 3 2",
                                       "ActivityGrade " + type + " 2"});

    StoreModel::Instance().ForRewards(*StoreModel::GetShopConfigById(74), ItemChangeReason::Iap);
    CHECK(reports.After(game) ==
          Lines{"BattlepassBuyBpLvGift 2 Iap", "ops 6 74", "ops 3 12", "BattlepassShowBpLvGift pop 4"});
}

TEST_CASE("analytics hear of the way to the board and of its chest") {
    const std::string type = " OPS_EVENT_TYPE_BP_CHRISTMAS_2022 ";
    PassReports reports{.Topics = {"Activity", "RewardCenter"}};
    PassGame game(reports.Start());
    game.BP().AddLevel(game.BP().LevelMax(), false);
    game.BP().LevelViewed();
    reports.After(game);

    Passes::Views::OpenMain(game.Pass());
    game.Click("Rank/Icon");
    REQUIRE(game.RunUntil([&] { return bool(game.Window(UINameConst::GiftBagWindow)); }));
    TestOffers::CloseChest(game);
    CHECK(reports.After(game) == Lines{"ActivityIconShow" + type + "Leaderboard",
                                       "ActivityIconClick" + type + "Leaderboard",
                                       "ActivityMainuiShow" + type + "Leaderboard", "RewardCenter" + type + "1"});
}
