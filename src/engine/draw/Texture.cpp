/*
 * Holds pictures as bytes, as files still to be decoded or as targets to draw into, and brings
 * them to the graphics card when they are wanted there. Changes only note the rows they touch;
 * OnCard makes the SDL texture if the present renderer has none, then sends those rows. Prepare
 * can decode a file ahead on another thread, and BytesForCard collects the result. Bytes in memory
 * have plain colours, those on the card are multiplied by alpha, so Read divides what it fetches
 * from there.
 */
#include "engine/draw/Texture.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_opengl.h>

#include <algorithm>
#include <utility>

#include "engine/core/Log.h"
#include "engine/draw/Card.h"

Texture::Texture() : _data(std::make_unique<Data>()) {}
Texture::~Texture() = default;

TexturePtr Texture::FromPixels(Pixels pixels) {
    TexturePtr texture(new Texture());
    texture->Write(std::move(pixels));
    return texture;
}

TexturePtr Texture::FromFile(std::string_view bytes) {
    Pixels pixels = Pixels::Decode(bytes);
    return pixels.Empty() ? nullptr : FromPixels(std::move(pixels));
}

TexturePtr Texture::ForDrawing(int width, int height) {
    TexturePtr texture(new Texture());
    // At least one pixel each way, as OnCard answers null for an empty size.
    texture->_data->Width = std::max(1, width);
    texture->_data->Height = std::max(1, height);
    texture->_data->ForDrawing = true;
    return texture;
}

TexturePtr Texture::Later(int width, int height, std::function<std::string()> file) {
    TexturePtr texture(new Texture());
    // The size has to be that of the file: BytesForCard gives a clear picture and logs an error if
    // they differ.
    texture->_data->Width = width;
    texture->_data->Height = height;
    texture->_data->File = std::move(file);
    return texture;
}

int Texture::Width() const { return _data->Width; }
int Texture::Height() const { return _data->Height; }

void Texture::Write(Pixels pixels) {
    Data& data = *_data;
    // A picture on the card can be written over only in its own size, and one to draw into is made
    // with another kind of access. Otherwise OnCard has to make a new one.
    if (data.ForDrawing || data.Width != pixels.Width || data.Height != pixels.Height) data.Drop();
    data.ForDrawing = false;
    data.File = nullptr;
    // If a decoding is under way, this waits for its end, as futures from std::async do.
    data.Coming = {};
    data.Width = pixels.Width;
    data.Height = pixels.Height;
    data.Copy = std::move(pixels);
    data.Changed(0, data.Height);
}

void Texture::Data::Changed(int fromRow, int toRow) {
    // The end is exclusive, and from >= to means no change. One span covers all: rows 2 to 5 and
    // then 10 to 12 become 2 to 12.
    bool first = ChangedFrom >= ChangedTo;
    ChangedFrom = first ? fromRow : std::min(ChangedFrom, fromRow);
    ChangedTo = first ? toRow : std::max(ChangedTo, toRow);
    ++Version;
}

// The card wants colours multiplied by their alpha. Both places may be the same.
static void MultiplyByAlpha(const uint8_t* from, uint8_t* to, size_t pixels) {
    for (size_t i = 0; i < pixels * 4; i += 4) {
        unsigned alpha = from[i + 3];
        for (size_t c = i; c < i + 3; ++c) {
            // Divides by 255 with rounding, in shifts only: 255 times 255 stays 255, where a
            // single shift by 8 would give 254.
            unsigned product = from[c] * alpha + 128;
            to[c] = uint8_t((product + (product >> 8)) >> 8);
        }
        to[i + 3] = uint8_t(alpha);
    }
}

static Pixels DecodeForCard(const std::string& file) {
    Pixels pixels = Pixels::Decode(file);
    MultiplyByAlpha(pixels.Bytes.data(), pixels.Bytes.data(), pixels.Bytes.size() / 4);
    return pixels;
}

void Texture::Prepare() {
    Data& data = *_data;
    bool there = data.Picture && data.CardLife == Card::Life();
    // Nothing to do without a file, with a picture already on the card or with a decoding begun;
    // and without an open card the work might be for nothing.
    if (!data.File || there || data.Coming.valid() || !Card::IsOpen()) return;
    // The file is fetched here, on the caller's thread. The other thread gets only its bytes and
    // touches nothing of the texture.
    data.Coming = std::async(std::launch::async, [file = data.File()] {
        Pixels pixels = DecodeForCard(file);
        // SDL keeps data for each thread, and frees it by itself only for threads it has started.
        SDL_TLSCleanup();
        return pixels;
    });
}

static void DivideByAlpha(Pixels& pixels) {
    for (size_t i = 0; i < pixels.Bytes.size(); i += 4) {
        int alpha = pixels.Bytes[i + 3];
        // Clear pixels have no colour left to restore, and opaque ones were never changed.
        if (alpha == 0 || alpha == 255) continue;
        for (size_t c = i; c < i + 3; ++c) {
            // Rounding loses a little: 200 at alpha 128 is kept as 100 and comes back as 199.
            pixels.Bytes[c] = uint8_t(std::min(255, (pixels.Bytes[c] * 255 + alpha / 2) / alpha));
        }
    }
}

Pixels Texture::Read() const {
    // Decoded afresh at each call, as the result isn't kept.
    if (_data->File) return Pixels::Decode(_data->File());
    if (!_data->ForDrawing) return _data->Copy;
    Pixels pixels{Width(), Height(), std::vector<uint8_t>(size_t(Width()) * size_t(Height()) * 4)};
    SDL_Texture* picture = _data->OnCard();
    if (!picture) return pixels;
    SDL_Renderer* renderer = Card::Renderer();
    // Put back below, so that a painting under way goes on in its own target.
    SDL_Texture* before = SDL_GetRenderTarget(renderer);
    SDL_SetRenderTarget(renderer, picture);
    SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_RGBA32, pixels.Bytes.data(), Width() * 4);
    SDL_SetRenderTarget(renderer, before);
    DivideByAlpha(pixels);
    return pixels;
}

// --- On the card ----------------------------------------------------------------------------------------------------

// Half as wide and high; each pixel is the mean of four.
static std::vector<uint8_t> Halve(const std::vector<uint8_t>& from, int width, int height) {
    // An odd last column or row is left out: a width of 5 becomes 2.
    size_t row = size_t(width) * 4, halfRow = size_t(width / 2) * 4;
    std::vector<uint8_t> half(halfRow * size_t(height / 2));
    for (size_t y = 0; y < size_t(height / 2); ++y) {
        const uint8_t *upper = &from[y * 2 * row], *lower = upper + row;
        uint8_t* to = &half[y * halfRow];
        for (size_t x = 0; x < halfRow; x += 4, upper += 8, lower += 8) {
            for (size_t c = 0; c < 4; ++c) {
                // The 2 rounds to nearest. As colours are multiplied by alpha here, clear pixels
                // don't tint the mean.
                to[x + c] = uint8_t((upper[c] + upper[c + 4] + lower[c] + lower[c + 4] + 2) >> 2);
            }
        }
    }
    return half;
}

// Puts smaller copies beside a large picture, so that it doesn't flicker where it is drawn small.
static void AddSmallerCopies(SDL_Texture* picture, std::vector<uint8_t> bytes, int width, int height) {
    auto find = [](const char* name) { return SDL_GL_GetProcAddress(name); };
    static const auto setUp = reinterpret_cast<void (*)(GLenum, GLenum, GLint)>(find("glTexParameteri"));
    static const auto store = reinterpret_cast<void (*)(GLenum, GLint)>(find("glPixelStorei"));
    static const auto fill =
        reinterpret_cast<void (*)(GLenum, GLint, GLint, GLsizei, GLsizei, GLint, GLenum, GLenum, const void*)>(
            find("glTexImage2D"));
    // Binding fails where SDL's renderer isn't OpenGL; the picture then simply stays without
    // smaller copies.
    if (!setUp || !store || !fill || SDL_GL_BindTexture(picture, nullptr, nullptr) != 0) return;
    constexpr int copies = 2;  // the gaps within an atlas are too narrow for more
    // SDL may have left the row length of its own upload, while the halves are packed without
    // gaps.
    store(GL_UNPACK_ROW_LENGTH, 0);
    for (int level = 1; level <= copies; ++level) {
        bytes = Halve(bytes, width, height);
        width /= 2, height /= 2;
        fill(GL_TEXTURE_2D, level, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, bytes.data());
    }
    // Without this limit OpenGL expects copies down to a single pixel and treats the texture as
    // incomplete.
    setUp(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, copies);
    setUp(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    SDL_GL_UnbindTexture(picture);
}

std::vector<uint8_t> Texture::Data::BytesForCard(int fromRow, int rows) {
    if (File) {  // is only ever wanted as a whole
        // A result fetched ahead serves once; after a change of renderer the file is decoded
        // again.
        Pixels loaded = Coming.valid() ? Coming.get() : DecodeForCard(File());
        if (loaded.Width == Width && loaded.Height == Height) return std::move(loaded.Bytes);
    }
    // A target to draw into stays like this and so starts out transparent.
    std::vector<uint8_t> bytes(size_t(Width) * size_t(rows) * 4);  // clear
    if (Copy.Width == Width && Copy.Height == Height) {
        MultiplyByAlpha(Copy.At(0, fromRow), bytes.data(), size_t(Width) * size_t(rows));
    } else if (!ForDrawing) {
        Log::Error("a picture is missing or has another size than it should");
    }
    return bytes;
}

SDL_Texture* Texture::Data::OnCard() {
    SDL_Renderer* renderer = Card::Renderer();
    if (!renderer || Width <= 0 || Height <= 0) return nullptr;
    bool there = Picture && CardLife == Card::Life();
    if (there && ChangedFrom >= ChangedTo) return Picture;
    if (!there) {
        int access = ForDrawing ? SDL_TEXTUREACCESS_TARGET : SDL_TEXTUREACCESS_STATIC;
        Picture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, access, Width, Height);
        CardLife = Card::Life();
        if (!Picture) {
            Log::Error(std::string("can't make a texture: ") + SDL_GetError());
            return nullptr;
        }
        SDL_SetTextureBlendMode(Picture, SDL_BlendMode(Card::BlendMode()));
        SDL_SetTextureScaleMode(Picture, SDL_ScaleModeLinear);
        // A new picture holds nothing yet, so all rows count as changed.
        ChangedFrom = 0;
        ChangedTo = Height;
    }
    bool whole = ChangedFrom == 0 && ChangedTo == Height;
    // Also empties the span, so that the next call returns at once: 2 to 12 gives from 2 and 10
    // rows.
    int from = std::exchange(ChangedFrom, 0), rows = std::exchange(ChangedTo, 0) - from;
    std::vector<uint8_t> bytes = BytesForCard(from, rows);
    SDL_Rect area{0, from, Width, rows};
    SDL_UpdateTexture(Picture, &area, bytes.data(), Width * 4);
    // Halving needs all rows, and bytes holds them only if the whole picture was sent.
    if (whole && Shrinks && !ForDrawing && std::min(Width, Height) >= 64) {
        AddSmallerCopies(Picture, std::move(bytes), Width, Height);
    }
    return Picture;
}

void Texture::Data::Drop() {
    // A picture from an earlier life may already have gone with its renderer, so it is only
    // forgotten.
    if (Picture && CardLife == Card::Life()) SDL_DestroyTexture(Picture);
    Picture = nullptr;
}
