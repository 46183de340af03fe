#include "engine/draw/Sprite.h"

SpritePtr Sprite::Whole(TexturePtr picture, std::string name) {
    auto sprite = std::make_shared<Sprite>();
    sprite->Name = std::move(name);
    sprite->Size = {float(picture->Width()), float(picture->Height())};
    sprite->Part = sprite->Inset = {0, 0, sprite->Size.X, sprite->Size.Y};
    sprite->Picture = std::move(picture);
    return sprite;
}
