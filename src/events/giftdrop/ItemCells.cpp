/*
 * Draws lists of items into rows of cells, reusing the cells a row already has.
 */
#include "events/giftdrop/ItemCells.h"

#include "engine/ui/Graphic.h"
#include "player/wallet/HotelItemModel.h"

namespace ChristmasCarnival {

void ShowItem(Node& cell, const ItemData& item) {
    cell.Get<Image>("Image")->SetSprite(HotelItemModel::GetItemSprite(item.Id));
    cell.Get<Label>("Number")->SetText(Format("x{0}", item.Count));
}

// The row needs one cell to copy from. With 5 cells and 3 items, the last 2 are hidden and 3 are
// returned.
std::vector<Ref<Node>> ShowItems(Node& row, const Rewards::Items& items) {
    while (row.ChildCount() < items.size()) row.Child(0).CopyTo(row);
    std::vector<Ref<Node>> cells = row.Children();
    for (size_t i = 0; i < cells.size(); ++i) {
        cells[i]->SetActive(i < items.size());
        if (i < items.size()) ShowItem(*cells[i], items[i]);
    }
    cells.resize(items.size());
    return cells;
}

}  // namespace ChristmasCarnival
