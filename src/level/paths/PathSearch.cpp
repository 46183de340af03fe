/*
 * Finds a way between two points with an A* search over their links. Each point reached gets one
 * visit, which records its cost so far and the visit it was reached from. The open list holds
 * indices into the visits; the cheapest is taken and expanded until the end has a visit, and the
 * way is then read backwards from there.
 */
#include "level/paths/PathSearch.h"

#include <algorithm>

#include "level/paths/PointNode.h"

namespace {
class PathSearch {
public:
    PathSearch(PointNode& end, PathEstimate estimate) : _end(end), _estimate(estimate) {}

    std::vector<PointNode*> From(PointNode& start) {
        _visits = {{&start, 0, 0, Estimate(start)}};
        _open = {0};
        while (!_open.empty() && Find(_end) == _visits.size()) Expand(TakeCheapest());

        // If start and end are the same, the end has visit 0 from the outset, and the path is that
        // one point.
        size_t visit = Find(_end);
        if (visit == _visits.size()) return {};
        std::vector<PointNode*> path{&_end};
        while (visit != 0) path.push_back(_visits[visit = _visits[visit].Before].Point);
        // The walk back went from the end to visit 0, the start, so the order must be turned
        // round.
        std::ranges::reverse(path);
        return path;
    }

private:
    struct Visit {
        PointNode* Point;
        size_t Before;
        float Cost, Total;  // so far, and with the estimate of the rest
    };

    // In units of the world, whatever the zoom: the diagonal estimate depends on the scale.
    static Vec2 Between(const PointNode& from, const PointNode& to) {
        return (to.LocalPosition() - from.LocalPosition()) / 100;
    }

    float Estimate(const PointNode& point) const {
        Vec2 rest = Between(point, _end);
        // Links cost their straight length too, so this never exceeds what is left to walk. An
        // offset of 300 by 400 is 3 by 4 here and gives 5.
        if (_estimate == PathEstimate::Straight) return rest.Length();
        float diagonal = std::min(std::abs(rest.X), std::abs(rest.Y));
        return 1.4f * diagonal + (1 - 2 * diagonal);
    }

    size_t Find(const PointNode& point) const {
        // Gives the number of visits if the point has none yet.
        return size_t(std::ranges::find(_visits, &point, &Visit::Point) - _visits.begin());
    }

    size_t TakeCheapest() {
        auto cheapest = std::ranges::min_element(_open, {}, [&](size_t visit) { return _visits[visit].Total; });
        // The last index fills the hole, which spares shifting the rest. The list must not be
        // empty, which the loop in From ensures.
        size_t taken = std::exchange(*cheapest, _open.back());
        _open.pop_back();
        return taken;
    }

    void Expand(size_t from) {
        // A copy, because adding visits below can move the vector's contents.
        Visit here = _visits[from];
        for (PointNode* next : here.Point->connects) {
            float cost = here.Cost + Between(*here.Point, *next).Length();
            Visit visit{next, from, cost, cost + Estimate(*next)};
            size_t known = Find(*next);
            if (known == _visits.size()) {
                // The number of visits before the push is the index that the new visit gets.
                _open.push_back(known);
                _visits.push_back(visit);
            } else if (cost < _visits[known].Cost) {
                // If the visit is still open, its index is listed already, and the next choice
                // reads the new total.
                _visits[known] = visit;
            }
        }
    }

    PointNode& _end;
    PathEstimate _estimate;
    std::vector<Visit> _visits;  // the start first
    std::vector<size_t> _open;
};
}  // namespace

std::vector<PointNode*> SearchPath(PointNode& start, PointNode& end, PathEstimate estimate) {
    return PathSearch(end, estimate).From(start);
}
