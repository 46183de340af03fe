#include "meta/decoration/BubbleLayout.h"

#include <map>

#include "TestEngine.h"

static std::map<int, Vec2> LaidOut(std::vector<FDGNode> markers) {
    std::map<int, Vec2> places;
    BubbleFDG::StartSimulatePos(markers, {0, 0, 1334, 750},
                                [&](int id, Vec2 place) { CHECK(places.emplace(id, place).second); });
    return places;
}

TEST_CASE("bubbles that overlap move apart, and no others") {
    auto places = LaidOut({{1, {100, 100}, 100},
                           {2, {160, 100}, 100},
                           {3, {900, 100}, 100},
                           {4, {500, 500}, 100, true},
                           {5, {500, 540}, 100},
                           {6, {900, 600}, 100},
                           {7, {900, 600}, 100}});
    CHECK(places[2].X - places[1].X == doctest::Approx(105).epsilon(0.06));
    CHECK(places[1].X + places[2].X == doctest::Approx(260));
    CHECK(places[3] == Vec2{900, 100});
    CHECK(!places.contains(4));
    CHECK(places[5].Y == doctest::Approx(605).epsilon(0.01));
    CHECK(places[6] == Vec2{900, 600});
    CHECK(LaidOut({}).empty());

    places = LaidOut({{1, {50, 100}, 100}, {2, {90, 100}, 100}});
    CHECK(places[1].X == 50);
    CHECK(places[2].X >= 150);
}

TEST_CASE("the panel of styles opens away from its bubble") {
    CHECK(SelectUIFit::PanelPosition({100, 384}) == Vec2{600, 0});
    CHECK(SelectUIFit::PanelPosition({1000, 300}) == Vec2{500, 520});
    CHECK(SelectUIFit::PanelPosition({400, 500}) == Vec2{900, 280});
    CHECK(SelectUIFit::PanelPosition({100, 100}) == Vec2{682.5f, 384});
}

TEST_CASE("a label stands beyond its marker, seen from the nearest corner") {
    TestEngine engine;
    auto area = Node::Make("Area", true);
    area->SetSize({1000, 600});
    Node& marker = area->AddChild("Marker");
    marker.SetLocalPosition({200, -100});  // 300 and 200 from the lower right
    BubbleLabelInfo label(marker, *area);
    CHECK(label.Area == BubbleArea::RightBottom);
    CHECK(label.LabelPos.X == doctest::Approx(-249.6).epsilon(0.001));
    CHECK(label.LabelPos.Y == doctest::Approx(166.4).epsilon(0.001));
    CHECK(label.Angle == doctest::Approx(236.31).epsilon(0.001));
}
