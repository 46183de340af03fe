#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Math.h"

namespace ColorSubMoudle {

struct ColorGlobalConfig {
    static constexpr const char* ColorPicDir = "color_pic/";  // coloured thumbnails, below the folder for downloads
};

namespace ColorUtils {
Color ParseColor32(int64_t color);  // red in the lowest byte; always opaque
std::string GetCurrentLevelLocalThumbnailColoredImagePath(int level);
void DeleteLocalThumbnailWhenColorCompleted(int level);
}  // namespace ColorUtils

}  // namespace ColorSubMoudle
