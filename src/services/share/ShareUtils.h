#pragma once
#include <string>

#include "engine/draw/Texture.h"

// Hands a picture, with the game's emblem on it, to whatever the player wants to share it with.
struct ShareUtils {
    // The picture itself stays as it is. What goes wrong is logged, and nothing is shared then.
    static void ShareImg(const TexturePtr& picture, const std::string& title, const std::string& content,
                         const std::string& subject = "", const std::string& watermarkPath = "");

    static TexturePtr GetWatermark(const std::string& path);  // "": the emblem
    // So far from the lower right corner; what would lie outside is left out.
    static void AddWatermark(Pixels& background, const Pixels& watermark, int offsetX = 0, int offsetY = 0);
};
