#include "Shape.h"

#include <algorithm>
#include <cmath>
#include <sstream>

static constexpr float CellSize = 24;

static bool IsSolid(const Pixels& pixels, int left, int top, int size) {
    constexpr int opaque = 160;
    for (int y = top; y < std::min(top + size, pixels.Height); y += 2) {
        for (int x = left; x < std::min(left + size, pixels.Width); x += 2) {
            if (pixels.At(x, y)[3] >= opaque) return true;
        }
    }
    return false;
}

// A run of cells joins an equal one right above it.
static void AddRun(std::vector<Box>& boxes, Box run) {
    auto above = std::ranges::find_if(
        boxes, [&](const Box& box) { return box.X == run.X && box.Width == run.Width && box.Y + box.Height == run.Y; });
    if (above == boxes.end()) return boxes.push_back(run);
    above->Height += run.Height;
}

// In pixels.
static std::vector<Box> FindSolid(const Pixels& pixels, int cell) {
    std::vector<Box> boxes;
    for (int y = 0; y < pixels.Height; y += cell) {
        for (int x = 0; x < pixels.Width; x += cell) {
            int from = x;
            while (x < pixels.Width && IsSolid(pixels, x, y, cell)) x += cell;
            if (x > from) AddRun(boxes, {float(from), float(y), float(x - from), float(cell)});
        }
    }
    return boxes;
}

// What is seen, then what is solid, a line each, from the drawing's top left.
static std::string Measure(Picture& picture) {
    picture.Load();
    std::vector<Box> boxes = FindSolid(picture.Part, int(std::lround(CellSize * picture.Scale)));
    boxes.insert(boxes.begin(), {0, 0, float(picture.Part.Width), float(picture.Part.Height)});
    std::ostringstream text;
    for (const Box& box : boxes) {
        for (float pixels : {box.X + float(picture.PartX), box.Y + float(picture.PartY), box.Width, box.Height}) {
            text << std::lround(pixels / picture.Scale) << ' ';
        }
        text << '\n';
    }
    return text.str();
}

Shape MeasureShape(Picture picture, const std::filesystem::path& cache) {
    std::filesystem::path file = cache / (picture.Hash + ".shape");
    if (!exists(file)) WriteWhole(file, Measure(picture));
    Shape shape;
    shape.Sheet = {std::round(RoomWidth / 2 - picture.PivotX * picture.Width),
                   std::round(RoomHeight / 2 - (1 - picture.PivotY) * picture.Height), picture.Width, picture.Height};
    std::istringstream text(ReadWhole(file));
    for (Box box; text >> box.X >> box.Y >> box.Width >> box.Height;) {
        shape.Solid.push_back({shape.Sheet.X + box.X, shape.Sheet.Y + box.Y, box.Width, box.Height});
    }
    shape.Seen = shape.Solid.at(0);
    shape.Solid.erase(shape.Solid.begin());
    return shape;
}
