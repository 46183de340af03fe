#include <ctime>

#include "Bench.h"
#include "TestGame.h"

// What the same took on the machine that builds the game, when a bare door stood in the place of home (ac4d7ab).
constexpr double MillisecondsToDoor = 313;

// The processor's time in all threads, from the end of one game until the next is at home; the best of some starts.
static const bool NAMELESS = Limit("milliseconds from the start to home", 2 * MillisecondsToDoor, [] {
    TestGame game;
    double best = 1e9;
    for (int start = 0; start < 9; ++start) {
        const std::clock_t begun = std::clock();
        game.Restart();
        best = std::min(best, double(std::clock() - begun) * 1000 / CLOCKS_PER_SEC);
    }
    return best;
});
