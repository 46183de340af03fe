#pragma once
#include <span>
#include <vector>

#include "engine/draw/Sprite.h"

struct Vertex {
    Vec2 Position;  // in screen pixels, from the top left
    Color Tint;
    Vec2 Uv;  // 0 to 1
};

// Collects triangles and hands them to the graphics card, batched by texture, in the order they come.
class Painter {
public:
    // Everything is placed by this matrix until it is set again: from a node's units to screen pixels.
    void SetPlace(const Affine& toScreen) { _place = toScreen; }
    void SetTint(const Color& tint) { _tint = tint; }  // multiplies all colours: groups fade by it
    void SetGrey(bool grey) { _grey = grey; }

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
    int Batches() const { return _batches; }  // of the last painting

private:
    void Flush();
    TexturePtr Colourless(const TexturePtr& texture);  // the same in grey, made once

    Affine _place;
    Color _tint;
    bool _grey = false;
    int _batches = 0;
    TexturePtr _target, _texture;
    std::vector<Vertex> _vertices;
    std::vector<int> _indices;
    std::vector<std::vector<Vec2>> _clips;  // in screen pixels, each already cut by those before
};
