/*
 * Turns PNG and JPEG files into rows of RGBA bytes and back, through SDL_image. Decoding first
 * reads the announced size from the file's own header, so that a picture announced as too large is
 * turned down before SDL_image takes memory for it. Encoding lends the bytes to an SDL surface and
 * lets SDL_image write into a string. Failure comes out as empty pixels or an empty string.
 */
#include <SDL2/SDL_image.h>

#include <algorithm>
#include <cstring>

#include "engine/draw/Texture.h"

// As many as a PNG or JPEG announces, before memory is taken for them.
static uint64_t PixelCount(std::string_view file, bool isPng) {
    // Big-endian, as both formats store it. Past the file's end fewer bytes are read instead of
    // throwing.
    auto numberAt = [&](size_t at, size_t size) {
        uint64_t number = 0;
        for (unsigned char byte : file.substr(std::min(at, file.size()), size)) number = number << 8 | byte;
        return number;
    };
    if (isPng) return numberAt(16, 4) * numberAt(20, 4);
    for (size_t at = 2; at < file.size();) {
        uint64_t marker = numberAt(at, 2);
        // The three left out lie within the range but don't begin a frame.
        bool isFrame = marker >= 0xFFC0 && marker <= 0xFFCF && marker != 0xFFC4 && marker != 0xFFC8 && marker != 0xFFCC;
        if (isFrame) return numberAt(at + 5, 2) * numberAt(at + 7, 2);
        bool isAlone = (marker >= 0xFFD0 && marker <= 0xFFD7) || marker == 0xFF01;
        bool isMarker = marker > 0xFF01 && marker < 0xFFFF;
        // A length counts its own two bytes but not the marker: one of 16 at 2 leads to 2 + 2 + 16
        // = 20. Each turn moves on by at least a byte, so the loop ends.
        at += isAlone ? 2 : isMarker ? 2 + numberAt(at + 2, 2) : 1;
    }
    return 0;
}

Pixels Pixels::Decode(std::string_view file) {
    constexpr uint64_t mostPixels = 4096 * 4096;
    static const int ready = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);  // here, as it isn't safe on several threads
    (void)ready;
    SDL_RWops* bytes = SDL_RWFromConstMem(file.data(), int(file.size()));
    if (!bytes) return {};
    const char* kind = IMG_isPNG(bytes) ? "PNG" : IMG_isJPG(bytes) ? "JPG" : nullptr;
    if (kind && PixelCount(file, *kind == 'P') > mostPixels) kind = nullptr;
    SDL_Surface* found = kind ? IMG_LoadTyped_RW(bytes, 0, kind) : nullptr;
    SDL_RWclose(bytes);
    SDL_Surface* surface = found;
    if (found && found->format->format != SDL_PIXELFORMAT_RGBA32) {
        surface = SDL_ConvertSurfaceFormat(found, SDL_PIXELFORMAT_RGBA32, 0);
        SDL_FreeSurface(found);
    }
    if (!surface) return {};
    Pixels pixels{surface->w, surface->h, {}};
    size_t row = size_t(surface->w) * 4;
    pixels.Bytes.resize(row * size_t(surface->h));
    // Row by row, as SDL may pad its rows: pitch can be more than four bytes a pixel.
    for (int y = 0; y < surface->h; ++y) {
        std::memcpy(&pixels.Bytes[row * size_t(y)], static_cast<uint8_t*>(surface->pixels) + y * surface->pitch, row);
    }
    SDL_FreeSurface(surface);
    return pixels;
}

template <class Save>
static std::string Encode(const Pixels& pixels, Save save) {
    std::string file;
    if (pixels.Empty()) return file;
    // The surface only borrows the bytes; freeing it leaves them alone.
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(pixels.Bytes.data()), pixels.Width, pixels.Height, 32,
                                           pixels.Width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_RWops* out = SDL_AllocRW();
    out->hidden.unknown.data1 = &file;
    out->size = [](SDL_RWops* self) { return Sint64(static_cast<std::string*>(self->hidden.unknown.data1)->size()); };
    // Nothing moves: the answer is the length so far, which is where the next write goes.
    out->seek = [](SDL_RWops* self, Sint64, int) { return self->size(self); };
    out->read = [](SDL_RWops*, void*, size_t, size_t) { return size_t(0); };
    out->write = [](SDL_RWops* self, const void* from, size_t size, size_t count) {
        static_cast<std::string*>(self->hidden.unknown.data1)->append(static_cast<const char*>(from), size * count);
        return count;
    };
    out->close = [](SDL_RWops*) { return 0; };
    // What was written before the failure is no use to anyone.
    if (save(surface, out) != 0) file.clear();
    SDL_FreeRW(out);
    SDL_FreeSurface(surface);
    return file;
}

std::string Pixels::EncodePng() const {
    return Encode(*this, [](SDL_Surface* surface, SDL_RWops* out) { return IMG_SavePNG_RW(surface, out, 0); });
}

std::string Pixels::EncodeJpeg(int quality) const {
    return Encode(*this,
                  [=](SDL_Surface* surface, SDL_RWops* out) { return IMG_SaveJPG_RW(surface, out, 0, quality); });
}
