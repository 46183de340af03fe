#include "engine/physics/Physics.h"

#include "TestEngine.h"
#include "engine/content/Template.h"

namespace {

// A floor with its top at 0, and a ball above it.
struct Playground : TestEngine {
    Playground() {
        Space.Add<PhysicsSpace>();
        Template::Parse(R"(<Things world="">
                             <Floor at="0 -1" layer="3" collider="box 20 2"/>
                             <Ball at="0 3" collider="circle 0.5" body="loose"/>
                             <Mist at="0 1.5" layer="4" collider="box 4 1" body="ghost"/>
                             <Rope body="loose"/>
                           </Things>)",
                        "test")
            ->MakeIn(Space);
    }
    Body& Thing(const char* name) { return *Space.FindDeep(name)->Get<Body>(); }
    float HeightOf(const char* name) { return Thing(name).Host().Position().Y; }

    Node& Space = Root("Space");
};

}  // namespace

TEST_CASE_FIXTURE(Playground, "a body falls once it is awake, through ghosts and what it ignores") {
    Run(1);
    CHECK(HeightOf("Ball") == 3);
    Thing("Ball").WakeUp();
    Run(2);
    CHECK(HeightOf("Ball") == doctest::Approx(0.5).epsilon(0.02));

    Thing("Ball").Host().SetPosition({0, 2});
    Thing("Ball").MoveTo({0, 2.1f});
    Frames(1);
    CHECK(HeightOf("Ball") == doctest::Approx(2.1));
    Thing("Floor").Ignore(Thing("Ball"));
    Run(2);
    CHECK(HeightOf("Ball") < -5);
}

TEST_CASE_FIXTURE(Playground, "a stroke that lands with all its pieces touches once, and may be taken away then") {
    Body& rope = Thing("Rope");
    rope.SetStroke({{5, 1}, {4, 1}, {3, 1}, {3, 1.2f}, {4, 1.2f}, {5, 1.2f}});
    int touches = 0;
    rope.Touched = [&](Body&) { ++touches; };
    Thing("Floor").Touched = [&](Body& other) {
        if (&other != &rope) other.Host().DestroyNow();
    };
    rope.WakeUp();
    Thing("Ball").WakeUp();
    Run(2);
    CHECK(touches == 1);
    CHECK(!Space.FindDeep("Ball"));
}

TEST_CASE_FIXTURE(Playground, "points and rays find the bodies of their layers") {
    constexpr uint32_t Floor = 1 << 3, Mist = 1 << 4;
    const PhysicsSpace& space = *Space.Get<PhysicsSpace>();
    CHECK(space.IsInside({0, 1.5f}, Mist));
    CHECK(!space.IsInside({0, 1.5f}, Floor));
    CHECK(space.IsBlocked({1, 2.5f}, {1, 0.5f}, Mist));
    CHECK(!space.IsBlocked({1, 2.5f}, {1, 0.5f}, Floor));
    CHECK(space.IsBlocked({0, -1}, {0, -1}, Floor));
    CHECK(!space.IsBlocked({0, 1}, {0, 1}, Floor));
}
