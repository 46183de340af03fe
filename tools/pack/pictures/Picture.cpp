#include "Picture.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstring>
#include <fstream>
#include <memory>
#include <pugixml.hpp>
#include <set>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "Drawings.h"

namespace fs = std::filesystem;

std::string ReadWhole(const fs::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) throw std::runtime_error("can't read " + file.string());
    return {std::istreambuf_iterator<char>(in), {}};
}

void WriteWhole(const fs::path& file, std::string_view bytes) {
    fs::create_directories(file.parent_path());
    fs::path part = file;
    part += ".part";
    std::ofstream out(part, std::ios::binary);
    out.write(bytes.data(), std::streamsize(bytes.size()));
    out.close();
    if (!out) throw std::runtime_error("can't write " + file.string());
    fs::rename(part, file);
}

std::string HashOf(std::string_view bytes) {
    uint64_t a = 0xcbf29ce484222325, b = 0x9e3779b97f4a7c15;
    for (unsigned char byte : bytes) {
        a = (a ^ byte) * 0x100000001b3;
        b = (b ^ (a >> 32) ^ byte) * 0xff51afd7ed558ccd;
    }
    char text[33];
    std::snprintf(text, sizeof text, "%016llx%016llx", static_cast<unsigned long long>(a),
                  static_cast<unsigned long long>(b));
    return text;
}

void DoAll(size_t count, const std::function<void(size_t)>& work) {
    std::atomic<size_t> next = 0;
    std::atomic<bool> failed = false;
    std::exception_ptr failure;
    auto takeTurns = [&] {
        for (size_t at = next++; at < count && !failed; at = next++) {
            try {
                work(at);
            } catch (...) {
                if (!failed.exchange(true)) failure = std::current_exception();
            }
        }
    };
    {
        std::vector<std::jthread> helpers;
        size_t most = std::min<size_t>(count, std::thread::hardware_concurrency());
        for (size_t i = 1; i < most; ++i) helpers.emplace_back(takeTurns);
        takeTurns();
    }
    if (failure) std::rethrow_exception(failure);
}

bool IsRoom(const std::string& folder) {
    return std::ranges::all_of(folder, [](unsigned char c) { return std::isdigit(c); });
}

// The drawings of a room are made in its coordinates, and all turn about its middle: so each stands in its place.
static void PivotOnRoom(Picture& picture, const char* viewBox) {
    float left = 0, top = 0;
    std::istringstream(viewBox) >> left >> top;
    picture.PivotX = (RoomWidth / 2 - left) / picture.Width;
    picture.PivotY = 1 - (RoomHeight / 2 - top) / picture.Height;
}

Picture DescribePicture(const fs::path& source, float scale) {
    std::string text = ReadDrawing(source);
    pugi::xml_document document;
    auto result = document.load_buffer(text.data(), text.size());
    auto svg = document.child("svg");
    Picture picture;
    picture.Name = source.stem().string();
    picture.Source = source;
    picture.Scale = scale;
    picture.Width = svg.attribute("width").as_float();
    picture.Height = svg.attribute("height").as_float();
    if (!result || picture.Width <= 0 || picture.Height <= 0) {
        throw std::runtime_error(source.string() + ": no drawing with a width and a height");
    }
    if (IsRoom(source.parent_path().filename().string())) PivotOnRoom(picture, svg.attribute("viewBox").value());
    if (auto pivot = svg.attribute("data-pivot")) std::istringstream(pivot.value()) >> picture.PivotX >> picture.PivotY;
    std::istringstream slices(svg.attribute("data-slices").as_string("0 0 0 0"));
    for (float& slice : picture.Slices) slices >> slice;
    picture.Hash = HashOf(text + "|" + std::to_string(scale));
    picture.Drawing = std::move(text);
    return picture;
}

static void Render(const Picture& picture, const fs::path& to) {
    double scale = std::round(picture.Scale * 100) / 100.0;  // as a float, 1.2 is a trace more
    double width = picture.Width * scale, height = picture.Height * scale;
    auto text = reinterpret_cast<const guint8*>(picture.Drawing.data());
    std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> drawing(
        rsvg_handle_new_from_data(text, picture.Drawing.size(), nullptr), &g_object_unref);
    std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(std::ceil(width)), int(std::ceil(height))),
        &cairo_surface_destroy);
    std::unique_ptr<cairo_t, decltype(&cairo_destroy)> pen(cairo_create(surface.get()), &cairo_destroy);
    RsvgRectangle whole{0, 0, width, height};
    fs::path part = to;
    part += ".part";
    if (!drawing || !rsvg_handle_render_document(drawing.get(), pen.get(), &whole, nullptr) ||
        cairo_surface_write_to_png(surface.get(), part.c_str()) != CAIRO_STATUS_SUCCESS) {
        throw std::runtime_error("can't render " + picture.Source.string());
    }
    fs::rename(part, to);
}

void RenderPictures(std::vector<Picture>& pictures, const fs::path& cache) {
    fs::create_directories(cache);
    std::vector<const Picture*> due;
    std::set<std::string> rendering;  // two drawings may be the same
    for (Picture& picture : pictures) {
        picture.File = cache / (picture.Hash + ".png");
        if (!fs::exists(picture.File) && rendering.insert(picture.Hash).second) due.push_back(&picture);
    }
    DoAll(due.size(), [&](size_t i) { Render(*due[i], due[i]->File); });
}

void Picture::Load() {
    Pixels whole = Pixels::Decode(ReadWhole(File));
    if (whole.Empty()) throw std::runtime_error("can't read the picture made from " + Source.string());
    int left = whole.Width, top = whole.Height, right = 0, bottom = 0;
    for (int y = 0; y < whole.Height; ++y) {
        for (int x = 0; x < whole.Width; ++x) {
            if (whole.At(x, y)[3] == 0) continue;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = std::max(bottom, y + 1);
        }
    }
    // One clear pixel around it makes its edge soft.
    left = std::max(0, std::min(left, right) - 1);
    top = std::max(0, std::min(top, bottom) - 1);
    right = std::min(whole.Width, right + 1);
    bottom = std::min(whole.Height, bottom + 1);
    PartX = left;
    PartY = top;
    Part = {right - left, bottom - top, std::vector<uint8_t>(size_t(right - left) * size_t(bottom - top) * 4)};
    for (int y = 0; y < Part.Height; ++y) std::memcpy(Part.At(0, y), whole.At(left, top + y), size_t(Part.Width) * 4);
}
