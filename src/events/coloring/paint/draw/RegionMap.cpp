/*
 * Reads a texture whose colours are region ids into runs of equal pixels, row by row, and groups
 * them by id with the box around them. Painting a region then needs only its runs, while the
 * pixels are kept to look up the id at a point.
 */
#include "events/coloring/paint/draw/RegionMap.h"

namespace ColorSubMoudle {

// A pixel of 0, 1, 2 has the id 258; its alpha doesn't count.
static int IdOfPixel(const uint8_t* pixel) { return pixel[0] << 16 | pixel[1] << 8 | pixel[2]; }

RegionMap::RegionMap(Pixels pixels) : _pixels(std::move(pixels)) {
    const int width = Width();
    for (int row = 0; row < Height(); ++row) {
        const uint8_t* line = _pixels.At(0, row);
        for (int from = 0, to = 0; from < width; from = to) {
            // Ids 7 7 7 9 give the runs 0 to 3 and 3 to 4.
            int id = IdOfPixel(line + from * 4);
            while (to < width && IdOfPixel(line + to * 4) == id) ++to;
            Region& region = _regions[id];
            region.Runs.push_back({row, from, to});
            region.Box.Include({from, row, to, row + 1});
        }
    }
}

RegionMapPtr RegionMap::Of(const TexturePtr& regionsTex) { return std::make_shared<RegionMap>(PixelsOf(regionsTex)); }

int RegionMap::IdAt(int x, int y) const {
    if (x < 0 || x >= Width() || y < 0 || y >= Height()) return NoRegion;
    // Rows are stored from the top, so y 0 is the last one.
    return IdOfPixel(_pixels.At(x, Height() - 1 - y));
}

Pixels PixelsOf(const TexturePtr& picture) {
    constexpr int Largest = 4096;
    return picture && picture->Width() <= Largest && picture->Height() <= Largest ? picture->Read() : Pixels();
}

}  // namespace ColorSubMoudle
