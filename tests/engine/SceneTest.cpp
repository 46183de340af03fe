#include "TestEngine.h"
#include "engine/core/Log.h"

// Writes down each hook that is called, as "name.hook".
static std::string s_story;

namespace {
class Teller : public Component {
public:
    explicit Teller(std::string name = "copy", std::function<void(Teller&, std::string)> also = nullptr)
        : _name(std::move(name)), _also(std::move(also)) {}

private:
    void Tell(const std::string& hook) {
        s_story += (s_story.empty() ? "" : " ") + _name + "." + hook;
        if (_also) _also(*this, hook);
    }
    void OnCreate() override { Tell("create"); }
    void OnEnable() override { Tell("enable"); }
    void OnStart() override { Tell("start"); }
    void OnFrame() override { Tell("frame"); }
    void OnLateFrame() override { Tell("late"); }
    void OnDisable() override { Tell("disable"); }
    void OnDestroy() override { Tell("destroy"); }

    std::string _name;
    std::function<void(Teller&, std::string)> _also;
};
}  // namespace

static std::string TakeStory() { return std::exchange(s_story, ""); }

TEST_CASE("hooks come in order, parents first") {
    TestEngine engine;
    TakeStory();
    auto tree = Node::Make("a");
    tree->Add<Teller>("a");
    tree->AddChild("b").Add<Teller>("b");
    CHECK(TakeStory() == "");
    Node& a = World::Instance().SceneRoot().Adopt(std::move(tree));
    CHECK(TakeStory() == "a.create a.enable b.create b.enable");
    engine.Frames(1);
    CHECK(TakeStory() == "a.start b.start a.frame b.frame a.late b.late");

    a.Child(0).SetActive(false);
    engine.Frames(1);
    CHECK(TakeStory() == "b.disable a.frame a.late");
    a.Child(0).SetActive(true);
    Ref<Node> kept = a.Child(0);
    a.Destroy();
    CHECK(a.Get<Teller>());
    engine.Frames(1);
    CHECK(TakeStory() == "b.enable a.frame b.frame a.late b.late a.disable b.disable a.destroy b.destroy");
    CHECK_FALSE(kept);
    CHECK_THROWS_AS(kept->Children(), MissingObject);
}

TEST_CASE("a component that is destroyed frees what it holds, though its object stays") {
    TestEngine engine;
    auto held = std::make_shared<int>();
    engine.Root("host").Add<Teller>("t", [held](Teller&, const std::string&) {}).Destroy();
    CHECK(held.use_count() == 2);
    engine.Frames(1);
    CHECK(held.use_count() == 1);
}

TEST_CASE("objects may end or hide themselves in their own hooks") {
    struct Case {
        const char* When;
        std::function<void(Teller&, std::string)> What;
        const char* Story;
    };
    auto at = [](const char* hook, void (*act)(Node&)) {
        return [=](Teller& teller, std::string now) {
            if (now == hook) act(teller.Host());
        };
    };
    Case cases[] = {
        {"hidden in its creation", at("create", [](Node& n) { n.SetActive(false); }), "x.create x.destroy"},
        {"hidden as it starts", at("start", [](Node& n) { n.SetActive(false); }),
         "x.create x.enable x.start x.disable x.destroy"},
        {"destroyed at once as it is enabled", at("enable", [](Node& n) { n.DestroyNow(); }),
         "x.create x.enable x.disable x.destroy"},
        {"destroyed at once in a frame", at("frame", [](Node& n) { n.DestroyNow(); }),
         "x.create x.enable x.start x.frame x.disable x.destroy"},
        {"destroyed in a frame", at("frame", [](Node& n) { n.Destroy(); }),
         "x.create x.enable x.start x.frame x.late x.disable x.destroy"},
        {"destroyed twice", at("disable", [](Node& n) { n.DestroyNow(); }),
         "x.create x.enable x.start x.frame x.late x.frame x.late x.disable x.destroy"},
    };
    for (auto& [when, what, story] : cases) {
        CAPTURE(when);
        TestEngine engine;
        TakeStory();
        Ref<Node> node = engine.Root("x");
        node->Add<Teller>("x", what);
        engine.Frames(1);
        if (node) node->Destroy();
        engine.Frames(1);
        CHECK(TakeStory() == story);
    }
}

TEST_CASE("a body whose component is replaced shows only the new one") {
    TestEngine engine;
    Node& body = engine.Root("body");
    Ref<Teller> old = body.Add<Teller>("old");
    old->Destroy();
    Ref<Teller> fresh = body.Add<Teller>("new");
    CHECK(body.Get<Teller>() == fresh);
    engine.Frames(1);
    CHECK_FALSE(old);
    CHECK(body.Get<Teller>() == fresh);
}

TEST_CASE("an exception ends one call only") {
    TestEngine engine;
    Log::SetSink([](LogLevel, std::string_view) {});
    TakeStory();
    engine.Root("a").Add<Teller>("a", [](Teller&, std::string) { throw std::runtime_error("broken"); });
    engine.Root("b").Add<Teller>("b");
    engine.Frames(1);
    CHECK(TakeStory() == "a.create a.enable b.create b.enable a.start b.start a.frame b.frame a.late b.late");
    Log::SetSink(nullptr);
}

TEST_CASE("nodes are found by path and by name") {
    TestEngine engine;
    Node& root = engine.Root("root");
    root.AddChild("A").AddChild("B").AddChild("C");
    root.AddChild("A").AddChild("D");
    root.Child(0).SetActive(false);
    CHECK(root.Find("A/B/C") == root.FindDeep("C"));
    CHECK(root.Find("A//B") == root.FindDeep("B"));
    CHECK(root.Find("")->Name == "root");
    CHECK_FALSE(root.Find("A/D"));  // the first A has none
    CHECK(root.FindDeep("D"));
    CHECK_FALSE(root.FindDeep("root"));
    CHECK(root.FindDeep("C")->Path() == "root/A/B/C");
}

TEST_CASE("a scene is built aside and takes over when it may") {
    TestEngine engine;
    World& world = World::Instance();
    World::AddScene("Second", [](Node& root) {
        root.AddChild("LoadingCtr").Add<Teller>("next");
        root.AddChild("Other").Add<Teller>("other");
    });
    engine.Root("old").Add<Teller>("old");
    engine.Root("stays").SurviveSceneChange();
    auto load = world.LoadSceneInBackground("Second");
    engine.Frames(5);
    CHECK(load->Progress() == doctest::Approx(0.9));
    CHECK(load->Find("LoadingCtr"));
    CHECK(world.Find("old"));
    TakeStory();
    load->Activate();
    world.ListenToSceneLoaded([](const std::string& name) { s_story += " [" + name + "]"; });
    engine.Frames(1);
    CHECK(
        TakeStory().starts_with("old.disable old.destroy next.create next.enable other.create other.enable [Second] "
                                "next.start other.start"));
    CHECK(load->Done());
    CHECK_FALSE(world.Find("old"));
    CHECK(world.Find("stays"));
}

TEST_CASE("rectangles follow their anchors, and places hold through a change of parent") {
    TestEngine engine;
    Node& canvas = engine.Root("canvas", true);
    canvas.SetSize({1000, 500});
    canvas.SetLocalScale(0.01f);
    Node& child = canvas.AddChild("child");
    CHECK(child.LocalPosition() == Vec3());
    child.Fill(10, 20, 30, 40);
    CHECK(child.Size() == Vec2(960, 440));
    CHECK(child.LocalPosition() == Vec3(-10, -10));
    Node& corner = child.AddChild("corner");
    corner.SetPivot({1, 1});
    corner.SetAnchors({1, 1}, {1, 1});
    corner.SetSize({50, 60});
    CHECK(corner.LocalPosition() == Vec3(480, 220));
    canvas.SetSize({800, 500});
    CHECK(corner.LocalPosition() == Vec3(380, 220));
    CHECK(corner.Area() == Rect{-50, -60, 50, 60});
    corner.TieToEdge(Node::Edge::Left, 5, 100);
    CHECK(corner.LocalPosition().X == -275);

    Vec3 place = corner.Position();
    CHECK(place.X == doctest::Approx(-2.85f));
    child.SetAngle(90);
    place = corner.Position();
    corner.SetParent(canvas);
    CHECK(Distance(corner.Position(), place) < 1e-4f);
    CHECK(corner.Angle() == doctest::Approx(90));
    corner.SetParent(child, false);
    CHECK(corner.Angle() == doctest::Approx(90));
}

TEST_CASE("routines wait, nest, and give back what they hold however they end") {
    TestEngine engine;
    std::string story;
    int held = 0;
    auto inner = [&](bool fails) -> Routine {
        co_await Seconds(0.1f);
        story += "inner ";
        if (fails) throw std::runtime_error("broken");
    };
    auto outer = [&](bool fails) -> Routine {
        ++held;
        Hold hold([&] { --held; });
        story += "begun ";
        co_await Frames(2);
        try {
            co_await inner(fails);
        } catch (const std::exception&) {
            story += "caught ";
        }
        co_await EndOfFrame();
        story += "over";
    };
    for (bool fails : {false, true}) {
        story.clear();
        auto handle = Routines::Start(outer(fails));
        CHECK(story == "begun ");
        engine.Run(0.2);
        CHECK(story == (fails ? "begun inner caught over" : "begun inner over"));
        CHECK_FALSE(handle.Running());
        CHECK(held == 0);
    }

    Node& host = engine.Root("host");
    Ref<Teller> component = host.Add<Teller>("t");
    auto forever = [&]() -> Routine {
        ++held;
        Hold hold([&] { --held; });
        co_await Until([] { return false; });
    };
    auto handle = component->StartRoutine(forever());
    CHECK(held == 1);
    handle.Stop();
    handle.Stop();
    CHECK(held == 0);
    component->StartRoutine(forever());
    host.SetActive(false);
    CHECK(held == 0);
    CHECK_FALSE(component->StartRoutine(forever()).Running());
    host.SetActive(true);
    component->StartRoutine(forever());
    component->Destroy();
    engine.Frames(1);
    CHECK(held == 0);

    RoutineHandle self;
    auto stopsItself = [&]() -> Routine {
        co_await NextFrame();
        self.Stop();
        story = "finishes its step";
        co_await NextFrame();
        story = "went on";
    };
    self = Routines::Start(stopsItself());
    engine.Frames(5);
    CHECK(story == "finishes its step");
}

TEST_CASE("time that is scaled to nothing stands still for what goes by it") {
    TestEngine engine;
    bool game = false, real = false;
    auto waits = [](Wait wait, bool& done) -> Routine {
        co_await std::move(wait);
        done = true;
    };
    Clock::Instance().SetScale(0);
    Routines::Start(waits(Seconds(0.1f), game));
    Routines::Start(waits(RealSeconds(0.1f), real));
    engine.Run(1);
    CHECK_FALSE(game);
    CHECK(real);
    Clock::Instance().SetScale(2);
    engine.Run(0.06);
    CHECK(game);
}

TEST_CASE("a delegate knows its object and method again and is silent when the object is gone") {
    struct Listener : Object {
        int Heard = 0;
        void Hear(int) { ++Heard; }
        void Else(int) { ++Heard; }
        void Bare() { ++Heard; }
    };
    using Ear = Delegate<void(int)>;
    auto listener = std::make_unique<Listener>();
    Listener other;
    Ear ear{listener.get(), &Listener::Hear}, bare{listener.get(), &Listener::Bare};
    CHECK(ear == Ear{listener.get(), &Listener::Hear});
    CHECK(ear != Ear{listener.get(), &Listener::Else});
    CHECK(ear != Ear{&other, &Listener::Hear});
    int calls = 0;
    Ear owned{listener.get(), [&](int) { ++calls; }}, copy = owned;
    CHECK(copy == owned);
    ear(1), bare(1), owned(1);
    CHECK(listener->Heard == 2);
    listener.reset();
    ear(1), bare(1), owned(1);
    CHECK(calls == 1);
    CHECK_FALSE(ear);
}
