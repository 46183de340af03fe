/*
 * Turns a scene into flat pieces ready for painting. AddNode walks the tree, and each contour
 * becomes a row of points in Flatten; FillOf has these cut into triangles by GLU, and StrokeOf
 * keeps them as lines and adds caps. The result lies in drawing order: a fill, then its stroke, a
 * node's own shapes, then its children. Every contour must have at least one segment, since the
 * strokes look at the second point of a line.
 */
#include "engine/vector/Tessellation.h"

#include <GL/glu.h>

#include <deque>
#include <memory>

namespace Vector {
namespace {

// Cuts outlines into triangles, also where they cross and hold each other. GLU does that without a graphics card.
class Triangulator {
public:
    static std::vector<Vec2> Cut(const std::vector<std::vector<Vec2>>& outlines, bool isEvenOdd) {
        using Callback = void (*)();
        std::unique_ptr<GLUtesselator, void (*)(GLUtesselator*)> owner(gluNewTess(), gluDeleteTess);
        GLUtesselator* glu = owner.get();
        // The _DATA callbacks get the pointer given to gluTessBeginPolygon as their last argument,
        // which is how these static functions reach the work at hand.
        gluTessCallback(glu, GLU_TESS_VERTEX_DATA, reinterpret_cast<Callback>(&OnCorner));
        gluTessCallback(glu, GLU_TESS_COMBINE_DATA, reinterpret_cast<Callback>(&OnCrossing));
        gluTessCallback(glu, GLU_TESS_EDGE_FLAG, reinterpret_cast<Callback>(&OnEdge));
        // This decides about holes: of two nested outlines that run the same way, the nonzero rule
        // fills the inner one too, while the odd rule leaves it open.
        gluTessProperty(glu, GLU_TESS_WINDING_RULE, isEvenOdd ? GLU_TESS_WINDING_ODD : GLU_TESS_WINDING_NONZERO);
        // All points lie in the plane of Z = 0, so the normal is given and GLU need not work it
        // out.
        gluTessNormal(glu, 0, 0, 1);

        Triangulator work;
        gluTessBeginPolygon(glu, &work);
        for (const std::vector<Vec2>& outline : outlines) {
            gluTessBeginContour(glu);
            for (Vec2 point : outline) {
                GLdouble place[] = {point.X, point.Y, 0};
                // GLU keeps the address of the stored point and hands it back in OnCorner, so the
                // points must not move until the polygon is ended.
                gluTessVertex(glu, place, &work._points.emplace_back(point));
            }
            gluTessEndContour(glu);
        }
        gluTessEndPolygon(glu);
        return std::move(work._triangles);
    }

private:
    static void OnCorner(const Vec2* point, Triangulator* work) { work->_triangles.push_back(*point); }
    // Where edges cross there is no point of ours yet. GLU needs one with an address that lasts,
    // so it joins the others in the same store.
    static void OnCrossing(const GLdouble* place, void**, GLfloat*, Vec2** made, Triangulator* work) {
        *made = &work->_points.emplace_back(Vec2{float(place[0]), float(place[1])});
    }
    static void OnEdge(GLboolean) {}  // whoever asks for edges gets single triangles, never fans or strips

    std::deque<Vec2> _points;  // they stay where they are
    std::vector<Vec2> _triangles;
};

}  // namespace

size_t Geometry::VertexCount() const {
    size_t count = Triangles.size();
    for (const std::vector<Vec2>& line : Lines) count += line.size() * 2;
    return count;
}

static void AddCurve(std::vector<Vec2>& line, const Segment& curve, float stepDistance) {
    constexpr float MostPieces = 512;
    Vec2 from = line.back();
    float around =
        Distance(from, curve.Control1) + Distance(curve.Control1, curve.Control2) + Distance(curve.Control2, curve.To);
    // The curve is no shorter than the straight way and no longer than the way by its controls, so
    // their mean is a fair estimate. With controls (0, 10) and (10, 10) between (0, 0) and (10, 0)
    // it is (30 + 10) / 2 = 20, which a step of 5 cuts into 4 pieces.
    float length = (around + Distance(from, curve.To)) / 2;
    // A curve of no length still gets one piece, and a tiny step cannot ask for more than 512.
    int pieces = curve.IsStraight ? 1 : int(std::clamp(std::ceil(length / stepDistance), 1.f, MostPieces));
    // Starts at 1 because the line already ends with the first point; the end is added below as
    // given, free of rounding.
    for (int piece = 1; piece < pieces; ++piece) {
        float t = float(piece) / float(pieces), u = 1 - t;
        line.push_back(from * (u * u * u) + curve.Control1 * (3 * u * u * t) + curve.Control2 * (3 * u * t * t) +
                       curve.To * (t * t * t));
    }
    line.push_back(curve.To);
}

static std::vector<Vec2> Flatten(const Contour& contour, float stepDistance) {
    std::vector<Vec2> line{contour.From};
    for (const Segment& segment : contour.Segments) AddCurve(line, segment, stepDistance);
    return line;
}

static Rect BoundsOf(const std::vector<std::vector<Vec2>>& lines, float margin) {
    // Starts from a real point, so there must be at least one line and the first must not be
    // empty.
    Vec2 min = lines.front().front(), max = min;
    for (const std::vector<Vec2>& line : lines) {
        for (Vec2 point : line) {
            min = {std::min(min.X, point.X), std::min(min.Y, point.Y)};
            max = {std::max(max.X, point.X), std::max(max.Y, point.Y)};
        }
    }
    return {min.X - margin, min.Y - margin, max.X - min.X + margin * 2, max.Y - min.Y + margin * 2};
}

// Half a disc on the end of a line.
static void AddCap(std::vector<Vec2>& triangles, Vec2 end, Vec2 before, float radius) {
    constexpr int Pieces = 4;
    Vec2 ahead = (end - before).Normalized() * radius, side{-ahead.Y, ahead.X};
    auto rim = [&](int piece) {
        float angle = Pi * float(piece) / Pieces;
        // Goes from one edge of the line at angle 0, over its tip at a quarter turn, to the other
        // edge at half a turn, in four triangles of 45 degrees each.
        return end + side * std::cos(angle) + ahead * std::sin(angle);
    };
    for (int piece = 0; piece < Pieces; ++piece) triangles.insert(triangles.end(), {end, rim(piece), rim(piece + 1)});
}

static Geometry FillOf(const Shape& shape, const std::vector<std::vector<Vec2>>& outlines) {
    constexpr float Hairline = 1e-3f;
    Geometry fill{shape.Fill, Triangulator::Cut(outlines, shape.IsEvenOdd), {}, Hairline, BoundsOf(outlines, 1)};
    // An outline that encloses nothing also leaves here without lines, so it has no vertices and
    // Tessellate drops it.
    if (shape.Fill.A < 1 || fill.Triangles.empty()) return fill;  // an edge would show through a sheer colour
    fill.Lines = outlines;
    // A fill closes open contours as well, so its edge has to lead back to the start.
    for (std::vector<Vec2>& line : fill.Lines) line.push_back(line.front());
    return fill;
}

static Geometry StrokeOf(const Shape& shape, std::vector<std::vector<Vec2>> outlines) {
    Geometry stroke{.Tint = shape.Stroke, .LineWidth = shape.StrokeWidth};
    // The margin leaves room for the width and for corners that stick out. It must be worked out
    // before the outlines are moved away.
    stroke.Bounds = BoundsOf(outlines, shape.StrokeWidth * 2);
    stroke.Lines = std::move(outlines);
    for (size_t i = 0; i < stroke.Lines.size(); ++i) {
        std::vector<Vec2>& line = stroke.Lines[i];
        // Line i belongs to contour i, because AddNode makes exactly one outline for each contour,
        // in the same order.
        if (shape.Contours[i].IsClosed) {
            // The line already ends on its first point: A B C A becomes A B C A B, which gives the
            // corner at A a join like the others.
            line.push_back(line[1]);  // once more round its first corner
        } else if (shape.HasRoundCaps) {
            AddCap(stroke.Triangles, line.front(), line[1], shape.StrokeWidth / 2);
            AddCap(stroke.Triangles, line.back(), line[line.size() - 2], shape.StrokeWidth / 2);
        }
    }
    return stroke;
}

static void AddNode(std::vector<Geometry>& geometries, const SceneNode& node, float stepDistance) {
    for (const Shape& shape : node.Shapes) {
        std::vector<std::vector<Vec2>> outlines;
        for (const Contour& contour : shape.Contours) outlines.push_back(Flatten(contour, stepDistance));
        // BoundsOf cannot work without a first point.
        if (outlines.empty()) continue;
        if (shape.Fill.A > 0) geometries.push_back(FillOf(shape, outlines));
        // The stroke takes the outlines over, so it has to come after the fill, which still needs
        // them.
        if (shape.Stroke.A > 0 && shape.StrokeWidth > 0) geometries.push_back(StrokeOf(shape, std::move(outlines)));
    }
    for (const SceneNode& child : node.Children) AddNode(geometries, child, stepDistance);
}

std::vector<Geometry> Tessellate(const SceneNode& scene, float stepDistance) {
    std::vector<Geometry> geometries;
    AddNode(geometries, scene, stepDistance);
    std::erase_if(geometries, [](const Geometry& geometry) { return geometry.VertexCount() == 0; });
    return geometries;
}

}  // namespace Vector
