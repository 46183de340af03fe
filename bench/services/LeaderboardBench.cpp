#include "Bench.h"
#include "services/leaderboard/TestBoards.h"

// Opens the window on a board of this many players, shows a frame of it, and closes it.
template <int Count>
static void OpenBoard(benchmark::State& state) {
    TestGame game;
    FillBoard(*BoardOf("Level"), Count, Count / 2);
    for (auto _ : state) {
        auto window = Leaderboard::UIMain::Open();
        game.Frames(1);
        window->CloseWindowWithinUIMgr(true);
        game.Frames(1);
    }
}

static const bool NAMELESS =
    Compare("opening a leaderboard of 10,000 players beside one of 20", 1.5, OpenBoard<20>, OpenBoard<10'000>);
