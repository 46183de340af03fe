/*
 * Converts packed palette colours and finds or deletes a level's local thumbnail.
 */
#include "events/coloring/paint/ColorUtils.h"

#include "engine/data/Files.h"

namespace ColorSubMoudle::ColorUtils {

Color ParseColor32(int64_t color) {
    // For 0x804020 red is 0x20, green 0x40 and blue 0x80, each divided by 255; anything above the
    // third byte is ignored.
    return {float(color & 255) / 255, float(color >> 8 & 255) / 255, float(color >> 16 & 255) / 255, 1};
}

std::string GetCurrentLevelLocalThumbnailColoredImagePath(int level) {
    return ColorGlobalConfig::ColorPicDir + ("thumbnail_" + std::to_string(level) + ".thumbnail");
}

void DeleteLocalThumbnailWhenColorCompleted(int level) {
    std::string path = GetCurrentLevelLocalThumbnailColoredImagePath(level);
    if (Files::Has(Folder::Downloads, path)) Files::Remove(Folder::Downloads, path);
}

}  // namespace ColorSubMoudle::ColorUtils
