#include "guide/HotelGameGuideManager.h"
#include "guide/Learner.h"
#include "level/Player.h"
#include "level/hotels/ShippedHotels.h"

namespace {

void ServeGuestOfHonour(int levelId) {
    TestLevel game(levelId, {.Game = {.Seed = LongRun::Seed(), .IsGuided = true}});
    Learner learner(game);
    auto isGuided = [] { return HotelGameGuideManager::Instance().IsRunning(); };
    auto stops = [&] { return isGuided() || !game.Level().IsUseTimelineConfig; };
    game.Frames(2);
    while (game.Level().IsUseTimelineConfig) {
        learner.FollowLevelGuide();
        REQUIRE(Player(game).PlayUntil(stops, 90));
    }

    CHECK(learner.Steps >= 2);  // the announcement, and the guest's introduction
    CHECK(game.Level().VipGuestCheckCount == 1);
    CHECK(game.Level().LevelPassTime < 1);
    CHECK(int(game.Level().HotelTimelineInfos.size()) == game.Level().HotelLevelConfig->GuestCount);
}

void OpenLastLevel(const ShippedHotel& hotel) {
    int levelId = 0;
    {
        TestGame tables;
        levelId = hotel.LastLevelId();
    }
    ServeGuestOfHonour(levelId);
}

}  // namespace

TEST_CASE("a guest of honour opens the level at which they begin to count, and the last one of each hotel") {
    SUBCASE("the first") { ServeGuestOfHonour(11016); }
    if (LongRun::IsOn()) ForEachHotel(&OpenLastLevel);
}
