#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/draw/Texture.h"

// What a nine-patch keeps unstretched at each side, in units.
struct Slices {
    float Left = 0, Top = 0, Right = 0, Bottom = 0;
    bool Any() const { return Left || Top || Right || Bottom; }
};

// A part of a texture with a size of its own. The packer cuts off clear edges; Inset says where the rest stands.
struct Sprite {
    std::string Name;
    TexturePtr Picture;
    Rect Part;               // in the texture's pixels, from its top left
    Vec2 Size;               // in units, clear edges included
    Rect Inset;              // where Part stands within Size, in units from the lower left
    Vec2 Pivot{0.5f, 0.5f};  // as parts of Size, from the lower left
    Slices Border;

    static std::shared_ptr<const Sprite> Whole(TexturePtr picture, std::string name = "");
};
using SpritePtr = std::shared_ptr<const Sprite>;

// Sprites that share their textures.
struct Atlas {
    std::string Name;
    std::map<std::string, SpritePtr> Sprites;  // by their names in lower case

    SpritePtr Find(std::string_view name) const;  // without regard to case
};
using AtlasPtr = std::shared_ptr<const Atlas>;
