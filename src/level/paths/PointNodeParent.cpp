/*
 * Holds the network of path points under its node, and the layers in which actors are drawn. Init
 * reads points, keys and links from the template and collects mistakes as faults instead of
 * stopping. The links as read stay in _links, while each point's connects is a working copy that
 * ChangePath rebuilds without the closed passages. GetPath searches over that copy.
 */
#include "level/paths/PointNodeParent.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "level/paths/PathSearch.h"

using Ferrunkit::DebugUtil;

// --- Reading the template -------------------------------------------------------------------------------------------

void PointNodeParent::Init(Ref<Node> floor, int pathMethod, std::vector<Passage> changeable) {
    _floor = floor;
    _pathMethod = pathMethod;
    _changeable = std::move(changeable);
    // All points must be known before any links are read, since a link may name a point that comes
    // later. ChangePath goes last because it copies the finished links.
    ReadPoints();
    for (auto [id, point] : _points) {
        ReadKeys(*point);
        ReadLinks(*point);
    }
    ChangePath();
}

void PointNodeParent::ReadPoints() {
    for (auto& child : Host().Children()) {
        auto point = child->Get<PointNode>();
        if (!point || point->id <= 0) {
            _faults.push_back("路径点配置错误" + child->Name);
        } else if (!_points.emplace(point->id, point.Get()).second) {
            // The first point with an id keeps it; the later one is left out of the network.
            _faults.push_back(Format("重复的路径点{0}", point->id));
        }
    }
}

void PointNodeParent::ReadKeys(const PointNode& point) {
    for (auto& name : point.Keys) {
        auto type = ScenePointTypeNamed(name);
        if (!type) {
            _faults.push_back("未知的KeyPoint类型" + name);
        } else if (!_keys.emplace(*type, point.id).second) {
            _faults.push_back(Format("point {0}: another one is {1} already", point.id, name));
        }
    }
}

void PointNodeParent::ReadLinks(PointNode& point) {
    for (auto* ids : {&point.Links, &point.OneWayLinks}) {
        for (int id : *ids) {
            auto other = GetNodeByID(id);
            if (!other) {
                _faults.push_back(Format("point {0}: there is no point {1} to link it to", point.id, id));
                continue;
            }
            Link(point, *other);
            // Comparing addresses tells which list is being read. For point 12 with links 3 and
            // oneway 5, this joins 12 and 3 both ways, but leaves 5 without a link back to 12.
            if (ids == &point.Links) Link(*other, point);
        }
    }
}

void PointNodeParent::Link(PointNode& from, PointNode& to) {
    auto& links = _links[from.id];
    // Two points may each name the other, which would list the link twice without this check.
    if (&from != &to && !std::ranges::count(links, &to)) links.push_back(&to);
}

// --- Ways -----------------------------------------------------------------------------------------------------------

std::vector<Ref<PointNode>> PointNodeParent::GetPath(int from, int to) const {
    auto start = GetNodeByID(from), end = GetNodeByID(to);
    if (!start) {
        DebugUtil::LogError("GetPath-无法在路径上获取from点：{0}", from);
        return {};
    }
    if (!end) {
        DebugUtil::LogError("GetPath-无法在路径上获取to点：{0}", to);
        return {};
    }
    // Every method number other than StraightPathMethod means the diagonal estimate.
    auto estimate = _pathMethod == StraightPathMethod ? PathEstimate::Straight : PathEstimate::Diagonal;
    auto path = SearchPath(*start, *end, estimate);
    if (path.empty()) DebugUtil::LogWarning("no path");
    return {path.begin(), path.end()};
}

void PointNodeParent::ChangePath(const std::vector<int>& closed) {
    // Starts again from all links, so a passage closed by an earlier call opens unless it is named
    // again. Callers pass the whole set of closed ones.
    for (auto [id, point] : _points) point->connects = _links[id];
    for (int index : closed) {
        // The cast turns a negative index into a huge one, so this test skips it as well.
        if (size_t(index) >= _changeable.size()) continue;
        auto one = GetNodeByID(_changeable[size_t(index)].From), other = GetNodeByID(_changeable[size_t(index)].To);
        if (!one || !other) continue;
        std::erase(one->connects, other.Get());
        std::erase(other->connects, one.Get());
    }
}

Ref<PointNode> PointNodeParent::GetNodeByID(int id) const {
    auto found = _points.find(id);
    return found == _points.end() ? nullptr : found->second;
}

Vec2 PointNodeParent::GetNodePosById(int id) const {
    auto point = GetNodeByID(id);
    // An unknown id gives the zero vector, which looks the same as a point at the origin.
    return point ? point->LocalPosition() : Vec2();
}

std::vector<Ref<PointNode>> PointNodeParent::Nodes() const {
    std::vector<Ref<PointNode>> all;
    for (auto [id, point] : _points) all.push_back(point);
    return all;
}

// --- Layers ---------------------------------------------------------------------------------------------------------

Ref<Node> PointNodeParent::GetLayer(int order) {
    // Order 150 shares the floor, where the height of the feet decides, but 200 gets a layer of
    // its own. Without a floor node, these orders get own layers too.
    if (_floor && order >= MapOrder::Floor && order < MapOrder::Beyond) return _floor;
    // A reference into the map, so the new layer is stored by the assignment below. The entry may
    // be new, or emptied by the sweep in OnFrame.
    Ref<Node>& layer = _layers[order];
    if (layer) return layer;
    layer = Host().AddChild(Format("Layer{0}", order));
    Canvas& canvas = layer->Add<Canvas>();
    canvas.OwnSorting = true;
    canvas.SetOrder(order);
    layer->Add<FloorSorter>();
    return layer;
}

int PointNodeParent::GetMaxLayer() const {
    // The result is never below MapOrder::Air, even if all points lie lower.
    int highest = MapOrder::Air;
    for (auto [id, point] : _points) highest = std::max(highest, point->orderInLayer);
    return highest;
}

void PointNodeParent::OnFrame() {
    constexpr float SweepInterval = 30;
    _sinceSweep += Clock::Instance().Delta();
    if (_sinceSweep < SweepInterval) return;
    _sinceSweep = 0;
    for (auto& [order, layer] : _layers) {
        // The entry stays in the map as null, so the loop is not disturbed and GetLayer can build
        // the layer anew. A layer still without children at a sweep is destroyed, so fetch it
        // again rather than keep it.
        if (layer && layer->ChildCount() == 0) std::exchange(layer, nullptr)->Destroy();
    }
}
