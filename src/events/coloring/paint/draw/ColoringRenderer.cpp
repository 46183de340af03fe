/*
 * Puts the compositor's picture on screen: callers change fields of the material, and the next
 * Paint has the compositor bring the pixels up to date and draws them on the unit square. Three
 * effects write to that same material: a flash driven by a tween, paint that spreads through a
 * region frame by frame, and a mask over one region. Initialize must run before the highlighting
 * calls, since it adds the mask component that they go through.
 */
#include "events/coloring/paint/draw/ColoringRenderer.h"

#include <numbers>
#include <utility>

#include "engine/draw/Painter.h"
#include "engine/scene/Clock.h"

namespace ColorSubMoudle {

static constexpr Rect UnitSquare{-0.5f, -0.5f, 1, 1};

// --- The picture ----------------------------------------------------------------------------------------------------

void ColoringRenderer::Initialize(RegionMapPtr regionsTex, std::shared_ptr<RegionStatusTexture> coloringStatusTex,
                                  TexturePtr coloredTexture, TexturePtr hightlightTex, bool showHeightLight) {
    // The scale doubles as the picture's size in pixels, which Reach reads back. It has to be
    // worked out before regionsTex is moved into the material.
    Vec3 size{float(regionsTex->Width()), float(regionsTex->Height()), 1};
    if (Host().LocalScale() != size) Host().SetLocalScale(size);
    RegionMaterial& material = Material();
    material.MainTex = std::move(regionsTex);
    material.ColoredStatusTex = std::move(coloringStatusTex);
    material.OriginalImageTex = std::move(coloredTexture);
    material.HighlightTex = showHeightLight ? std::move(hightlightTex) : nullptr;
    if (!_highlightMask) _highlightMask = Host().Find("HighlightMask")->Add<ColoringRegionHighlightMask>(*this);
    SetHighlightMaskOff();
}

void ColoringRenderer::SetMaskOn(bool maskOn) { Host().Find("ItemMask")->SetActive(maskOn); }
void ColoringRenderer::HideBackground() { Host().Find("ImageWhiteBase")->SetActive(false); }
void ColoringRenderer::SetHighlightingMaskOn(int regionID) { _highlightMask->HighlightRegion(regionID); }
void ColoringRenderer::SetHighlightMaskOff() { _highlightMask->EndHighlighting(); }

void ColoringRenderer::StartSelectFlash(int flashReginId) {
    constexpr float Seconds = 1;
    constexpr Color Gold{1, 0.82f, 0.3f, 0};
    // An earlier flash would go on writing its alpha into the new one, and its completion would
    // clear it.
    _flash.Kill();
    Material().Flash = {flashReginId, Gold};
    // Half a sine wave: the alpha is 0 at angle 0, 1 at Pi / 2 and 0 again at Pi, where rounding
    // could leave the sine just below 0 without the clamp.
    _flash = Tween::Change(this, 0, Pi, Seconds,
                           [this](float angle) { Material().Flash.Tint.A = Clamp01(std::sin(angle)); });
    _flash.OnComplete([this] { Material().Flash = {}; });
}

void ColoringRenderer::Paint(Painter& painter) {
    const LiveTexture& picture = _compositor.Compose();
    if (!picture.Read().Empty()) painter.Quad(picture.ToDraw(), UnitSquare, {0, 0, 1, 1}, Tint);
}

// --- Spreading paint ------------------------------------------------------------------------------------------------

void ColoringAnimation::initialize(ColoringRenderer& renderer, int regionId) {
    _renderer = renderer;
    _regionId = regionId;
}

void ColoringAnimation::StartFrom(float x, float y, float regionSize, const Color& color, Action completion) {
    _initPos = {x, y};
    _targetWidth = regionSize;
    _color = color;
    _timeLeft = Duration;
    _completion = std::move(completion);
    _isSpreading = true;
    Reach(initWidth / 2);
}

void ColoringAnimation::OnFrame() {
    if (!_isSpreading) return;
    _timeLeft -= Clock::Instance().Delta();
    // With a Duration of 1 and 0.25 left, it reaches three quarters of the way from initWidth to
    // _targetWidth.
    if (_timeLeft > 0) return Reach(Lerp(initWidth, _targetWidth, 1 - _timeLeft / Duration));
    _isSpreading = false;
    // This alone repaints nothing: the paint stays in the picture until the region's look or a
    // veil over it changes.
    _renderer->Material().Spreads.erase(_regionId);
    // Emptied before it is called, so that a completion which calls StartFrom again doesn't lose
    // the new one.
    std::exchange(_completion, nullptr)();
}

// A round spot, around a square of this half-width: only so does it reach a region's far corner.
void ColoringAnimation::Reach(float width) {
    // A width of 0.1 on a picture 1000 pixels wide gives a radius of about 141 pixels.
    Vec2 pixels = _renderer->Host().LocalScale().Flat(), radius = pixels * (width * std::numbers::sqrt2_v<float>);
    _renderer->Material().Spreads[_regionId] = {(_initPos - UnitSquare.Min()) * pixels, radius, _color};
}

// --- One region stands out ------------------------------------------------------------------------------------------

void ColoringRegionHighlightMask::HighlightRegion(int regionIndex) {
    Host().SetActive(true);
    _renderer->Material().Mask.RegionId = regionIndex;
}

void ColoringRegionHighlightMask::EndHighlighting() {
    Host().SetActive(false);
    // Ids are made of 24 bits and so are never negative: -1 matches no region, and the compositor
    // repaints the last one without its veil.
    _renderer->Material().Mask.RegionId = -1;
}

void ColoringRegionHighlightMask::OnFrame() {
    // At a speed of 7 it takes a seventh of a second from 0 to 1; the product below then has the
    // alpha of _color itself.
    _transparency = Clamp01(_transparency + Clock::Instance().Delta() * animationSpeed);
    _renderer->Material().Mask.Tint = _color * Color{1, 1, 1, _transparency};
}

}  // namespace ColorSubMoudle
