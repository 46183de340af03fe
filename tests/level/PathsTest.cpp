#include "TestEngine.h"
#include "engine/content/Template.h"
#include "engine/ui/Canvas.h"
#include "level/paths/PointNodeParent.h"

namespace {
// From 1 to 3 leads a short way over 2 and a long one over 4; from 3 one can go on to 5, but not back.
struct SmallGraph {
    explicit SmallGraph(int pathMethod = PointNodeParent::StraightPathMethod, const std::string& more = "") {
        auto source = Template::Parse(R"(<Path>
            <Point point="1" at="10 10" links="4 2" key="GuestEnter SpawnWaiter"/>
            <Point point="2" at="200 20" links="3"/>
            <Point point="3" at="400 10" oneway="5"/>
            <Point point="4" at="200 300" links="3"/>
            <Point point="5" at="600 10" sorting="350"/>)" +
                                          more + "</Path>",
                                      "graph");
        Paths = source->MakeIn(Engine.Root("Map", true)).Add<PointNodeParent>();
        Paths->Init(Floor, pathMethod, {{1, 4}, {3, 2}});
    }

    std::vector<int> Way(int from, int to) const {
        std::vector<int> ids;
        for (auto& point : Paths->GetPath(from, to)) ids.push_back(point->id);
        return ids;
    }

    TestEngine Engine;
    Node& Floor = Engine.Root("Floor", true);
    Ref<PointNodeParent> Paths;
};
}  // namespace

TEST_CASE("ways follow the links, through the passages that a level leaves open") {
    struct {
        std::vector<int> Closed;
        int From, To;
        std::vector<int> Way;
    } cases[] = {
        {{}, 1, 5, {1, 2, 3, 5}}, {{}, 3, 1, {3, 2, 1}},      {{}, 2, 2, {2}},
        {{}, 5, 3, {}},           {{1}, 1, 3, {1, 4, 3}},     {{1}, 3, 1, {3, 4, 1}},
        {{0, 1}, 1, 3, {}},       {{2, -1}, 1, 3, {1, 2, 3}}, {{}, 1, 99, {}},
    };
    SmallGraph graph;
    for (auto& one : cases) {
        CAPTURE(&one - cases);
        graph.Paths->ChangePath(one.Closed);
        CHECK(graph.Way(one.From, one.To) == one.Way);
    }
}

TEST_CASE("the map's way of searching decides between two ways") {
    std::string far = R"(<Point point="6" at="-500 -300" links="1 7"/><Point point="7" at="900 900" links="8"/>
                         <Point point="8" at="900 10" links="1"/>)";
    CHECK(SmallGraph(PointNodeParent::StraightPathMethod, far).Way(1, 7) == std::vector{1, 8, 7});
    CHECK(SmallGraph(0, far).Way(1, 7) == std::vector{1, 6, 7});
}

TEST_CASE("faulty points are named and left out, and the others work") {
    SmallGraph graph(0,
                     R"(<Point point="2" at="9 9"/><Stray/><Point point="6" links="77 1" key="Checkin GuestEnter"/>)");
    CHECK(graph.Paths->Faults().size() == 5);
    CHECK(graph.Paths->GetNodePosById(2) == Vec2{200, 20});
    CHECK(graph.Paths->Keys() == KeyPoints{{eScenePointType::GuestEnter, 1}, {eScenePointType::SpawnWaiter, 1}});
    CHECK(graph.Way(6, 2) == std::vector{6, 1, 2});
}

TEST_CASE("who stands lower is drawn in front; other layers come when they are needed, and go") {
    SmallGraph graph;
    graph.Floor.Add<FloorSorter>();
    auto put = [&](const char* name, Vec3 place) -> Node& {
        Node& node = graph.Paths->GetLayer(MapOrder::Floor + 1)->AddChild(name);
        node.SetLocalPosition(place);
        return node;
    };
    Node &guest = put("Guest", {0, -50}), &bell = put("Bell", {0, 80, -81}), &desk = put("Desk", {0, 0});
    graph.Engine.Frames(1);
    CHECK(std::vector{desk.Index(), bell.Index(), guest.Index()} == std::vector<size_t>{0, 1, 2});
    guest.SetLocalPosition({0, 30});
    graph.Engine.Frames(1);
    CHECK(guest.Index() == 0);

    CHECK(graph.Paths->GetMaxLayer() == 350);
    auto used = graph.Paths->GetLayer(350), empty = graph.Paths->GetLayer(20);
    CHECK(used->Get<Canvas>()->Order() == 350);
    guest.SetParent(*used, false);
    graph.Engine.Run(31);
    CHECK(graph.Paths->GetLayer(350) == used);
    CHECK(!empty);
}
