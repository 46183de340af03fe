#include <ctime>

#include "Bench.h"
#include "events/savedog/DogPlayer.h"

// Headless, a hundred times faster than a player sees it.
static const bool NAMELESS = Limit("milliseconds for a second of the dog's busiest level", 10, [] {
    constexpr int TwoDogsTwoHives = 204;
    TestGame game;
    DogPlayer player(game);
    player.Enter(TwoDogsTwoHives);
    player.Drag(DogLines().at(TwoDogsTwoHives).Wins);
    player.Lift();
    const double gameTime = Clock::Instance().SinceStart();
    const std::clock_t start = std::clock();
    player.AwaitResult();
    return 1000.0 * double(std::clock() - start) / CLOCKS_PER_SEC / (Clock::Instance().SinceStart() - gameTime);
});
