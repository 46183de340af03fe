/*
 * Drags, flings, wheels and sets a ScrollRect and reads where its content ends up. TestScroll
 * builds the view and its content and counts the Changed events. Two measures run opposite ways:
 * Offset is 0 at the top and 1000 - 200 = 800 at the bottom, while Position().Y goes from 1 to 0.
 * The tests let frames pass between an action and most checks, since changes are told, and bars
 * and bounds followed, as frames run.
 */
#include "TestInterface.h"

namespace {
// A view of 200 x 200 on a content of 200 x 1000 that hangs from its top.
struct TestScroll : TestInterface {
    TestScroll() {
        Node& view = Plate(Top, "view", {-100, -100, 200, 200});
        Scroll = view.Add<ScrollRect>();
        Content = view.AddChild("content");
        // With pivot and anchors at the top, an offset of 0 is the upper end, and content that
        // moves up counts as positive.
        Content->SetPivot({0.5f, 1});
        Content->SetAnchors({0.5f, 1}, {0.5f, 1});
        Content->SetSize({200, 1000});
        Scroll->Content = Content;
        Scroll->Changed.Add([this](Vec2) { ++Changes; });
        Frames(2);
    }
    float Offset() const { return Content->AnchoredPosition().Y; }
    Ref<ScrollRect> Scroll;
    Ref<Node> Content;
    int Changes = 0;
};
}  // namespace

TEST_CASE("a content follows the finger and comes to rest within its bounds") {
    struct Case {
        ScrollRect::Movement Moves;
        float To;           // the finger goes from 0 to here
        float Held, Rests;  // where the content is then, and after the release
    };
    using enum ScrollRect::Movement;
    Case cases[] = {
        {Elastic, 50, 50, 50}, {Clamped, 50, 50, 50}, {Free, 50, 50, 50}, {Elastic, -90, -39.7f, 0},  // stretches
        {Clamped, -90, 0, 0},  {Free, -90, -90, -90},
    };
    for (auto& [moves, to, held, rests] : cases) {
        CAPTURE(int(moves));
        CAPTURE(to);
        TestScroll test;
        test.Scroll->Moves = moves;
        // Without inertia nothing but the pull of the bounds can move the content after the
        // release.
        test.Scroll->Inertia = false;
        test.Press({0, 0});
        // Also goes 50 sideways, which must leave X at 0 in each mode.
        test.Move({50, to});
        CHECK(test.Offset() == doctest::Approx(held).epsilon(0.01));
        CHECK(test.Content->AnchoredPosition().X == 0);
        test.Release();
        test.Run(1);
        CHECK(std::abs(test.Offset() - rests) < 0.01f);
        int changes = test.Changes;
        // A clamped pull past the top moves nothing, so it must tell nothing either.
        CHECK((changes > 0) == (held != 0));
        test.Run(1);
        CHECK(test.Changes == changes);
    }
}

TEST_CASE("a flung content runs on until it is touched") {
    TestScroll test;
    test.Press({0, 0});
    for (int i = 1; i <= 5; ++i) test.Move({0, float(i) * 20});
    test.Release();
    float released = test.Offset();
    test.Frames(5);
    CHECK(test.Offset() > released + 20);
    // The touch must stop the run at once, and a finger that holds still keeps it stopped.
    test.Press({0, 0});
    float stopped = test.Offset();
    test.Frames(10);
    CHECK(test.Offset() == doctest::Approx(stopped));
    test.Release();
    test.Run(3);
    CHECK(test.Scroll->Velocity() == Vec2());
}

TEST_CASE("positions are read and set exactly, and every change is told") {
    TestScroll test;
    CHECK(test.Scroll->Position() == Vec2(0, 1));
    test.Scroll->SetPosition({0, 0});
    CHECK(test.Offset() == doctest::Approx(800));
    CHECK(test.Scroll->Position().Y == 0);
    // A quarter of the way up from the bottom, an offset of 600. Both calls fall into one frame
    // and are told as one change.
    test.Scroll->SetPosition({0, 0.25f});
    CHECK(test.Scroll->Position().Y == doctest::Approx(0.25f));
    test.Frames(1);
    CHECK(test.Changes == 1);
    test.Content->SetAnchoredPosition({0, 400});  // as a tween does
    test.Frames(1);
    CHECK(test.Changes == 2);
    CHECK(test.Scroll->Position().Y == doctest::Approx(0.5f));
    test.Content->SetAnchoredPosition({0, -200});  // put one view away, it comes back by itself
    test.Run(1);
    CHECK(test.Scroll->Position().Y == 1);
    // Now shorter than the view, which leaves no way to scroll, and the position must read as 0
    // instead of a quotient of 100 - 200.
    test.Content->SetSize({200, 100});
    CHECK(test.Scroll->Position() == Vec2(0, 0));

    test.Content->SetSize({200, 1000});
    test.Frames(1);
    test.Do([&](Input& input) { input.Wheel(test.Pixel({0, 0}), -1); });
    float turned = test.Offset();
    CHECK(turned > 10);
    test.Scroll->WheelStep = 0;
    test.Do([&](Input& input) { input.Wheel(test.Pixel({0, 0}), -1); });
    CHECK(test.Offset() == turned);
}

TEST_CASE("a bar and its content follow each other") {
    TestScroll test;
    test.Scroll->VerticalBar = test.Top.AddChild("bar").Add<Slider>();
    test.Scroll->SetPosition({0, 0.5f});
    test.Frames(2);
    CHECK(test.Scroll->VerticalBar->Value() == doctest::Approx(0.5f));
    // Now the bar leads and the content follows.
    test.Scroll->VerticalBar->SetValue(0.25f);
    test.Frames(2);
    CHECK(test.Scroll->Position().Y == doctest::Approx(0.25f));
}
