/*
 * Enters levels of the shipped hotels with a Player who neglects every chore, and expects each to
 * be lost. A long run takes all levels of a hotel, otherwise just the first.
 */
#include "level/Player.h"
#include "level/hotels/ShippedHotels.h"

static void DoNothing(const ShippedHotel& hotel) {
    TestHotels game(hotel);
    int last = LongRun::IsOn() ? hotel.LastLevelId() : hotel.LevelId(1);
    for (int levelId = hotel.LevelId(1); levelId <= last; ++levelId) {
        CAPTURE(levelId);
        game.Enter(levelId);
        Player idler(game);
        idler.Neglects = [](const Chore&) { return true; };
        CHECK_FALSE(idler.Play());
        game.Restart();  // past the offers to go on
    }
}

TEST_CASE("in every hotel a level is lost by doing nothing") { ForEachHotel(&DoNothing); }
