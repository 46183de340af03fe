#pragma once
#include <map>
#include <memory>
#include <vector>

#include "engine/draw/LiveTexture.h"

namespace ColorSubMoudle {

// Which pixel of a picture belongs to which region, read once from its regions texture.
class RegionMap {
public:
    static constexpr int NoRegion = 0;

    // Neighbouring pixels of one row, which is counted from the top; To is the first that isn't one of them.
    struct Run {
        int Row, From, To;
    };
    struct Region {
        std::vector<Run> Runs;
        PixelBox Box;
    };

    explicit RegionMap(Pixels pixels);                                         // red * 65536 + green * 256 + blue
    static std::shared_ptr<const RegionMap> Of(const TexturePtr& regionsTex);  // without pixels when there is none

    int Width() const { return _pixels.Width; }
    int Height() const { return _pixels.Height; }
    int IdAt(int x, int y) const;                                      // from the bottom left; no region outside
    const std::map<int, Region>& Regions() const { return _regions; }  // by id, what is no region too

private:
    Pixels _pixels;
    std::map<int, Region> _regions;
};
using RegionMapPtr = std::shared_ptr<const RegionMap>;

Pixels PixelsOf(const TexturePtr& picture);  // empty when it is missing, damaged or larger than any of ours

}  // namespace ColorSubMoudle
