/*
 * Place lays a shape's bounding box on a coarse grid that remembers the last batch in each cell,
 * and so finds the earliest batch that may take it. Take hands the batches over and resets the
 * grid; Draw then sends one to the card.
 */
#include "engine/draw/Batcher.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <utility>

#include "engine/draw/Card.h"

void Batch::Draw() const {
    SDL_Texture* picture = Picture ? Picture->Inner().OnCard() : nullptr;
    // A picture that isn't on the card is left out instead of being drawn as plain colour.
    if (Indices.empty() || (Picture && !picture)) return;
    const Corner* first = Corners.data();
    constexpr int stride = sizeof(Corner);
    SDL_RenderGeometryRaw(Card::Renderer(), picture, &first->X, stride, reinterpret_cast<const SDL_Color*>(first->Tint),
                          stride, &first->U, stride, int(Corners.size()), Indices.data(), int(Indices.size()),
                          sizeof(int));
}

Batch& Batcher::Place(const TexturePtr& texture, std::span<const Batch::Corner> shape) {
    auto cellOf = [](float pixel, int cells) {
        // Limited before the conversion, so that a huge coordinate still fits an int: 40 falls
        // into cell 2, 5000 into the last column, 159.
        return pixel > 0 ? int(std::min(pixel / CellSize, float(cells - 1))) : 0;
    };
    int left = Columns, right = 0, top = Rows, bottom = 0;
    for (const Batch::Corner& corner : shape) {
        int column = cellOf(corner.X, Columns), row = cellOf(corner.Y, Rows);
        left = std::min(left, column);
        right = std::max(right, column + 1);
        top = std::min(top, row);
        bottom = std::max(bottom, row + 1);
    }
    // After Take this fills the grid with 0, which stands for an untouched cell as well as for
    // batch 0; the search starts at the front for both.
    _topmost.resize(Columns * Rows);
    auto cellsOf = [&](int row) { return std::span(&_topmost[size_t(row * Columns + left)], size_t(right - left)); };

    uint32_t index = 0;
    // Any batch before this one would be drawn beneath something that the shape has to cover.
    for (int row = top; row < bottom; ++row) index = std::max(index, std::ranges::max(cellsOf(row)));
    while (index < _batches.size() && _batches[index].Picture != texture) ++index;
    // Growing may move the batches, which ends the references returned earlier.
    if (index == _batches.size()) _batches.push_back({texture});
    for (int row = top; row < bottom; ++row) std::ranges::fill(cellsOf(row), index);
    return _batches[index];
}

std::vector<Batch> Batcher::Take() {
    _topmost.clear();
    return std::exchange(_batches, {});
}
