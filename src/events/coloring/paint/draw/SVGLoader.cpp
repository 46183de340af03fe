/*
 * Parses an SVG, cuts it into geometry and hands that to a VectorRenderer on the same node. The
 * step distance says how coarse the cut is: it is first estimated from the number of segments,
 * then raised while the first geometry is over the vertex budget and a coarser cut still helps.
 */
#include "events/coloring/paint/draw/SVGLoader.h"

#include "engine/vector/VectorRenderer.h"

namespace ColorSubMoudle {

// By how much the step grows when there are so many vertices.
static float Coarsening(size_t vertices) {
    constexpr size_t Budget = 65535;
    constexpr float VerticesAStep = 10000;
    // 90000 vertices are 24465 over, which rounds up to 3 more.
    return vertices > Budget ? std::ceil(float(vertices - Budget) / VerticesAStep) : 0;
}

static size_t VerticesOfFirst(const std::vector<Vector::Geometry>& geometries) {
    return geometries.empty() ? 0 : geometries.front().VertexCount();
}

void SVGLoader::LoadSVG(std::string_view svgString, Vec3 position, Vec3 scale) {
    constexpr float FinestStep = 3;
    constexpr double VerticesASegment = 4.3;
    Vector::SceneNode scene = Vector::ParseSvg(svgString);
    // 20000 segments are taken for about 86000 vertices, so the first cut is made with 3 + 3 = 6.
    _stepDistance = FinestStep + Coarsening(size_t(GetNodeNum(scene) * VerticesASegment));
    std::vector<Vector::Geometry> geometries = Vector::Tessellate(scene, _stepDistance);
    for (size_t vertices = VerticesOfFirst(geometries); Coarsening(vertices) > 0;) {
        _stepDistance += Coarsening(vertices);
        geometries = Vector::Tessellate(scene, _stepDistance);
        // Without this the loop might not end. The last cut is drawn even if it is still over the
        // budget.
        if (VerticesOfFirst(geometries) >= vertices) break;  // straight edges never get fewer
        vertices = VerticesOfFirst(geometries);
    }
    Host().GetOrAdd<VectorRenderer>().SetDrawing(std::move(geometries), UnitsToOne);
    Host().SetPosition(position);
    Host().SetLocalScale(scale);
}

int SVGLoader::GetNodeNum(const Vector::SceneNode& node) {
    int segments = 0;
    for (const Vector::Shape& shape : node.Shapes) {
        for (const Vector::Contour& contour : shape.Contours) segments += int(contour.Segments.size());
    }
    for (const Vector::SceneNode& child : node.Children) segments += GetNodeNum(child);
    return segments;
}

}  // namespace ColorSubMoudle
