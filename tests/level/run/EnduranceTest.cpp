#include "level/Census.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/WildPlay.h"
#include "level/rooms/RoomComponent.h"
#include "player/wallet/HotelEnergyModel.h"

TEST_CASE("wild taps and pauses leave nobody stuck: the level can be played on, or quit and played anew") {
    auto roomy = [](HotelLevelConfig& level) { level.TimeOut = 600, level.ObjectiveValue = 0; };
    for (uint64_t seed = 1; seed <= 4; ++seed) {
        CAPTURE(seed);
        TestLevel game(11005, {.Change = roomy, .Game = {.Seed = seed}});
        Random chance(seed);
        PlayWildly(game, chance, 15.0 * double(seed));
        if (seed % 2 == 0) {
            game.Quit();
            game.Enter(11005, {.Change = roomy});
            CHECK(game.Map().FreeRoomNow() == int(game.Map().GetAllRooms().size()));
        }
        CHECK(Player(game).Play());
        CHECK(game.Level().LevelPassTime < 200);
        for (const auto& room : game.Map().GetAllRooms()) CHECK(!room->SomeOne);
    }
}

TEST_CASE("levels leave nothing behind in their hotel") {
    TestLevel game(11005);
    Random chance(1);
    auto play = [&](int levels) {
        Census census;
        for (int i = 0; i < levels; ++i) {
            PlayWildly(game, chance, 20);
            game.Quit();
            game.Run(5);
            Census now;
            if (i > 0) now.RunningRoutines = std::min(now.RunningRoutines, census.RunningRoutines);  // some end later
            census = now;
            HotelEnergyModel::Instance().SetEnergyFull();
            StraightToLevel::Enter();
            REQUIRE(game.RunUntil([&] { return game.Level().IsStart; }));
        }
        return census;
    };
    Census early = play(6), late = play(12);
    CHECK(late.Nodes <= early.Nodes * 11 / 10);  // pools may still meet a new look
    CHECK(late.Components <= early.Components * 21 / 20);
    CHECK(late.Listeners <= early.Listeners);
    CHECK(late.Tweens <= early.Tweens);
    CHECK(late.RunningRoutines <= early.RunningRoutines);
}
