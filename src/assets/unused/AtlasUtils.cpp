/*
 * Gives an image a sprite found by atlas and sprite name, and sizes the image to it on request.
 * The two shortcuts only fix the atlas and leave the rest to SetAtlas.
 */
#include "assets/unused/AtlasUtils.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/ui/Graphic.h"

using Ferrunkit::Asset::ResourcesManager;

void AtlasUtils::SetAtlas(Ref<Image> image, const std::string& atlas, const std::string& sprite, bool useNativeSize) {
    if (!image) return;
    bool isNamed = !atlas.empty() && !sprite.empty();
    // With either name empty the image loses the sprite it had.
    image->SetSprite(isNamed ? ResourcesManager::Instance().GetSprite(atlas, sprite) : nullptr);
    if (useNativeSize) image->SetNativeSize();
}

void AtlasUtils::SetCommonAtlas(Ref<Image> image, const std::string& sprite, bool useNativeSize) {
    SetAtlas(image, "UICommon/UICommon", sprite, useNativeSize);
}

void AtlasUtils::SetStoreAtlas(Ref<Image> image, const std::string& sprite, bool useNativeSize) {
    SetAtlas(image, "StoreAtlas/StoreAtlas", sprite, useNativeSize);
}
