/*
 * Draws the simple graphics and copies the looks of components. A picture is one textured quad,
 * while a spotlight builds a mesh around its hole: Outline gives a ring of points, and Paint
 * stretches each point into a soft and a fully dark band. The hit test uses the same centre and
 * half size in the node's units, so the hole that is seen is also the one that lets hits through.
 * Each CopyLook casts without a check, so the original must be of the same class.
 */
#include "engine/ui/Graphic.h"

#include "engine/draw/Painter.h"

void Graphic::CopyLook(const Component& original) {
    auto& from = static_cast<const Graphic&>(original);
    Tint = from.Tint;
    TakesHits = from.TakesHits;
    Grey = from.Grey;
}

void Mask::CopyLook(const Component& original) { ShowsGraphic = static_cast<const Mask&>(original).ShowsGraphic; }

void CanvasGroup::CopyLook(const Component& original) {
    auto& from = static_cast<const CanvasGroup&>(original);
    Alpha = from.Alpha;
    Interactable = from.Interactable;
    BlocksHits = from.BlocksHits;
    IgnoreParents = from.IgnoreParents;
}

// --- RawImage -------------------------------------------------------------------------------------------------------

void RawImage::Paint(Painter& painter) {
    if (Picture) return painter.Quad(Picture, Host().Area(), Uv, Tint);
    painter.Fill(Host().Area(), Tint);
}

void RawImage::CopyLook(const Component& original) {
    Graphic::CopyLook(original);
    auto& from = static_cast<const RawImage&>(original);
    Picture = from.Picture;
    Uv = from.Uv;
}

// --- Spotlight ------------------------------------------------------------------------------------------------------

// The hole's outline as a ring of points, each with the direction in which the dark lies.
static std::vector<std::pair<Vec2, Vec2>> Outline(Spotlight::Shape hole, Vec2 halfSize) {
    constexpr int Steps = 64;
    std::vector<std::pair<Vec2, Vec2>> ring;
    for (int i = 0; i < Steps; ++i) {
        float angle = (float(i) + 0.5f) * 2 * Pi / Steps;  // never straight along an axis: each belongs to one corner
        Vec2 outwards{std::cos(angle), std::sin(angle)};
        // A rectangle puts 16 neighbouring points on each corner, differing only in direction. The
        // soft edge therefore fans out around the corners and runs straight along the sides.
        Vec2 corner{std::copysign(halfSize.X, outwards.X), std::copysign(halfSize.Y, outwards.Y)};
        ring.emplace_back(hole == Spotlight::Shape::Round ? halfSize * outwards : corner, outwards);
    }
    return ring;
}

void Spotlight::Paint(Painter& painter) {
    Rect area = Host().Area();
    if (Hole == Shape::None) return painter.Fill(area, Tint);
    // Longer than the way from the hole to the farthest corner, as long as the area holds the
    // node's origin. The outer ring then lies outside the area.
    float far = area.Size().Length() + Center.Length() + HalfSize.Length() + SoftEdge;
    std::vector<Vertex> vertices;
    std::vector<int> indices;
    auto ring = Outline(Hole, HalfSize);
    int count = int(ring.size());
    // The clear colour keeps the tint's red, green and blue, so only the opacity changes across
    // the soft edge.
    Color clear = Tint;
    clear.A = 0;
    for (int i = 0; i < count; ++i) {
        auto [edge, outwards] = ring[size_t(i)];
        vertices.push_back({Center + edge, clear, {}});
        vertices.push_back({Center + edge + outwards * SoftEdge, Tint, {}});
        vertices.push_back({Center + edge + outwards * far, Tint, {}});
        // Each point owns three vertices, and the remainder joins the last point to the first:
        // after 63 comes 0.
        int here = i * 3, next = (i + 1) % count * 3;
        for (int band : {0, 1}) {
            int a = here + band, b = next + band;
            indices.insert(indices.end(), {a, a + 1, b, b, a + 1, b + 1});
        }
    }
    Vec2 corners[] = {area.Min(), {area.Right(), area.Y}, area.Max(), {area.X, area.Top()}};
    // The dark band reaches far beyond the node, so it is cut to the area.
    painter.PushClip(corners);
    painter.Triangles(nullptr, vertices, indices);
    painter.PopClip();
}

bool Spotlight::TakesHit(Vec2 screen) {
    if (Hole == Shape::None || HoleTakesHits) return true;
    auto canvas = OnCanvas();
    if (!canvas) return true;
    Vec2 away = canvas->ScreenToLocal(Host(), screen) - Center;
    // Measured in half sizes, an ellipse becomes a circle of radius 1. With a half size of 100 by
    // 50, a point 60 and 30 away gives 0.6 and 0.6, whose length of 0.85 is inside. The lower
    // bound avoids dividing by zero.
    Vec2 part{away.X / std::max(HalfSize.X, 1e-3f), away.Y / std::max(HalfSize.Y, 1e-3f)};
    bool inHole = Hole == Shape::Round ? part.Length() <= 1 : std::max(std::abs(part.X), std::abs(part.Y)) <= 1;
    return !inHole;
}

void Spotlight::CopyLook(const Component& original) {
    Graphic::CopyLook(original);
    auto& from = static_cast<const Spotlight&>(original);
    Hole = from.Hole;
    Center = from.Center;
    HalfSize = from.HalfSize;
    SoftEdge = from.SoftEdge;
    HoleTakesHits = from.HoleTakesHits;
}
