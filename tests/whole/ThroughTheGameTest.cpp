// The game as it is shipped, played with the pointer alone.
#include "LongRun.h"
#include "debug/StraightToLevel.h"
#include "level/ClientMgr.h"
#include "level/run/HotelLevelCollection.h"
#include "whole/GameAlongTheWay.h"
#include "whole/Hotelier.h"

namespace {

constexpr int FirstVipGuide = 101, FirstTipGuide = 102;
constexpr size_t MostReplays = 5;  // goals are measured, but on other draws

// Each comes while the player stands before that level.
void CheckGuidesOfFirstHotels(const Hotelier& player) {
    using enum HotelWorldGuideStepEnum;
    // The levels are those at the first meeting, since Visitor::FollowGuide keeps the first entry
    // for a guide.
    const std::pair<HotelWorldGuideStepEnum, int> guides[] = {
        {FirstEnterGame, 11001},
        {CleanRoom, 11002},
        {AfterCleanRoomGoToGame, 11002},
        {DecoGuide, 11003},
        {AfterDecoGuide, 11003},
        {DecoGuide2, 11004},
        {Upgrade1, 11004},
        {Upgrade2, 11005},
        {ChangeBGGoToGame, 11006},
        {Booster601, 11007},
        {Shop1, 11008},
        {Booster604, 11010},
        {ReputationUnlock, 11010},
        {DropFoodCondition, 11011},
        {FirstArriveTopSpeedLevel, 11013},
        {BindAccount, 11014},
        {ChallengeLevel, 11015},
        {MissGuestCondition, 11018},
        {Booster605, 11020},
        {OpenFashion, 11022},
        {FirstIntoFashion, 11022},
        {Booster602, 11024},
        {UseBooster602, 11024},
        {MissOrderCondition, 11028},
        {WorldGuide_PropsDescription, 11029},
        {Booster603, 12006},
        {UseBooster603, 12006},
        {WorldUnlockGuide, 13013},
    };
    for (auto [guide, levelId] : guides) {
        INFO("guide " << int(guide));
        // A guide that wasn't met counts as 0, which no row expects, so it fails here instead of
        // throwing from at(). CHECK goes on after a failure, and one run shows all the rows that
        // differ.
        CHECK((player.WorldGuides.contains(guide) ? player.WorldGuides.at(guide) : 0) == levelId);
    }
}

}  // namespace

TEST_CASE("a new player gets to the last room of the last hotel" * doctest::skip(!LongRun::IsOn())) {
    GameAlongTheWay game(ClientMgr::FirstLevelId, {.Seed = LongRun::Seed()});
    Hotelier player(game);
    // doctest puts this text together when a check fails, so it holds the steps up to the failure
    // and not those up to this line.
    INFO(player.LastSteps());
    player.PlayUntil(&Hotelier::HasFinishedLastRoom);
    CheckGuidesOfFirstHotels(player);
    // The index adds a 0 for a guide that wasn't met, which then fails the comparison.
    CHECK(player.LevelGuides[FirstVipGuide] == 11016);
    CHECK(player.WorldGuides.contains(HotelWorldGuideStepEnum::WorldGuide_ActiveMission_2));
    CHECK(player.Replayed.size() <= MostReplays);
    CHECK(player.WaitedForEnergy.empty());
}

TEST_CASE("the last level of a world leads by its room and a flight to the first of the next") {
    // The start lies one level before 13013, where the table above expects WorldUnlockGuide, so
    // that guide is still to come.
    GameAlongTheWay game(13012, {.Seed = LongRun::Seed()});
    Hotelier player(game);
    INFO(player.LastSteps());
    player.PlayUpTo(21001);
    CHECK(player.WorldGuides.contains(HotelWorldGuideStepEnum::WorldUnlockGuide));
    CHECK(Save::Home().Rooms.Get(4)->AlreadyComplete);
    CHECK(player.Replayed.empty());
}

// No reputation earns orders with a tip as yet, so the test hands them out.
TEST_CASE("the first guest of honour and the first order with a tip each have their guide") {
    GameAlongTheWay game(11016, {.Seed = LongRun::Seed()});
    Hotelier player(game);
    INFO(player.LastSteps());
    // PlayLevel calls this just before it serves, so the orders are set by then, and set again at
    // later actions in the level. Once both guides are met, QuitsLevels ends the play.
    player.OnAction = [&] {
        if (!Visitor::IsLevelRunning()) return;
        HotelLevelCollection::Instance().RemainMoreCoinOrder = 10;
        player.QuitsLevels = player.LevelGuides.contains(FirstVipGuide) && player.LevelGuides.contains(FirstTipGuide);
    };
    // Passing the level also ends the play, so a guide that fails to come up shows in the checks
    // below and not as an endless run.
    player.PlayUntil([&] { return player.QuitsLevels || ClientMgr::Instance().CurLevelId() > 11016; });
    CHECK(player.LevelGuides[FirstVipGuide] == 11016);
    CHECK(player.LevelGuides[FirstTipGuide] == 11016);
}

TEST_CASE("from a save along the way the player gets home, and out of a level") {
    for (int levelId : {11009, 21008}) {
        GameAlongTheWay game(levelId, {.Seed = LongRun::Seed()});
        Visitor visitor(game);
        INFO(visitor.LastSteps());
        // Has to be set before the way home: otherwise GoHome would play the level to its end, and
        // the last check would find another level.
        visitor.QuitsLevels = true;
        visitor.GoHome();
        StraightToLevel::Enter();
        // REQUIRE, because without a running level the second GoHome would start at home and prove
        // nothing about the way out.
        REQUIRE(game.RunUntil(&Visitor::IsLevelRunning));
        visitor.GoHome();
        CHECK(ClientMgr::Instance().CurLevelId() == levelId);
    }
}
