// Lets the tests' player play a level once at each pace, with time enough, and prints a line of results for each.
//   measure 11015 0.4,0.8 101,2,102,1      the last: facilities and the levels of their upgrades
#define DOCTEST_CONFIG_IMPLEMENT
#include <doctest/doctest.h>

#include <cmath>
#include <cstdio>
#include <sstream>

#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/Upgrades.h"

template <class Number>
static std::vector<Number> Numbers(const char* text) {
    std::vector<Number> numbers;
    std::istringstream stream(text);
    for (Number number; stream >> number; stream.ignore()) numbers.push_back(number);
    return numbers;
}

static void Play(int levelId, double pace, const std::vector<int>& upgrades, uint64_t seed) {
    auto prepare = [&](HotelLevelConfig& level) {
        level.TimeOut = 580;
        level.ObjectiveValue = 0;
        Upgrades::Grant(upgrades);
    };
    TestLevel game(levelId, {.Change = prepare, .Game = {.Seed = seed}});
    Player player(game);
    player.SecondsPerTap = pace;
    player.Play();

    const HotelLevelCollection& level = game.Level();
    std::printf(
        R"({"coins": %d, "likes": %d, "smiles": %d, "matches": %d, "mistakes": %zu, "seconds": %.0f, "pay": %d})"
        "\n",
        level.Money, level.LikeCount, level.SatisfactionCount, level.MathRoomCount, level.FaildReason.size(),
        std::ceil(level.LevelPassTime), ClientMgr::Instance().CalMoney());
}

int main(int count, char** words) {
    if (count != 4) return std::fputs("measure LEVEL PACES UPGRADES\n", stderr), 2;
    doctest::Context checks;
    checks.setAsDefaultForAssertsOutOfTestCases();
    checks.setAssertHandler([](const doctest::AssertData& failed) {
        std::fprintf(stderr, "%s:%d: %s\n", failed.m_file, failed.m_line, failed.m_expr);
        std::_Exit(1);
    });
    uint64_t seed = 0;
    for (double pace : Numbers<double>(words[2])) Play(std::atoi(words[1]), pace, Numbers<int>(words[3]), ++seed);
}
