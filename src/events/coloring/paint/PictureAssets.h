#pragma once
#include <memory>

#include "engine/draw/Texture.h"

namespace Ferrunkit::Asset {
struct TextAsset;
}

namespace ColorSubMoudle {

using TextAssetPtr = std::shared_ptr<const Ferrunkit::Asset::TextAsset>;

// The files of one picture. They come from outside: each may be missing or damaged.
struct PictureAssets {
    TextAssetPtr SvgString;     // ".svg", the line art
    TextAssetPtr TextBytes;     // ".data", palette and regions
    TexturePtr RegionsTex;      // ".region": the colour of a pixel is the id of its region
    TexturePtr ColoredTexture;  // ".colored", the finished picture
    TexturePtr TexHighLight;    // the pattern that a hint lays over regions
};

}  // namespace ColorSubMoudle
