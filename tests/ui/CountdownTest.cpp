/*
 * Shows a countdown on a label from a function that is asked anew for the time left, so the test
 * moves time by changing one variable.
 */
#include "TestGame.h"
#include "engine/ui/Graphic.h"
#include "ui/widgets/Countdown.h"

TEST_CASE("a countdown reads the clock, ends once, and gives way to the next") {
    TestGame game;
    Node& node = game.Engine().Root("Time", true);
    Label& label = node.Add<Label>();
    int64_t left = 3'661'500;
    int ends = 0;
    Countdown::Start(label, [&] { return left; }, {.OnEnd = [&] { ++ends; }});
    // 3,661.5 seconds are cut down, not rounded.
    CHECK(label.Text() == "01:01:01");

    node.SetActive(false);
    left = 5'000;
    node.SetActive(true);
    // Correct as soon as the node is on, before a frame has passed.
    CHECK(label.Text() == "00:00:05");
    left = -20;
    game.Frames(5);
    CHECK(label.Text() == "00:00:00");
    CHECK(ends == 1);

    auto inSeconds = [](int64_t milliseconds) { return std::to_string(milliseconds / 1000); };
    // Replaces the first countdown, whose end must not be reported again.
    Countdown::Start(label, [&] { return left; }, {.Text = inSeconds});
    left = 42'000;
    game.Frames(2);
    Countdown::Stop(label);
    left = 0;
    game.Frames(2);
    CHECK(label.Text() == "42");
    CHECK(ends == 1);
}
