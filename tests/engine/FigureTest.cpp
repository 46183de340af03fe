#include "TestEngine.h"
#include "engine/content/Content.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Particles.h"

static const char* const Puppet = R"(
mirrored
bone body - 0 30
bone arm body 10 20
bone hand arm 0 -15
slot arm_upper arm -
slot arm_lower hand - #808080
slot hat body -
skin red arm*=#ff0000
skin green arm_lower=#00ff00
animation wave 0.5s
    arm angle 0: 0  0.5: 90 linear
animation nod 0.2s
    body at 0: 0 4
animation slow_wave 1s like wave
    body at 0: 0 10
)";

namespace {
struct FigureStage : TestEngine {
    FigureRenderer& Figure = Root("figure").Add<FigureRenderer>();
    std::string Story;
    FigureStage() {
        std::string error;
        Figure.SetFigure(ParseFigure(Puppet, &error));
        CHECK(error == "");
    }
    FigurePlayer::Completed Note() {
        return [this](const std::string& animation) {
            Story += std::to_string(int(std::round(Clock::Instance().Time() * 100)) - 100) + animation + " ";
        };
    }
};
}  // namespace

TEST_CASE("a figure tells each completion of the animation that plays") {
    FigureStage stage;
    auto& figure = stage.Figure;
    SUBCASE("once") {
        CHECK(figure.Play("wave", false, stage.Note()));
        stage.Run(2);
        CHECK(stage.Story == "50wave ");
        CHECK(figure.Time() == doctest::Approx(0.5));
    }
    SUBCASE("each loop") {
        figure.Play("nod", true, stage.Note());
        stage.Run(0.7);
        CHECK(stage.Story == "20nod 40nod 60nod ");
    }
    SUBCASE("loops within one long frame") {
        figure.Play("nod", true, stage.Note());
        stage.Frame(0.7);
        CHECK(stage.Story == "70nod 70nod 70nod ");
    }
    SUBCASE("never, when another one takes its place") {
        figure.Play("wave", false, stage.Note());
        stage.Run(0.4);
        figure.Play("nod", false, stage.Note());
        stage.Run(2);
        CHECK(stage.Story == "60nod ");
    }
    SUBCASE("at once, when the figure lacks it") {
        figure.Play("nod", true);
        CHECK_FALSE(figure.Play("dance", true, stage.Note()));
        CHECK(stage.Story == "0dance ");
        CHECK(figure.Animation() == "nod");
    }
    SUBCASE("at the speed of the figure and of its animation") {
        figure.Play("wave", false, stage.Note());
        figure.Speed = 0.5f;
        figure.EntrySpeed = 4;
        stage.Run(1);
        CHECK(stage.Story == "26wave ");
    }
    SUBCASE("from the time it was set to") {
        figure.Play("wave", true, stage.Note());
        figure.SetTime(0.9f);
        stage.Run(0.2);
        CHECK(stage.Story == "10wave ");
    }
    SUBCASE("and may play the next one from there") {
        figure.Play("nod", true, [&](const std::string&) { figure.Play("wave", false, stage.Note()); });
        stage.Run(1);
        CHECK(stage.Story == "70wave ");
    }
}

TEST_CASE("bones hang together, blend from one animation into the next, and turn round with the figure") {
    FigureStage stage;
    auto& figure = stage.Figure;
    auto hand = [&] { return figure.BonePosition("hand"); };
    CHECK(hand() == Vec2(-10, 35));  // drawn looking to the right
    figure.FlipX = true;
    CHECK(hand() == Vec2(10, 35));
    figure.Play("wave", false);
    stage.Run(0.5);
    CHECK(Distance(hand(), {25, 50}) < 0.01f);
    figure.Mix = 0.2f;
    figure.Play("nod", true);
    CHECK(Distance(hand(), {25, 50}) < 0.01f);
    stage.Run(0.1);
    CHECK(Distance(hand(), Vec2(10, 52) + Vec2(1, -1) * (15 * std::sqrt(0.5f))) < 0.01f);
    stage.Run(0.1);
    CHECK(Distance(hand(), {10, 39}) < 0.01f);
    figure.Play("slow_wave", false);
    stage.Run(1);
    CHECK(Distance(hand(), {25, 60}) < 0.01f);
    CHECK(figure.BonePosition("tail") == Vec2());

    Node& copy = figure.Host().CopyTo(World::Instance().SceneRoot());
    CHECK(copy.Get<FigureRenderer>()->BonePosition("hand") == hand());
}

TEST_CASE("skins dress a figure one over the other, and a figure may be made from another") {
    TestEngine engine;
    Content::Instance().AddSource([](const std::string& path, std::string& bytes) {
        const std::map<std::string, std::string> files = {
            {"base.figure", "bone a - 0 0\nslot body a Art/small\nskin tall body=Art/tall\nanimation hop 1s"},
            {"made.figure",
             "from Figures/base\nbone b a 0 10\nslot hat b -\nskin hat hat=Art/small\n"
             "slot body a Art/small\nanimation grow 1s like hop\n  a scale 0: 2"},
            {"art.atlas",
             "page p.png 64 64\n"
             "sprite small 0 0 2 2  4 4  0 0 4 4  0.5 0  0 0 0 0\n"
             "sprite tall 0 0 2 2  4 20  0 0 4 20  0.5 0  0 0 0 0\n"},
        };
        auto found = files.find(path.substr(path.rfind('/') + 1));
        if (found != files.end()) bytes = found->second;
        return found != files.end();
    });
    auto& figure = engine.Root("figure").Add<FigureRenderer>();
    figure.SetFigure(Content::Instance().FindFigure("Figures/made"), "hat");
    CHECK(figure.Extent() == Rect{-2, 0, 4, 14});
    figure.SetSkin("tall");
    CHECK(figure.Extent() == Rect{-2, 0, 4, 20});
    figure.SetSkin("default");
    CHECK(figure.Extent() == Rect{-2, 0, 4, 14});
    CHECK(figure.HasSkin("tall+hat"));
    CHECK_FALSE(figure.HasSkin("tall+shoes"));
    CHECK(figure.Has("hop"));
    figure.Play("grow", true);
    CHECK(figure.Extent() == Rect{-4, 0, 8, 28});
}

TEST_CASE("a figure's text that can't be read says where") {
    const std::pair<const char*, const char*> cases[] = {
        {"bone a b 0 0", "line 1: the figure has no b"},
        {"bone a - 0 0\nslot x a -\nskin s y=#ff0000", "line 3: the figure has no slot y"},
        {"bone a - 0 0\nanimation w 1s\n  a alpha 0: 1", "line 3: the figure has no a"},
        {"animation w 1s like v", "line 1: there is no animation v"},
        {"bones a", "line 1: a figure has no bones"},
    };
    for (auto& [text, message] : cases) {
        std::string error;
        CHECK_FALSE(ParseFigure(text, &error));
        CHECK(error == message);
    }
}

TEST_CASE("particles burst or stream for their time, and begin again when they appear") {
    TestEngine engine;
    Node& node = engine.Root("effect");
    auto& burst = node.Add<Particles>();
    burst.Burst = 3;
    burst.Life = {0.1f, 0.2f};
    auto& stream = node.AddChild("smoke").Add<Particles>();
    stream.PerSecond = 10;
    stream.Length = 0.5f;
    stream.Life = {0.1f, 0.1f};
    engine.Run(0.3);
    CHECK_FALSE(burst.Playing());
    CHECK(stream.Playing());
    engine.Run(0.4);
    CHECK_FALSE(stream.Playing());
    burst.Play();
    CHECK(stream.Playing());
    burst.Stop(true);
    CHECK_FALSE(stream.Playing());
    node.SetActive(false);
    node.SetActive(true);
    engine.Run(0.04);
    CHECK(burst.Playing());
}
