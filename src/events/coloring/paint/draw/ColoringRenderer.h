#pragma once
#include "engine/draw/Camera.h"
#include "engine/motion/Tween.h"
#include "events/coloring/paint/draw/RegionCompositor.h"

namespace ColorSubMoudle {

constexpr int PictureLayer = 12;  // what the camera of the play area sees, and no other

class ColoringRegionHighlightMask;

// Draws the regions of the opened picture on a square of one unit, which it scales to the picture's size.
class ColoringRenderer : public Renderer {
public:
    void Initialize(RegionMapPtr regionsTex, std::shared_ptr<RegionStatusTexture> coloringStatusTex,
                    TexturePtr coloredTexture, TexturePtr hightlightTex, bool showHeightLight);
    RegionMaterial& Material() { return _compositor.Material; }
    const Pixels& Shown() { return _compositor.Compose().Read(); }

    void SetFinished(bool isFinished) { Material().IsFinished = isFinished; }
    void ResetHighlightTexture() { Material().HighlightTex = nullptr; }
    void SetMaskOn(bool maskOn);  // a shade over the whole picture
    void HideBackground();        // the frame around it
    void SetHighlightingMaskOn(int regionID);
    void SetHighlightMaskOff();
    void StartSelectFlash(int flashReginId);

    void Paint(Painter& painter) override;

private:
    RegionCompositor _compositor;
    Ref<ColoringRegionHighlightMask> _highlightMask;
    Tween _flash;
};

// Paint that spreads through one region from where it was tapped. Its measures are those of the renderer's square.
class ColoringAnimation : public Component {
public:
    float Duration = 1;
    float initWidth = 0;  // how far it reaches at the start

    void initialize(ColoringRenderer& renderer, int regionId);
    void StartFrom(float x, float y, float regionSize, const Color& color, Action completion);

private:
    void OnFrame() override;
    void Reach(float width);

    Ref<ColoringRenderer> _renderer;
    int _regionId = 0;
    Vec2 _initPos;
    Color _color;
    float _targetWidth = 0, _timeLeft = 0;
    bool _isSpreading = false;
    Action _completion;
};

// Fades a colour in over one region.
class ColoringRegionHighlightMask : public Component {
public:
    float animationSpeed = 7;

    explicit ColoringRegionHighlightMask(ColoringRenderer& renderer) : _renderer(renderer) {}
    void SetMaskColor(const Color& color) { _color = color; }
    void HighlightRegion(int regionIndex);
    void EndHighlighting();

private:
    void OnFrame() override;

    Ref<ColoringRenderer> _renderer;
    Color _color{0, 0, 0, 0.3f};
    float _transparency = 0;
};

}  // namespace ColorSubMoudle
