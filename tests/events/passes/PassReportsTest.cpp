#include "events/passes/PassReports.h"

#include "events/passes/PassGame.h"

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
