/*
 * Paints a tessellated drawing by way of a picture that is kept between frames. Paint works out
 * where the drawing falls on the screen, and CanMoveTo tells whether the picture still fits there;
 * if not, DrawAt paints all the geometry anew and notes the place, the used part and the life of
 * the card. What reaches the screen is one quad with the used part of the picture.
 */
#include "engine/vector/VectorRenderer.h"

#include <numeric>

#include "engine/draw/Card.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"

static constexpr int PictureMargin = 256;  // pixels around the screen

// The margin counts on both sides: a screen of 1920 by 1080 needs a picture of 2432 by 1592.
static Vec2 SizeOfPicture() { return Screen::Instance().Size() + Vec2{PictureMargin, PictureMargin} * 2; }

// The upright rectangle around one that is placed so.
static Rect Placed(const Rect& area, const Affine& place) {
    Vec2 middle = place.Point(area.Center()).Flat();
    // Each axis adds its reach in X and in Y whatever its sign: a square of 10 turned by 45
    // degrees needs about 14.1 each way.
    Vec2 size{std::abs(place.AxisX.X) * area.Width + std::abs(place.AxisY.X) * area.Height,
              std::abs(place.AxisX.Y) * area.Width + std::abs(place.AxisY.Y) * area.Height};
    return {middle.X - size.X / 2, middle.Y - size.Y / 2, size.X, size.Y};
}

static void PaintGeometry(Painter& painter, const Vector::Geometry& geometry) {
    std::vector<Vertex> corners;
    for (Vec2 point : geometry.Triangles) corners.push_back({point, geometry.Tint, {}});
    // The triangles share no corners, so the indices simply count up.
    std::vector<int> indices(corners.size());
    std::iota(indices.begin(), indices.end(), 0);
    painter.Triangles(nullptr, corners, indices);
    for (const std::vector<Vec2>& line : geometry.Lines) painter.Line(line, geometry.LineWidth, geometry.Tint);
}

void VectorRenderer::SetDrawing(std::vector<Vector::Geometry> geometries, float unitsToOne) {
    _geometries = std::move(geometries);
    _unitsToOne = unitsToOne;
    // Without a place the next Paint must draw again; the picture itself stays and is reused.
    _drawnAt.reset();
}

bool VectorRenderer::CanMoveTo(const Affine& place) const {
    if (!_drawnAt || _cardLife != Card::Life()) return false;
    if (Vec2{float(_picture->Width()), float(_picture->Height())} != SizeOfPicture()) return false;
    Vec3 way = place.Origin - _drawnAt->Origin;
    // Any turn or change of scale needs a new drawing, as does a shift of 256 pixels or more,
    // where the margin is used up.
    return place.AxisX == _drawnAt->AxisX && place.AxisY == _drawnAt->AxisY &&
           std::max(std::abs(way.X), std::abs(way.Y)) < PictureMargin;
}

void VectorRenderer::DrawAt(const Affine& place) {
    Vec2 size = SizeOfPicture();
    if (!_picture || Vec2{float(_picture->Width()), float(_picture->Height())} != size) {
        _picture = Texture::ForDrawing(int(size.X), int(size.Y));
    }
    Painter painter;
    painter.Begin(_picture, {0, 0, 0, 0}, true);
    painter.SetPlace(Affine{.Origin = {PictureMargin, PictureMargin}} * place);
    // Starts inside out, so the first area sets both ends. If no geometry touches the picture the
    // width comes out negative, and Paint stops there.
    Vec2 min = size, max;
    for (const Vector::Geometry& geometry : _geometries) {
        Rect area = Placed(geometry.Bounds, painter.Place());
        if (!area.Overlaps({0, 0, size.X, size.Y})) continue;
        PaintGeometry(painter, geometry);
        // Rounded outwards to whole pixels and held within the picture, so the part grows with
        // each area and never shrinks.
        min = {std::clamp(std::floor(area.X), 0.f, min.X), std::clamp(std::floor(area.Y), 0.f, min.Y)};
        max = {std::clamp(std::ceil(area.Right()), max.X, size.X), std::clamp(std::ceil(area.Top()), max.Y, size.Y)};
    }
    painter.End();
    _drawnPart = {min.X, min.Y, max.X - min.X, max.Y - min.Y};
    _drawnAt = place;
    _cardLife = Card::Life();
}

void VectorRenderer::Paint(Painter& painter) {
    if (_geometries.empty()) return;
    // The drawing counts Y downwards and the node upwards, hence the minus. At 100 units to one, a
    // point at (200, 100) lies at (2, -1) of the node.
    Affine place = painter.Place() * Affine::Make({}, {}, {1 / _unitsToOne, -1 / _unitsToOne, 1});
    if (!CanMoveTo(place)) DrawAt(place);
    if (_drawnPart.Width <= 0) return;

    Vec3 way = place.Origin - _drawnAt->Origin;  // by whole pixels it stays sharp
    // Takes the margin off again: after a shift of 3.4 pixels the picture's corner goes to 3 - 256
    // = -253.
    painter.SetPlace({.Origin = {std::round(way.X) - PictureMargin, std::round(way.Y) - PictureMargin}});
    Vec2 size = SizeOfPicture();
    const Rect& part = _drawnPart;
    Rect uv{part.X / size.X, part.Top() / size.Y, part.Width / size.X, -part.Height / size.Y};
    painter.Quad(_picture, part, uv, Tint);
}
