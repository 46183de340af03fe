/*
 * Builds small interfaces, draws them and reads single pixels back, to check how canvases fit the
 * screen and how order, groups, masks, fills and spotlights change the picture. Points are given
 * from the middle of the screen with y upwards, and At takes a new shot for each. A changed
 * property therefore shows in the next check without another frame. One frame runs after the
 * screen is resized, before anything is measured or read.
 */
#include "TestInterface.h"

TEST_CASE("a root canvas fits its screen at 100 units to one of the world") {
    // The screen is measured against 1334 by 750. Match 0 takes the factor from the width, 1 from
    // the height, and values between blend the two as powers: 2668 by 750 has the ratios 2 and 1,
    // and halfway that is the root of 2, or 1.4142. The size is the screen divided by the factor,
    // here 2668 / 1.4142 = 1886.56.
    struct Case {
        int Width, Height;
        float Match;
        Vec2 Size;
        float Factor;
    };
    Case cases[] = {
        {1334, 750, 1, {1334, 750}, 1},
        {2668, 1500, 1, {1334, 750}, 2},
        {1600, 1000, 0, {1334, 833.75f}, 1.1994f},  // keeps the width
        {2400, 1080, 1, {1666.67f, 750}, 1.44f},    // keeps the height
        {2668, 750, 0.5f, {1886.56f, 530.33f}, 1.4142f},
    };
    for (auto& [width, height, match, size, factor] : cases) {
        CAPTURE(width);
        TestEngine engine;
        Camera& camera = engine.Root("camera").Add<Camera>();
        // Away from the origin, so that the canvas has to follow its camera.
        camera.Host().SetPosition({5, 3, -10});
        auto addCanvas = [&](const char* name, float match) -> Canvas& {
            Node& node = engine.Root(name, true);
            Canvas& canvas = node.Add<Canvas>();
            canvas.View = camera;
            node.Add<CanvasScaler>().Match = match;
            return canvas;
        };
        Canvas& canvas = addCanvas("top", match);
        Node& corner = canvas.Host().AddChild("corner");
        // Anchored to the upper right, so positions within the corner count from there.
        corner.SetAnchors({1, 1}, {1, 1});
        Screen::Instance().Resize(width, height);
        engine.Frames(1);
        CHECK(Distance(canvas.Host().Size(), size) < 0.1f);
        CHECK(canvas.Host().WorldScale().X == doctest::Approx(0.01f));
        CHECK(canvas.ScaleFactor() == doctest::Approx(factor).epsilon(0.001));
        // Half of 750 units at 100 to one is 3.75.
        CHECK(camera.HalfHeight == doctest::Approx(size.Y / 200));

        // Screen points count from the lower left. On 2668 by 1500 with factor 2, ten to the left
        // and twenty down from the corner is (2648, 1460).
        Vec2 screen = canvas.LocalToScreen(corner, {-10, -20});
        CHECK(Distance(screen, Vec2(float(width), float(height)) - Vec2(10, 20) * factor) < 0.1f);
        CHECK(Distance(canvas.ScreenToLocal(corner, screen), Vec2(-10, -20)) < 0.01f);

        // Another one on the same camera fits the screen too, though it measures otherwise.
        Node& other = addCanvas("other", 1 - match).Host();
        engine.Frames(1);
        CHECK(camera.HalfHeight == doctest::Approx(size.Y / 200));
        // On 1600 by 1000 the other canvas keeps the height and is 1200 units wide. It must still
        // span 13.34 in the world, so its scale is larger than 0.01.
        CHECK(other.Size().X * other.WorldScale().X == doctest::Approx(size.X / 100).epsilon(0.001));
    }
}

// The colour of a pixel of the screen, from its middle.
static uint32_t At(Vec2 point) {
    Pixels shot = Screen::Instance().Shot();
    // The rows of the shot run downwards, so y is subtracted.
    const uint8_t* pixel = shot.At(shot.Width / 2 + int(point.X), shot.Height / 2 - int(point.Y));
    return uint32_t(pixel[0] << 16 | pixel[1] << 8 | pixel[2]);
}

static constexpr uint32_t Black = 0, Red = 0xff0000, Green = 0x00ff00, Blue = 0x0000ff;

TEST_CASE("graphics are drawn by order and hierarchy, faded by groups and cut by masks") {
    TestInterface test;
    Screen::Instance().Resize(200, 100);
    Camera& camera = test.Root("camera").Add<Camera>();
    test.Top.Get<Canvas>()->View = camera;
    auto plate = [&](Node& parent, const char* name, Rect place, uint32_t color) -> Node& {
        Node& node = test.Plate(parent, name, place);
        node.Get<Image>()->Tint = Color::Hex(color);
        return node;
    };
    test.Frames(1);
    // Red and green both reach from -50 to 50, and blue from 0 to 100. So -20 lies on red and
    // green, 20 on all three, 60 on blue alone and -60 on none.
    Node& red = plate(test.Top, "red", {-50, -40, 100, 80}, Red);
    Node& green = plate(test.Top, "green", {-50, -40, 100, 80}, Green);
    Node& blue = plate(green, "blue", {0, -40, 100, 80}, Blue);
    CHECK(At({-20, 0}) == Green);
    CHECK(At({20, 0}) == Blue);
    CHECK(At({60, 0}) == Blue);
    CHECK(At({-60, 0}) == Black);

    // A canvas with its own sorting lifts red above siblings that come later, or sinks it below
    // them.
    Canvas& canvas = red.Add<Canvas>();
    canvas.OwnSorting = true;
    canvas.SetOrder(1);
    CHECK(At({20, 0}) == Red);
    canvas.SetOrder(-1);
    CHECK(At({20, 0}) == Blue);

    green.Add<Mask>();
    // The mask on green cuts its child blue off at 50.
    CHECK(At({60, 0}) == Black);
    CHECK(At({20, 0}) == Blue);
    // Green itself is no longer drawn, so red shows through at -20, but blue stays visible within
    // it.
    green.Get<Mask>()->ShowsGraphic = false;
    CHECK(At({-20, 0}) == Red);
    CHECK(At({20, 0}) == Blue);

    // Blue at half strength over red gives about 128 of each; the range leaves room for rounding.
    auto isMixed = [](uint32_t color) {
        uint32_t redPart = color >> 16, bluePart = color & 255;
        return redPart > 120 && redPart < 136 && bluePart > 120 && bluePart < 136;
    };
    green.Add<CanvasGroup>().Alpha = 0.5f;
    CHECK(isMixed(At({20, 0})));
    blue.Add<Canvas>().OwnSorting = true;  // still below the group
    CHECK(isMixed(At({20, 0})));
    green.Get<CanvasGroup>()->Alpha = 1;

    // What can't be used is grey with all in it, but nothing of it has changed.
    green.Add<Button>().SetInteractable(false);
    uint32_t grey = At({20, 0});
    CHECK(grey != Black);
    // Pure blue has no red part, so equal parts show that the colour is gone.
    CHECK((grey >> 16) == (grey & 255));
    green.Get<Button>()->SetInteractable(true);
    CHECK(At({20, 0}) == Blue);

    // A sprite of the world stands among canvases by its order.
    auto& sprite = test.Root("sprite").Add<SpriteRenderer>();
    sprite.Picture = Sprite::Whole(Texture::FromPixels({8, 8, std::vector<uint8_t>(8 * 8 * 4, 255)}));
    sprite.Host().SetLocalScale(10);
    // Red's canvas also has order -1 and is still drawn over the sprite.
    sprite.Order = -1;
    CHECK(At({-20, 0}) == Red);
    sprite.Order = 1;
    CHECK(At({-20, 0}) == 0xffffff);
}

TEST_CASE("an image shows the part that it is filled to") {
    // What is seen in the middle of each quarter: upper left, upper right, lower left, lower right.
    struct Case {
        // Origin 0 is the left or the bottom for straight fills, and the bottom for a full circle.
        // Radial90 turns about a corner: 0.4 of it is 36 degrees, which reaches the middle of the
        // upper left quarter at about 18 degrees, but not the two at 45.
        Image::Fill By;
        int Origin;
        bool Clockwise;
        float Amount;
        const char* Quarters;
    };
    using enum Image::Fill;
    Case cases[] = {
        {Horizontal, 0, true, 0.5f, "x-x-"}, {Horizontal, 1, true, 0.5f, "-x-x"}, {Vertical, 0, true, 0.5f, "--xx"},
        {Vertical, 1, true, 0.5f, "xx--"},   {Radial360, 0, true, 0.25f, "--x-"}, {Radial360, 0, false, 0.25f, "---x"},
        {Radial360, 2, true, 0.75f, "-xxx"}, {Radial360, 1, true, 1, "xxxx"},     {Radial360, 1, true, 0, "----"},
        {Radial180, 0, true, 0.5f, "x-x-"},  {Radial180, 1, false, 0.5f, "xx--"}, {Radial90, 0, true, 0.4f, "x---"},
        {Radial90, 2, false, 0.4f, "x---"},
    };
    TestInterface test;
    Screen::Instance().Resize(200, 100);
    Image& image = *test.Plate(test.Top, "image", {-40, -40, 80, 80}).Get<Image>();
    image.Shape = Image::Style::Filled;
    test.Frames(1);
    for (auto& [by, origin, clockwise, amount, quarters] : cases) {
        CAPTURE(int(by));
        CAPTURE(origin);
        CAPTURE(clockwise);
        image.FillBy = by;
        image.FillOrigin = origin;
        image.FillClockwise = clockwise;
        image.SetFillAmount(amount);
        std::string seen;
        // The image is 80 wide, so the middle of each quarter lies 20 from its centre. Anything
        // but black counts as filled.
        for (Vec2 point : {Vec2(-20, 20), Vec2(20, 20), Vec2(-20, -20), Vec2(20, -20)}) seen += At(point) ? 'x' : '-';
        CHECK(seen == quarters);
    }
}

TEST_CASE("a spotlight darkens and blocks all but its hole") {
    TestInterface test;
    Screen::Instance().Resize(400, 200);
    test.Plate(test.Top, "ground", {-200, -100, 400, 200});
    Spotlight& light = test.Box(test.Top, "light", {-200, -100, 400, 200}).Add<Spotlight>();
    light.Tint = {0, 0, 0, 1};
    light.Center = {50, 0};
    light.HalfSize = {60, 40};
    light.SoftEdge = 10;
    // The first hit is the uppermost node, the one that would get the touch.
    auto top = [&](Vec2 point) { return Input::Instance().HitTest(test.Pixel(point)).front()->Name; };
    test.Frames(1);
    for (auto shape : {Spotlight::Shape::Round, Spotlight::Shape::Rectangle}) {
        CAPTURE(int(shape));
        light.Hole = shape;
        bool rectangle = shape == Spotlight::Shape::Rectangle;
        CHECK(At({50, 0}) == 0xffffff);
        // The point is 54 and 34 from the centre of the hole. For the round shape (54/60)² +
        // (34/40)² is about 1.53, more than 1 and so outside, while the rectangle still holds it.
        CHECK((At({104, 34}) == 0xffffff) == rectangle);  // a corner
        // The hole ends at 110 and its soft edge at 120, so 115 is half dark.
        uint32_t edge = At({115, 0}) & 255;
        CHECK(edge > 60);
        CHECK(edge < 200);
        for (Vec2 dark : {Vec2(130, 0), Vec2(50, 60), Vec2(-180, -80), Vec2(190, 90)}) CHECK(At(dark) == Black);
        CHECK(top({50, 0}) == "ground");
        CHECK(top({104, 34}) == (rectangle ? "ground" : "light"));
        CHECK(top({130, 0}) == "light");
    }
    light.Tint.A = 0;
    CHECK(At({130, 0}) == 0xffffff);
    // Even fully transparent, the light still takes the touches outside its hole.
    CHECK(top({130, 0}) == "light");
    light.HoleTakesHits = true;
    CHECK(top({50, 0}) == "light");
}
