/*
 * Changes an index on a figure's component and checks, after some time has run, which animation
 * the figure plays.
 */
#include "TestEngine.h"
#include "engine/motion/Figure.h"
#include "ui/figures/OssaAnimationChange.h"

TEST_CASE("a figure plays the animation at an index, and anew when it is shown again") {
    TestEngine engine;
    Node& node = engine.Root("Figure", true);
    auto& figure = node.Add<FigureGraphic>();
    figure.SetFigure(ParseFigure("bone body - 0 0\nanimation idle 2s\nanimation wave 2s\n"));
    auto& change = node.Add<OssaAnimationChange>();
    // Indices 2 and -1 name no animation, so "wave" goes on.
    for (auto [index, playing] : {std::pair{0, "idle"}, {1, "wave"}, {2, "wave"}, {-1, "wave"}, {0, "idle"}}) {
        change.AnimationIndex = index;
        engine.Run(0.2);
        CHECK(figure.Animation() == playing);
    }
    // The time must be above zero first, or the restart couldn't be seen.
    CHECK(figure.Time() > 0.1f);
    node.SetActive(false);
    node.SetActive(true);
    CHECK(figure.Time() == 0);
}
