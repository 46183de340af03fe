/*
 * Plays presses, moves and releases into Input and checks who hears of them, in which order, and
 * what a hit test finds. Small components write name and event into s_story, which is compared as
 * one text; the button test collects a Story of clicks instead, and the hit tests join the names
 * of the nodes that were hit. What Input is given waits for the next frame: the helpers of
 * TestInterface run one after each call, while direct calls to Input::Instance() put several
 * events into the same frame.
 */
#include "TestInterface.h"

// Outlives a case, so each test that uses it clears it before it acts.
static std::string s_story;

static void Tell(const Component& who, const char* what) {
    s_story += (s_story.empty() ? "" : " ") + who.Host().Name + "." + what;
}

namespace {
struct Presses : Component, TakesDown, TakesUp, TakesClick {
    void OnDown(PointerEvent&) override { Tell(*this, "down"); }
    void OnUp(PointerEvent&) override { Tell(*this, "up"); }
    void OnClick(PointerEvent&) override { Tell(*this, "click"); }
};
// The press is told as soon as the finger comes down, before it is known whether a drag follows;
// the other three come only once it has moved far enough.
struct Drags : Component, TakesDrag {
    void OnPress(PointerEvent&) override { Tell(*this, "press"); }
    void OnBeginDrag(PointerEvent&) override { Tell(*this, "begin"); }
    void OnDrag(PointerEvent&) override { Tell(*this, "drag"); }
    void OnEndDrag(PointerEvent&) override { Tell(*this, "end"); }
};
struct Hovers : Component, TakesHover {
    void OnEnter(PointerEvent&) override { Tell(*this, "enter"); }
    void OnExit(PointerEvent&) override { Tell(*this, "exit"); }
};
}  // namespace

// The down goes to the button and the press to the drag taker around it. When the list's drag
// begins, the button's press is ended with an up and brings no click, as in "the list takes over".
// The knob is its own drag taker, so it keeps its press, and its up and click come before the end
// of its drag.
TEST_CASE("pointer events come in order, and a drag takes a press over") {
    // A list with a button in it, a knob that takes everything, and a button that stands alone.
    struct Case {
        const char* What;
        std::function<void(TestInterface&)> Do;
        const char* Story;
    };
    // The point List is in the list but above the button, which ends at 50.
    static constexpr Vec2 Button{0, 0}, List{0, 80}, Knob{300, 0}, Alone{-300, 0};
    // clang-format off
    Case cases[] = {
        {"a click", [](auto& t) { t.Click(Button); }, "button.down list.press button.up button.click"},
        {"press and release within one frame",
         [](auto& t) {
             // No frame passes between the two, so the release must not swallow the press before
             // it.
             Input::Instance().Press(t.Pixel(Button));
             Input::Instance().Release();
             t.Frames(3);
         },
         "button.down list.press button.up button.click"},
        {"a finger that trembles", [](auto& t) { t.Press(Button), t.Move({5, 5}), t.Release(); },
         "button.down list.press button.up button.click"},
        {"one that trembles on a screen of twice as many pixels",
         [](auto& t) {
             Screen::Instance().Resize(2668, 1500);
             // A move of (12, 12) is about 17 pixels, the same way on the glass as 8.5 on the
             // usual screen, and must still count as trembling.
             t.Frames(1), t.Press(Button), t.Move({12, 12}), t.Release();
         },
         "button.down list.press button.up button.click"},
        {"the list takes over", [](auto& t) { t.Press(Button), t.Move({0, 30}), t.Move({0, 40}), t.Release(); },
         "button.down list.press button.up list.begin list.drag list.drag list.end"},
        {"moved and released within one frame",
         [](auto& t) {
             t.Press(List);
             // Waits for the same frame as the release: the way from 80 to 40 must still be played
             // as begin and drag before the end.
             Input::Instance().Move(t.Pixel({0, 40}));
             t.Release();
         },
         "list.press list.begin list.drag list.end"},
        {"what drags itself is clicked before the drag ends",
         [](auto& t) { t.Press(Knob), t.Move({320, 0}), t.Release(); },
         "knob.down knob.press knob.begin knob.drag knob.up knob.click knob.end"},
        {"released beside it", [](auto& t) { t.Press(Alone), t.Move({-300, 300}), t.Release(); },
         "alone.down alone.up"},
        {"released on something else", [](auto& t) { t.Press(Alone), t.Move(Button), t.Release(); },
         "alone.down alone.up"},
        {"destroyed under the finger",
         [](auto& t) { t.Press(Alone), t.Top.Find("alone")->Destroy(), t.Frames(1), t.Release(); }, "alone.down"},
        {"a switched-off drag taker",
         [](auto& t) {
             // With no drag taker left, the move of 30 starts nothing, and the finger is still on
             // the button, whose edge is at 50, so it clicks.
             t.Top.template Get<Drags>("list")->SetEnabled(false);
             t.Press(Button), t.Move({0, 30}), t.Release();
         },
         "button.down button.up button.click"},
        {"a second finger",
         [](auto& t) {
             // Waits for the frame that t.Press runs, so both fingers come down together. The
             // story has finger 0 first although finger 1 was put in before it, and likewise at
             // the release.
             Input::Instance().Press(t.Pixel(Alone), 1);
             t.Press(Button);
             Input::Instance().Release(1);
             t.Release();
         },
         "button.down list.press alone.down button.up button.click alone.up alone.click"},
        {"a second finger where only one counts",
         [](auto& t) {
             Input::Instance().MultiTouch = false;
             t.Press(Button);
             // Ignored, since the first finger is still down: alone tells nothing.
             Input::Instance().Press(t.Pixel(Alone), 1);
             t.Release();
         },
         "button.down list.press button.up button.click"},
        {"also when both come down within one frame",
         [](auto& t) {
             Input::Instance().MultiTouch = false;
             // Within one frame the first one given counts, and the other isn't taken up when the
             // first lifts.
             Input::Instance().Press(t.Pixel(Button), 0);
             Input::Instance().Press(t.Pixel(Alone), 1);
             t.Frames(1);
             t.Release();
         },
         "button.down list.press button.up button.click"},
    };
    // clang-format on
    for (auto& [what, act, story] : cases) {
        CAPTURE(what);
        TestInterface test;
        Node& list = test.Plate(test.Top, "list", {-100, -100, 200, 200});
        list.Add<Drags>();
        test.Plate(list, "button", {-50, -50, 100, 100}).Add<Presses>();
        Node& knob = test.Plate(test.Top, "knob", {250, -50, 100, 100});
        knob.Add<Presses>();
        knob.Add<Drags>();
        test.Plate(test.Top, "alone", {-350, -50, 100, 100}).Add<Presses>();
        s_story.clear();
        act(test);
        CHECK(s_story == story);
    }
}

TEST_CASE("a press reaches what the player saw when it was made, or nothing") {
    // A button, with another beneath it, and a third beside them.
    struct Stage {
        TestInterface Test;
        // The buttons are built from Test, so Test must be declared before them. Front comes after
        // Below at the same place and so covers it.
        Node& Below = MakeButton("below", -200);
        Node& Front = MakeButton("front", -200);
        Node& Beside = MakeButton("beside", 200);
        std::string Story;

        Node& MakeButton(const char* name, float x) {
            Node& plate = TestInterface::Plate(Test.Top, name, {x - 50, -50, 100, 100});
            // Keeps the bare pointer to the name, which must outlive the stage, as literals do.
            // Each click leaves a space behind its name, hence the one at the end of the expected
            // stories.
            plate.Add<Button>().Clicked.Add([this, name] { Story += std::string(name) + " "; });
            return plate;
        }
        void OnFront(Action action) { Front.Get<Button>()->Clicked.Add(std::move(action)); }
        // Covers the three buttons and brings a canvas of its own, which the player can't have
        // seen until a frame has passed.
        void OpenWindow() {
            Node& window = TestInterface::Plate(Test.Top, "window", {-600, -300, 1200, 600});
            window.Add<Canvas>();
            window.Add<Button>().Clicked.Add([this] { Story += "window "; });
        }
        // No frame passes here, so several taps can wait for the same one. secondsAgo dates the
        // press back: in the case about a hang, one of 0.4 seconds is dropped and one of 0.2 still
        // counts.
        static void Tap(float x, int finger = 0, double secondsAgo = 0) {
            Input::Instance().Press(TestInterface::Pixel({x, 0}), finger, secondsAgo);
            Input::Instance().Release(finger);
        }
    };
    struct Case {
        const char* What;
        std::function<void(Stage&)> Do;
        const char* Story;
    };
    static constexpr float Front = -200, Beside = 200;
    const Case cases[] = {
        {"all taps of a long frame arrive",
         [](Stage&) {
             for (float x : {Front, Beside, Front, Beside}) Stage::Tap(x);
         },
         "front beside front beside "},
        {"also on a button whose look changes with each",
         [](Stage& stage) {
             // Static because clicks call change in later frames, when this function has returned;
             // the stage itself lives on in the loop below.
             static Ref<Node> s_look;
             auto change = [&stage] {
                 if (s_look) s_look->Destroy();
                 s_look = TestInterface::Plate(stage.Front, "look", {-50, -50, 100, 100});
             };
             // Puts the first look there before the first tap. Each click then replaces it, so the
             // later taps, made on a look that is gone, must still find the button around it.
             change();
             stage.OnFront(change);
             for (int tap = 0; tap < 3; ++tap) Stage::Tap(Front);
         },
         "front front front "},
        {"what the first tap uncovers isn't meant by the second",
         [](Stage& stage) {
             // Uncovers below at the same spot. The second tap was made while front was seen
             // there, so it must reach neither of them.
             stage.OnFront([&] { stage.Front.SetActive(false); });
             Stage::Tap(Front), Stage::Tap(Front);
         },
         "front "},
        {"nor a window that it opens",
         [](Stage& stage) {
             stage.OnFront([&] { stage.OpenWindow(); });
             // When the second tap is played, the window lies over beside. It wasn't there when
             // the tap was made, and beside can no longer be reached, so the tap is dropped.
             Stage::Tap(Front), Stage::Tap(Beside);
         },
         "front "},
        {"nor one that has come up during the frame before",
         [](Stage& stage) {
             stage.OpenWindow();
             Stage::Tap(Front);
         },
         ""},
        {"one that has been seen is",
         [](Stage& stage) {
             stage.OpenWindow();
             // The one difference from the case before: the window has been shown for a frame, so
             // a tap may reach it.
             stage.Test.Frames(1);
             Stage::Tap(Front);
         },
         "window "},
        {"a press from before a hang", [](Stage&) { Stage::Tap(Front, 0, 0.4), Stage::Tap(Beside, 0, 0.2); },
         "beside "},
        {"two fingers press one button at a time",
         [](Stage& stage) {
             // Three taps, two clicks: finger 1 gets nothing while the tap of finger 0 is under
             // way, and clicks once that is over.
             Stage::Tap(Front, 0), Stage::Tap(Beside, 1);
             stage.Test.Frames(3);
             Stage::Tap(Beside, 1);
         },
         "front beside "},
    };
    for (auto& [what, act, story] : cases) {
        CAPTURE(what);
        Stage stage;
        // Lets the buttons be seen before they are tapped; the frames after act play out the taps
        // that wait.
        stage.Test.Frames(2);
        act(stage);
        stage.Test.Frames(3);
        CHECK(stage.Story == story);
    }
}

// Moving onto the part tells the panel no exit, and coming back tells it no second enter.
TEST_CASE("a pointer stays on a node while it is on something in it") {
    TestInterface test;
    Node& panel = test.Plate(test.Top, "panel", {-100, -100, 200, 200});
    panel.Add<Hovers>();
    test.Plate(panel, "part", {0, 0, 50, 50}).Add<Hovers>();
    s_story.clear();
    test.Move({-50, -50});
    test.Move({20, 20});
    test.Move({-50, -50});
    test.Move({500, 0});
    CHECK(s_story == "panel.enter part.enter part.exit panel.exit");
}

TEST_CASE("the flags of a frame are set before anyone is asked for a hit") {
    struct Filter : Component, HitFilter {
        bool TakesHit(Vec2) override {
            auto& input = Input::Instance();
            // Down is asked first, so the frame of a press gives d whether or not held is set as
            // well. Each hit test adds a letter, so "dhu-" also means one test in each of the four
            // frames.
            Seen += input.PrimaryDown() ? 'd' : input.PrimaryUp() ? 'u' : input.PrimaryHeld() ? 'h' : '-';
            return true;
        }
        std::string Seen;
    };
    TestInterface test;
    Filter& filter = test.Plate(test.Top, "plate", {-100, -100, 200, 200}).Add<Filter>();
    test.Press({0, 0});
    CHECK(Input::Instance().Touches().size() == 1);
    test.Frames(1);
    test.Release();
    // A touch is still listed in the frame of its release and gone in the next.
    CHECK(Input::Instance().Touches().size() == 1);
    test.Frames(1);
    CHECK(Input::Instance().Touches().empty());
    CHECK(filter.Seen == "dhu-");
}

// --- Hits -----------------------------------------------------------------------------------------------------------

namespace {
struct Filter : Component, HitFilter {
    std::function<bool(Vec2)> Ask;
    explicit Filter(std::function<bool(Vec2)> ask) : Ask(std::move(ask)) {}
    bool TakesHit(Vec2 screen) override { return Ask(screen); }
};
}  // namespace

// Names from front to back, so "cba" means that c is hit first.
static std::string Hits(Vec2 point) {
    std::string names;
    for (auto& node : Input::Instance().HitTest(TestInterface::Pixel(point))) names += node ? node->Name : "?";
    return names;
}

TEST_CASE("hits go to what is drawn last, unless something lets them through") {
    // Two plates in the middle, b above a; c lies within b.
    struct Case {
        const char* What;
        std::function<void(Node& a, Node& b, Node& c)> Change;
        const char* Hits;
    };
    auto addFilter = [](Node& node, std::function<bool(Vec2)> ask) { node.Add<Filter>(std::move(ask)); };
    Case cases[] = {
        {"as it is", [](auto&, auto&, auto&) {}, "cba"},
        {"the order of siblings", [](auto& a, auto&, auto&) { a.SetLast(); }, "acb"},
        {"a hidden node", [](auto&, auto& b, auto&) { b.SetActive(false); }, "a"},
        {"a graphic that takes none", [](auto&, auto&, auto& c) { c.template Get<Image>()->TakesHits = false; }, "ba"},
        {"a graphic switched off", [](auto&, auto&, auto& c) { c.template Get<Image>()->SetEnabled(false); }, "ba"},
        {"a canvas with a higher order",
         [](auto& a, auto&, auto&) {
             Canvas& canvas = a.template Add<Canvas>();
             canvas.OwnSorting = true;
             canvas.SetOrder(1);
         },
         "acb"},
        {"a canvas with a lower order",
         [](auto&, auto&, auto& c) {
             Canvas& canvas = c.template Add<Canvas>();
             canvas.OwnSorting = true;
             // Puts c below a and even below b, its own parent.
             canvas.SetOrder(-1);
         },
         "bac"},
        {"a canvas that goes with its parent", [](auto& a, auto&, auto&) { a.template Add<Canvas>().SetOrder(5); },
         "cba"},
        {"a canvas switched off", [](auto&, auto& b, auto&) { b.template Add<Canvas>().SetEnabled(false); }, "a"},
        {"a group that is clear", [](auto&, auto& b, auto&) { b.template Add<CanvasGroup>().Alpha = 0; }, "cba"},
        {"a group that lets hits through, also through a canvas",
         [](auto&, auto& b, auto& c) {
             b.template Add<CanvasGroup>().BlocksHits = false;
             // Its own sorting takes c out of the drawing order of b, but not out of the group on
             // b.
             c.template Add<Canvas>().OwnSorting = true;
         },
         "a"},
        {"a group within that stands alone",
         [](auto&, auto& b, auto& c) {
             b.template Add<CanvasGroup>().BlocksHits = false;
             c.template Add<CanvasGroup>().IgnoreParents = true;
         },
         "ca"},
        {"a mask beside the point",
         [](auto&, auto& b, auto&) {
             b.template Add<Mask>();
             b.SetLocalPosition({200, 0});
             // Brings c back under the point, at 200 - 200 = 0, so only the mask on b, which now
             // spans 100 to 300, keeps it from being hit.
             b.Child(0).SetLocalPosition({-200, 0});
         },
         "a"},
        {"a mask turned away from the point",  // a bar across the middle, then upright
         [](auto&, auto& b, auto& c) {
             b.template Add<Mask>();
             b.SetSize({400, 20});
             b.SetLocalPosition({150, 0});
             c.SetSize({600, 600});
             // Unturned, the bar spans -50 to 350 and holds the point; upright it covers just 140
             // to 160 across. c lies under the point either way, so only a mask that turns with
             // its node refuses it.
             b.SetAngle(90);
         },
         "a"},
        {"a filter that refuses", [=](auto&, auto&, auto& c) { addFilter(c, [](Vec2) { return false; }); }, "ba"},
        {"a filter that destroys what lies below",
         [=](auto& a, auto& b, auto&) {
             addFilter(b, [&a](Vec2) {
                 // b is asked before a, so a disappears while the test is still running and must
                 // be passed over.
                 a.DestroyNow();
                 return true;
             });
         },
         "cb"},
        {"a filter that tests for hits itself",
         [=](auto&, auto&, auto& c) {
             addFilter(c, [inside = false](Vec2 screen) mutable {
                 // The inner test asks this filter again. Refusing there ends the recursion and
                 // leaves b and a, the two that are counted below.
                 if (inside) return false;
                 inside = true;
                 bool others = Input::Instance().HitTest(screen).size() == 2;
                 inside = false;
                 return others;
             });
         },
         "cba"},
    };
    for (auto& [what, change, hits] : cases) {
        CAPTURE(what);
        TestInterface test;
        Node& a = test.Plate(test.Top, "a", {-100, -100, 200, 200});
        Node& b = test.Plate(test.Top, "b", {-100, -100, 200, 200});
        Node& c = test.Plate(b, "c", {-50, -50, 100, 100});
        // Beside c, whose edge is at 50. The change that follows is tested with no frame between,
        // so it must count at once.
        CHECK(Hits({80, 80}) == "ba");
        change(a, b, c);
        CHECK(Hits({0, 0}) == hits);
    }
}

TEST_CASE("objects of the world are hit behind all graphics, the nearest first") {
    TestInterface test;
    test.Root("camera").Add<Camera>();
    test.Plate(test.Top, "plate", {0, -50, 100, 100});
    auto add = [&](const char* name, Vec3 place) {
        Node& node = test.Root(name);
        node.SetLocalPosition(place);
        node.Add<HitBox>().Size = {2, 1};
    };
    // Added before the near one, so the expected order can't come from the order of adding.
    add("far", {0, 0, 1});
    add("near", {0.5f, 0, 0});
    CHECK(Hits({20, 20}) == "platenearfar");
    // The near box is shifted half a unit to the right, so only the far one reaches this point.
    CHECK(Hits({-90, 0}) == "far");
    CHECK(Hits({0, 70}) == "");
}
