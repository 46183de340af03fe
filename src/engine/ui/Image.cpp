/*
 * Shows a sprite whole, sliced, tiled or partly filled. Paint first settles the area; for a
 * partial fill it then makes convex pieces and has PaintWhole draw the full picture once behind
 * each of them. The fill thus cuts the picture and doesn't squeeze it. The preferred size comes
 * from the sprite, so a new sprite marks the layout.
 */
#include <array>

#include "engine/content/Content.h"
#include "engine/draw/Painter.h"
#include "engine/ui/Graphic.h"

void Image::SetSprite(SpritePtr sprite) {
    if (sprite == _sprite) return;
    _sprite = std::move(sprite);
    if (IsOnNode()) Host().MarkLayout();
}

void Image::SetSprite(const std::string& path) { SetSprite(Content::Instance().FindSprite(path)); }

void Image::SetNativeSize() {
    if (_sprite) Host().SetSize(_sprite->Size);
}

Vec2 Image::PreferredSize() const {
    if (!_sprite) return {};
    const Slices& border = _sprite->Border;
    // A sliced sprite can stretch, so it asks only for the room of its borders.
    return border.Any() ? Vec2(border.Left + border.Right, border.Top + border.Bottom) : _sprite->Size;
}

void Image::CopyLook(const Component& original) {
    Graphic::CopyLook(original);
    auto& from = static_cast<const Image&>(original);
    Shape = from.Shape;
    KeepAspect = from.KeepAspect;
    FillBy = from.FillBy;
    FillOrigin = from.FillOrigin;
    FillClockwise = from.FillClockwise;
    _sprite = from._sprite;
    _fill = from._fill;
}

// --- Painting -------------------------------------------------------------------------------------------------------

// The largest rectangle of those proportions, where the pivot holds it.
static Rect Fit(const Rect& area, Vec2 size, Vec2 pivot) {
    if (size.X <= 0 || size.Y <= 0) return area;
    // The smaller ratio lets both sides fit. A 50 by 50 sprite in 200 by 100 is doubled to 100 by
    // 100, and a pivot of 0.5 leaves 50 free on either side.
    Vec2 fitted = size * std::min(area.Width / size.X, area.Height / size.Y);
    Vec2 corner = area.Min() + (area.Size() - fitted) * pivot;
    return {corner.X, corner.Y, fitted.X, fitted.Y};
}

static std::array<Vec2, 4> Corners(const Rect& r) {
    return {r.Min(), Vec2{r.Right(), r.Y}, r.Max(), Vec2{r.X, r.Top()}};
}

// What a radial fill shows: a sector around a point of the area, in convex pieces.
static std::vector<std::vector<Vec2>> Sector(const Rect& area, Image::Fill by, int origin, bool clockwise, float fill) {
    static constexpr Vec2 Sides[] = {{0.5f, 0}, {1, 0.5f}, {0.5f, 1}, {0, 0.5f}};  // bottom, right, top, left
    static constexpr Vec2 CornerPoints[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    Vec2 middle{0.5f, 0.5f};
    // Angles run counter-clockwise from the right, so origin 0 starts at the bottom. The half and
    // quarter fills turn this start to the side of the area where their sweep begins: a clockwise
    // half from the bottom goes from 180 to 0 degrees, through the top.
    float whole = 360, from = -90 + 90 * float(origin & 3);
    if (by == Image::Fill::Radial180) {
        middle = Sides[origin & 3];
        whole = 180;
        from += clockwise ? 270 : 90;
    } else if (by == Image::Fill::Radial90) {
        middle = CornerPoints[origin & 3];
        whole = 90;
        from += clockwise ? 180 : 90;
    }
    constexpr int Steps = 4;
    std::vector<std::vector<Vec2>> pieces;
    float sweep = whole * fill * (clockwise ? -1.f : 1.f);
    // A sector of more than 180 degrees isn't convex, but either half of it is.
    for (int half : {0, 1}) {
        std::vector<Vec2> piece{area.Min() + area.Size() * middle};
        for (int i = 0; i <= Steps; ++i) {
            float angle = (from + sweep * (float(half) + float(i) / Steps) / 2) * ToRadians;
            // Points are in parts of the area, so the sector stretches with it. Even at the
            // largest step of 45 degrees, the line between two points at distance 3 passes 2.77
            // from the middle, beyond the farthest corner.
            Vec2 edge = middle + Vec2(std::cos(angle), std::sin(angle)) * 3;  // well outside of the area
            piece.push_back(area.Min() + area.Size() * edge);
        }
        pieces.push_back(std::move(piece));
    }
    return pieces;
}

void Image::PaintWhole(Painter& painter, const Rect& place) const {
    if (!_sprite) return painter.Fill(place, Tint);
    // Tiles start at the bottom left, and the clip cuts the last ones. A sprite below one unit
    // isn't tiled, as the loops would take tiny steps or not move on at all.
    if (Shape == Style::Tiled && _sprite->Size.X >= 1 && _sprite->Size.Y >= 1) {
        painter.PushClip(Corners(place));
        for (float y = place.Y; y < place.Top(); y += _sprite->Size.Y) {
            for (float x = place.X; x < place.Right(); x += _sprite->Size.X) {
                painter.DrawSprite(*_sprite, {x, y, _sprite->Size.X, _sprite->Size.Y}, Tint);
            }
        }
        return painter.PopClip();
    }
    if (_sprite->Border.Any()) return painter.DrawSliced(*_sprite, place, Tint);
    painter.DrawSprite(*_sprite, place, Tint);
}

void Image::Paint(Painter& painter) {
    Rect area = Host().Area();
    if (KeepAspect && _sprite) area = Fit(area, _sprite->Size, Host().Layout().Pivot);
    if (Shape != Style::Filled || _fill >= 1) return PaintWhole(painter, area);
    if (_fill <= 0) return;

    std::vector<std::vector<Vec2>> pieces;
    if (FillBy == Fill::Horizontal || FillBy == Fill::Vertical) {
        Rect part = area;
        float& length = FillBy == Fill::Horizontal ? part.Width : part.Height;
        // At a width of 200 and a fill of 0.25, 150 is cut off and 50 stays. Origin 1 moves that
        // rest by 150, to the right or top end.
        float cut = length * (1 - _fill);
        length -= cut;
        if (FillOrigin == 1) (FillBy == Fill::Horizontal ? part.X : part.Y) += cut;
        auto corners = Corners(part);
        pieces.emplace_back(corners.begin(), corners.end());
    } else {
        pieces = Sector(area, FillBy, FillOrigin, FillClockwise, _fill);
    }
    for (auto& piece : pieces) {
        painter.PushClip(piece);
        PaintWhole(painter, area);
        painter.PopClip();
    }
}
