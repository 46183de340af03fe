#pragma once
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

// Drawings made of curves, in the units of their SVG: y grows downwards.
namespace Vector {

// A cubic curve, or a straight edge, from where the segment before has ended.
struct Segment {
    Vec2 Control1, Control2, To;
    bool IsStraight = false;
};

struct Contour {
    Vec2 From;
    std::vector<Segment> Segments;
    bool IsClosed = false;
};

struct Shape {
    std::vector<Contour> Contours;
    Color Fill{0, 0, 0, 1}, Stroke{0, 0, 0, 0};
    float StrokeWidth = 1;
    bool IsEvenOdd = false, HasRoundCaps = false;
};

// An element of a drawing. All transforms are worked into the points of its shapes.
struct SceneNode {
    std::vector<Shape> Shapes;
    std::vector<SceneNode> Children;
};

// Reads paths, basic shapes and groups, with their transforms and plain colours. Any text gives a scene: what can't be
// read is left out.
SceneNode ParseSvg(std::string_view text);

// The "d" of a path, up to its first fault.
std::vector<Contour> ParsePath(std::string_view data);

}  // namespace Vector
