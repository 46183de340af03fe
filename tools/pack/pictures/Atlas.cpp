#include "Atlas.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <fstream>
#include <sstream>
#include <stdexcept>
#include <tuple>

namespace fs = std::filesystem;

namespace {
struct Page {
    int Width = 0, Height = 0, Highest;
    std::vector<int> Filled;  // how far down each column is taken
    std::vector<const Picture*> Pictures;
    std::vector<std::pair<int, int>> Places;

    int Margin;  // around each picture, filled with its own edge: neighbours never shine through

    Page(int width, int highest, int margin) : Width(width), Highest(highest), Filled(size_t(width)), Margin(margin) {}

    // As high up as it goes.
    bool Place(const Picture& picture) {
        int width = picture.Part.Width + 2 * Margin, height = picture.Part.Height + 2 * Margin;
        int best = Highest, bestX = -1;
        for (int x = 0; x + width <= Width; x += 2) {
            int y = *std::max_element(Filled.begin() + x, Filled.begin() + x + width);
            if (y < best) best = y, bestX = x;
        }
        if (bestX < 0 || (best + height > Highest && !Pictures.empty())) return false;
        std::fill_n(Filled.begin() + bestX, width, best + height);
        Height = std::max(Height, best + height);
        Pictures.push_back(&picture);
        Places.emplace_back(bestX + Margin, best + Margin);
        return true;
    }

    Pixels Draw() const {
        Pixels page{Width, Height, std::vector<uint8_t>(size_t(Width) * size_t(Height) * 4)};
        for (size_t i = 0; i < Pictures.size(); ++i) {
            const Pixels& part = Pictures[i]->Part;
            auto [left, top] = Places[i];
            for (int y = -Margin; y < part.Height + Margin; ++y) {
                for (int x = -Margin; x < part.Width + Margin; ++x) {
                    int fromX = std::clamp(x, 0, part.Width - 1), fromY = std::clamp(y, 0, part.Height - 1);
                    std::memcpy(page.At(left + x, top + y), part.At(fromX, fromY), 4);
                }
            }
        }
        return page;
    }
};
}  // namespace

static std::vector<Page> LayOut(std::vector<Picture>& pictures, int pageSize) {
    std::vector<Page> pages;
    if (pageSize == OneEach) {
        for (const Picture& picture : pictures)
            pages.emplace_back(picture.Part.Width, picture.Part.Height, 0).Place(picture);
        return pages;
    }
    constexpr int Margin = 4;
    // Those of a kind are often shown together: their names begin alike.
    std::ranges::sort(pictures, std::greater(), [](const Picture& p) {
        return std::tuple(p.Name.substr(0, p.Name.find('_')), p.Part.Height, p.Part.Width);
    });
    double area = 0;
    for (const Picture& picture : pictures) {
        area += double(picture.Part.Width + 2 * Margin) * (picture.Part.Height + 2 * Margin);
    }
    int width = std::min(pageSize, int(std::sqrt(area * 1.1)) / 4 * 4 + 4);
    for (const Picture& picture : pictures) {
        if (!pages.empty() && pages.back().Place(picture)) continue;
        pages.emplace_back(std::max(width, picture.Part.Width + 2 * Margin), pageSize, Margin).Place(picture);
    }
    return pages;
}

// The index and its pages, when it was made of these pictures.
static std::vector<fs::path> FilesOf(const fs::path& index, const std::string& made) {
    std::ifstream in(index);
    std::string line, page;
    if (!std::getline(in, line) || line != made) return {};
    std::vector<fs::path> files{index};
    while (std::getline(in, line)) {
        std::istringstream words(line);
        if (words >> page && page == "page" && words >> page) files.push_back(index.parent_path() / page);
    }
    return std::ranges::all_of(files, [](auto& file) { return fs::exists(file); }) ? files : std::vector<fs::path>();
}

std::vector<fs::path> WriteAtlas(const std::string& name, std::vector<Picture> pictures, const fs::path& folder,
                                 int pageSize) {
    std::ranges::sort(pictures, {}, &Picture::Name);
    std::string all = "2 " + std::to_string(pageSize);  // the first number changes with this code
    for (const Picture& picture : pictures) all += picture.Name + picture.Hash;
    std::string made = "made " + HashOf(all);
    fs::path index = folder / (name + ".atlas");
    if (auto files = FilesOf(index, made); !files.empty()) return files;

    for (Picture& picture : pictures) picture.Load();
    std::vector<Page> pages = LayOut(pictures, pageSize);
    std::ostringstream text;
    text << made << '\n';
    for (size_t i = 0; i < pages.size(); ++i) {
        const Page& page = pages[i];
        Pixels pixels = page.Draw();
        bool isExact = page.Width <= 2048;  // what fills the screen may lose a little: a JPEG is far smaller
        for (size_t k = 3; k < pixels.Bytes.size(); k += 4) isExact |= pixels.Bytes[k] != 255;
        std::string file = name + "_" + std::to_string(i) + (isExact ? ".png" : ".jpg");
        WriteWhole(folder / file, isExact ? pixels.EncodePng() : pixels.EncodeJpeg(95));
        text << "page " << file << ' ' << page.Width << ' ' << page.Height << '\n';
        for (size_t k = 0; k < page.Pictures.size(); ++k) {
            const Picture& p = *page.Pictures[k];
            auto [x, y] = page.Places[k];
            float lower = p.Height - float(p.PartY + p.Part.Height) / p.Scale;
            text << "sprite " << p.Name << ' ' << x << ' ' << y << ' ' << p.Part.Width << ' ' << p.Part.Height << "  "
                 << p.Width << ' ' << p.Height << "  " << float(p.PartX) / p.Scale << ' ' << lower << ' '
                 << float(p.Part.Width) / p.Scale << ' ' << float(p.Part.Height) / p.Scale << "  " << p.PivotX << ' '
                 << p.PivotY;
            for (float slice : p.Slices) text << ' ' << slice;
            text << '\n';
        }
    }
    WriteWhole(index, text.str());
    return FilesOf(index, made);
}
