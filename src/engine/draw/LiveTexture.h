#pragma once
#include <vector>

#include "engine/draw/Texture.h"

// Pixels of a picture, from its top left; Right and Bottom are the first that lie outside.
struct PixelBox {
    int Left = 0, Top = 0, Right = 0, Bottom = 0;

    bool Empty() const { return Left >= Right || Top >= Bottom; }
    void Include(const PixelBox& other);
};

// An opaque picture that is painted over in places: only what has changed goes to the graphics card again.
class LiveTexture {
public:
    LiveTexture() : LiveTexture(0, 0) {}
    LiveTexture(int width, int height);  // white

    const Pixels& Read() const;
    uint8_t* At(int x, int y);
    void Changed(const PixelBox& box);  // after writing there
    const TexturePtr& ToDraw() const { return _texture; }

private:
    TexturePtr _texture;
};
