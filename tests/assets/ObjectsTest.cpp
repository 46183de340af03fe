// Widgets on nodes, models that are loaded, and what cameras show in the interface.
#include "TestEngine.h"
#include "TestFolder.h"
#include "assets/objects/AnimatorCallbackHelper.h"
#include "assets/objects/GameplayInfoManager.h"
#include "assets/objects/TextureFactories.h"
#include "assets/objects/TransformUtil.h"
#include "assets/unused/EngineShortcuts.h"
#include "assets/unused/RoomView.h"
#include "assets/unused/SceneRenderer.h"
#include "assets/unused/Unit.h"
#include "engine/content/Content.h"
#include "engine/draw/Screen.h"
#include "ui/nodes/UIScenodeWrapper.h"

using namespace Framework;

TEST_CASE("a widget finds its parts, and outlives its node") {
    TestEngine engine;
    Ref<Node> cell = engine.Root("cell", true);
    Node& buy = cell->AddChild("Buy");
    buy.AddChild("Text").Add<Label>();
    UIScenodeWrapper widget(cell);
    CHECK(widget.GetItem("") == cell);
    CHECK(widget.GetItem<Label>("Buy/Text"));
    CHECK_FALSE(widget.TryGetItem<Image>("Buy/Text"));
    // A part that isn't there gives a false result, not an error.
    CHECK_FALSE(widget.BindButton("Sell", nullptr));

    std::string heard;
    widget.BindButton("Buy", [&] { heard += "first "; });
    // Binding again replaces the callback. The node had no Button before, so BindButton has also
    // added the one that is clicked below.
    widget.BindButton("Buy", [&] { heard += "second "; });
    buy.Get<Button>()->Click();
    CHECK(heard == "second ");

    Ref<Node> row = engine.Root("row", true);
    widget.SetPosition({5, 6}, Space::Self);
    widget.SetScale(-1);
    widget.SetScale(2);
    CHECK(cell->LocalPosition() == Vec3(5, 6));
    CHECK(cell->LocalScale() == Vec3(2, 2, 2));
    row->SetLocalPosition({100, 0});
    widget.SetParent(*row, true);
    // Writing back the place that was just read must move nothing, in either space.
    for (Space space : {Space::World, Space::Self}) widget.SetPosition(widget.GetPosition(space).Flat(), space);
    CHECK(widget.GetPosition(Space::World) == Vec3(5, 6));
    // The row is at 100 and the widget stayed at 5 in the world, so its own place is 5 - 100 =
    // -95.
    CHECK(widget.GetPosition(Space::Self) == Vec3(-95, 6));
    // Without keeping its place in the world the widget goes to the origin of its new parent.
    widget.SetParent(*row, false);
    CHECK(cell->Parent() == row);
    CHECK(cell->LocalPosition() == Vec3());

    // From here the widget refers to a node that is gone. Setters must do nothing, and getters
    // give empty values.
    cell->DestroyNow();
    widget.SetActive(true);
    widget.SetPosition({1, 1}, Space::World);
    CHECK(widget.Name() == "");
    CHECK_FALSE(widget.IsActive());
    CHECK_FALSE(widget.GetItem<Label>("Buy/Text"));
}

TEST_CASE("textures for cameras are used again, two of each size at most") {
    TestEngine engine;
    RenderTextureFactory factory;
    // Addresses for comparison only. One of these textures isn't kept, so none of them may be used
    // through this list.
    std::vector<Texture*> made;
    {
        // Three are in use at the same time, so three are made. When the block ends they all come
        // back, and two stay for the next requests.
        auto first = factory.Create(8, 4), second = factory.Create(8, 4), third = factory.Create(8, 4);
        made = {first.get(), second.get(), third.get()};
    }
    auto isKnown = [&](const TexturePtr& one) { return std::ranges::find(made, one.get()) != made.end(); };
    auto other = factory.Create(4, 8), again = factory.Create(8, 4), more = factory.Create(8, 4);
    CHECK(other->Width() == 4);
    CHECK(isKnown(again));
    CHECK(isKnown(more));
    CHECK(again != more);

    factory.SetAntiAliasing(4);
    // Four samples for each pixel are two by two, so the width doubles from 8 to 16. With 0 it is
    // 8 again.
    CHECK(factory.Create(8, 4)->Width() == 16);
    factory.SetAntiAliasing(0);
    CHECK(factory.Create(8, 4)->Width() == 8);
}

TEST_CASE("a picture of the interface shows what a camera sees, moving or still") {
    TestEngine engine;
    RenderTextureFactory factory;
    factory.ToGlobal();
    Camera& camera = engine.Root("camera").Add<Camera>();
    camera.Background = Color::Hex(0xff0000);
    RawImage& image = engine.Root("image", true).Add<RawImage>();
    image.Host().SetSize({20, 10});
    int drawings = 0;
    camera.Drawn = [&](Camera&) { ++drawings; };
    // The camera sees nothing but its background, so one pixel inside the 20 by 10 image is
    // enough. The margin below 255 allows for small differences in colour.
    auto isRed = [&] { return image.Picture->Read().At(5, 5)[0] > 240; };
    {
        SceneRenderer renderer(camera, image);
        // The picture is drawn once, after half a second. Until then the image is transparent, so
        // nobody sees it empty: after 0.4 seconds there is no drawing, after 0.6 there is one.
        renderer.RenderOnce(0.5f);
        CHECK(image.Tint.A == 0);
        engine.Run(0.4);
        CHECK(drawings == 0);
        engine.Run(0.2);
        CHECK(drawings == 1);
        CHECK(image.Tint.A == 1);
        CHECK(isRed());

        camera.Background = Color::Hex(0x0000ff);
        // Here the time has another meaning: the camera draws from now on and is switched off
        // after half a second. The old red picture is gone before any frame has run.
        renderer.Render(0.5f);
        CHECK_FALSE(isRed());
        engine.Run(0.4);
        CHECK(camera.Enabled());
        engine.Run(0.2);
        CHECK_FALSE(camera.Enabled());
    }
    // The end of the renderer takes the texture from both the image and the camera, so neither
    // goes on using it.
    CHECK_FALSE(image.Picture);
    CHECK_FALSE(camera.Target);
}

TEST_CASE("a part of a model leads back to its unit") {
    TestEngine engine;
    // The source answers for one path only. "Models/Boat" reaches it in small letters and with the
    // ending of the file.
    Content::Instance().AddSource([](const std::string& path, std::string& text) {
        if (path == "models/boat.xml") text = "<Boat world=''><Mast><Flag sprite='none'/></Mast></Boat>";
        return path == "models/boat.xml";
    });
    GameplayInfoManager infos;
    infos.ToGlobal();
    Unit first;
    auto second = std::make_unique<Unit>();
    // Ids are given out in order, so the two units can't be mistaken for each other in the query
    // below.
    CHECK(second->GetID() == first.GetID() + 1);
    int loaded = 0;
    // A model that isn't found doesn't call back, and the unit can load another afterwards. That
    // is why loaded is 1 after both calls.
    second->Load("Models/None", [&](Node&) { ++loaded; });
    CHECK_FALSE(second->IsLoaded());
    second->Load("Models/Boat", [&](Node&) { ++loaded; });
    CHECK(loaded == 1);
    Ref<Node> flag = second->GetBone("Flag");
    REQUIRE(flag);
    // The number limits how far up the search goes. From the flag, 3 is enough to reach the unit
    // and 2 is not.
    CHECK(infos.QueryByTransform(flag, 3)->Id == second->GetID());
    CHECK_FALSE(infos.QueryByTransform(flag, 2));

    auto cloth = flag->Get<SpriteRenderer>();
    // Tint and visibility reach renderers at any depth of the model, here one that is two levels
    // below its root.
    second->Renderers().SetTint(Color::Hex(0xff0000));
    second->Renderers().SetVisible(false);
    CHECK(cloth->Tint == Color::Hex(0xff0000));
    CHECK_FALSE(cloth->Visible);
    second->Renderers().ResetTint();
    CHECK(cloth->Tint == Color());
    // The unit's entry is gone at once, and its nodes are gone after the next frame. Neither cloth
    // nor flag may be used after that.
    second.reset();
    CHECK_FALSE(infos.QueryByTransform(flag, 3));
    engine.Frames(1);
    CHECK_FALSE(flag);
}

TEST_CASE("events of clips reach whoever listens beside the animator") {
    TestEngine engine;
    Node& door = engine.Root("door");
    std::string heard;
    auto& helper = door.Add<AnimatorCallbackHelper>();
    helper.changeCallback = [&] { heard += "change "; };
    helper.appearEndCallback = [&] { heard += "appeared "; };
    // Nobody has set a callback for DisappearEndEvent, so it must pass without effect. The clip
    // plays by itself, and though 0.3 seconds are longer than its 0.2, each event is heard once.
    door.Add<Animator>().SetClips(
        ClipSet::Parse("open 0.2s\n  event 0.1 change\n  event 0.1 DisappearEndEvent\n"
                       "  event 0.2 AppearEndEvent\n"));
    engine.Run(0.3);
    CHECK(heard == "change appeared ");
}

TEST_CASE("a widget is sized in the world's units, and turned to a direction") {
    TestEngine engine;
    UIScenodeWrapper stage(engine.Root("stage")), actor(engine.Root("actor"));
    stage.SetScale({2, 4, 1}, Space::Self);
    stage.AttachChild(*actor.Scenode());
    // The stage is scaled by 2, 4 and 1, so a size of 2 in the world is 2/2, 2/4 and 2/1 here: 1,
    // 0.5 and 2.
    actor.SetScale({2, 2, 2}, Space::World);
    // A scale with a zero in it is refused as a whole. Otherwise z would now be 1.
    actor.SetScale({1, 0, 1}, Space::Self);
    CHECK(actor.GetScale(Space::Self) == Vec3(1, 0.5f, 2));
    // Height doesn't count: (3, 7, 0) points along x, which is 90 degrees. Straight up has no
    // heading at all, so the one before stays.
    for (auto [direction, heading] : {std::pair(Vec3(3, 7, 0), 90), {Vec3(0, 5, 0), 90}, {Vec3(-1, 0, 1), -45}}) {
        actor.SetRotationH(direction);
        CHECK(TransformUtil::GetAngleH(actor.GetRotation(Space::World)) == doctest::Approx(heading));
    }
}

TEST_CASE("a room is seen on all of the screen, which is a pad's when it is narrower than 16:9") {
    using namespace Gameplay::RoomView;
    TestEngine engine;
    Screen::Instance().Resize(1920, 1080);
    CHECK(GetScreenAspect() == ScreenAspect::Normal);
    // 480 of 1920 is a quarter, 540 of 1080 a half.
    CHECK(GetNormalizedPosition({480, 540}) == Vec2(0.25f, 0.5f));
    Screen::Instance().Resize(1024, 768);
    // 1024 / 768 is about 1.33, below the 1.78 of 16:9. The size before was exactly 16:9 and still
    // counted as normal.
    CHECK(GetScreenAspect() == ScreenAspect::Pad);
}

TEST_CASE("a folder gets its placeholder once, and nothing that isn't there plays") {
    TestEngine engine;
    TestFolder downloads(Folder::Downloads);
    for (int time : {1, 2}) {
        CommonResUtils::AddPlaceholderFile("maps/12");
        // The size is the same after the second call, so nothing was added to the file.
        CHECK(Files::Size(Folder::Downloads, "maps/12/placeholder.txt") == 49);
        // The list begins with a null, which Play must pass over.
        if (time == 1) ParticleSystemUtils::Play({nullptr, engine.Root("spray", true).Add<Particles>()});
    }
    Animator& animator = engine.Root("door", true).Add<Animator>();
    CHECK_FALSE(AnimatorUtils::GetClipInfo(animator, "open"));
}
