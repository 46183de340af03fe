#include "events/passes/PassGame.h"

namespace {

using namespace BattlePass;

constexpr int Shoes = 601, Sandglass = 602, Tea = 604, Outfit = 2102;
constexpr int ChestRoute = 4;

// Three levels that cost 10, 20 and 30, and the chest behind them.
const PassGame::Tables ShortPass = {
    {"bproute", R"([{"Id": 0, "Type": 1},
        {"Id": 1, "Type": 2, "Level": 0, "Exp": 10, "ItemFree": 101, "ItemCountFree": 7, "ItemFreeAdReward": true,
         "ItemGolden": 601, "ItemCountGolden": 2},
        {"Id": 2, "Type": 2, "Level": 1, "Exp": 20, "ItemFree": -1, "ItemCountFree": 20, "ItemGolden": 2102, "ItemCountGolden": 1},
        {"Id": 3, "Type": 2, "Level": 2, "Exp": 30, "ItemFree": 2102, "ItemCountFree": 1, "ItemGolden": 2202, "ItemCountGolden": 1},
        {"Id": 4, "Type": 3, "ItemFree": -2, "ItemCountFree": 9, "ItemGolden": -2, "ItemCountGolden": 9}])"},
    {"bpchest", R"([{"Id": 1, "Item": [601, 602, 604], "ItemCount": [1, 1, 1], "ItemWeight": [0, 5, 5], "ItemTime": 2},
                    {"Id": 2, "Item": [101, 604], "ItemCount": [5, 1]}])"}};

}  // namespace

TEST_CASE("points cross levels at each one's own price, and every level beyond the last is a chest") {
    PassGame game;
    BattlePassModel& pass = game.BP();
    const struct {
        int Levels, Points;
        int Level, Exp, Chests;
    } cases[] = {{0, 0, 0, 0, 0},  {0, -5, 0, 0, 0}, {0, 9, 0, 9, 0},  {0, 10, 1, 0, 0}, {0, 35, 2, 5, 0},
                 {0, 60, 3, 0, 1}, {1, 51, 3, 1, 1}, {2, 95, 5, 5, 3}, {4, 0, 4, 0, 2},  {4, 30, 5, 0, 3}};
    for (const auto& one : cases) {
        INFO(one.Levels, " levels, then ", one.Points, " points");
        game.BeginWith(ShortPass);
        pass.AddLevel(one.Levels, false);
        pass.AddExp(one.Points, true, false);
        CHECK(pass.GetCurrentLevel() == one.Level);
        CHECK(pass.Exp() == one.Exp);
        CHECK(pass.Chests() == one.Chests);
    }

    SUBCASE("points that are only shown reach the bus, and not the save") {
        game.BeginWith(ShortPass);
        pass.AddExp(14, true, false);
        EventsHeard shown(EventEnum::BattlePassOnExpChanged);
        pass.AddExp(100, false, true);
        game.Frames(2);
        REQUIRE(shown.Events.size() == 1);
        const BaseEvent& event = shown.Events[0];
        CHECK(pass.HasRaised(event));
        CHECK(std::array{event.Get<int>(1), event.Get<int>(2), event.Get<int>(3)} == std::array{1, 4, 100});
        CHECK(pass.GetExpString(pass.GetCurrentLevel(), pass.Exp()) == "4/20");
    }
}

TEST_CASE("a reward is paid once when it is reached, and once more for an advert") {
    PassGame game;
    game.BeginWith(ShortPass);
    BattlePassModel& pass = game.BP();
    const int diamonds = game.Owned(game.Diamonds), shoes = game.Owned(Shoes);
    CHECK(pass.GetRouteStatus(0, BpStatus::Normal) == RouteStatus::Available);
    CHECK(pass.GetRouteStatus(1, BpStatus::Golden) == RouteStatus::Locked);
    CHECK(pass.GetRouteStatus(2, BpStatus::Normal) == RouteStatus::Unlock);
    CHECK(pass.CountAvailable() == 1);
    for (int route : {0, 2, ChestRoute}) CHECK_FALSE(pass.Claim(route, BpStatus::Normal));
    CHECK_FALSE(pass.Claim(1, BpStatus::Golden));
    CHECK_FALSE(pass.Claim(1, BpStatus::Normal, true));

    CHECK(pass.Claim(1, BpStatus::Normal));
    CHECK_FALSE(pass.Claim(1, BpStatus::Normal));
    CHECK(pass.GetRouteStatus(1, BpStatus::Normal) == RouteStatus::AvailableAd);
    CHECK(pass.Claim(1, BpStatus::Normal, true));
    CHECK_FALSE(pass.Claim(1, BpStatus::Normal, true));
    CHECK(game.Owned(game.Diamonds) == diamonds + 14);

    pass.SetStatus(BpStatus::Golden, false);
    pass.AddLevel(1, false);
    CHECK(pass.GetRouteStatus(1, BpStatus::Golden, true) == RouteStatus::Locked);  // as it was seen
    CHECK(pass.GetRouteStatus(2, BpStatus::Normal, false, true) == RouteStatus::Unlock);
    CHECK(pass.CountAvailable() == 3);
    CHECK(pass.Claim(1, BpStatus::Golden));
    CHECK(pass.GetRouteStatus(1, BpStatus::Golden) == RouteStatus::Claimed);
    CHECK(game.Owned(Shoes) == shoes + 2);
}

TEST_CASE("a prize is given once; in a later round its owner gets diamonds") {
    constexpr int farmer = 2111, frame = 6201;
    PassGame game;
    PassGame::Tables tables = ShortPass;
    tables["bproute"] = R"([{"Id": 0, "Type": 1},
        {"Id": 1, "Type": 2, "Level": 0, "Exp": 10, "ItemFree": 2111, "ItemCountFree": 1, "ItemGolden": 6201, "ItemCountGolden": 1},
        {"Id": 2, "Type": 3, "ItemFree": -2, "ItemCountFree": 1, "ItemGolden": -2, "ItemCountGolden": 1}])";
    const int diamonds = game.Owned(game.Diamonds);
    for (auto [round, paid] : {std::pair(1, 0), std::pair(2, 35)}) {
        CAPTURE(round);
        game.BeginWith(tables);
        game.BP().SetStatus(BpStatus::Golden, false);
        auto outfit = game.BP().Claim(1, BpStatus::Normal);
        REQUIRE(outfit);
        CHECK(outfit->items.front() == (round == 1 ? farmer : game.Diamonds));
        CHECK(game.BP().Claim(1, BpStatus::Golden));
        CHECK(game.Owned(farmer) == 1);
        CHECK(game.Owned(frame) == 1);
        CHECK(game.Owned(game.Diamonds) == diamonds + paid);
    }
}

TEST_CASE("a chest draws by its weights, and the last one opens as often as levels were won beyond the end") {
    PassGame game;
    game.BeginWith(ShortPass);
    BattlePassModel& pass = game.BP();
    pass.AddLevel(5, false);
    const int shoes = game.Owned(Shoes), others = game.Owned(Sandglass) + game.Owned(Tea);
    auto drawn = pass.Claim(2, BpStatus::Normal);
    REQUIRE(drawn);
    CHECK(drawn->itemType == BpItemType::Chest);
    CHECK(drawn->items.size() == 2);
    CHECK(game.Owned(Shoes) == shoes);
    CHECK(game.Owned(Sandglass) + game.Owned(Tea) == others + 40);

    const int diamonds = game.Owned(game.Diamonds);
    CHECK(pass.Claim(ChestRoute, BpStatus::Normal));
    CHECK(game.Owned(game.Diamonds) == diamonds + 15);
    CHECK_FALSE(pass.Claim(ChestRoute, BpStatus::Golden));
    pass.AddLevel(1, false);
    CHECK(pass.Claim(ChestRoute, BpStatus::Normal));
    CHECK(game.Owned(game.Diamonds) == diamonds + 20);
}

TEST_CASE("a guide finds the first and the last reward of a kind, the free one before the golden") {
    PassGame game;
    game.BeginWith(ShortPass);
    CHECK(game.BP().GuideGetRouteIndexItemFirst(eBoosterType::Fashion) == RoutePlace{2, BpStatus::Golden});
    CHECK(game.BP().GuideGetRouteIndexItemLast(eBoosterType::Fashion) == RoutePlace{3, BpStatus::Normal});
    CHECK(game.BP().GuideGetRouteIndexItemFirst(eBoosterType::Portrait) == RoutePlace{1, BpStatus::Normal});
    auto shown = game.BP().GetRouteItemInfo(2, BpStatus::Golden);
    CHECK((shown->t == BpItemType::Fashion && shown->itemId == Outfit && shown->sprite));
}

TEST_CASE("tables that a pass can't run on are refused") {
    PassGame game;
    const PassGame::Tables cases[] = {
        {{"base", "[]"}},
        {{"base", R"([{"Id": 1}])"}},
        {{"bpbase", "[]"}},
        {{"btbase", "[]"}},
        {{"bproute", R"([{"Id": 0, "Type": 1}])"}},
        {{"bproute", R"([{"Id": 1, "Type": 2}])"}},
        {{"bproute", R"([{"Id": 0, "Type": 2, "Level": 1}])"}},
        {{"bproute", R"([{"Id": 0, "Type": 2, "ItemGolden": -9}])"}},
        {{"bproute", R"([{"Id": 0, "Type": 2, "ItemFree": -1}])"},
         {"bpchest", R"([{"Id": 1, "Item": [101], "ItemCount": [1], "ItemWeight": [0], "ItemTime": 1}])"}},
        {{"bproute", R"([{"Id": 0, "Type": 2, "ItemFree": -1, "ItemCountFree": 1000000}])"}},
        {{"bproute", R"([{"Id": 0, "Type": 2, "ItemFree": -1}])"},
         {"bpchest", R"([{"Id": 1, "Item": [101], "ItemCount": [1], "ItemWeight": [1], "ItemTime": 1000000}])"}},
        {{"bttask", R"([{"Id": 1, "Type": 4}])"}},
    };
    for (const auto& tables : cases) {
        INFO(tables.begin()->first, " ", tables.begin()->second);
        CHECK_THROWS_WITH(game.GiveTables(tables), doctest::Contains("its tables don't fit"));
    }

    game.BeginWith({{"bproute", R"([{"Id": 0, "Type": 2, "Exp": 0}])"}});  // a level without a price costs 1
    game.BP().AddExp(3, true, false);
    CHECK(game.BP().GetCurrentLevel() == 3);
    CHECK(game.BP().Chests() == 0);
}
