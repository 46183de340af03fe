#include <doctest/doctest.h>

#include "engine/ui/Controls.h"
#include "engine/ui/Pointer.h"
#include "events/coloring/paint/PlayArea.h"
#include "events/coloring/paint/draw/NumberRenderer.h"
#include "events/coloring/paint/input/CameraController.h"
#include "events/coloring/unused/PickerController.h"

using namespace ColorSubMoudle;

namespace {
// A picture of 1000 by 800 pixels, in regions of 50.
struct TouchedPicture : PlayArea {
    static constexpr Vec2 Middle{667, 375};

    TouchedPicture() { Open(GridPicture(20, 16, 50).Assets()); }

    Vec3 CameraAt() const { return View().Host().Position(); }
    void Drag(Vec2 from, Vec2 by) {
        Input::Instance().Press(from);
        Frames(1);
        for (float part : {0.5f, 1.f}) {
            Input::Instance().Move(from + by * part);
            Frames(1);
        }
        Input::Instance().Release();
        Frames(2);
    }
    void Wheel(int notches) {
        for (int i = 0; i < std::abs(notches); ++i) {
            Input::Instance().Wheel(Middle, notches > 0 ? 1 : -1);
            Frames(1);
        }
    }
};
}  // namespace

TEST_CASE("a press paints, pans, does both or nothing, by where it begins and how far it goes") {
    struct Case {
        const char* What;
        Vec2 From, By;
        bool CanTouch, Paints, Pans;
    };
    TouchedPicture area;
    for (const Case& one : {Case{"a shaky tap", {700, 400}, {8, 0}, true, true, false},
                            Case{"a short slide", {500, 400}, {30, 0}, true, true, true},
                            Case{"a drag", {700, 500}, {0, -50}, true, false, true},
                            Case{"on a button", {480, 180}, {0, 40}, true, false, false},
                            Case{"while taps don't count", {800, 300}, {30, 0}, false, false, true}}) {
        CAPTURE(one.What);
        area.Charged.clear();
        area.CanTouch = one.CanTouch;
        Vec3 before = area.CameraAt();
        area.Drag(one.From, one.By);
        CHECK(area.Charged.size() == size_t(one.Paints));
        CHECK((area.CameraAt().Flat() != before.Flat()) == one.Pans);
    }
}

TEST_CASE("the wheel zooms between its limits, and small numbers appear on the way in") {
    TouchedPicture area;
    const NumberRenderer& number = *area.Picture().Host().Child(0).Get<NumberRenderer>();
    CHECK(number.Host().Position().Z == doctest::Approx(-73.5));
    CHECK(area.View().HalfHeight == doctest::Approx(480));
    CHECK_FALSE(number.IsInFrontOfCamera());
    area.Wheel(1);
    area.Frames(5);
    CHECK(area.View().HalfHeight == doctest::Approx(480 / 1.1));
    area.Wheel(30);
    CHECK(area.View().HalfHeight == doctest::Approx(100));
    CHECK(number.IsInFrontOfCamera());
    area.Wheel(-30);
    CHECK(area.View().HalfHeight == doctest::Approx(600));
    CHECK(area.CameraAt() == Vec3(500, 400, -10));
}

TEST_CASE("two fingers zoom about the point between them, and paint nothing") {
    TouchedPicture area;
    Input& input = Input::Instance();
    input.MultiTouch = true;
    Vec2 between{800, 450}, apart{50, 0};
    Vec3 held = area.View().ScreenToWorld(between);
    input.Press(between - apart);
    input.Press(between + apart, 1);
    area.Frames(1);
    input.Move(between - apart * 1.5f);
    input.Move(between + apart * 1.5f, 1);
    area.Frames(1);
    input.Release(1);
    area.Frames(2);
    input.Release();
    area.Frames(2);
    CHECK(area.View().HalfHeight == doctest::Approx(320));
    CHECK(Distance(area.View().ScreenToWorld(between), held) < 0.1f);
    CHECK(area.Charged.empty());
}

TEST_CASE("a picture that is dragged too far comes back until its edge is in the middle, fast at first") {
    TouchedPicture area;
    area.Drag({100, 600}, {1200, 0});
    area.Run(0.5);
    CHECK(Distance(area.CameraAt().Flat(), {0, 400}) < 0.01f);

    area.Paint.Controller()->CameraControl().ZoomTo({550, -50, 900, 900}, 0.4f);
    area.Run(0.2);
    CHECK(area.CameraAt().X == doctest::Approx(707.1).epsilon(0.001));
    area.Run(0.3);
    CHECK(area.View().HalfHeight == doctest::Approx(600));
}

TEST_CASE("a palette numbers its colours, tells of a click, and scrolls towards a colour that is out of sight") {
    PlayArea area;
    auto strip = Template::Parse(R"(<Palette size="1334 200" scroll="horizontal">
        <Content dock="left" size="2400 200" row="0">
          <Item size="200 200" color="white" button="" active="no"><Text text=""/></Item>
        </Content></Palette>)",
                                 "test");
    Node& node = strip->MakeIn(*area.Find("Window"));
    PickerController& picker = node.Add<PickerController>();
    picker.BasePickItem = node.Find("Content/Item");
    int clicked = -1;
    picker.InitPickerController(std::vector<Color>(12), [&](int position) { clicked = position; });
    area.Frames(2);
    CHECK(picker.items[11]->Host().Get<Label>("Text")->Text() == "12");
    area.Tap(picker.items[2]->Host());
    CHECK(clicked == 2);
    CHECK(node.Get<ScrollRect>()->Position().X == doctest::Approx(0));
    picker.setSelect(9);
    CHECK(node.Get<ScrollRect>()->Position().X == doctest::Approx(5.0 / 12));
    CHECK_FALSE(picker.items[2]->selected);
}
