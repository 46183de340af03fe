#pragma once
#include <string>

#include "engine/core/Object.h"

class Image;

// Gives an image a sprite of an atlas; no sprite's name: none. The game's windows ask UIUtils::SetAtlasImage.
namespace AtlasUtils {

void SetAtlas(Ref<Image> image, const std::string& atlas, const std::string& sprite, bool useNativeSize = false);
void SetCommonAtlas(Ref<Image> image, const std::string& sprite, bool useNativeSize = false);
void SetStoreAtlas(Ref<Image> image, const std::string& sprite, bool useNativeSize = false);

}  // namespace AtlasUtils
