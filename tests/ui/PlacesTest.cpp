/*
 * Checks where nodes end up when the screen, the canvas or their parent has a given shape, and how
 * touches and bounds are told in canvas units. Most of the screen cases resize or turn a simulated
 * screen, let frames run so that the components can react, and then compare places and sizes with
 * worked-out numbers. The touch case plays presses and moves into one story string. The last case
 * binds a window's fields to nodes by path and reads the errors from the log.
 */
#include "GameWindows.h"
#include "engine/content/Template.h"
#include "engine/draw/Screen.h"
#include "ui/nodes/TransformExtension.h"
#include "ui/screen/CanvasScaleOverrideHelper.h"
#include "ui/screen/UISafeAreaAdapter.h"
#include "ui/unused/AdvancedOperationHandlerHandler.h"
#include "ui/unused/TransformBind.h"
#include "ui/unused/UITransformHelper.h"

TEST_CASE("a panel keeps out of the notch, wherever the device is turned") {
    using enum Orientation;
    // The area leaves 100 free on the left, 60 on the right and 20 below. Following LandscapeLeft,
    // the panel gives way on the left alone, 100 + 10 of padding; in LandscapeRight the padding
    // goes to the other side, and the panel ends at 1334 - 60 - 10 = 1264. Portrait keeps both
    // sides, with the padding still on the right as before the turn. Without following, no padding
    // counts, and a part of 0.5 halves the margins to 50 and 30.
    struct {
        Orientation Turned;
        bool Vertical, Follows;
        float Part;
        Rect Place;  // in the interface's units, from its lower left
    } cases[] = {
        {LandscapeLeft, true, true, 1, {110, 20, 1224, 730}}, {LandscapeRight, true, true, 1, {0, 20, 1264, 730}},
        {LandscapeLeft, false, true, 1, {110, 0, 1224, 750}}, {LandscapeLeft, true, false, 1, {100, 20, 1174, 730}},
        {Portrait, false, true, 1, {100, 0, 1164, 750}},      {LandscapeLeft, false, false, 0.5f, {50, 0, 1254, 750}},
    };
    for (auto& [turned, vertical, follows, part, place] : cases) {
        CAPTURE(int(turned));
        CAPTURE(vertical);
        GameWindows game;
        Screen& screen = Screen::Instance();
        Node& panel = UIRoot::Instance().mRoot->AddChild("Panel");
        auto& adapter = panel.Add<UISafeAreaAdapter>();
        adapter.Vertical = vertical;
        adapter.FollowsOrientation = follows;
        adapter.Percentage = part;
        adapter.Padding.Left = 10;
        CHECK(panel.Size() == Vec2(1334, 750));
        screen.SafeArea = {100, 20, 1174, 730};
        screen.Turned = LandscapeRight;
        game.Frames(1);
        screen.Turned = turned;  // from there
        game.Frames(2);
        // Places count from the middle of the screen, so half of 1334 x 750 is added to count from
        // the lower left.
        Vec2 corner = panel.LocalPosition().Flat() + panel.Area().Min() + Vec2(667, 375);
        CHECK(corner == place.Min());
        CHECK(panel.Size() == place.Size());
        adapter.SetEnable(false);
        CHECK(panel.Size() == Vec2(1334, 750));
    }
}

TEST_CASE("a node can be scaled by another side of the screen than its canvas") {
    GameWindows game;
    Screen::Instance().Resize(2000, 750);
    // Matched to the height, the canvas has scale 1 at 750, while the width asks for 2000 / 1334,
    // about 1.5. The node makes up the difference itself.
    UIRoot::Instance().mScaler->Match = 1;
    Node& node = UIRoot::Instance().mRoot->AddChild("Node");
    node.Add<Common::CanvasScaleOverrideHelper>();
    game.Frames(1);
    CHECK(node.LocalScale().X == doctest::Approx(2000 / 1334.0));
    Screen::Instance().Resize(1334, 750);
    game.Frames(1);
    CHECK(node.LocalScale().X == doctest::Approx(1));
}

TEST_CASE("whatever shape the player gives the window, what it shows has room") {
    GameWindows game;
    for (Vec2 shape : {Vec2{1024, 768}, Vec2{2560, 1080}, Vec2{700, 900}, Vec2{1334, 750}}) {
        CAPTURE(shape.X);
        Screen::Instance().Resize(int(shape.X), int(shape.Y));
        game.Frames(1);
        Vec2 room = UIRoot::Instance().mRoot->Size();
        // At 1024 x 768, scaling by the width gives a room of 1334 x 1000. By the height it would
        // be just 1000 wide, too narrow for what is laid out for 1334.
        CHECK(room.X >= 1333.9f);
        CHECK(room.Y >= 749.9f);
    }
}

TEST_CASE("what uses the height of a 4:3 screen goes back to its place when the window is made flat again") {
    GameWindows game;
    Node& root = *UIRoot::Instance().mRoot;
    // On a tall screen the board moves up by 40, from 20 to 60, gets scale 2 and grows by 50 in
    // height. The list, with "wide", also gets scale 2 but keeps its seen width of 400, so its own
    // width has to halve.
    Node& board = Template::Parse("<Board at='10 20' size='400 100' tall='0 40 2 50'/>", "board")->MakeIn(root);
    Node& list = Template::Parse("<List at='10 20' size='400 100' tall='0 0 2 0 wide'/>", "list")->MakeIn(root);
    // Tall and flat shapes take turns, so changes that added up instead of being taken back would
    // show in the later rounds. 700 x 900 is taller than 4:3 and yet gives no more than 4:3 does.
    for (Vec2 shape : {Vec2{1024, 768}, Vec2{1334, 750}, Vec2{700, 900}, Vec2{2560, 1080}}) {
        CAPTURE(shape.X);
        bool isTall = shape.X < 1200;
        Screen::Instance().Resize(int(shape.X), int(shape.Y));
        game.Frames(3);
        auto isAbout = [](Vec2 a, Vec2 b) { return (a - b).Length() < 0.5f; };
        CHECK(isAbout(board.AnchoredPosition(), {10, isTall ? 60.f : 20.f}));
        CHECK(isAbout(board.Size(), {400, isTall ? 150.f : 100.f}));
        CHECK(board.LocalScale().X == doctest::Approx(isTall ? 2 : 1).epsilon(0.002));
        CHECK(isAbout(list.Size() * list.LocalScale().X, {400, isTall ? 200.f : 100.f}));
    }
}

TEST_CASE("rectangles are placed by the edges of their parents") {
    using namespace RectTransformExtension;
    TestEngine engine;
    Node& parent = engine.Root("parent", true);
    parent.SetSize({300, 200});
    // The parent reaches 150 and 100 from its middle, the rectangle 50 and 25. On the right that
    // gives 150 - 50 - 10 = 90, at the top 100 - 25 - 20 = 55. A side that isn't named stays in
    // the middle, and its margin has no effect.
    struct {
        AnchorType Type;
        Vec2 ByMargin, ByAnchor;
    } cases[] = {{AnchorType::RIGHT_TOP, {90, 55}, {90, 55}},
                 {AnchorType::LEFT, {-90, 0}, {-90, 0}},
                 {AnchorType::BOTTOM, {0, -55}, {0, -55}},
                 {AnchorType::MIDDLE, {0, 0}, {0, 0}}};
    for (auto& [type, byMargin, byAnchor] : cases) {
        Node& rect = parent.AddChild("rect");
        rect.SetSize({100, 50});
        SetMargin(rect, type, {10, 20});
        CHECK(rect.LocalPosition().Flat() == byMargin);
        MoveOrigin(rect);
        SetAnchorWithMargin(rect, type, {10, 20});
        CHECK(rect.LocalPosition().Flat() == byAnchor);
        CHECK(rect.Size() == Vec2(100, 50));
        SetFullRect(rect);
        CHECK(rect.Size() == Vec2(300, 200));
        rect.SetActive(type != AnchorType::LEFT);
    }
    for (int i = 0; i < 252; ++i) parent.AddChild("more");
    // Of the four rectangles the LEFT one is off, so 3 + 252 = 255 children are active.
    CHECK(TransformExtension::GetActiveChildCount(parent) == 255);
    TransformExtension::Reset(nullptr);
}

TEST_CASE("what a finger does with a node is told in places of the canvas") {
    GameWindows game;
    Node& node = UIRoot::Instance().mRoot->AddChild("Node");
    node.Add<Image>();
    node.SetSize({200, 200});
    auto& handler = Common::AdvancedOperationHandlerHandler::Get(node);
    handler.LongPressTime = 0.5f;
    std::string story;
    auto note = [&](const char* what) {
        // The story is shared by reference, but the word is captured by value, since the parameter
        // is gone when the callback runs.
        return [&story, what](Vec2 at) { story += Format("{0}{1},{2} ", what, int(at.X), int(at.Y)); };
    };
    handler.OnClick = note("click");
    handler.OnTouchDown = note("down");
    handler.OnLongPress = note("long");
    handler.OnTouchUp = [&](Vec2, bool outside, bool) { story += outside ? "up outside " : "up "; };
    handler.OnTouchOutSide = [&] { story += "out "; };
    handler.OnTouchInSide = [&] { story += "in "; };
    auto play = [&](std::initializer_list<Vec2> ways, double held) {
        story.clear();
        // The node's middle is at (667, 375) on the screen, so this press is told as 10,0.
        Input::Instance().Press({677, 375});
        game.Frames(1);
        for (Vec2 way : ways) {
            Input::Instance().Move(way);
            // A frame runs after every move, so that the handler meets each place in turn, such as
            // outside and then inside again.
            game.Frames(1);
        }
        game.Run(held);
        Input::Instance().Release();
        game.Frames(2);
        return story;
    };
    CHECK(play({}, 0.1) == "down10,0 up click10,0 ");
    // Held for 1.1 s, the long press is told twice, at intervals of 0.5 s, and the click still
    // follows.
    CHECK(play({}, 1.1) == "down10,0 long10,0 long10,0 up click10,0 ");
    // A move of 40 within the node is enough to end both the long press and the click.
    CHECK(play({{717, 375}}, 0.6) == "down10,0 up ");
    CHECK(play({{900, 375}, {670, 375}}, 0.1) == "down10,0 out in up ");
    CHECK(play({{900, 375}}, 0.1) == "down10,0 out up outside ");
    node.Add<CanvasGroup>().Interactable = false;
    CHECK(play({}, 0.1) == "");

    using Common::UITransformHelper;
    Node& child = node.AddChild("child");
    child.SetSize({20, 20});
    child.SetLocalPosition({150, 0});
    child.Add<Image>();
    auto bounds = UITransformHelper::CalculateRelativeBounds(node, UIRoot::Instance().mRoot);
    CHECK(Distance(bounds.Min().Flat(), Vec2(-100, -100)) < 0.01f);
    // The child spans x from 140 to 160 and widens the bounds beyond the node's own 100. It is
    // just 20 high, so the height stays that of the node.
    CHECK(Distance(bounds.Max().Flat(), Vec2(160, 100)) < 0.01f);
}

namespace {
class BoundWindow : public UIWindowController {
public:
    Ref<Label> Title, Missing, Wrong;

private:
    void PrivateAwake() override {
        // The path that can be filled comes last, so a failure before it may not stop the rest.
        TransformBind::AutoBind(*this, {{"Root/Missing", &BoundWindow::Missing},
                                        {"Root/Wrong", &BoundWindow::Wrong},
                                        {"Root/Title", &BoundWindow::Title}});
    }
};
}  // namespace

TEST_CASE("a window's fields are filled by their paths, and the missing ones named") {
    TestEngine engine;
    std::string errors;
    Log::SetSink([&](LogLevel, std::string_view text) { errors += text; });
    Node& window = engine.Root("window", true);
    Node& root = window.AddChild("Root");
    root.AddChild("Title").Add<Label>();
    root.AddChild("Wrong");
    // The nodes have to exist by now, because adding the window binds its fields.
    auto& bound = window.Add<BoundWindow>();
    CHECK(bound.Title);
    CHECK(errors.find("Root/Missing") != errors.npos);
    CHECK(errors.find("Root/Wrong") != errors.npos);
    CHECK(errors.find("Root/Title") == errors.npos);
    // The sink refers to the local string and has to go before that does.
    Log::SetSink(nullptr);
}
