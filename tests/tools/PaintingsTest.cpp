/*
 * Packs one small SVG with WritePaintings and checks what comes out: the list of regions with
 * their colours, the picture that holds a region's id at each point, and the outlines as a new
 * SVG. The shapes are chosen to try different rules, such as a band that splits the background in
 * two and shapes that must not become regions. The results are looked up under a path built from
 * the drawing's name.
 */
#include "../../tools/pack/pictures/Paintings.h"

#include <doctest/doctest.h>

#include "../../tools/pack/pictures/Picture.h"
#include "TestFolder.h"
#include "engine/vector/Tessellation.h"
#include "events/coloring/paint/RegionFile.h"
#include "events/coloring/paint/draw/RegionMap.h"

TEST_CASE("a drawing is cut into the regions that are seen of its shapes, with lines between them") {
    TestFolder folder;
    std::filesystem::path path = folder.Path;
    WriteWhole(path / "Flag.svg", R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="200" height="100">
        <defs><circle id="dot" r="20"/></defs>
        <rect width="200" height="100" fill="#f00"/>
        <path d="M100 0V100" stroke="#00f" stroke-width="20"/>
        <use href="#dot" x="50" y="50" fill="#0f0"/>
        <circle cx="10" cy="10" r="4" fill="#f11"/>
        <rect x="120" width="30" height="30" fill="#f00" opacity=".5"/>
        <g transform="translate(160 70)"><circle r="9" fill="#e00" class="ink"/></g></svg>)svg");
    std::map<std::string, std::filesystem::path> sources{{"Color/Drawings/Flag.svg", path / "Flag.svg"}};
    auto files = WritePaintings(sources, path / "cache");
    // A drawing that has been packed is taken out of the caller's map.
    CHECK(sources.empty());
    auto read = [&](const char* ending) {
        return ReadWhole(files.at(std::string("Color/ColorRes/Flag/Flag") + ending));
    };

    auto file = ColorSubMoudle::RegionFile::Parse(read(".data")).value();
    ColorSubMoudle::RegionMap map(Pixels::Decode(read(".region")));
    std::vector<int> colors;
    for (const auto& region : file.RegionInfos) {
        colors.push_back(region.colorIndex);
        // The centres and the map count rows from opposite ends, so row y of the 100 is 99 - y in
        // the map.
        CHECK(map.IdAt(region.centerX, 99 - region.centerY) == region.regionId);
    }
    // Both halves of the background share colour 0. The half transparent rectangle, the tiny
    // circle and the shape of class ink add no region.
    REQUIRE(colors == std::vector{0, 1, 0, 2});  // left, band, right, dot
    CHECK(file.Colors[1] == Color::Hex(0x0000ff));
    CHECK(map.IdAt(10, 89) == 1);  // too small to be one of its own
    const auto& dot = file.RegionInfos[3];
    // The circle of radius 20 around 50 begins at 30 and is 40 wide.
    CHECK(std::vector{dot.left, dot.top, dot.width, dot.height} == std::vector{30, 30, 40, 40});
    CHECK(std::abs(dot.centerR - 20) <= 1);
    // Many points along the band are equally far from its sides, so the middle one has to be
    // picked on purpose.
    CHECK(file.RegionInfos[1].centerY == 50);  // in the middle of the band

    auto lines = Vector::Tessellate(Vector::ParseSvg(read(".svg")), 3);
    REQUIRE(lines.size() == 4);
    // The stroke is 20 wide around x = 100, so its left edge lies at 90.
    CHECK(lines[0].Lines[0] == std::vector<Vec2>{{90, 0}, {90, 100}});
    for (Vec2 point : lines[2].Lines[0]) CHECK(std::abs(Distance(point, {50, 50}) - 20) < 0.5f);
    CHECK(Distance(lines[3].Bounds.Center(), {160, 70}) < 0.1f);
}
