#pragma once
#include <vector>

#include "engine/vector/VectorScene.h"

namespace Vector {

// The fill or the stroke of a shape, with its curves cut into straight pieces.
struct Geometry {
    Color Tint;
    std::vector<Vec2> Triangles;           // every three are one
    std::vector<std::vector<Vec2>> Lines;  // a stroke; or the edges of a fill, which make it smooth
    float LineWidth = 0;
    Rect Bounds;

    size_t VertexCount() const;  // a line has two at each point
};

// In the order of drawing. No piece of a curve is much longer than the step; a straight edge stays one piece.
std::vector<Geometry> Tessellate(const SceneNode& scene, float stepDistance);

}  // namespace Vector
