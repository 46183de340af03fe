#include "TestEngine.h"
#include "engine/core/Log.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Graphic.h"

namespace {
// Tweens write down what they do and when, in hundredths of a second since the start of the test.
struct Diary {
    std::string Text;
    float From = Clock::Instance().Time();

    void Write(const std::string& what) {
        int now = int(std::round((Clock::Instance().Time() - From) * 100));
        Text += (Text.empty() ? "" : " ") + std::to_string(now) + what;
    }
    Action Note(std::string what) {
        return [this, what] { Write(what); };
    }
    Tween& Follow(Tween& tween) {
        return tween.OnStart(Note("start")).OnLoop(Note("loop")).OnComplete(Note("done")).OnKill(Note("kill"));
    }
};
}  // namespace

TEST_CASE("each kind of tween goes from what it finds to its end") {
    struct Case {
        std::string What;
        std::function<Tween(Node&)> Make;
        std::function<Vec3(Node&)> Read;
        Vec3 Half, End;
    };
    auto place = [](Node& n) { return n.LocalPosition(); };
    auto world = [](Node& n) { return n.Position(); };
    auto angle = [](Node& n) { return Vec3(n.Angle(), 0); };
    // clang-format off
    const Case cases[] = {
        {"place", [](Node& n) { return Tween::MoveLocal(n, {20, 40, 6}, 1); }, place, {15, 30, 3}, {20, 40, 6}},
        {"one axis", [](Node& n) { return Tween::MoveLocal(n, {20, 40}, 1, {0, 1, 0}); }, place, {10, 30}, {10, 40}},
        {"place in the world", [](Node& n) { return Tween::Move(n, {40, 40}, 1); }, world, {30, 40}, {40, 40}},
        {"anchored", [](Node& n) { return Tween::MoveAnchored(n, {0, 0}, 1); }, place, {5, 10}, {0, 0}},
        {"path", [](Node& n) { return Tween::MoveAlong(n, {{40, 40}, {60, 40}}, 1); }, world, {40, 40}, {60, 40}},
        {"scale", [](Node& n) { return Tween::Scale(n, 3, 1); }, &Node::LocalScale, {2, 2, 2}, {3, 3, 3}},
        {"shorter arc", [](Node& n) { return Tween::Rotate(n, 340, 1); }, angle, {355, 0}, {340, 0}},
        {"past a whole turn", [](Node& n) { return Tween::RotateBy(n, 720, 1); }, angle, {10, 0}, {10, 0}},
        {"size",
         [](Node& n) { return Tween::Resize(n, {50, 300}, 1); },
         [](Node& n) { return Vec3(n.Size()); },
         {75, 200},
         {50, 300}},
        {"shake", [](Node& n) { return Tween::Shake(n, 5, 1); }, place, {10, 20}, {10, 20}},
    };
    // clang-format on
    for (const Case& one : cases) {
        INFO(one.What);
        TestEngine engine;
        Node& parent = engine.Root("parent");
        parent.SetLocalScale(2);
        Node& node = parent.AddChild("node");
        Tween tween = one.Make(node).SetEase(Ease::Linear);
        node.SetSize({100, 100});
        node.SetLocalPosition({10, 20});
        node.SetAngle(10);
        for (auto [frames, wanted] : {std::pair{25, one.Half}, std::pair{25, one.End}}) {
            engine.Frames(frames);
            Vec3 found = one.Read(node);
            CAPTURE(found.X);
            CAPTURE(found.Y);
            CHECK((found - wanted).Length() < 0.01f);
        }
        CHECK_FALSE(tween.Running());
    }
}

TEST_CASE("a tween tells its steps at their times") {
    struct Case {
        std::string What;
        std::function<void(Tween&)> Set;
        const char* Story;
        float End;
    };
    const Case cases[] = {
        {"plain", [](Tween&) {}, "2start 50loop 50done", 1},
        {"delay", [](Tween& t) { t.SetDelay(0.3f); }, "30start 80loop 80done", 1},
        {"double speed", [](Tween& t) { t.SetSpeed(2); }, "2start 26loop 26done", 1},
        {"loops", [](Tween& t) { t.SetLoops(2); }, "2start 50loop 100loop 100done", 1},
        {"back and forth", [](Tween& t) { t.SetLoops(2, Tween::Loop::BackAndForth); }, "2start 50loop 100loop 100done",
         0},
        {"for ever", [](Tween& t) { t.SetLoops(-1, Tween::Loop::BackAndForth); }, "2start 50loop 100loop 150loop", 0},
        {"killed in its loop", [](Tween& t) { t.SetLoops(3).OnLoop([&t] { t.Kill(); }); }, "2start 50kill", 1},
        {"completed at its start", [](Tween& t) { t.OnStart([&t] { t.Complete(); }); }, "2loop 2done", 1},
        {"paused", [](Tween& t) { t.Pause(); }, "", 0},
        {"killed", [](Tween& t) { t.Kill(); }, "0kill", 0},
        {"completed", [](Tween& t) { t.Complete(); }, "0start 0loop 0done", 1},
    };
    for (const Case& one : cases) {
        INFO(one.What);
        TestEngine engine;
        Diary diary;
        float value = 0;
        Tween tween = Tween::Change(nullptr, 0, 1, 0.5f, [&](float v) { value = v; });
        one.Set(diary.Follow(tween));
        engine.Run(1.6);
        CHECK(diary.Text == one.Story);
        if (one.What != "for ever") CHECK(value == one.End);
    }
}

TEST_CASE("a sequence does all in the order of its time, in short frames and in one long one") {
    for (double frame : {0.02, 5.}) {
        CAPTURE(frame);
        TestEngine engine;
        Node& node = engine.Root("node");
        std::string story;
        auto note = [&](std::string what) {
            return Action([&story, &node, what] {
                story +=
                    what + std::to_string(int(std::round(node.LocalPosition().X * 10 + node.LocalScale().X))) + " ";
            });
        };
        auto move = [&](float to) { return Tween::MoveLocal(node, {to, 0}, 1).SetEase(Ease::Linear); };
        Tween sequence = Tween::Sequence();
        sequence.Then(note("first"))
            .Append(move(10).OnStart(note("a")).OnComplete(note("b")))
            .Join(Tween::Scale(node, 3, 0.5f).SetEase(Ease::Linear).OnComplete(note("half")))
            .Append(move(20).OnStart(note("c")))
            .Wait(1)
            .Then(note("last"))
            .Insert(1.25f, Tween::Call(0, note("quarter")))
            .SetLoops(2)
            .OnLoop(note("loop"))
            .OnComplete(note("done"));
        node.SetLocalPosition({5, 0});
        for (double time = 0; time < 6.1; time += frame) engine.Frame(frame);
        std::string loop = "first51 a51 half78 b103 c103 quarter128 last203 loop203 ";
        std::string again = "first51 half78 b103 quarter128 last203 loop203 ";
        CHECK(story == loop + again + "done203 ");
        CHECK_FALSE(sequence.Running());
    }
}

TEST_CASE("a step stops with its sequence, and a sequence goes back through its steps") {
    TestEngine engine;
    Diary diary;
    Node& node = engine.Root("node");
    Tween step = Tween::Scale(node, 3, 1).SetEase(Ease::Linear).OnKill(diary.Note("step"));
    Tween later = Tween::Call(1, diary.Note("never"));
    Tween sequence = Tween::Sequence().Append(step).Append(later).OnKill(diary.Note("all"));
    engine.Run(0.5);
    CHECK(node.LocalScale().X == doctest::Approx(2));
    sequence.Kill();
    CHECK_FALSE(step.Running());
    engine.Run(2);
    CHECK(diary.Text == "50step 50all");

    node.SetLocalScale(1);
    Tween::Sequence()
        .Append(Tween::Scale(node, 2, 1).SetEase(Ease::Linear))
        .Append(Tween::Scale(node, 5, 1).SetEase(Ease::Linear))
        .SetLoops(-1, Tween::Loop::BackAndForth);
    for (float expected : {1.5f, 2.f, 3.5f, 5.f, 3.5f, 2.f, 1.5f, 1.f, 1.5f}) {
        engine.Run(0.5);
        CHECK(node.LocalScale().X == doctest::Approx(expected));
    }
}

TEST_CASE("delayed calls count game time or real time") {
    TestEngine engine;
    Diary diary;
    int frame = 0;
    auto note = [&](std::string what) {
        return Action([&, what] { diary.Text += what + std::to_string(frame) + " "; });
    };
    Tween::Call(0.1f, note("game"));
    Tween::Call(0.1f, note("real"), true);
    Tween::Call(0, note("now"));
    Tween::Repeat(0.02f, 0.06f, note("tick"));
    for (frame = 1; frame <= 12; ++frame) {
        Clock::Instance().SetScale(frame == 3 || frame == 4 ? 0 : 1);
        engine.Frames(1);
    }
    CHECK(diary.Text == "now1 tick1 real5 tick6 game7 tick9 tick12 ");
}

TEST_CASE("what a tween works on may end, and callbacks may end or start anything") {
    TestEngine engine;
    Diary diary;
    Node& node = engine.Root("node");
    Node& owner = engine.Root("owner");
    Tween moved = Tween::MoveLocal(node, {1, 1}, 1), owned = Tween::Call(1, diary.Note("owned")).SetOwner(owner);
    diary.Follow(moved);
    Tween::Call(0.1f, [&] {
        node.DestroyNow();
        owner.DestroyNow();
    });
    Tween::Call(0.1f, [] { throw std::runtime_error("a fault of a callback"); }).OnComplete(diary.Note("after fault"));
    Log::SetSink([](LogLevel, std::string_view) {});
    engine.Run(2);
    Log::SetSink(nullptr);
    CHECK_FALSE(moved.Running());
    CHECK_FALSE(owned.Running());
    CHECK(diary.Text == "2start 10after fault");

    // Completing everything reaches what there is at that moment, not what its callbacks start.
    diary = {};
    Tween::Call(5, [&] {
        diary.Write("first");
        Tween::Call(5, diary.Note("new"));
    });
    Tween::Sequence().Wait(5).Then(diary.Note("second"));
    Tween::Repeat(1, 1, diary.Note("tick"));
    Tween::CompleteEverything();
    CHECK(diary.Text == "0first 0second");
    engine.Run(1);
    CHECK(diary.Text == "0first 0second 100tick");
}

TEST_CASE("tweens are found by what they change") {
    TestEngine engine;
    Diary diary;
    Node &a = engine.Root("a"), &b = engine.Root("b");
    for (Node* node : {&a, &b}) {
        Tween tween = Tween::Scale(*node, 2, 1);
        tween.OnKill(diary.Note("kill " + node->Name)).OnComplete(diary.Note("done " + node->Name));
    }
    Tween::PauseAll(a);
    engine.Run(0.5);
    CHECK(a.LocalScale().X == 1);
    CHECK(b.LocalScale().X > 1.5f);
    Tween::KillAll(b);
    Tween::CompleteAll(a);
    CHECK(a.LocalScale().X == 2);
    CHECK(diary.Text == "50kill b 50done a");
}

TEST_CASE("eases start at 0, end at 1, and mirror each other") {
    for (int ease = 0; ease <= int(Ease::InOutBack); ++ease) {
        CAPTURE(ease);
        CHECK(EaseAt(Ease(ease), 0) == 0);
        CHECK(EaseAt(Ease(ease), 1) == 1);
        CHECK(EaseAt(Ease(ease), 0.001f) == doctest::Approx(0).epsilon(0.05));
        CHECK(EaseAt(Ease(ease), 0.999f) == doctest::Approx(1).epsilon(0.05));
        if (ease % 3 != 1) continue;
        float in = EaseAt(Ease(ease), 0.3f);
        CHECK(in < 0.3f);
        CHECK(EaseAt(Ease(ease + 1), 0.7f) == doctest::Approx(1 - in));
        CHECK(EaseAt(Ease(ease + 2), 0.15f) == doctest::Approx(in / 2));
    }
}

TEST_CASE("a text that is written letter by letter stands in its lines from the first one on") {
    TestEngine engine;
    auto& label = engine.Root("label", true).Add<Label>();
    label.Host().SetSize({120, 200});
    label.SetText("Grandma's inn by the sea");
    Vec2 size = label.PreferredSize();
    Tween::Write(label, label.Text(), 0.08f);
    for (float part : {0.25f, 0.5f, 0.75f, 1.f}) {
        engine.Frames(1);
        CHECK(label.Written == doctest::Approx(part));
        CHECK(label.PreferredSize() == size);
    }
}
