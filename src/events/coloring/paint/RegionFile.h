#pragma once
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

namespace ColorSubMoudle {

// One region of a picture. Its measures are in pixels, from the picture's top left.
struct ColorRegionInfo {
    int regionId = 0;
    int centerX = 0, centerY = 0, centerR = 0;  // the free circle in which its number stands
    int left = 0, top = 0, width = 0, height = 0;
    int colorIndex = 0;  // negative: it isn't to be painted
    int area = 0, colorVariance = 0;
};

// What the game takes from a picture's ".data".
struct RegionFile {
    std::vector<Color> Colors;
    std::vector<ColorRegionInfo> RegionInfos;

    static std::optional<RegionFile> Parse(std::string_view bytes);  // none when they are no such message
};

}  // namespace ColorSubMoudle
