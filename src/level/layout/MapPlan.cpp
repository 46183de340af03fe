#include "level/layout/MapPlan.h"

#include "app/core/CommandLine.h"
#include "engine/content/Template.h"
#include "engine/data/Format.h"
#include "engine/data/Text.h"
#include "engine/draw/Painter.h"
#include "engine/ui/Graphic.h"
#include "level/paths/PointNode.h"

namespace {
struct {
    bool Plan = false;
    int Looks = 0;
} s_planWishes;

#ifdef CHECKED  // players have no use for it
const CommandOption NAMELESS{"plan", "", "draws points, links and tap areas over a hotel",
                             [](auto&) { s_planWishes.Plan = true; }};
const CommandOption NAMELESS{"looks", "LEVEL", "with --show: a hotel's facilities at this level of upgrade",
                             [](auto& level) { s_planWishes.Looks = ToNumber<int>(level).value(); }};
#endif

// Two-way links are blue; one-way links red, and thick where they lead to. The white frame is what every screen shows.
class MapPlan : public Graphic {
public:
    explicit MapPlan(Node& map) : _areas(map.Find("ResponseArea")) {
        TakesHits = false;
        for (auto& point : map.GetAll<PointNode>()) _points[point->id] = point;
    }

    void Paint(Painter& painter) override {
        Frame(painter, {-667, -375, 1334, 750}, {});
        for (auto& area : _areas->Children()) {
            Vec2 corner = area->LocalPosition().Flat() + area->Area().Min();
            Frame(painter, {corner.X, corner.Y, area->Size().X, area->Size().Y}, NamedColor("green-deep"));
        }
        for (auto& [id, point] : _points) {
            for (int to : point->Links) PaintLink(painter, *point, to, false);
            for (int to : point->OneWayLinks) PaintLink(painter, *point, to, true);
        }
    }

private:
    static void Frame(Painter& painter, const Rect& area, const Color& color) {
        Vec2 corners[] = {area.Min(), {area.Right(), area.Y}, area.Max(), {area.X, area.Top()}, area.Min()};
        painter.Line(corners, 3, color);
    }

    void PaintLink(Painter& painter, const PointNode& from, int to, bool isOneWay) {
        if (!_points.contains(to)) return;
        Color color = NamedColor(isOneWay ? "coral-deep" : "blue");
        Vec2 line[] = {from.LocalPosition(), _points[to]->LocalPosition()};
        painter.Line(line, 2, color);
        line[0] = line[1] - (line[1] - line[0]).Normalized() * 30;
        if (isOneWay) painter.Line(line, 7, color);
    }

    void OnCreate() override {
        for (auto& [id, point] : _points) {
            Write(Format("{0}", id), point->LocalPosition(), 22);
            Vec2 below =
                point->LocalPosition() - Vec2{0, id % 2 ? 4.f : 18.f};  // neighbours keep out of each other's way
            for (auto& key : point->Keys) Write(key, below -= {0, 15}, 13);
        }
    }

    void Write(const std::string& text, Vec2 place, float size) {
        Node& node = Host().AddChild(text);
        node.SetAnchoredPosition(place);
        Label& label = node.Add<Label>();
        TextStyle style = label.Style();
        style.Size = size;
        style.Tint = {};
        style.Outline = 2;
        style.OutlineColor = NamedColor("plum");
        label.SetStyle(style);
        label.SetText(text);
        label.Wrap = label.TakesHits = false;
    }

    Ref<Node> _areas;
    std::map<int, Ref<PointNode>> _points;
};

void ShowLooksOfLevel(Node& map, int level) {
    map.Visit([&](Node& node) {
        auto first = node.Find("Level0"), wanted = node.Find(Format("Level{0}", level));
        if (!first || !wanted) return true;
        first->SetActive(false);
        wanted->SetActive(true);
        return true;
    });
}
}  // namespace

void AddMapPlanIfAsked(Node& map) {
    if (s_planWishes.Looks > 0) ShowLooksOfLevel(map, s_planWishes.Looks);
    if (!s_planWishes.Plan) return;
    Node& plan = map.AddChild("Plan");
    Canvas& canvas = plan.Add<Canvas>();
    canvas.OwnSorting = true;
    canvas.SetOrder(MapOrder::Overlay);
    plan.Add<MapPlan>(map);
}
