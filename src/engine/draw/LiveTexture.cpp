#include "engine/draw/LiveTexture.h"

#include <SDL2/SDL.h>

#include <algorithm>

#include "engine/draw/Card.h"

void PixelBox::Include(const PixelBox& other) {
    if (other.Empty()) return;
    if (Empty()) *this = other;
    *this = {std::min(Left, other.Left), std::min(Top, other.Top), std::max(Right, other.Right),
             std::max(Bottom, other.Bottom)};
}

LiveTexture::LiveTexture(int width, int height)
    : _texture(Texture::FromPixels({width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4, 255)})) {
    _texture->Inner().Shrinks = false;  // smaller copies would have to be made anew at each change
}

const Pixels& LiveTexture::Read() const { return _texture->Inner().Copy; }

uint8_t* LiveTexture::At(int x, int y) { return _texture->Inner().Copy.At(x, y); }

void LiveTexture::Changed(const PixelBox& box) {
    Texture::Data& data = _texture->Inner();
    ++data.Version;
    bool isOnCard = data.Picture && data.CardLife == Card::Life();
    if (box.Empty() || !isOnCard) return;  // it goes there as a whole when it is first drawn
    SDL_Rect area{box.Left, box.Top, box.Right - box.Left, box.Bottom - box.Top};
    SDL_UpdateTexture(data.Picture, &area, At(box.Left, box.Top), data.Width * 4);
}
