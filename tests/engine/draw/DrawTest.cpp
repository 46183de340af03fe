/*
 * Draws small scenes and pictures and checks single pixels of the result. Stage builds a world
 * with a camera and reads colours from shots of the screen, for sprites, cameras, masks and
 * particles. Painted skips the scene and hands a Painter a texture of its own, for clips,
 * nine-patches, text and batches. The remaining cases encode and decode pictures with no drawing
 * at all. Positions count upwards in the world and for the Painter, but rows of Pixels count down
 * from the top.
 */
#include "TestEngine.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Font.h"
#include "engine/draw/Painter.h"
#include "engine/draw/RendererMask.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Particles.h"

namespace {
// A scene of 8 x 4 world units on a screen of 80 x 40 pixels, and what stands in the picture of it.
struct Stage : TestEngine {
    // With a half height of 2, the 40 pixels show 4 units, so a unit is 10 pixels and the width is
    // 8 units.
    Stage() {
        Screen::Instance().Resize(80, 40);
        View = &MakeCamera("camera");
    }
    Camera& MakeCamera(const char* name) {
        Camera& camera = Root(name).Add<Camera>();
        camera.HalfHeight = 2;
        return camera;
    }
    // A square of two world units, upper half in the first colour, lower half in the second.
    SpriteRenderer& Square(Vec3 at, uint32_t upper, uint32_t lower) {
        Pixels pixels{200, 200, std::vector<uint8_t>(200 * 200 * 4)};
        for (int i = 0; i < 200 * 200; ++i) {
            // The first 100 of 200 rows are the upper half, as row 0 is the top.
            uint32_t rgb = i < 200 * 100 ? upper : lower;
            uint8_t* pixel = pixels.At(i % 200, i / 200);
            pixel[0] = uint8_t(rgb >> 16), pixel[1] = uint8_t(rgb >> 8), pixel[2] = uint8_t(rgb), pixel[3] = 255;
        }
        auto& renderer = Root("square").Add<SpriteRenderer>();
        renderer.Picture = Sprite::Whole(Texture::FromPixels(std::move(pixels)));
        renderer.Host().SetLocalPosition(at);
        return renderer;
    }
    // The colour at a point of the world.
    uint32_t At(Vec2 world) {
        // Takes a new shot at each call, so a change made just before shows without a frame in
        // between.
        Pixels shot = Screen::Instance().Shot();
        // The middle of the screen is pixel (40, 20) and Y is turned round: (0, 0.5) is read at
        // (40, 15). The camera's place isn't counted in, so once it moves, the point is relative
        // to the view.
        return Color(shot, int(40 + world.X * 10), int(20 - world.Y * 10));
    }
    static uint32_t Color(const Pixels& pixels, int x, int y) {
        // Leaves the alpha out; tests that need it read the fourth byte themselves.
        const uint8_t* pixel = pixels.At(x, y);
        return uint32_t(pixel[0] << 16 | pixel[1] << 8 | pixel[2]);
    }
    Ref<Camera> View;
};
}  // namespace

constexpr uint32_t Red = 0xff0000, Green = 0x00ff00, Blue = 0x0000ff, White = 0xffffff;

TEST_CASE("sprites are drawn by layer, order, distance, then the hierarchy") {
    Stage stage;
    SpriteRenderer& red = stage.Square({0, 0, 0}, Red, Red);
    SpriteRenderer& green = stage.Square({0, 0, 0}, Green, Green);
    // Alike in all else, the later sibling lies on top. Each following step uses a stronger rule
    // to overturn the one before: distance beats the hierarchy, Order beats distance, and
    // SortingLayer beats Order.
    CHECK(stage.At({0, 0}) == Green);
    red.Host().SetLast();
    CHECK(stage.At({0, 0}) == Red);
    green.Host().SetLocalPosition({0, 0, -1});  // nearer
    CHECK(stage.At({0, 0}) == Green);
    red.Order = 1;
    CHECK(stage.At({0, 0}) == Red);
    green.SortingLayer = 1;
    CHECK(stage.At({0, 0}) == Green);
    green.Host().SetActive(false);
    CHECK(stage.At({0, 0}) == Red);
}

TEST_CASE("a camera shows where it looks, in its depth, the layers it sees") {
    Stage stage;
    stage.Square({0, 0, 0}, Red, Blue);
    CHECK(stage.At({0, 0.5f}) == Red);
    CHECK(stage.At({0, -0.5f}) == Blue);
    CHECK(stage.At({1.5f, 0}) == 0);

    stage.View->Host().SetLocalPosition({1, 1, -10});
    // Seen from (1, 1), this reads the world's point (0, 0.5), in the red half.
    CHECK(stage.At({-1, -0.5f}) == Red);
    // One unit above the camera is 10 pixels above the middle, and screen points count from the
    // lower edge: 20 + 10 = 30.
    CHECK(stage.View->WorldToScreen({1, 2, 0}) == Vec2(40, 30));
    CHECK(Distance(stage.View->ScreenToWorld({40, 30}), {1, 2, 0}) < 1e-4f);
    stage.View->Host().SetLocalPosition({});
    stage.View->Host().SetAngle(90);  // the world turns the other way
    // The camera turns to the left, so the square's upper half appears on the right.
    CHECK(stage.At({0.5f, 0}) == Red);
    stage.View->Host().SetAngle(0);

    Camera& front = stage.MakeCamera("front");
    front.Depth = 1;
    // Without clearing, it draws over what the first camera left on the screen.
    front.Clears = false;
    front.Layers = 1 << 5;
    // Farther away than the red square, so it can only show through a camera that draws later and
    // doesn't see the red one.
    SpriteRenderer& behind = stage.Square({0, 0, 50}, White, White);
    CHECK(stage.At({0, 0.5f}) == Red);
    behind.Host().Layer = 5;
    CHECK(stage.At({0, 0.5f}) == White);
    // Now it draws first, and the other camera clears and covers its picture.
    front.Depth = -1;
    CHECK(stage.At({0, 0.5f}) == Red);
    CHECK(Camera::Main() == front);
    // The tag decides, whatever Main chose without one.
    stage.View->Host().Tag = "MainCamera";
    CHECK(Camera::Main() == stage.View);
}

TEST_CASE("a mask cuts what is drawn within its orders to its rectangle") {
    Stage stage;
    SpriteRenderer &behind = stage.Square({0, 0}, Red, Red), &square = stage.Square({0, 0}, Green, Green);
    behind.Order = 500;
    Node& node = stage.Root("mask", true);
    node.SetSize({1, 4});
    node.SetPosition({0.5f, 0});
    auto& mask = node.Add<RendererMask>();
    // The lower bound itself is not cut: the red square at order 500 still shows to the left of
    // the mask.
    mask.From = 500;
    // 501 lies within the mask's orders, so green is cut on the left and red shows; 502 is past
    // their end and stays whole.
    for (int order : {501, 502}) {
        square.Order = order;
        CHECK(stage.At({0.5f, 0}) == Green);
        CHECK(stage.At({-0.5f, 0}) == (order == 501 ? Red : Green));
    }
}

TEST_CASE("particles fly along with their node, or stay where it has passed") {
    for (bool stays : {false, true}) {
        Stage stage;
        Node& node = stage.Root("effect");
        // Switched off while it is set up, so that the burst comes with these settings and from
        // the place given last.
        node.SetActive(false);
        auto& specks = node.Add<Particles>();
        // The square only lends its picture and stands far outside the view.
        specks.Picture = stage.Square({-100, 0, 0}, Red, Red).Picture;
        // With equal ends the speck doesn't change as it ages; without speed and with a life of 9
        // it also stays put and lasts through the test.
        specks.To = specks.From;
        specks.Speed = {0, 0};
        specks.Life = {9, 9};
        specks.Burst = 1;
        specks.Stays = stays;
        node.SetLocalPosition({-2, 0});
        node.SetActive(true);
        stage.Frames(1);
        node.SetLocalPosition({2, 0});
        // A turn about the node must not move a speck that sits right on it.
        node.SetAngle(180);
        stage.Frames(1);
        CHECK(stage.At({-2, 0}) == (stays ? Red : 0));
        CHECK(stage.At({2, 0}) == (stays ? 0 : Red));
    }
}

TEST_CASE("a speck passes through the keys of its colour and size") {
    Stage stage;
    Node& node = stage.Root("effect");
    node.SetActive(false);
    auto& specks = node.Add<Particles>();
    specks.Picture = stage.Square({-100, 0, 0}, Red, Red).Picture;
    specks.Speed = {0, 0};
    // A life of exactly one second makes the age in seconds equal to the share of life that the
    // keys use.
    specks.Life = {1, 1};
    specks.Burst = 1;
    Color clear{1, 1, 1, 0};
    // Clear up to 0.2, full from 0.3 to 0.7 and clear again from 0.8. The case runs once for each
    // SUBCASE, each time with a new stage.
    SUBCASE("colour") { specks.ColorKeys = {{0.2f, clear}, {0.3f, {}}, {0.7f, {}}, {0.8f, clear}}; }
    SUBCASE("size") {
        specks.To = specks.From;
        specks.SizeKeys = {{0.2f, 0}, {0.5f, 1}, {0.8f, 0}};
    }
    node.SetActive(true);
    float begun = Clock::Instance().Time();
    for (auto [age, seen] : {std::pair<float, uint32_t>{0.1f, 0}, {0.5f, Red}, {0.9f, 0}}) {
        while (Clock::Instance().Time() < begun + age) stage.Frames(1);
        CHECK(stage.At({0, 0}) == seen);
    }
}

TEST_CASE("a camera draws into a texture, which can be read and drawn") {
    Stage stage;
    SpriteRenderer& square = stage.Square({0, 0, 0}, Red, Blue);
    square.Tint.A = 0.5f;
    Ref<Camera> view = stage.View;
    view->Background = {0, 0, 0, 0};
    view->Target = Texture::ForDrawing(20, 20);
    int drawings = 0;
    view->Drawn = [&](Camera&) { ++drawings; };
    view->Render();
    Pixels picture = view->Target->Read();
    // Half clear but still full red: the texture is read with colours that aren't multiplied by
    // their alpha. The alpha is 0.5 * 255, rounded to 128.
    CHECK(Stage::Color(picture, 10, 8) == Red);
    CHECK(picture.At(10, 8)[3] == 128);
    CHECK(picture.At(1, 1)[3] == 0);
    stage.Frames(2);
    // One drawing from Render and one from each of the two frames.
    CHECK(drawings == 3);

    // Taking the target away sends the camera back to the screen, so it doesn't draw into the
    // texture that the square now shows.
    square.Picture = Sprite::Whole(std::exchange(view->Target, nullptr));
    // 20 pixels make 0.2 units at 100 pixels a unit; ten times that is the old size of 2.
    square.Host().SetLocalScale(10);
    square.Tint.A = 1;
    view->Background = Color::Hex(White);
    CHECK(stage.At({0, 0.3f}) == 0xff7f7f);  // half clear as it was drawn
}

// Draws into a picture of 40 x 40 pixels, in units of one pixel from the lower left.
template <class Draw>
static Pixels Painted(Draw draw) {
    TexturePtr target = Texture::ForDrawing(40, 40);
    Painter painter;
    painter.Begin(target, {0, 0, 0, 1}, true);
    // Turns Y round and moves it by 40, so the unit row from 0 to 1 lands in pixel row 39.
    painter.SetPlace({{1, 0, 0}, {0, -1, 0}, {0, 0, 1}, {0, 40, 0}});
    draw(painter);
    // The drawing must be ended before the texture is read.
    painter.End();
    return target->Read();
}

TEST_CASE("clips cut triangles, turned ones and one within another") {
    TestEngine engine;
    Pixels picture = Painted([](Painter& painter) {
        // The corners of the diamond run anticlockwise and those of the right half clockwise, so a
        // clip has to work either way round.
        Vec2 diamond[] = {{20, 0}, {40, 20}, {20, 40}, {0, 20}}, right[] = {{20, 0}, {20, 40}, {40, 40}, {40, 0}};
        painter.PushClip(diamond);
        painter.Fill({0, 0, 40, 40}, Color::Hex(Red));
        painter.PushClip(right);
        painter.Fill({0, 0, 40, 40}, Color::Hex(Green));
        painter.PushClip(std::span(diamond).first(2));  // a line: nothing is left
        painter.Fill({0, 0, 40, 40}, Color::Hex(White));
        painter.PopClip();
        painter.PopClip();
        painter.PopClip();
        // Lies in a corner outside the diamond, so it shows only if the three pops have undone the
        // three clips.
        painter.Fill({0, 0, 4, 4}, Color::Hex(Blue));
    });
    CHECK(Stage::Color(picture, 10, 20) == Red);
    CHECK(Stage::Color(picture, 30, 20) == Green);
    CHECK(Stage::Color(picture, 36, 4) == 0);
    CHECK(Stage::Color(picture, 2, 37) == Blue);
}

TEST_CASE("a nine-patch keeps its borders, also where clear edges are cut off") {
    TestEngine engine;
    // 10 x 10 units, of which the right column is clear; a border of 2 around the middle.
    Pixels source{9, 10, std::vector<uint8_t>(9 * 10 * 4, 255)};
    for (int y = 2; y < 8; ++y) {
        // Taking out the red turns the middle from white to cyan, which tells it from the border.
        for (int x = 2; x < 8; ++x) source.At(x, y)[0] = 0;
    }
    Sprite sprite = *Sprite::Whole(Texture::FromPixels(std::move(source)));
    // One unit wider than the nine pixels of the texture; the missing column on the right counts
    // as clear.
    sprite.Size = {10, 10};
    sprite.Border = {2, 2, 2, 2};
    Pixels picture = Painted([&](Painter& painter) { painter.DrawSliced(sprite, {0, 0, 40, 40}, {}); });
    constexpr uint32_t Cyan = 0x00ffff;
    // The border keeps 2 pixels while the middle grows from 6 to 36. On the right, pixel 38 is the
    // white half of the border and 39 the column that was cut off.
    struct Probe {
        int X, Y;
        uint32_t Color;
    } probes[] = {{0, 20, White}, {5, 20, Cyan}, {34, 20, Cyan}, {38, 20, White}, {39, 20, 0},
                  {20, 0, White}, {20, 5, Cyan}, {20, 34, Cyan}, {20, 39, White}};
    for (auto& probe : probes) {
        CAPTURE(probe.X);
        CAPTURE(probe.Y);
        CHECK(Stage::Color(picture, probe.X, probe.Y) == probe.Color);
    }
    // The last argument leaves out the middle, so the background shows there.
    CHECK(Stage::Color(Painted([&](Painter& painter) { painter.DrawSliced(sprite, {0, 0, 40, 40}, {}, false); }), 20,
                       20) == 0);
}

TEST_CASE("sprites that share a texture are drawn at once; grey and tinted ones too") {
    TestEngine engine;
    Pixels red{1, 1, {255, 0, 0, 255}};
    auto one = Sprite::Whole(Texture::FromPixels(red)), other = Sprite::Whole(Texture::FromPixels(red));
    int batches = 0;
    Pixels picture = Painted([&](Painter& painter) {
        // These five and the tinted one make the first batch, as a tint doesn't start a new one.
        // Grey starts the second, which the Quad of the same texture joins, and the other texture
        // without grey is the third.
        for (int i = 0; i < 5; ++i) painter.DrawSprite(*one, {float(i), 0, 1, 1}, Color::Hex(White));
        painter.SetTint({0.5f, 1, 1, 1});
        painter.DrawSprite(*one, {10, 0, 1, 1}, {});
        painter.SetTint({});
        painter.SetGrey(true);
        painter.DrawSprite(*one, {20, 0, 1, 1}, {});
        painter.DrawSprite(*one, {21, 0, 1, 1}, {});
        painter.DrawSprite(*other, {22, 0, 1, 1}, {1, 1, 1, 0});  // nothing to see breaks nothing up
        painter.Quad(one->Picture, {22, 0, 1, 1}, {0, 0, 1, 1}, {});
        painter.SetGrey(false);
        painter.DrawSprite(*other, {30, 0, 1, 1}, {});
        // Ended here already so that the count is complete; End is then called once more by
        // Painted.
        painter.End();
        batches = painter.Batches();
    });
    CHECK(batches == 3);
    CHECK(Stage::Color(picture, 4, 39) == Red);
    CHECK(Stage::Color(picture, 10, 39) == 0x800000);
    CHECK(Stage::Color(picture, 21, 39) == 0x8a7a8d);
    CHECK(Stage::Color(picture, 22, 39) == 0x8a7a8d);
    CHECK(Stage::Color(picture, 30, 39) == Red);
}

TEST_CASE("pictures keep their pixels in a PNG, and nearly in a JPEG") {
    Pixels pixels{2, 1, {255, 0, 0, 255, 0, 0, 255, 128}};
    CHECK(Pixels::Decode(pixels.EncodePng()).Bytes == pixels.Bytes);
    // JPEG has no alpha, so 200 comes back as 255, and its colours are only close.
    Pixels jpeg = Pixels::Decode(Pixels{8, 8, std::vector<uint8_t>(8 * 8 * 4, 200)}.EncodeJpeg());
    CHECK(jpeg.Width == 8);
    CHECK(std::abs(jpeg.At(4, 4)[1] - 200) < 3);
    CHECK(jpeg.At(4, 4)[3] == 255);
    CHECK(Pixels::Decode("no picture").Empty());
    // The first 40 bytes hold the PNG's signature and header, 8 + 25, but no whole block of
    // pixels.
    CHECK(Pixels::Decode(pixels.EncodePng().substr(0, 40)).Empty());
    CHECK(Pixels::Decode("").Empty());
}

TEST_CASE("a picture that would take all memory is none") {
    // One row more than 4096 x 4096 is already refused.
    const int width = 4096, height = 4097;
    CHECK(Pixels::Decode(Pixels{width, height, std::vector<uint8_t>(size_t(width) * height * 4)}.EncodePng()).Empty());

    // A small JPEG that claims more: after the mark of its frame come a length, a precision, the height and the width.
    std::string jpeg = Pixels{8, 8, std::vector<uint8_t>(8 * 8 * 4, 200)}.EncodeJpeg();
    size_t frame = jpeg.find("\xFF\xC0");
    REQUIRE(frame != jpeg.npos);
    // The mark takes 2 bytes, the length 2 and the precision 1, so height and width stand at 5 and
    // 7. Both become 0x2EE0, or 12000, while the data stays that of 8 x 8 pixels.
    for (size_t at : {frame + 5, frame + 7}) jpeg.replace(at, 2, "\x2E\xE0");
    CHECK(Pixels::Decode(jpeg).Empty());
}

TEST_CASE("a text is drawn where it is measured, above its outline") {
    TestEngine engine;
    TextStyle style{.Size = 32, .Outline = 4};
    style.OutlineColor = Color::Hex(Red);
    TextBlock block = Fonts::Set("I", style);
    // The text is painted from x = 4, so its measured width gives the column through the middle of
    // the letter.
    float middle = 4 + block.Size.X / 2;
    Pixels picture = Painted([&](Painter& painter) { block.Paint(painter, {4, 40}); });
    CHECK(Stage::Color(picture, int(middle), 20) == White);
    // The upright stroke fills the middle row; rows 8 and 32 lie beyond its ends, where just the
    // outline reaches.
    CHECK(Stage::Color(picture, int(middle), 8) == Red);
    CHECK(Stage::Color(picture, int(middle), 32) == Red);
    CHECK(Stage::Color(picture, 30, 20) == 0);
}

TEST_CASE("a shape joins an earlier batch of its texture, unless that would put it below what it covers") {
    TestEngine engine;
    auto red = Texture::FromPixels({1, 1, {255, 0, 0, 255}}), white = Texture::FromPixels({1, 1, {255, 255, 255, 255}});
    // At 34 the last shape is clear of the white one, which covers 18 to 26, and can join the
    // first red batch. At 20 it overlaps, and drawn with the first it would vanish below the
    // white, so it needs a third batch.
    for (float lastAt : {34.f, 20.f}) {
        int batches = 0;
        Pixels picture = Painted([&](Painter& painter) {
            painter.Quad(red, {0, 0, 4, 4}, {0, 0, 1, 1}, {});
            painter.Quad(white, {18, 0, 8, 4}, {0, 0, 1, 1}, {});
            painter.Quad(red, {lastAt, 0, 4, 4}, {0, 0, 1, 1}, {});
            painter.End();
            batches = painter.Batches();
        });
        CHECK(batches == (lastAt == 20 ? 3 : 2));
        CHECK(Stage::Color(picture, int(lastAt) + 1, 38) == Red);
    }
}
