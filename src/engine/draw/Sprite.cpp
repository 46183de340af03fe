#include "engine/draw/Sprite.h"

#include <algorithm>

SpritePtr Sprite::Whole(TexturePtr picture, std::string name) {
    auto sprite = std::make_shared<Sprite>();
    sprite->Name = std::move(name);
    sprite->Size = {float(picture->Width()), float(picture->Height())};
    sprite->Part = sprite->Inset = {0, 0, sprite->Size.X, sprite->Size.Y};
    sprite->Picture = std::move(picture);
    return sprite;
}

SpritePtr Atlas::Find(std::string_view name) const {
    std::string key(name);
    std::ranges::transform(key, key.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    auto found = Sprites.find(key);
    return found == Sprites.end() ? nullptr : found->second;
}
