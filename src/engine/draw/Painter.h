#pragma once
#include <span>
#include <vector>

#include "engine/draw/Batcher.h"
#include "engine/draw/Sprite.h"

struct Vertex {
    Vec2 Position;  // in the node's units
    Color Tint;
    Vec2 Uv;  // 0 to 1, from the texture's top left
};

// Collects triangles and hands them to the graphics card, batched by texture: what comes later lies on top.
class Painter {
public:
    // Everything is placed by this matrix until it is set again: from a node's units to screen pixels.
    void SetPlace(const Affine& toScreen) { _place = toScreen; }
    const Affine& Place() const { return _place; }
    void SetUnit(float pixels) { _unit = pixels; }  // of a canvas that isn't scaled: texts are sharpest in this scale
    float Unit() const { return _unit; }
    void SetTint(const Color& tint) { _tint = tint; }  // multiplies all colours: groups fade by it
    const Color& Tint() const { return _tint; }
    void SetGrey(bool grey) { _grey = grey; }

    // The part of the texture is given from its top left; without a texture it is a plain colour.
    void Quad(const TexturePtr& texture, const Rect& place, const Rect& uv, const Color& color);
    void DrawSprite(const Sprite& sprite, const Rect& place, const Color& color);  // stretched over place
    void DrawSliced(const Sprite& sprite, const Rect& place, const Color& color, bool fillCenter = true);
    void Fill(const Rect& place, const Color& color);
    void Line(std::span<const Vec2> points, float width, const Color& color);
    // Triangles in the node's units; every three indices are one.
    void Triangles(const TexturePtr& texture, std::span<const Vertex> vertices, std::span<const int> indices);

    // Cuts all that follows to a convex shape, given in the node's units; shapes within shapes cut together.
    void PushClip(std::span<const Vec2> convex);
    void PopClip();

    // One painting, on the screen or into a texture.
    void Begin(const TexturePtr& target, const Color& background, bool clear);
    void End();
    static void SetScreen(TexturePtr picture);        // what stands for the screen; none: the window
    static void Record(std::vector<Batch>* batches);  // paintings on the screen go there instead; null: no more
    int Batches() const { return _batches; }          // of the last painting

private:
    using Corner = Batch::Corner;
    Corner MakeCorner(Vec2 position, const uint8_t (&tint)[4], Vec2 uv) const;
    void TintBytes(const Color& color, uint8_t (&bytes)[4]) const;
    bool Unseen(const Color& color) const { return color.A * _tint.A <= 0; }
    void PutQuad(const Rect& place, const Rect& uv, const Color& color);
    Rect UseSprite(const Sprite& sprite);  // answers its part of the texture
    void Use(const TexturePtr& texture) { _texture = texture; }
    void Add(std::span<const Corner> corners, std::span<const int> indices);
    void AddClipped(std::span<const Corner> corners, std::span<const int> indices);
    static TexturePtr Colourless(const TexturePtr& texture, const Rect& part);  // in grey, made once

    Affine _place;
    float _unit = 1;
    Color _tint;
    bool _grey = false;
    int _batches = 0;
    TexturePtr _target, _texture;
    Batcher _batcher;
    std::vector<std::vector<Vec2>> _clips;  // in screen pixels, each already cut by those before
};
