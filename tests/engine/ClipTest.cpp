#include "TestEngine.h"
#include "engine/core/Log.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"

static const char* const Clips = R"(
# a door that opens, with a bell
appear 0.3s
    Root        scale 0: 0.5 3   0.2: 1.5 1 linear   0.3: 1
    Root/Light  on 0: no  0.2: yes
    event 0.1 ring "two times"
    event 0.3 AppearEnd
idle 0.2s loop
    Root        angle 0: 0 0.1: 10 linear 0.2: 0
    "Not here"  alpha 0: 0
    event 0 tick
open 0.5s
    .           at 0: 0 0  0.5: 10 20 linear
    event 0.2 change
go appear > idle
go * > open on open
go open > idle
)";

namespace {
// Writes down the events of clips and their times since the test began, in hundredths of a second.
class Witness : public Component, public ClipEvents {
public:
    void OnClipEvent(const std::string& function, const std::string& argument) override {
        Write(function + argument);
        if (function == Does) Act();
    }
    void Write(const std::string& what) {
        Story += std::to_string(int(std::round(Clock::Instance().Time() * 100)) - 100) + what + " ";
    }
    std::string Story, Does;
    Action Act;
};

struct Stage : TestEngine {
    Node& Door = Root("Door");
    Node& Leaf = Door.AddChild("Root");
    Node& Light = Leaf.AddChild("Light");
    Witness& Seen = Door.Add<Witness>();
    Animator& Moves = Door.Add<Animator>();
    Stage() {
        std::string error;
        Moves.SetClips(ClipSet::Parse(Clips, &error));
        CHECK(error == "");
    }
    std::string TakeStory() { return std::exchange(Seen.Story, ""); }
};
}  // namespace

TEST_CASE("clips move a tree, keep their lengths, and fire their events in time") {
    for (double step : {0.02, 0.1, 0.7}) {
        CAPTURE(step);
        Stage stage;
        CHECK(stage.Leaf.LocalScale() == Vec3(0.5f, 3, 1));  // from its first moment on
        CHECK_FALSE(stage.Light.IsOn());
        for (double time = 0; time < 0.699; time += step) stage.Frame(step);
        if (step == 0.02) CHECK(stage.TakeStory() == "10ringtwo times 30AppearEnd 30tick 50tick 70tick ");
        if (step == 0.7) CHECK(stage.TakeStory() == "70ringtwo times 70AppearEnd 70tick 70tick 70tick ");
        CHECK(stage.Leaf.LocalScale() == Vec3(1, 1, 1));
        CHECK(stage.Light.IsOn());
        CHECK(stage.Moves.State() == "idle");
        stage.Frame(0.05);
        CHECK(stage.Leaf.Angle() == doctest::Approx(5));
    }
}

TEST_CASE("states follow triggers, calls and each other") {
    Stage stage;
    stage.Run(0.3);
    stage.TakeStory();
    stage.Moves.SetTrigger("open");
    stage.Moves.SetTrigger("open");
    stage.Run(0.3);
    stage.Moves.SetTrigger("open");  // while it opens: once more, when this time is over
    stage.Run(1.5);
    CHECK(stage.TakeStory() == "52change 102change 132tick 152tick 172tick 192tick ");

    SUBCASE("a jump to the end does all that is left to do") {
        Action end = [&] { stage.Seen.Write("end"); };
        stage.Moves.JumpToEnd("open");
        CHECK(stage.TakeStory() == "210change ");
        CHECK(stage.Door.LocalPosition() == Vec3(10, 20));
        stage.Moves.Play("open", end);
        stage.Run(0.3);
        stage.Moves.JumpToEnd("open");
        CHECK(stage.TakeStory() == "230change 240end ");
    }
    SUBCASE("an event may bring another state, which the old one's end doesn't reach") {
        stage.Seen.Does = "change";
        stage.Seen.Act = [&] { stage.Moves.Play("appear"); };
        stage.Moves.Play("open", [&] { stage.Seen.Write("never"); });
        stage.Run(0.4);
        CHECK(stage.Moves.State() == "appear");
        CHECK(stage.TakeStory() == "230change 240ringtwo times ");
    }
    SUBCASE("an event may end the whole tree") {
        stage.Seen.Does = "change";
        stage.Seen.Act = [&] { stage.Door.DestroyNow(); };
        stage.Moves.Play("open");
        stage.Run(1);
    }
    SUBCASE("a shown pose stands still, and so does an animator without speed") {
        stage.Moves.Show("open", 0.5f);
        stage.Run(1);
        CHECK(stage.Door.LocalPosition() == Vec3(5, 10));
        stage.Moves.Play("open");
        stage.Moves.Speed = 0;
        stage.Run(1);
        CHECK(stage.TakeStory() == "");
        stage.Moves.Speed = 2;
        stage.Run(0.1);
        CHECK(stage.TakeStory() == "420change ");
    }
    SUBCASE("switched off it holds its pose, hidden it starts anew") {
        stage.Moves.Play("open");
        stage.Run(0.1);
        stage.Moves.SetEnabled(false);
        stage.Run(1);
        CHECK(Distance(stage.Door.LocalPosition(), Vec3(2, 4)) < 0.01f);
        stage.Moves.SetEnabled(true);
        CHECK(stage.Moves.State() == "open");
        stage.Door.SetActive(false);
        stage.Door.SetActive(true);
        CHECK(stage.Moves.State() == "appear");
    }
    SUBCASE("what waits for an unknown state doesn't wait for ever") {
        Log::SetSink([](LogLevel, std::string_view) {});
        stage.Moves.Play("dance", [&] { stage.Seen.Write("end"); });
        Log::SetSink(nullptr);
        CHECK(stage.TakeStory() == "210end ");
        CHECK(stage.Moves.State() == "idle");
    }
}

TEST_CASE("clips change looks") {
    TestEngine engine;
    Node& node = engine.Root("node", true);
    auto& image = node.AddChild("image").Add<Image>();
    auto& group = node.AddChild("group").Add<CanvasGroup>();
    group.Host().Add<Image>();
    node.Add<Animator>().SetClips(ClipSet::Parse(R"(
show 1s
    image alpha 0: 0.5
    image tint  0: #000000  1: #ff8000 linear
    image size  0: 100 200
    group alpha 0: 0  1: 1 linear
    image on    0: yes 0.7: no
faded 1s like show
    image alpha 0: 0.2
)"));
    engine.Run(0.5);
    CHECK(image.Host().IsOn());
    CHECK(image.Tint.R == doctest::Approx(0.5));
    CHECK(image.Tint.A == 0.5f);
    CHECK(image.Host().Size() == Vec2(100, 200));
    CHECK(group.Alpha == doctest::Approx(0.5));
    CHECK(group.GetComponent<Image>()->Tint.A == 1);
    engine.Run(0.3);
    CHECK_FALSE(image.Host().IsOn());
    node.Get<Animator>()->Play("faded");
    engine.Run(0.5);
    CHECK(image.Tint.A == 0.2f);
    CHECK(image.Tint.R == doctest::Approx(0.5));
}

TEST_CASE("a clip that can't be read says where") {
    const std::pair<const char*, const char*> cases[] = {
        {"a 1s\n  Root scale 0: x", "line 2: x is no number"},
        {"a 1s\n  Root scale 0.5: 1 0.2: 1", "line 2: keys go back in time"},
        {"a 1s\n  Root scale 2: 1", "line 2: a key comes after the end"},
        {"a 1s\n  Root at 0: 1", "line 2: a key needs two numbers"},
        {"a 1s\n  Root scale", "line 2: something is missing after scale"},
        {"  Root scale 0: 1", "line 1: this belongs to a clip, but none has begun"},
        {"a 1s\n  Root sclae 0: 1", "line 2: sclae is no length such as 0.3s"},
        {"a 1s like b", "line 1: there is no clip b"},
        {"a 1s\ngo a > b", "a way names the unknown clip b"},
    };
    for (auto& [text, message] : cases) {
        std::string error;
        CHECK_FALSE(ClipSet::Parse(text, &error));
        CHECK(error == message);
    }
}
