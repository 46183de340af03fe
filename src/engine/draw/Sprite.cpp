/*
 * Makes a sprite of a whole texture, and finds an atlas's sprites by lower-case name, answering
 * null for an unknown one.
 */
#include "engine/draw/Sprite.h"

#include <algorithm>

#include "engine/data/Text.h"

SpritePtr Sprite::Whole(TexturePtr picture, std::string name) {
    auto sprite = std::make_shared<Sprite>();
    sprite->Name = std::move(name);
    sprite->Size = {float(picture->Width()), float(picture->Height())};
    sprite->Part = sprite->Inset = {0, 0, sprite->Size.X, sprite->Size.Y};
    // Moved last, as the sizes above are read from it.
    sprite->Picture = std::move(picture);
    return sprite;
}

SpritePtr Atlas::Find(std::string_view name) const {
    auto found = Sprites.find(LowerCase(name));
    return found == Sprites.end() ? nullptr : found->second;
}
