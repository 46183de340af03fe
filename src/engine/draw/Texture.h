#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

class Texture;
using TexturePtr = std::shared_ptr<Texture>;

// A picture: red, green, blue, alpha a byte each, from the top row down.
struct Pixels {
    int Width = 0, Height = 0;
    std::vector<uint8_t> Bytes;

    static Pixels Decode(std::string_view file);  // PNG or JPEG; empty when it is neither
    std::string EncodePng() const;
    std::string EncodeJpeg(int quality = 90) const;
    bool Empty() const { return Bytes.empty(); }
    const uint8_t* At(int x, int y) const { return &Bytes[(size_t(y) * size_t(Width) + size_t(x)) * 4]; }
    uint8_t* At(int x, int y) { return &Bytes[(size_t(y) * size_t(Width) + size_t(x)) * 4]; }
};

// A picture to draw with, or to draw into. Its pixels reach the graphics card at the first drawing.
class Texture {
public:
    static TexturePtr FromPixels(Pixels pixels);
    static TexturePtr FromFile(std::string_view bytes);   // none when the bytes are no picture
    static TexturePtr ForDrawing(int width, int height);  // a camera can draw into it
    // Asks for its PNG or JPEG only when it is drawn or read, and doesn't keep the pixels.
    static TexturePtr Later(int width, int height, std::function<std::string()> file);
    ~Texture();

    int Width() const;
    int Height() const;
    Pixels Read() const;        // what is in it now
    void Write(Pixels pixels);  // of any size
    void Prepare();             // soon it will be drawn: if there is a window, it is decoded in the background

    struct Data;
    Data& Inner() { return *_data; }

private:
    Texture();
    std::unique_ptr<Data> _data;
};
