#include <set>

#include "level/TestLevel.h"
#include "level/facts/LevelMetaData.h"
#include "level/run/SpecialOrderHandler.h"
#include "player/HotelUtils.h"

using Fact = LevelMetaData::DataType;

TEST_CASE("a condition on the facts of a level is read from left to right, its brackets first") {
    LevelMetaData facts;
    facts.SetData(Fact::Coins, 100);
    facts.AddData(Fact::Likes, 2);
    facts.AddData(Fact::Likes, 3);
    const std::pair<const char*, bool> cases[] = {
        {"", true},
        {"[Coins]>=100", true},
        {"[Coins] > 100", false},
        {"101<=[Coins]", false},
        {"[Likes]<[Coins]&&[Likes]=5", true},
        {"[Likes]>=5||[Smiles]>=5&&[PassLevel]=1", false},
        {"[Likes]>=5||([Smiles]>=5&&[PassLevel]=1)", true},
        {"(([Likes]=5))", true},
        {"([Smiles]=1||[Likes]=5)&&(([Coins]=100)||1=2)", true},
        {"word=word", false},
    };
    for (auto [condition, holds] : cases)
        CHECK_MESSAGE(facts.CalExpression(condition) == holds, std::string(condition));
    CHECK(facts.CalExpression(std::string(100'000, '(') + "1=1" + std::string(100'000, ')')));

    for (std::string bad : {"[Coins]", "[Coins]>1.5", "[Coins]>-1", "[Tips]>1", "[Coins]=many", "1=1&&", "1=1&|1=1",
                            "1|=1", "1=(1=1)", "(1=1)(1=1)", "(1=1", "1=1)", "()", " "}) {
        CHECK_THROWS_AS_MESSAGE(facts.CalExpression(bad), ExpressionError, bad);
    }
    CHECK(ExpressionParser::Compare(1.f, "=", 1.00005f));
    CHECK(!ExpressionParser::Compare(1.f, "=", 1.001f));
}

TEST_CASE("facts are found by name or number, take whole numbers only, and are forgotten") {
    TestGame game;
    game.ExpectError("error value type");
    LevelMetaData facts;
    facts.AddData(Fact::InvitedGuest, 2);
    facts.AddData(Fact::InvitedGuest, 1.5f);
    CHECK(facts.GetData("InvitedGuest") == 2);
    CHECK(facts.GetData("22") == 2);
    for (const char* name : {"invitedguest", "23", "-1", ""}) CHECK(!facts.GetData(name));
    facts.Clear();
    CHECK(facts.GetData(Fact::InvitedGuest) == 0);
}

TEST_CASE("chance goes by weight, and neither loses nor invents anything") {
    TestEngine engine;
    Random::Instance().Seed(1);
    int picks[4] = {};
    for (int i = 0; i < 4000; ++i) ++picks[HotelUtils::RandomOneIndexByWeight(std::vector{0, 3, 0, 1})];
    CHECK(picks[0] + picks[2] == 0);
    CHECK(picks[1] == doctest::Approx(3000).epsilon(0.04));
    CHECK(HotelUtils::RandomOneIndexByWeight(std::vector{0, 0}) == 0);

    std::set<std::vector<int>> orders;
    for (int i = 0; i < 100; ++i) orders.insert(HotelUtils::RandomSortList(std::vector{1, 2, 3}));
    CHECK(orders.size() == 6);

    std::vector<int> hat{4, 5, 6};
    std::multiset<int> drawn;
    for (int i = 0; i < 4; ++i) drawn.insert(HotelUtils::GetARandomItemAndDelFromList(hat));
    CHECK(drawn == std::multiset{0, 4, 5, 6});
}

TEST_CASE("resting guests share one timer, and take turns") {
    TestEngine engine;
    HotelLevelConfig level;
    level.SpecialOrderInterval = {4, 4};
    SpecialOrderHandler orders;
    orders.SetFirstTime({10, 10});
    auto asksAfter = [&](float seconds, int guest) {
        return orders.Tick(seconds), orders.TryOrder(guest, true, level);
    };

    CHECK(!asksAfter(60, 1));  // the time counts from the first guest on
    CHECK(!asksAfter(9, 1));
    CHECK(asksAfter(1, 1));
    CHECK(!asksAfter(60, 2));  // that order is still open
    orders.IsCalling = false;
    CHECK(!asksAfter(3, 2));
    CHECK(!asksAfter(1, 1));
    SUBCASE("the other one is next") { CHECK(asksAfter(0, 2)); }
    SUBCASE("one who is alone is passed over only once") { CHECK(asksAfter(0, 1)); }
}
