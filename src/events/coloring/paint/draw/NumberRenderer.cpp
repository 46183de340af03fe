/*
 * Draws a region's number centred on its node, as long as the node has a greater Z than the
 * nearest camera found above it, or no camera was found. SetValue drops the text that was set, and
 * Paint sets it again when it is next visible, at one font size that is then scaled to the wanted
 * height.
 */
#include "events/coloring/paint/draw/NumberRenderer.h"

#include <string>

#include "engine/draw/Painter.h"
#include "events/coloring/paint/draw/ColoringRenderer.h"

namespace ColorSubMoudle {

void NumberRenderer::OnCreate() {
    Host().Layer = PictureLayer;
    for (Ref<Node> above = Host().Parent(); above && !_camera; above = above->Parent()) {
        _camera = above->Get<Camera>("ColorCamera");
    }
}

void NumberRenderer::SetValue(int number) {
    _number = number;
    _text.reset();
}

bool NumberRenderer::IsInFrontOfCamera() const {
    return !_camera || Host().Position().Z > _camera->Host().Position().Z;
}

float NumberRenderer::Height() const {
    constexpr float Tallest = 48;  // the sky's number would be all that one sees of it
    // A size of 200 gives a height of 20; from 480 on it stays at 48.
    return std::min(_size / SizeOfOneUnit, Tallest);
}

Rect NumberRenderer::Bounds() const { return {-Height(), -Height(), Height() * 2, Height() * 2}; }

void NumberRenderer::Paint(Painter& painter) {
    constexpr float SetSize = 32;
    if (!IsInFrontOfCamera()) return;
    if (!_text) _text = Fonts::Set(std::to_string(_number), {.Size = SetSize, .Tint = Color::Hex(0x5f4d70)});
    float scale = Height() / SetSize;
    painter.SetPlace(painter.Place() * Affine::Make({}, {}, {scale, scale, 1}));
    _text->Paint(painter, {-_text->Size.X / 2, _text->Size.Y / 2}, Tint);
}

}  // namespace ColorSubMoudle
