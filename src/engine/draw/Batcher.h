#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "engine/draw/Texture.h"

// Triangles of one texture, which the graphics card takes in one call.
struct Batch {
    struct Corner {
        float X, Y;  // in pixels
        uint8_t Tint[4];
        float U, V;
    };

    TexturePtr Picture;  // none: plain colours
    std::vector<Corner> Corners;
    std::vector<int> Indices;

    void Draw() const;  // into the card's present target
};

// Sorts shapes into as few batches as give the same picture: a shape joins an earlier batch of its texture unless
// something of a later one lies where it does.
class Batcher {
public:
    // The batch that a shape with these corners has to be added to, before the next one is placed.
    Batch& Place(const TexturePtr& texture, std::span<const Batch::Corner> shape);
    std::vector<Batch> Take();  // in the order of drawing

private:
    static constexpr int CellSize = 16, Columns = 160, Rows = 96;  // what lies beyond counts to the outermost cells

    std::vector<Batch> _batches;
    std::vector<uint32_t> _topmost;  // for each cell, the last batch that draws there
};
