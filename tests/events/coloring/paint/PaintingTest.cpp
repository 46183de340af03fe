#include <doctest/doctest.h>

#include <numeric>

#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Screen.h"
#include "events/coloring/paint/ColorFillHistoryManager.h"
#include "events/coloring/paint/PlayArea.h"
#include "events/coloring/paint/draw/SVGLoader.h"

using namespace ColorSubMoudle;

static constexpr uint32_t Unpainted = 0xe9e7ee, Orange = 0xff8000, HintYellow = 0xffff00;

TEST_CASE("a tapped region is paid for once and told of at once, and the paint spreads from the finger") {
    PlayArea area;
    area.Open(GridPicture(2, 2, 200).Assets());
    area.CanPay = false;
    area.TapRegion(2);
    CHECK(area.Told == "");

    area.CanPay = true;
    area.Game().Tapped(210, 390);
    CHECK(area.Told == "25% region2 color1 status ");
    area.Run(0.1);
    CHECK(area.ShownAt(215, 15) == Orange);
    CHECK(area.ShownAt(195, 15) == Unpainted);  // as near, but of the neighbour
    CHECK(area.ShownAt(399, 199) == Unpainted);
    area.Run(0.14);  // and reaches the far corner before the region counts as filled
    CHECK(area.ShownAt(399, 199) == Orange);

    area.TapRegion(2);
    area.Game().Tapped(-5, 100);
    CHECK(area.Charged == std::vector{2, 2});

    area.Told = "";
    for (int id : {1, 3, 4}) area.TapRegion(id);
    CHECK(area.Told == "50% region1 status 75% region3 color2 status 100% region4 color0 status done ");
    CHECK_FALSE(area.Game().svgLoader->Host().IsActive());
}

TEST_CASE("without a finished image, regions take their colour of the palette and the lines stay") {
    PlayArea area;
    PictureAssets assets = GridPicture(3, 1, 100).Assets();
    assets.ColoredTexture = nullptr;
    area.Open(assets);
    for (int id : {1, 2, 3}) area.Picture().CompleteRegion(id);
    CHECK(std::vector{area.ShownAt(0, 0), area.ShownAt(100, 0), area.ShownAt(299, 99)} ==
          std::vector<uint32_t>{0xff0000, 0x00ff00, 0x0000ff});
    CHECK(area.Game().svgLoader->Host().IsActive());
}

TEST_CASE("what was painted before comes back five regions a frame, and is summed up once") {
    PlayArea area;
    area.Open(GridPicture(4, 3, 50).Assets());
    std::vector<int> history{99, 3, 3, 1, 2, 4, 5, 6, 7, 8, 9, 10, 11, 12};
    area.Engine().Root("Host").StartRoutine(area.Paint.LoadHistory(history, [&] { area.Told += "loaded"; }));
    std::vector<int> painted;
    for (int frame = 0; frame < 3; ++frame) {
        area.Frames(1);
        painted.push_back(int(std::lround(area.Picture().GetProgress() * 12)));
    }
    CHECK(painted == std::vector{5, 10, 12});
    CHECK(area.Told.find("status") == std::string::npos);
    area.Frames(1);
    CHECK(area.Told.ends_with("region12 color2 status done loaded"));
    CHECK(area.Charged.empty());
    CHECK(area.ShownAt(199, 149) == Orange);
}

TEST_CASE("a play area that goes in the middle of its replay leaves the interface as it was") {
    PlayArea area;
    Camera& interface = *UIRoot::Instance().mUICamera;
    area.Open(GridPicture(2, 2, 50).Assets());
    area.Open(GridPicture(4, 3, 50).Assets());
    CHECK(Camera::All().size() == 3);  // of the room, the picture and the interface
    area.Engine().Root("Host").StartRoutine(area.Paint.LoadHistory({1, 2, 3, 4, 5, 6}, [] { FAIL("it went on"); }));
    area.Frames(1);
    area.Paint.RemoveController();
    area.Frames(5);
    CHECK_FALSE(interface.Clears);  // or the room would be gone
    Camera::Main()->SetEnabled(false);
    CHECK(interface.Clears);
    CHECK_FALSE(area.Find("PicturePad"));
}

TEST_CASE("a hint flies to what is left and marks its colour, until the next region is painted") {
    PlayArea area;
    area.Open(GridPicture(10, 10, 100).Assets());
    for (int id = 1; id <= 100; ++id) {
        if (id != 12 && id != 15) area.Picture().CompleteRegion(id);
    }
    area.Paint.UseHint();
    area.Run(0.3);
    Vec2 middle = area.View().Host().Position().Flat();
    CHECK((middle == Vec2{150, 850} || middle == Vec2{450, 850}));
    CHECK(area.View().HalfHeight == 100);
    CHECK(area.ShownAt(450, 150) == HintYellow);
    CHECK(area.ShownAt(750, 150) == Orange);  // of that colour too, but painted

    area.CanPay = false;
    area.Game().Tapped(150, 850);
    CHECK(area.ShownAt(450, 150) == HintYellow);
    area.CanPay = true;
    area.Game().Tapped(150, 850);
    CHECK(area.ShownAt(450, 150) == Unpainted);

    area.Game().Tapped(450, 850);
    area.Run(1);
    CHECK(area.Told.ends_with("done "));
    CHECK(area.View().Host().Position().Flat() == middle);  // the finished picture is seen from where it was finished
    CHECK(area.View().HalfHeight == 100);
}

TEST_CASE("records that don't fit are left out, and the rest can be finished") {
    PlayArea area;
    GridPicture grid(3, 2, 50);
    grid.File.mutable_region_infos(0)->set_color_index(-1);
    grid.File.mutable_region_infos(1)->set_color_index(3);
    grid.File.mutable_region_infos(2)->set_region_id(1024);
    grid.File.mutable_region_infos(4)->set_region_id(4);
    area.ExpectError("left out: 3");
    area.Open(grid.Assets());
    CHECK(Model::GetRegionCount(grid.Assets().TextBytes) == 6);
    for (int id = 0; id <= 1024; ++id) area.Picture().CompleteRegion(id);
    CHECK(area.Told == "50% region4 color0 status 100% region6 color2 status done ");
    CHECK(area.ShownAt(0, 0) == Orange);  // a finished picture has no gaps

    for (auto [records, width] : {std::pair{1024, 1024}, {1025, 2048}, {5000, 8192}}) {
        RegionFile file{.RegionInfos = std::vector<ColorRegionInfo>(size_t(records), {.colorIndex = -1})};
        CHECK(RegionStatusTexture(file).Width() == width);
    }
}

TEST_CASE("a picture that can't be read is never complete") {
    PlayArea area;
    PictureAssets assets = GridPicture(2, 2, 50).Assets();
    assets.TextBytes = GridPicture::AsAsset("\x12\x7f");
    area.ExpectError("can't be read");
    area.Open(assets);
    area.Engine().Root("Host").StartRoutine(area.Paint.LoadHistory({1, 2}));
    area.Paint.UseHint();
    area.TapAt({667, 375});
    area.Frames(3);
    CHECK(area.Told == "status ");
    CHECK(Model::GetRegionCount(assets.TextBytes) == 0);
}

TEST_CASE("regions around a pixel are found ring by ring, against the clock from the lower left") {
    PlayArea area;
    area.Open(GridPicture(20, 20, 1).Assets());
    CHECK(area.Game().RegionsOfCoordinate(5, 5, 2) == std::vector{286, 305, 306, 307, 287, 267, 266, 265, 285});
    CHECK(area.Game().RegionsOfCoordinate(-1, 0, 2) == std::vector{381, 361});
}

TEST_CASE("a flash and a mask lie over one region, and leave no trace") {
    PlayArea area;
    area.Open(GridPicture(2, 1, 50).Assets());
    ColoringRenderer& renderer = *area.Game().coloringRenderer;
    auto marked = [&] { return std::pair(area.ShownAt(0, 0) != Unpainted, area.ShownAt(50, 0) != Unpainted); };
    renderer.StartSelectFlash(1);
    area.Run(0.7);
    CHECK(marked() == std::pair(true, false));
    renderer.StartSelectFlash(2);
    area.Run(0.5);  // the first one would have ended by now
    CHECK(marked() == std::pair(false, true));
    renderer.SetHighlightingMaskOn(1);
    area.Run(0.6);
    CHECK(marked() == std::pair(true, false));
    renderer.SetHighlightMaskOff();
    CHECK(marked() == std::pair(false, false));
}

TEST_CASE("large line art is cut more coarsely, as far as that helps") {
    TestEngine engine;
    auto stepFor = [&](int segments, const std::string& there, const std::string& back) {
        std::string svg = "<svg><path fill='none' stroke='#000' d='M0 0";
        for (int i = 0; i < segments; ++i) svg += i % 2 ? back : there;
        SVGLoader& loader = engine.Root("SVG").Add<SVGLoader>();
        loader.LoadSVG(svg + "'/></svg>", {}, {10, 10, 0});
        return loader.StepDistance();
    };
    CHECK(stepFor(0, "", "") == 3);
    CHECK(stepFor(10000, "h9", "h-9") == 3);
    CHECK(stepFor(20000, "h9", "h-9") == 6);                 // by the estimate
    CHECK(stepFor(1200, "q44 0 89 0", "q-44 0-89 0") == 4);  // 72,002 vertices at first
    CHECK(stepFor(40000, "h9", "h-9") == 16);                // once more, in vain
}

TEST_CASE("the fill history is kept among the preferences") {
    TestEngine engine;
    Preferences& preferences = Preferences::Instance();
    preferences.SetText("ColorFillHistoryManager", R"({"17":[5,9,12]})");
    preferences.SetText("ColorFillHistoryManagerByName", "{broken");
    ColorFillHistoryManager& history = ColorFillHistoryManager::Instance();
    history.dicHistory.at(17).push_back(1);
    CHECK(history.GetHistoryList("new").empty());
    history.Save();
    CHECK(preferences.GetText("ColorFillHistoryManager") == R"({"17":[5,9,12,1]})");
    CHECK(preferences.GetText("ColorFillHistoryManagerByName") == R"({"new":[]})");
    history.Clear();
    CHECK(ColorFillHistoryManager().dicHistory.empty());
}

TEST_CASE("each shipped picture can be painted to its end by tapping on its numbers") {
    PlayArea area;
    area.Find("Corner")->SetActive(false);
    const Json tables = Json::Parse(Content::Instance().Text("Configs/Events/EventColor/eventeventcolor.json"));
    for (const Json& picture : tables["level"]) {
        std::string name = picture["LevelName"].Text();
        CAPTURE(name);
        PictureAssets assets = PlayArea::Shipped(name);
        std::vector<int> all(size_t(Model::GetRegionCount(assets.TextBytes)));
        std::iota(all.begin(), all.end(), 1);
        CHECK(all.size() >= 40);
        CHECK(all.size() <= 200);
        area.Open(assets);
        area.Charged.clear();
        for (int id : all) area.TapRegion(id);
        CHECK(area.Charged == all);
        CHECK(area.Told.ends_with("done "));
    }
}

TEST_CASE("the screen shows the picture with its lines where they belong, also after panning") {
    PlayArea area;
    GridPicture grid(2, 2, 200);
    grid.Svg = "<svg><path d='M50 50H150' stroke='#00f' stroke-width='6'/></svg>";
    area.Open(grid.Assets());
    area.Picture().CompleteRegion(3);
    auto seenAt = [&](const Pixels& shot, Vec2 world) {
        Vec2 screen = area.View().WorldToScreen(world);
        const uint8_t* pixel = shot.At(int(screen.X), shot.Height - 1 - int(screen.Y));
        return uint32_t(pixel[0] << 16 | pixel[1] << 8 | pixel[2]);
    };
    for (auto [x, paintedToo] : {std::pair{200.f, 3}, {260.f, 4}, {400.f, 4}}) {
        CAPTURE(x);
        area.View().Host().SetPosition({x, 200, -10});
        area.Picture().CompleteRegion(paintedToo);
        Pixels shot = Screen::Instance().Shot();
        CHECK(seenAt(shot, {55, 350}) == 0x0000ff);
        CHECK(seenAt(shot, {45, 350}) == Unpainted);
        CHECK(seenAt(shot, {20, 20}) == Orange);
        CHECK(seenAt(shot, {380, 20}) == (paintedToo == 4 ? Orange : Unpainted));
    }
}
