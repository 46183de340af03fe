/*
 * Plays the openings in which one guest is served before a level's clock and other guests start,
 * and checks that the last level of each hotel starts without such a wait. Serve takes turns
 * between following the guides and letting Player work, until IsUseTimelineConfig tells that the
 * opening is over.
 */
#include "guide/HotelGameGuideManager.h"
#include "guide/Learner.h"
#include "level/Player.h"
#include "level/hotels/ShippedHotels.h"

namespace {

// A level at whose beginning one guest is served alone.
struct Opening : TestLevel {
    explicit Opening(int levelId) : TestLevel(levelId, {.Game = {.Seed = LongRun::Seed(), .IsGuided = true}}) {}

    void Serve() {
        Learner learner(*this);
        auto isGuided = [] { return HotelGameGuideManager::Instance().IsRunning(); };
        // Player must stop when a guide appears, as the learner has to follow it before play can
        // go on.
        auto stops = [&] { return isGuided() || !Level().IsUseTimelineConfig; };
        Frames(2);
        while (Level().IsUseTimelineConfig) {
            learner.FollowLevelGuide();
            REQUIRE(Player(*this).PlayUntil(stops, 90));
        }
        CHECK(learner.Steps >= 2);  // the announcement, and the guest's introduction
        // The opening must cost neither time nor guests: the clock has hardly moved, and the
        // timeline still holds the full count.
        CHECK(Level().LevelPassTime < 1);
        CHECK(int(Level().HotelTimelineInfos.size()) == Level().HotelLevelConfig->GuestCount);
    }
};

// Nobody does anything: two have come all the same, and the clock runs.
void BeginLastLevel(const ShippedHotel& hotel) {
    TestHotels game(hotel);
    HotelGameGuideManager::Instance().OpenGuide = true;
    game.Enter(hotel.LastLevelId());
    game.Run(8);
    CHECK(game.Level().LevelPassTime > 7);
    CHECK(game.Level().CurrentGuestList.size() >= 2);
}

}  // namespace

TEST_CASE("a guest of honour comes alone at the level at which they begin to count") {
    Opening game(11016);
    game.Serve();
    CHECK(game.Level().VipGuestCheckCount == 1);
}

TEST_CASE("each hotel's last level begins at full pace") { ForEachHotel(&BeginLastLevel); }

TEST_CASE("the haunted house has a guest who never left: he wakes up, eats, and pays at last") {
    Opening game(44008);
    Ref<Guest> count = game.WaitForGuest(GuestServiceState::InRoom, 0.4);
    CHECK(count->AvatarName == "man_count");
    game.Serve();
    // The Ref turns empty once the guest is gone, so both a guest on the way out and one already
    // removed will do.
    CHECK((!count || count->IsExitHotelStatue()));
    CHECK(game.Level().Money > 0);
}
