#include "Patchwork.h"

#include <algorithm>
#include <bit>
#include <climits>
#include <cstring>
#include <span>
#include <stdexcept>

static constexpr int NoPatch = -1;
static constexpr int StraightStep = 5, SlantedStep = 7;  // distances in whole numbers, nearly as 1 to the root of 2

// --- Patches --------------------------------------------------------------------------------------------------------

Patchwork::Patchwork(const Pixels& flat, int smallestRadius)
    : _width(flat.Width), _height(flat.Height), _owners(size_t(_width * _height), NoPatch) {
    FindPatches(flat);
    ShareOut(smallestRadius);
}

void Patchwork::FindPatches(const Pixels& flat) {
    int count = 0;
    for (size_t pixel = 0; pixel < _owners.size(); ++pixel) {
        if (_owners[pixel] != NoPatch) continue;
        _owners[pixel] = count++;
        Spread({int(pixel)}, &flat);
    }
    Measure(count);
}

void Patchwork::ShareOut(int smallestRadius) {
    std::vector<int> renamed, kept;
    int count = 0;
    for (const Patch& patch : _patches) renamed.push_back(patch.Radius >= smallestRadius ? count++ : NoPatch);
    if (count == 0) throw std::runtime_error("no shape is large enough to be painted");
    for (size_t pixel = 0; pixel < _owners.size(); ++pixel) {
        _owners[pixel] = renamed[size_t(_owners[pixel])];
        if (_owners[pixel] != NoPatch) kept.push_back(int(pixel));
    }
    Spread(std::move(kept), nullptr);
    Measure(count);
}

// The patches of these pixels take the free ones around them, ring by ring.
void Patchwork::Spread(std::vector<int> from, const Pixels* withinColorOf) {
    for (size_t next = 0; next < from.size(); ++next) {
        int x = from[next] % _width, y = from[next] / _width;
        for (auto [toX, toY] : {std::pair{x - 1, y}, {x + 1, y}, {x, y - 1}, {x, y + 1}}) {
            if (toX < 0 || toX >= _width || toY < 0 || toY >= _height || At(toX, toY) != NoPatch) continue;
            if (withinColorOf && std::memcmp(withinColorOf->At(x, y), withinColorOf->At(toX, toY), 4) != 0) continue;
            from.push_back(toY * _width + toX);
            _owners[size_t(from.back())] = At(x, y);
        }
    }
}

// For each pixel, how far the edge of its patch is: one sweep down and one up.
std::vector<int> Patchwork::DistancesFromEdges() const {
    std::vector<int> distances(_owners.size(), (_width + _height) * SlantedStep);
    auto relax = [&](int x, int y, int back) {
        int& distance = distances[size_t(y * _width + x)];
        for (auto [fromX, fromY] : {std::pair{x + back, y}, {x - 1, y + back}, {x, y + back}, {x + 1, y + back}}) {
            bool isSame = fromX >= 0 && fromX < _width && fromY >= 0 && fromY < _height && At(fromX, fromY) == At(x, y);
            int step = fromX == x || fromY == y ? StraightStep : SlantedStep;
            distance = std::min(distance, step + (isSame ? distances[size_t(fromY * _width + fromX)] : 0));
        }
    };
    for (int y = 0; y < _height; ++y) {
        for (int x = 0; x < _width; ++x) relax(x, y, -1);
    }
    for (int y = _height; y-- > 0;) {
        for (int x = _width; x-- > 0;) relax(x, y, 1);
    }
    return distances;
}

void Patchwork::Measure(int count) {
    _patches.assign(size_t(count), {.Left = _width, .Top = _height});
    std::vector<int> distances = DistancesFromEdges();
    for (int y = 0; y < _height; ++y) {
        for (int x = 0; x < _width; ++x) {
            Patch& patch = _patches[size_t(At(x, y))];
            ++patch.Area;
            patch.Left = std::min(patch.Left, x);
            patch.Top = std::min(patch.Top, y);
            patch.Right = std::max(patch.Right, x + 1);
            patch.Bottom = y + 1;
            patch.Radius = std::max(patch.Radius, distances[size_t(y * _width + x)] / StraightStep);
        }
    }
    FindCenters(distances);
}

// Where the circle fits in many places, as along a band, it takes that nearest to the middle.
void Patchwork::FindCenters(const std::vector<int>& distances) {
    std::vector<int> nearest(_patches.size(), INT_MAX);
    for (int y = 0; y < _height; ++y) {
        for (int x = 0; x < _width; ++x) {
            size_t index = size_t(At(x, y));
            Patch& patch = _patches[index];
            if (distances[size_t(y * _width + x)] < (patch.Radius - 1) * StraightStep) continue;
            int away = std::abs(x * 2 - patch.Left - patch.Right) + std::abs(y * 2 - patch.Top - patch.Bottom);
            if (away >= nearest[index]) continue;
            nearest[index] = away;
            patch.CenterX = x;
            patch.CenterY = y;
        }
    }
}

// --- Seams ----------------------------------------------------------------------------------------------------------

namespace {
// The corners between the pixels, and which ways lead from each along an edge between two patches.
class SeamGrid {
public:
    enum Way { Right, Down, Left, Up };

    SeamGrid(int width, int height) : _row(width + 1), _ways(size_t(_row * (height + 1))) {}

    void Open(int x, int y, Way way) { Switch(y * _row + x, way); }

    std::vector<std::vector<Vec2>> WalkAll() {
        std::vector<bool> isEnd;
        for (uint8_t ways : _ways) isEnd.push_back(std::popcount(ways) != 2);
        std::vector<std::vector<Vec2>> seams;
        for (bool ringsToo : {false, true}) {
            for (size_t corner = 0; corner < _ways.size(); ++corner) {
                while (_ways[corner] != 0 && (ringsToo || isEnd[corner])) seams.push_back(Walk(int(corner), isEnd));
            }
        }
        return seams;
    }

private:
    // Opens or closes a way at both its ends; answers where it leads.
    int Switch(int corner, int way) {
        const int steps[] = {1, _row, -1, -_row};
        _ways[size_t(corner)] ^= uint8_t(1 << way);
        _ways[size_t(corner + steps[way])] ^= uint8_t(1 << (way + 2) % 4);
        return corner + steps[way];
    }

    std::vector<Vec2> Walk(int corner, const std::vector<bool>& isEnd) {
        std::vector<Vec2> seam{PlaceOf(corner)};
        do {
            corner = Switch(corner, std::countr_zero(_ways[size_t(corner)]));
            seam.push_back(PlaceOf(corner));
        } while (!isEnd[size_t(corner)] && _ways[size_t(corner)] != 0);
        return seam;
    }

    Vec2 PlaceOf(int corner) const { return {float(corner % _row), float(corner / _row)}; }

    int _row;
    std::vector<uint8_t> _ways;
};
}  // namespace

// Takes the stairs of the pixels out; the ends stay where they are.
static void Smooth(std::vector<Vec2>& seam) {
    constexpr int Passes = 28;
    for (int pass = 0; pass < Passes; ++pass) {
        Vec2 before = seam.front();
        for (size_t i = 1; i + 1 < seam.size(); ++i) {
            Vec2 here = seam[i];
            seam[i] = (before + here * 2 + seam[i + 1]) / 4;
            before = here;
        }
    }
}

// Adds those points after the first that the line can't do without.
static void AddNeededPoints(std::span<const Vec2> line, std::vector<Vec2>& needed) {
    constexpr float Tolerance = 0.33f;
    Vec2 along = (line.back() - line.front()).Normalized();
    auto awayFromChord = [&](Vec2 point) {
        Vec2 way = point - line.front();
        return along == Vec2() ? way.Length() : std::abs(way.X * along.Y - way.Y * along.X);
    };
    auto farthest = std::ranges::max_element(line, {}, awayFromChord);
    if (awayFromChord(*farthest) <= Tolerance) return needed.push_back(line.back());
    AddNeededPoints({line.begin(), farthest + 1}, needed);
    AddNeededPoints({farthest, line.end()}, needed);
}

std::vector<std::vector<Vec2>> Patchwork::Seams() const {
    SeamGrid grid(_width, _height);
    for (int y = 0; y < _height; ++y) {
        for (int x = 0; x < _width; ++x) {
            if (x > 0 && At(x - 1, y) != At(x, y)) grid.Open(x, y, SeamGrid::Down);
            if (y > 0 && At(x, y - 1) != At(x, y)) grid.Open(x, y, SeamGrid::Right);
        }
    }
    std::vector<std::vector<Vec2>> seams;
    for (std::vector<Vec2>& stairs : grid.WalkAll()) {
        Smooth(stairs);
        AddNeededPoints(stairs, seams.emplace_back(1, stairs.front()));
    }
    return seams;
}
