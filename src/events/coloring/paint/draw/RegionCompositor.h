#pragma once
#include <map>
#include <memory>
#include <vector>

#include "engine/ui/Graphic.h"
#include "events/coloring/paint/draw/RegionMap.h"
#include "events/coloring/paint/draw/RegionStatusTexture.h"

namespace ColorSubMoudle {

// All that decides how the regions of a picture look.
struct RegionMaterial {
    // Paint on its way through a region: an ellipse, in pixels from the picture's bottom left.
    struct Spread {
        Vec2 Center, Radius;
        Color Paint;
        bool operator==(const Spread&) const = default;
    };
    // A colour that lies over one region, as strongly as its alpha says.
    struct Veil {
        int RegionId = -1;
        Color Tint{1, 1, 1, 0};
        bool operator==(const Veil&) const = default;
    };

    RegionMapPtr MainTex;
    std::shared_ptr<RegionStatusTexture> ColoredStatusTex;
    TexturePtr OriginalImageTex;  // what completed regions show; none: their colour of the palette
    TexturePtr HighlightTex;      // is tiled over the unpainted regions of the selected colour
    bool IsFinished = false;      // the original shows everywhere, between the regions too
    Veil Flash, Mask;
    std::map<int, Spread> Spreads;  // by region
};

// Makes the picture that a material describes. It paints only the regions that look different from the last time.
class RegionCompositor {
public:
    RegionMaterial Material;

    const LiveTexture& Compose();  // brought up to date

private:
    struct Look {
        enum class Kind { Unknown, Paper, Highlighted, Painted } Shows = Kind::Unknown;
        Color Paint;
        bool operator==(const Look&) const = default;
    };
    struct Shown {
        int Id;
        const RegionMap::Region* Shape;
        Look Now;
    };

    void StartOver();
    void RefreshLooks();
    void RefreshLook(Shown& region);
    void RefreshSpreads();
    void RefreshVeil(const RegionMaterial::Veil& now, const RegionMaterial::Veil& before);
    Look LookOf(int regionId) const;
    void PaintRegion(const Shown& region);
    void PaintSpread(const Shown& region, const RegionMaterial::Spread& spread);
    void PaintRun(const RegionMap::Run& run, const Look& look);
    void VeilRun(const RegionMap::Run& run, const Color& tint);

    RegionMaterial _composed;  // what the picture was last made of
    uint64_t _statusVersion = 0;
    size_t _statusChanges = 0;
    std::map<int, Shown> _regions;
    Pixels _original, _highlight;
    LiveTexture _picture;
};

// The regions of a picture within a window; it fills its node's rectangle.
class RegionImage : public Graphic {
public:
    RegionMaterial& Material() { return _compositor.Material; }
    void Release() { _compositor = {}; }  // shows nothing, and gives its memory back
    void Paint(Painter& painter) override;

private:
    RegionCompositor _compositor;
};

}  // namespace ColorSubMoudle
