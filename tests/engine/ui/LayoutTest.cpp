/*
 * Checks how RowLayout, GridLayout and SizeFitter place and size nodes, against numbers worked out
 * by hand. The table test builds a fresh node for each case, sets a layout up, calls
 * Layout::Rebuild and reads the children's places back as a text. The other two tests mostly let
 * frames pass instead, and so show that a changed text, field, size or active state is noticed
 * without a call. There a SizeFitter takes its node's size from the layout beside it.
 */
#include "TestInterface.h"
#include "engine/ui/Layout.h"

// The rectangle of a node in its parent's units, from the parent's top left, y down; whole numbers as a text.
static std::string PlaceOf(const Node& node) {
    Rect area = node.Area(), outer = node.Parent()->Area();
    // Area is measured from the node's own origin with y up, so the local position brings its
    // corner into the parent's units, and subtracting from the parent's Top turns y downwards.
    // Angle and scale are left out, and the node must have a parent.
    Vec2 corner = node.LocalPosition().Flat() + Vec2(area.X, area.Top());
    auto round = [](float value) { return std::to_string(int(std::lround(value))); };
    return round(corner.X - outer.X) + "," + round(outer.Top() - corner.Y) + "," + round(area.Width) + "," +
           round(area.Height);
}

static std::string PlacesIn(const Node& node) {
    std::string places;
    // Hidden and dying children are listed too, by index, so the text also shows who kept the
    // place it had.
    for (size_t i = 0; i < node.ChildCount(); ++i) places += (i ? " " : "") + PlaceOf(node.Child(i));
    return places;
}

TEST_CASE("rows, columns and grids place their children") {
    // Three children of 100 x 20, 50 x 40 and 30 x 30 in a node of 300 x 100. A place is x, y, width, height from the
    // upper left.
    struct Case {
        const char* What;
        std::function<void(Node&)> Set;
        const char* Places;
    };
    // Adds the layout and hands it to the case's own setter, so a case names just the fields it
    // changes.
    auto row = [](auto set) { return [set](Node& node) { set(node.Add<RowLayout>()); }; };
    auto grid = [](auto set) { return [set](Node& node) { set(node.Add<GridLayout>()); }; };
    auto hide = [](Node& node) { node.Child(1).SetActive(false); };
    // An alignment of 0 on Y means the bottom; with none set the children begin at the upper left.
    // In the middle, 180 units of children leave 120 of 300, so the first begins at 60. Padding is
    // left, right, top, bottom: the last child ends at 290, the lowest edge at 80. Sharing the
    // rest gives each child 120 / 3 = 40 more room but no more size, hence 0, 140 and 230.
    Case cases[] = {
        {"a row", row([](auto& r) { r.Spacing = {10, 0}; }), "0,0,100,20 110,0,50,40 170,0,30,30"},
        {"in the middle", row([](auto& r) { r.Alignment = {0.5f, 0.5f}; }), "60,40,100,20 160,30,50,40 210,35,30,30"},
        {"with padding", row([](auto& r) { r.Padding = {5, 10, 15, 20}, r.Alignment = {1, 0}; }),
         "110,60,100,20 210,40,50,40 260,50,30,30"},
        {"backwards", row([](auto& r) { r.Reverse = true; }), "80,0,100,20 30,0,50,40 0,0,30,30"},
        {"a column", row([](auto& r) { r.Vertical = true, r.Spacing = {0, 5}; }), "0,0,100,20 0,25,50,40 0,70,30,30"},
        {"longer than its room, from the middle",
         row([](auto& r) { r.Vertical = true, r.Spacing = {0, 10}, r.Alignment = {0, 0.5f}; }),
         "0,-5,100,20 0,25,50,40 0,75,30,30"},
        {"sharing the rest", row([](auto& r) { r.ExpandWidth = true; }), "0,0,100,20 140,0,50,40 230,0,30,30"},
        {"filling it", row([](auto& r) { r.ControlWidth = r.ControlHeight = r.ExpandWidth = r.ExpandHeight = true; }),
         "0,0,100,100 100,0,100,100 200,0,100,100"},
        {"in preferred sizes",
         [](Node& node) {
             node.Add<RowLayout>().ControlWidth = true;
             node.Child(0).Add<LayoutElement>().Preferred = {120, -1};
             // Takes what the preferred widths leave over: 300 - 120 - 60 = 120.
             node.Child(1).Add<LayoutElement>().Flexible = {1, -1};
             node.Child(2).Add<LayoutElement>().Preferred = {60, -1};
         },
         "0,0,120,20 120,0,120,40 240,0,60,30"},
        {"pressed together no further than their least",
         [](Node& node) {
             // The two prefer 500 together and need at least 100, but there are 300. So each gets
             // half of the way from its least to its wish: 100 + 200 / 2 = 200 and 0 + 200 / 2 =
             // 100.
             node.Add<RowLayout>().ControlWidth = true;
             LayoutElement& first = node.Child(0).Add<LayoutElement>();
             first.Preferred = {300, -1}, first.Min = {100, -1};
             node.Child(1).Add<LayoutElement>().Preferred = {200, -1};
             node.Child(2).SetActive(false);
         },
         "0,0,200,20 200,0,100,40 135,35,30,30"},
        {"without the hidden",
         [=](Node& node) {
             node.Add<RowLayout>();
             hide(node);
         },
         "0,0,100,20 125,30,50,40 100,0,30,30"},
        {"without the dying and the loose",
         [](Node& node) {
             node.Add<RowLayout>();
             node.Child(0).Add<LayoutElement>().Ignore = true;
             // The child stays in the list for now, so the text still has three places, but the
             // row gives it no room.
             node.Child(1).Destroy();
         },
         "100,40,100,20 125,30,50,40 0,0,30,30"},
        {"a group switched off", row([](auto& r) { r.SetEnabled(false); }), "100,40,100,20 125,30,50,40 135,35,30,30"},
        {"a grid", grid([](auto& g) { g.Cell = {140, 30}, g.Spacing = {10, 5}; }),
         "0,0,140,30 150,0,140,30 0,35,140,30"},
        {"a grid of one column", grid([](auto& g) { g.Cell = {40, 20}, g.Columns = 1, g.Alignment = {0.5f, 1}; }),
         "130,0,40,20 130,20,40,20 130,40,40,20"},
        {"a short row in the middle", grid([](auto& g) { g.Cell = {40, 20}, g.Columns = 2, g.Alignment = {0.5f, 1}; }),
         "110,0,40,20 150,0,40,20 130,20,40,20"},
        {"a grid of two rows", grid([](auto& g) { g.Cell = {40, 20}, g.Rows = 2; }), "0,0,40,20 40,0,40,20 0,20,40,20"},
    };
    for (auto& [what, set, places] : cases) {
        CAPTURE(what);
        TestInterface test;
        Node& node = test.Box(test.Top, "node", {0, 0, 300, 100});
        for (Vec2 size : {Vec2(100, 20), Vec2(50, 40), Vec2(30, 30)}) node.AddChild("child").SetSize(size);
        set(node);
        Layout::Rebuild(node);
        CHECK(PlacesIn(node) == places);
    }
}

TEST_CASE("a bubble grows with its text, at once when asked and otherwise before drawing") {
    TestInterface test;
    Node& bubble = test.Box(test.Top, "bubble", {0, 0, 10, 10});
    RowLayout& column = bubble.Add<RowLayout>();
    column.Vertical = column.ControlWidth = column.ControlHeight = true;
    column.Padding = {20, 20, 10, 10};
    bubble.Add<SizeFitter>();
    Label& label = bubble.AddChild("text").Add<Label>();
    label.SetText("Hello");
    Vec2 text = label.SizeFor("Hello");
    CHECK(text.X > 0);
    Layout::Rebuild(bubble);
    // The padding adds 20 + 20 across and 10 + 10 down.
    CHECK(Distance(bubble.Size(), text + Vec2(40, 20)) < 0.5f);

    label.SetText("Hello there, how are you?");
    Vec2 longer = label.SizeFor(label.Text());
    test.Frames(1);
    CHECK(Distance(bubble.Size(), longer + Vec2(40, 20)) < 0.5f);

    // In a fixed width the text wraps, and the bubble grows in height.
    bubble.Get<SizeFitter>()->Width = false;
    // Less the padding of 40, the label has 0.7 of the length it needs, which makes two lines.
    bubble.SetSize({longer.X * 0.7f + 40, 10});
    test.Frames(2);
    CHECK(bubble.Size().Y == doctest::Approx(longer.Y * 2 + 20).epsilon(0.05));

    column.Padding.Top = 110;  // a plain field is noticed as well
    test.Frames(1);
    CHECK(bubble.Size().Y == doctest::Approx(longer.Y * 2 + 120).epsilon(0.05));
}

TEST_CASE("a change deep inside reaches the layouts above, also after its part was hidden") {
    TestInterface test;
    Node& outer = test.Box(test.Top, "outer", {0, 0, 10, 10});
    outer.Add<RowLayout>();
    outer.Add<SizeFitter>();
    Node& inner = outer.AddChild("inner");
    inner.Add<RowLayout>();
    inner.Add<SizeFitter>();
    Node& deep = inner.AddChild("deep");
    deep.SetSize({50, 50});
    test.Frames(2);
    CHECK(outer.Size() == Vec2(50, 50));
    deep.SetSize({70, 60});
    test.Frames(1);
    CHECK(outer.Size() == Vec2(70, 60));
    // Widths add up and the greatest height counts: 70 + 30 by 60.
    inner.AddChild("more").SetSize({30, 30});
    test.Frames(1);
    CHECK(outer.Size() == Vec2(100, 60));
    inner.SetActive(false);
    test.Frames(1);
    CHECK(outer.Size() == Vec2(0, 0));
    // Changed while its parent is hidden. Once shown again, the row must come to 10 + 30 by 30 and
    // not to the sizes from before.
    deep.SetSize({10, 10});
    test.Frames(1);
    inner.SetActive(true);
    test.Frames(1);
    CHECK(outer.Size() == Vec2(40, 30));
}
