#include <doctest/doctest.h>

#include <string>

#include "engine/vector/Tessellation.h"

static std::vector<Vector::Geometry> GeometriesOf(const std::string& elements) {
    return Vector::Tessellate(Vector::ParseSvg("<svg>" + elements + "</svg>"), 1);
}

TEST_CASE("the shapes of an SVG are filled over the area that they have, where they lie") {
    struct Case {
        const char* Elements;
        float Area;
        Vec2 Middle;  // of its weight
    };
    for (const Case& one : std::initializer_list<Case>{
             {"<rect x='10' y='20' width='30' height='40'/>", 1200, {25, 40}},
             {"<rect width='100' height='100' rx='20'/>", 10000 - 400 * (4 - Pi), {50, 50}},
             {"<ellipse cx='5' cy='6' rx='100' ry='50'/>", 5000 * Pi, {5, 6}},
             {"<polygon points='0,0 20,20 20,0 0,20'/>", 200, {10, 10}},
             {"<path d='m10 10 30 0 0 30-30 0zM20 20h10v10H20z'/>", 900, {25, 25}},
             {"<path d='m10 10 30 0 0 30-30 0zm10 10h10v10H20z' style='fill-rule: evenodd'/>", 800, {25, 25}},
             {"<path d='M0 0Q50 100 100 0T200 0'/>", 20000.f / 3, {100, 0}},
             {"<path d='M0 0c0 100 100 100 100 0s100-100 100 0'/>", 12000, {100, 0}},
             {"<path d='M0 0a1 1 0 01200 0'/>", 5000 * Pi, {100, -400 / (3 * Pi)}},
             {"<path d='M0 0H100A100 100 0 1 0 0 100z'/>", 7500 * Pi, {-14.15f, -14.15f}},
             {"<path d='M0 0H100A100 100 0 0 1 0 100z'/>", 2500 * Pi, {42.44f, 42.44f}},
             {"<g transform='translate(100) rotate(90)'><rect width='20' height='10' transform='scale(2)'/></g>",
              800,
              {90, 20}},
             {"<path d='M0 0h30v30L oops 0 99'/><defs><circle r='9'/></defs><circle r='9' display='none'/>",
              450,
              {20, 10}},
         }) {
        CAPTURE(std::string(one.Elements));
        auto geometries = GeometriesOf(one.Elements);
        REQUIRE(geometries.size() == 1);
        const std::vector<Vec2>& corners = geometries[0].Triangles;
        float area = 0;
        Vec2 moment;
        for (size_t i = 0; i < corners.size(); i += 3) {
            Vec2 a = corners[i + 1] - corners[i], b = corners[i + 2] - corners[i];
            float part = std::abs(a.X * b.Y - a.Y * b.X) / 2;
            area += part;
            moment += (corners[i] + (a + b) / 3) * part;
        }
        CHECK(area == doctest::Approx(one.Area).epsilon(0.002));
        CHECK(Distance(moment / area, one.Middle) < 0.1f);
    }
}

TEST_CASE("a stroke takes colour and width from the groups around it, and lies over the fill") {
    auto geometries = GeometriesOf(
        "<g stroke='#f80' stroke-width='3' fill='rgb(0, 0, 255)' transform='scale(2)'>"
        "<polygon points='0 0 50 0 0 50' stroke-opacity='.5'/><line x2='5' fill='none' stroke='none'/></g>");
    REQUIRE(geometries.size() == 2);
    CHECK(geometries[0].Tint == Color::Hex(0x0000ff));
    CHECK(geometries[1].Tint == Color::Hex(0xff8800, 0.5f));
    CHECK(geometries[1].LineWidth == 6);
}

TEST_CASE("groups within groups without end don't exhaust the stack") {
    std::string groups;
    for (int i = 0; i < 200'000; ++i) groups += "<g>";
    CHECK(GeometriesOf("<circle r='5'/>" + groups).size() == 1);
}
