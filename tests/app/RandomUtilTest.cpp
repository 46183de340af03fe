/*
 * Draws often from a weighted pool with a fixed seed and counts the ids.
 */
#include <map>

#include "TestEngine.h"
#include "app/util/RandomUtil.h"

TEST_CASE("a pool gives each id as often as its weight says") {
    TestEngine engine;
    Random::Instance().Seed(1);
    RandomUtil pool;
    CHECK_FALSE(pool.GetRandomValue());
    pool.AddRandomConfig({{7, 0}, {1, 50}, {1, 1}, {2, 3}, {3, 6}});
    pool.RemoveRandomConfig(1);  // the first of the two
    std::map<int, int> drawn;
    // Weights 1, 3 and 6 remain, 10 together, so 10,000 draws give about 1000, 3000 and 6000; id 7
    // weighs 0 and never comes.
    for (int i = 0; i < 10'000; ++i) ++drawn[pool.GetRandomValue()->Id];
    CHECK(drawn.size() == 3);
    for (auto [id, expected] : {std::pair{1, 1000}, {2, 3000}, {3, 6000}}) CHECK(std::abs(drawn[id] - expected) < 200);

    pool.Clear();
    pool.AddRandomConfig({.Id = 7, .Weight = 0});
    CHECK_FALSE(pool.GetRandomValue());
}
