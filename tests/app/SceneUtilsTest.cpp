/*
 * Checks three helpers of a scene: dragging with its callbacks and a follower, hints that go out
 * when something is near, and a camera's picture as encoded bytes. The first case moves the
 * pointer itself, the second runs frames, and the third reads the picture straight away.
 */
#include "app/util/SceneUtils.h"

#include "app/unused/Movers.h"
#include "engine/content/Template.h"
#include "engine/draw/Texture.h"
#include "engine/ui/TestInterface.h"

TEST_CASE("an object is dragged to its target and springs back") {
    TestInterface ui;
    Node& seat = ui.Box(ui.Top, "seat", {-200, 0, 20, 20});
    Node& guest = ui.Plate(seat, "guest", {-10, -10, 20, 20});
    std::string story;
    MBDrag& drag = guest.Add<MBDrag>();
    drag.Target = ui.Box(ui.Top, "room", {100, 0, 100, 100});
    drag.OnEnterExitTarget = [&](bool inside) { story += inside ? "in " : "out "; };
    drag.OnDragEnd = [&](bool inside) { story += inside ? "stays" : "leaves"; };
    PositionFollower& shadow = ui.Box(ui.Top, "shadow", {0, 0, 1, 1}).Add<PositionFollower>();
    shadow.Reference = guest;

    ui.Press({-190, 10});
    // Only a change is told: the first point is outside, the next two give one "in", then comes
    // "out", and the last is "in" again.
    for (Vec2 point : {Vec2(0, 10), {110, 10}, {120, 20}, {0, 0}, {150, 50}}) ui.Move(point);
    CHECK(Distance(shadow.Host().Position(), guest.Position()) < 1e-4f);
    CHECK(ui.Top.ToLocal(guest.Position()).X == doctest::Approx(150));
    ui.Release();
    CHECK(story == "in out in stays");
    // It goes back even when let go inside; OnDragEnd only tells where that was.
    CHECK(guest.LocalPosition() == Vec3());
}

TEST_CASE("a hint goes when its object comes close, or is gone") {
    TestEngine engine;
    for (bool isGone : {false, true}) {
        Node& sea =
            Template::Parse(R"(<Sea><Hint hidenear="Ship"/><Ship/></Sea>)", "sea")->MakeIn(engine.Root("world"));
        Ref<Node> ship = sea.Find("Ship");
        ship->SetPosition({3, 0});
        Node& hint = *sea.Find("Hint");
        engine.Frames(1);
        CHECK(hint.IsOn());
        isGone ? ship->Destroy() : ship->SetPosition({1, 0});
        engine.Frames(2);
        CHECK_FALSE(hint.IsOn());
    }
}

TEST_CASE("a camera's view becomes a picture file") {
    TestEngine engine;
    Camera& camera = engine.Root("camera").Add<Camera>();
    // Without a target there is no picture, and the result is empty.
    CHECK(CamCapture(camera) == "");
    camera.Target = Texture::ForDrawing(8, 4);
    camera.Background = Color::Hex(0xff0000);
    Pixels picture = Pixels::Decode(CamCapture(camera));
    REQUIRE(picture.Width == 8);
    // Limits instead of exact values leave room for small losses in the picture file.
    CHECK(picture.At(3, 2)[0] > 240);
    CHECK(picture.At(3, 2)[1] < 15);
}
