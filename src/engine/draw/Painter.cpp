/*
 * Turns quads, sprites, lines and free triangles into tinted corners in the target's coordinates
 * and gathers them in batches, which are drawn or recorded at the end. Between Begin and End a
 * shape first chooses its texture, then its corners pass through the current place and tint, and
 * Add cuts them by the innermost clip and appends them to a batch. Clips are stored already
 * transformed and cut by the outer ones, so the last alone decides. While grey is on, textures are
 * swapped for colourless copies kept with the original. The screen target and the recording are
 * shared by all painters.
 */
#include "engine/draw/Painter.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <array>

#include "engine/core/Log.h"
#include "engine/draw/Card.h"

// --- A painting -----------------------------------------------------------------------------------------------------

static TexturePtr s_screen;
// While set, batches for the screen are appended here instead of being drawn. It isn't owned, so
// it must live until Record is called with another.
static std::vector<Batch>* s_record;

void Painter::SetScreen(TexturePtr picture) { s_screen = std::move(picture); }
void Painter::Record(std::vector<Batch>* batches) { s_record = batches; }

void Painter::Begin(const TexturePtr& target, const Color& background, bool clear) {
    // Without a target and a screen picture this stays null, which for SDL means the window
    // itself.
    _target = target ? target : s_screen;
    _texture = nullptr;
    _place = {};
    _tint = {};
    _grey = false;
    _batches = 0;
    _clips.clear();
    SDL_Renderer* renderer = Card::Renderer();
    // Without a renderer the state is still set up, so shapes can be gathered and recorded.
    if (!renderer || !clear) return;
    SDL_SetRenderTarget(renderer, _target ? _target->Inner().OnCard() : nullptr);
    uint8_t tint[4];
    // Needs the reset of tint and grey above, or the background would take on the colours of the
    // last painting.
    TintBytes(background, tint);
    SDL_SetRenderDrawColor(renderer, tint[0], tint[1], tint[2], tint[3]);
    SDL_RenderClear(renderer);
}

void Painter::End() {
    std::vector<Batch> batches = _batcher.Take();
    _batches = int(batches.size());
    // Paintings into other pictures are drawn even while recording, since the screen's batches may
    // use the result.
    if (s_record && _target == s_screen) {
        s_record->insert(s_record->end(), batches.begin(), batches.end());
    } else if (SDL_Renderer* renderer = batches.empty() ? nullptr : Card::Renderer()) {
        SDL_Texture* target = _target ? _target->Inner().OnCard() : nullptr;
        // Making a grey copy during this painting runs another painter, which moves the render
        // target; so it is checked here and not taken over from Begin.
        if (SDL_GetRenderTarget(renderer) != target) SDL_SetRenderTarget(renderer, target);
        SDL_SetRenderDrawBlendMode(renderer, SDL_BlendMode(Card::BlendMode()));
        for (const Batch& batch : batches) batch.Draw();
    }
    _target = _texture = nullptr;
}

static Rect Whole(const TexturePtr& texture) { return {0, 0, float(texture->Width()), float(texture->Height())}; }

// Gives a grey copy of one part of a picture, with the size of that part. Copies are kept by part,
// so the costly reading back happens once per part and version.
TexturePtr Painter::Colourless(const TexturePtr& texture, const Rect& part) {
    Texture::Data& data = texture->Inner();
    if (data.Colourless) return texture;
    // A new version makes old copies stale, as when a LiveTexture reports a change. Pictures that
    // are drawn into get no lasting copy at all.
    if (data.GreyVersion != data.Version || data.ForDrawing) data.Greys.clear();
    data.GreyVersion = data.Version;
    // The reference stays good while the copy is painted: the painter below isn't grey, so it
    // doesn't come back here and touch the map.
    TexturePtr& grey = data.Greys[{int(part.X), int(part.Y), int(part.Width), int(part.Height)}];
    if (grey) return grey;
    TexturePtr copy = Texture::ForDrawing(int(part.Width), int(part.Height));
    Painter painter;
    painter.Begin(copy, {0, 0, 0, 0}, true);
    // The whole picture is shifted so that the part covers the copy: a part at X 32 puts the quad
    // at -32. Without a place y runs down the target, so v is turned round to keep the picture
    // upright.
    painter.Quad(texture, {-part.X, -part.Y, Whole(texture).Width, Whole(texture).Height}, {0, 1, 1, -1}, {});
    painter.End();
    Pixels pixels = copy->Read();
    constexpr int darkest[] = {0x5E, 0x4A, 0x62}, lightest[] = {0xF4, 0xEE, 0xF3};  // warm greys: the look has no black
    for (size_t at = 0; at < pixels.Bytes.size(); at += 4) {
        uint8_t* p = &pixels.Bytes[at];
        // The weights add up to 256, so the shift brings the sum back to 0 to 255.
        const int light = (p[0] * 77 + p[1] * 151 + p[2] * 28) >> 8;
        for (int i = 0; i < 3; ++i) {
            // The light already contains the alpha, the dark end has to be multiplied by it.
            // Opaque black gives 0x5E for red, opaque white 0xF4, and a fully clear pixel stays 0.
            p[i] = uint8_t((darkest[i] * p[3] + light * (lightest[i] - darkest[i])) / 255);
        }
    }
    return grey = Texture::FromPixels(std::move(pixels));
}

// --- Shapes ---------------------------------------------------------------------------------------------------------

void Painter::TintBytes(const Color& color, uint8_t (&bytes)[4]) const {
    // Colours leave here multiplied by their alpha: full red at alpha 0.5 becomes 128, 0, 0, 128.
    // Clamping each part first keeps it from exceeding the alpha.
    Color c = color * _tint;
    if (_grey) c.R = c.G = c.B = c.R * 0.3f + c.G * 0.59f + c.B * 0.11f;
    float alpha = Clamp01(c.A) * 255;
    bytes[0] = uint8_t(Clamp01(c.R) * alpha + 0.5f);
    bytes[1] = uint8_t(Clamp01(c.G) * alpha + 0.5f);
    bytes[2] = uint8_t(Clamp01(c.B) * alpha + 0.5f);
    bytes[3] = uint8_t(alpha + 0.5f);
}

// Applies the place at once, so a later change of it doesn't move corners already added. Texture
// coordinates beyond 0 to 1 are clamped, so a picture doesn't repeat.
Painter::Corner Painter::MakeCorner(Vec2 position, const uint8_t (&tint)[4], Vec2 uv) const {
    return {_place.Origin.X + _place.AxisX.X * position.X + _place.AxisY.X * position.Y,
            _place.Origin.Y + _place.AxisX.Y * position.X + _place.AxisY.Y * position.Y,
            {tint[0], tint[1], tint[2], tint[3]},
            Clamp01(uv.X),
            Clamp01(uv.Y)};
}

// Two triangles that share the diagonal from corner 0 to corner 2.
static const int s_quad[] = {0, 1, 2, 0, 2, 3};

void Painter::Quad(const TexturePtr& texture, const Rect& place, const Rect& uv, const Color& color) {
    // Comes before the texture is chosen, so an unseen quad causes no grey copy.
    if (Unseen(color)) return;
    Use(_grey && texture ? Colourless(texture, Whole(texture)) : texture);
    PutQuad(place, uv, color);
}

// The caller must have chosen the texture. The first v belongs to the top edge, because places
// count upwards and pictures downwards.
void Painter::PutQuad(const Rect& place, const Rect& uv, const Color& color) {
    uint8_t tint[4];
    TintBytes(color, tint);
    float left = place.X, right = place.Right(), bottom = place.Y, top = place.Top();
    float u = uv.X, u2 = uv.Right(), v = uv.Y, v2 = uv.Top();
    Corner corners[] = {MakeCorner({left, top}, tint, {u, v}), MakeCorner({right, top}, tint, {u2, v}),
                        MakeCorner({right, bottom}, tint, {u2, v2}), MakeCorner({left, bottom}, tint, {u, v2})};
    Add(corners, s_quad);
}

void Painter::Fill(const Rect& place, const Color& color) { Quad(nullptr, place, {}, color); }

Rect Painter::UseSprite(const Sprite& sprite) {
    // Just the sprite's part is copied, so in the grey picture it spans the full 0 to 1.
    if (_grey && !sprite.Picture->Inner().Colourless) {
        Use(Colourless(sprite.Picture, sprite.Part));
        return {0, 0, 1, 1};
    }
    Use(sprite.Picture);
    // In a picture 256 wide, a part at 128 with width 64 gives u 0.5 and width 0.25. The lower
    // bound of 1 prevents a division by zero.
    float w = 1.f / float(std::max(1, sprite.Picture->Width())), h = 1.f / float(std::max(1, sprite.Picture->Height()));
    return {sprite.Part.X * w, sprite.Part.Y * h, sprite.Part.Width * w, sprite.Part.Height * h};
}

void Painter::DrawSprite(const Sprite& sprite, const Rect& place, const Color& color) {
    if (Unseen(color) || !sprite.Picture || sprite.Size.X <= 0 || sprite.Size.Y <= 0) return;
    float kx = place.Width / sprite.Size.X, ky = place.Height / sprite.Size.Y;
    const Rect& inset = sprite.Inset;
    Rect uv = UseSprite(sprite);
    // The inset is the area of the sprite that its pixels cover. For a size of 100 drawn 200 wide,
    // an inset from 10 with width 80 begins at 20 and is 160 wide.
    PutQuad({place.X + inset.X * kx, place.Y + inset.Y * ky, inset.Width * kx, inset.Height * ky}, uv, color);
}

namespace {
// Where the four lines of a nine-patch stand along one axis, on the screen and in the texture.
struct PatchLines {
    std::array<float, 4> Place, Uv;

    PatchLines(float from, float length, float size, float low, float high, float inset, float insetLength, float uv,
               float uvLength) {
        // Borders that don't fit are squeezed: two of 20 in a length of 30 become 15 each, and the
        // middle vanishes.
        float shrink = low + high > std::abs(length) ? std::abs(length) / (low + high) : 1;
        // A negative length mirrors the patch, so its borders must run backwards as well.
        if (length < 0) shrink = -shrink;
        for (size_t i = 0; i < 4; ++i) {
            float source = std::array{0.f, low, size - high, size}[i];
            // Outside the inset there are no pixels to show, so the lines move to its edge.
            source = std::clamp(source, inset, inset + insetLength);
            Uv[i] = uv + uvLength * (insetLength > 0 ? (source - inset) / insetLength : 0);
            float middle = size - low - high;
            if (source <= low) {
                Place[i] = from + source * shrink;
            } else if (source >= size - high) {
                Place[i] = from + length - (size - source) * shrink;
            } else {
                // The middle stretches over what the borders leave. With size 100, borders of 20
                // and length 220, a line moved to 30 lands at 20 + 10/60 * 180 = 50. Getting here
                // means low < source < size - high, so middle is above zero.
                Place[i] = from + low * shrink + (source - low) / middle * (length - (low + high) * shrink);
            }
        }
    }
};
}  // namespace

void Painter::DrawSliced(const Sprite& sprite, const Rect& place, const Color& color, bool fillCenter) {
    // Without borders the hollow form can't take this short way, as a plain sprite would fill the
    // centre.
    if (!sprite.Border.Any() && fillCenter) return DrawSprite(sprite, place, color);
    if (Unseen(color) || !sprite.Picture) return;
    uint8_t tint[4];
    TintBytes(color, tint);
    Rect uv = UseSprite(sprite);
    const Slices& border = sprite.Border;
    const Rect& inset = sprite.Inset;
    PatchLines across(place.X, place.Width, sprite.Size.X, border.Left, border.Right, inset.X, inset.Width, uv.X,
                      uv.Width);
    // Starts at the far end of v and goes back, since the rows are built from the bottom up.
    PatchLines up(place.Y, place.Height, sprite.Size.Y, border.Bottom, border.Top, inset.Y, inset.Height, uv.Top(),
                  -uv.Height);
    Corner corners[16];
    for (size_t i = 0; i < 16; ++i) {
        corners[i] = MakeCorner({across.Place[i % 4], up.Place[i / 4]}, tint, {across.Uv[i % 4], up.Uv[i / 4]});
    }
    // Nine cells with two triangles each.
    int indices[54], count = 0;
    for (int cell = 0; cell < 9; ++cell) {
        if (cell == 4 && !fillCenter) continue;
        // The corners form rows of four: cell 5 starts at 6 and uses 6, 7, 11 and 10.
        int first = cell / 3 * 4 + cell % 3;
        for (int corner : {first, first + 1, first + 5, first, first + 5, first + 4}) indices[count++] = corner;
    }
    Add(corners, {indices, size_t(count)});
}

// Indices count from the first of these vertices; Add moves them to their place in the batch.
void Painter::Triangles(const TexturePtr& texture, std::span<const Vertex> vertices, std::span<const int> indices) {
    Use(_grey && texture ? Colourless(texture, Whole(texture)) : texture);
    std::vector<Corner> corners;
    corners.reserve(vertices.size());
    for (const Vertex& vertex : vertices) {
        uint8_t tint[4];
        TintBytes(vertex.Tint, tint);
        corners.push_back(MakeCorner(vertex.Position, tint, vertex.Uv));
    }
    Add(corners, indices);
}

void Painter::Line(std::span<const Vec2> points, float width, const Color& color) {
    if (points.size() < 2 || width <= 0) return;
    // Across the line stand four vertices: its two edges are one pixel wide and fade out.
    float scale =
        std::max(1e-6f, std::sqrt(std::abs(_place.AxisX.X * _place.AxisY.Y - _place.AxisX.Y * _place.AxisY.X)));
    // One pixel in local units, with the fade centred on the true edge: a width of 4 at scale 2 is
    // solid up to 1.75 and gone at 2.25.
    float soft = 1 / scale, half = std::max(0.f, width / 2 - soft / 2);
    Color clear = color;
    clear.A = 0;
    std::vector<Vertex> vertices;
    std::vector<int> indices;
    for (size_t i = 0; i < points.size(); ++i) {
        Vec2 in = i > 0 ? (points[i] - points[i - 1]).Normalized() : Vec2();
        Vec2 out = i + 1 < points.size() ? (points[i + 1] - points[i]).Normalized() : in;
        // The first point has no way in, and a repeated point has no direction, so each side
        // borrows from the other.
        if (in == Vec2()) in = out;
        if (out == Vec2()) out = in;
        Vec2 along = (in + out).Normalized();
        // Where the line turns straight back, the two directions cancel out.
        if (along == Vec2()) along = in;
        Vec2 side{-along.Y, along.X};
        // The cosine of half the bend. Dividing by it keeps the width constant round a corner: at
        // a right angle it is 0.71 and the side grows 1.41 times. The lower bound limits that to
        // about 2.9 times.
        float turn = std::max(0.35f, side.X * -in.Y + side.Y * in.X);  // a sharp corner is cut short
        int first = int(vertices.size());
        for (float at : {-half - soft, -half, half, half + soft}) {
            vertices.push_back({points[i] + side * (at / turn), std::abs(at) > half ? clear : color, {}});
        }
        if (i == 0) continue;
        // Three strips join this point's four vertices to the four of the point before: fade,
        // core, fade.
        for (int k = first - 4; k < first - 1; ++k) {
            for (int corner : {k, k + 1, k + 5, k, k + 5, k + 4}) indices.push_back(corner);
        }
    }
    Triangles(nullptr, vertices, indices);
}

// --- Clips ----------------------------------------------------------------------------------------------------------

// How far a point lies on the inner side of an edge of a clip, times the edge's length.
static float Inside(Vec2 from, Vec2 to, float x, float y) {
    // Zero or more is inside, which holds because PushClip gives its shapes one direction of
    // turning. For the edge from (0,0) to (10,0) the point (5,2) gives 20.
    return (to.X - from.X) * (y - from.Y) - (to.Y - from.Y) * (x - from.X);
}

// The part of a convex polygon that lies on the inner side of an edge.
template <class Point, class Between>
static void CutBy(Vec2 from, Vec2 to, const std::vector<Point>& polygon, std::vector<Point>& cut, Between between) {
    // The result is built apart from the input, so the two must be different vectors.
    cut.clear();
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Point &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
        float da = Inside(from, to, a.X, a.Y), db = Inside(from, to, b.X, b.Y);
        if (da >= 0) cut.push_back(a);
        // The signs differ, so the divisor isn't zero. Distances of 6 and -2 put the new point at
        // 0.75 of the way from a to b.
        if ((da < 0) != (db < 0)) cut.push_back(between(a, b, da / (da - db)));
    }
}

// Stores the clip in the target's coordinates, already cut by the one around it; later changes of
// place leave it where it is.
void Painter::PushClip(std::span<const Vec2> convex) {
    std::vector<Vec2> shape, cut;
    for (Vec2 point : convex) shape.push_back(_place.Point(point).Flat());
    float area = 0;
    for (size_t i = 0; i < shape.size(); ++i) {
        Vec2 a = shape[i], b = shape[(i + 1) % shape.size()];
        area += a.X * b.Y - a.Y * b.X;
    }
    // A place that mirrors turns the corners the other way round, and Inside would then take the
    // outside for the inside.
    if (area < 0) std::reverse(shape.begin(), shape.end());
    // A clip without area becomes empty, and Add draws nothing under an empty clip.
    if (std::abs(area) < 1e-3f) shape.clear();
    if (!_clips.empty()) {
        const std::vector<Vec2>& outer = _clips.back();
        for (size_t i = 0; i < outer.size(); ++i) {
            CutBy(outer[i], outer[(i + 1) % outer.size()], shape, cut,
                  [](Vec2 a, Vec2 b, float t) { return Lerp(a, b, t); });
            std::swap(shape, cut);
        }
        // An empty outer clip has no edges to cut by, so the loop alone would let the whole shape
        // through.
        if (outer.empty()) shape.clear();
    }
    // Pushed even when empty, so that each PopClip still removes the clip it belongs to.
    _clips.push_back(std::move(shape));
}

void Painter::PopClip() {
    if (!_clips.empty()) _clips.pop_back();
}

void Painter::Add(std::span<const Corner> corners, std::span<const int> indices) {
    if (corners.empty()) return;
    if (!_clips.empty()) {
        const std::vector<Vec2>& clip = _clips.back();
        if (clip.empty()) return;
        bool cut = false;
        for (size_t i = 0; i < clip.size(); ++i) {
            Vec2 from = clip[i], to = clip[(i + 1) % clip.size()];
            auto inside = std::ranges::count_if(
                corners, [&](const Corner& corner) { return Inside(from, to, corner.X, corner.Y) >= 0; });
            // Outside one edge altogether means outside the clip, as it is convex.
            if (inside == 0) return;
            cut |= size_t(inside) < corners.size();
        }
        // Shapes that lie wholly inside skip the cutting and keep their shared corners.
        if (cut) return AddClipped(corners, indices);
    }
    Batch& batch = _batcher.Place(_texture, corners);
    // Read before inserting: after 8 corners, the indices 0, 1, 2 become 8, 9, 10.
    int first = int(batch.Corners.size());
    batch.Corners.insert(batch.Corners.end(), corners.begin(), corners.end());
    for (int index : indices) batch.Indices.push_back(first + index);
}

// Cuts each triangle by itself. The corners are already transformed, so position, texture and tint
// can be blended evenly along an edge.
void Painter::AddClipped(std::span<const Corner> corners, std::span<const int> indices) {
    const std::vector<Vec2>& clip = _clips.back();
    std::vector<Corner> shape, cut;
    auto between = [](const Corner& a, const Corner& b, float t) {
        Corner corner{Lerp(a.X, b.X, t), Lerp(a.Y, b.Y, t), {}, Lerp(a.U, b.U, t), Lerp(a.V, b.V, t)};
        for (size_t i = 0; i < 4; ++i) corner.Tint[i] = uint8_t(Lerp(a.Tint[i], b.Tint[i], t) + 0.5f);
        return corner;
    };
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        shape.assign({corners[size_t(indices[i])], corners[size_t(indices[i + 1])], corners[size_t(indices[i + 2])]});
        // Each edge cuts what the one before left over; once nothing remains, the triangle is
        // skipped.
        for (size_t edge = 0; edge < clip.size() && !shape.empty(); ++edge) {
            CutBy(clip[edge], clip[(edge + 1) % clip.size()], shape, cut, between);
            std::swap(shape, cut);
        }
        if (shape.empty()) continue;
        Batch& batch = _batcher.Place(_texture, shape);
        int first = int(batch.Corners.size());
        batch.Corners.insert(batch.Corners.end(), shape.begin(), shape.end());
        // What is left is convex, so a fan from its first corner fills it: five corners give three
        // triangles.
        for (int corner = 2; corner < int(shape.size()); ++corner) {
            for (int index : {first, first + corner - 1, first + corner}) batch.Indices.push_back(index);
        }
    }
}
