// The game as it is shipped, played with the pointer alone.
#include "LongRun.h"
#include "debug/StraightToLevel.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "whole/GameAlongTheWay.h"
#include "whole/Hotelier.h"

namespace {

// Each comes while the player stands before that level.
void CheckGuidesOfFirstHotels(const Hotelier& player) {
    using enum HotelWorldGuideStepEnum;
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
        CHECK((player.WorldGuides.contains(guide) ? player.WorldGuides.at(guide) : 0) == levelId);
    }
}

}  // namespace

TEST_CASE("a new player gets to the last room of the last hotel" * doctest::skip(!LongRun::IsOn())) {
    GameAlongTheWay game(ClientMgr::FirstLevelId, {.Seed = LongRun::Seed()});
    Hotelier player(game);
    INFO(player.LastSteps());
    player.PlayUntil(&Hotelier::HasFinishedLastRoom);
    CheckGuidesOfFirstHotels(player);
    for (int id : player.Replayed) MESSAGE("replayed " << id);
    for (auto [id, level] : player.LevelGuides)
        if (id / 100 == 1) MESSAGE(id << " at " << level);
    for (auto [id, level] : player.WorldGuides)
        if (int(id) > 85) MESSAGE(int(id) << " at " << level);
    CHECK(player.WaitedForEnergy.empty());
}

TEST_CASE("from a save along the way the player gets home, and out of a level") {
    for (int levelId : {11009, 21008}) {
        GameAlongTheWay game(levelId, {.Seed = LongRun::Seed()});
        Visitor visitor(game);
        INFO(visitor.LastSteps());
        visitor.QuitsLevels = true;
        visitor.GoHome();
        StraightToLevel::Enter();
        REQUIRE(game.RunUntil(&Visitor::IsLevelRunning));
        visitor.GoHome();
        CHECK(ClientMgr::Instance().CurLevelId() == levelId);
    }
}
