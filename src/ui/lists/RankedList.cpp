/*
 * Shows ranked rows through a table that reuses its cells, while the adaptor supplies the row
 * count, the player's index and the contents. Two cells outside the table stand in for the
 * player's row at the edges and are placed anew on each scroll change. Init must come first, as it
 * makes the table and these cells. The row count is taken over at each reload and holds for the
 * table until the next.
 */
#include "ui/lists/RankedList.h"

#include <cmath>

#include "engine/content/Template.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/PointerListeners.h"

using VariVovir::TableView;
using VariVovir::TableViewCell;

void RankedCell::ShowComplete() { AudioManager::PlaySound("sfx_ui_Event_Leaderboardstop"); }

// Indices count from 0 and ranks from 1, so going from index 11 to 4 runs from 12 to 5. Rounding
// up shows 6 at 5.2: a better rank appears only once it is reached. A count still running is
// killed first, or both would write to the label.
void RankedCell::CountRank(Label& rank, int startIndex, int targetIndex, float seconds, Action atEnd) {
    auto show = [&rank](float value) { rank.SetText(std::to_string(int(std::ceil(value)))); };
    _counting.Kill();
    _counting = Tween::Change(rank, float(startIndex + 1), float(targetIndex + 1), seconds, show);
    _counting.SetEase(Ease::Linear).OnComplete(std::move(atEnd));
}

// --- Rows -----------------------------------------------------------------------------------------------------------

void RankedList::Init(RankAdaptor& adaptor, TemplatePtr row, float gap, AddCell addCell) {
    _adaptor = &adaptor;
    _row = std::move(row);
    _addCell = addCell;
    // Made before the table, whose cell size is the height of a pinned row. They need the template
    // and the function set above.
    _pinnedAbove = MakePinned("Bottom1", -1);
    _pinnedBelow = MakePinned("Bottom2", 1);
    _table = Host().GetOrAdd<TableView>();
    _table->Init({.NumberOfCells = [this] { return _count; },
                  .CellSize = _pinnedAbove->Host().Size().Y + gap,
                  .TransformOfIndex = {this, &RankedList::CellFor},
                  .OnInitCell = {this, &RankedList::Fill}});
    _table->Scroll().Changed.Add({this, &RankedList::PlacePinned});
}

RankedCell& RankedList::MakeCell(Node& parent) const {
    RankedCell& cell = _addCell(_row->MakeIn(parent));
    cell.OnCreated();
    return cell;
}

Ref<TableViewCell> RankedList::CellFor(int index) {
    if (auto cell = _table->DequeueReusabelCell(index)) return cell;
    return MakeCell(*_table->Scroll().Content);
}

void RankedList::Fill(TableViewCell& cell, int index) {
    // Asks the adaptor rather than _count, because its rows may have become fewer since the latest
    // reload. The cast holds as CellFor makes nothing but RankedCells.
    if (index < _adaptor->RowCount()) _adaptor->ShowRow(static_cast<RankedCell&>(cell), index);
}

void RankedList::Reload() {
    // Must precede the reload, in which the table asks for this count.
    _count = _adaptor->RowCount();
    _table->ReloadData();
    RefreshPinned();
}

void RankedList::ShowAt(int index) {
    _count = _adaptor->RowCount();
    _table->StopMovement();
    _table->ReloadData(TableView::ReloadType::ScrollTo, index);
    RefreshPinned();
}

// --- The pinned row -------------------------------------------------------------------------------------------------

RankedCell& RankedList::MakePinned(const char* edge, float side) {
    RankedCell& cell = MakeCell(*Host().Find(edge));
    Node& row = cell.Host();
    // With its pivot in the middle, a row 100 high stands at -50 from the upper edge or 50 from
    // the lower one, and so inside the view.
    row.SetAnchoredPosition({0, side * row.Size().Y / 2});
    if (!row.Get<Graphic>()) row.Add<QZEmptyRaycast>();
    // The lambda looks up OnClickOwn at the click, so it may be set after Init.
    row.GetOrAdd<Button>().Clicked.Add({this, [this] { OnClickOwn(); }});
    row.SetActive(false);
    if (auto paper = row.Parent()->Find("Paper")) {  // hides the rows that scroll by beneath
        paper->SetSize(row.Size());
        paper->SetAnchoredPosition(row.AnchoredPosition());
        paper->SetLocalScale({1, side, 1});
    }
    return cell;
}

void RankedList::RefreshPinned() {
    PlacePinned();
    int own = _adaptor->OwnIndex();
    if (own < 0) return;
    // Both are filled here, since ShowPinned fills a row only as it appears and one already on
    // show would keep its old data.
    Fill(*_pinnedAbove, own);
    Fill(*_pinnedBelow, own);
}

void RankedList::PlacePinned() {
    int own = _adaptor->OwnIndex();
    bool isAbove = false, isBelow = false;
    // An index from _count on is not in the table yet. During a glide the moving row itself is to
    // be seen, so neither pinned row shows.
    if (own >= 0 && own < _count && !_isGliding) {
        const Node& content = *_table->Scroll().Content;
        Rect row = _table->GetCellRect(own);
        // The row's middle and both edges are compared in this node's coordinates. A pinned row
        // takes over once the middle has crossed its edge, when half of the real row is out.
        float middle = content.PlacementIn(Host()).Point({0, content.Area().Top() + row.Y - row.Height / 2}).Y;
        auto edgeOf = [&](const RankedCell& pinned) { return pinned.Host().Parent()->PlacementIn(Host()).Origin.Y; };
        isAbove = middle > edgeOf(*_pinnedAbove);
        isBelow = middle < edgeOf(*_pinnedBelow);
    }
    ShowPinned(*_pinnedAbove, isAbove);
    ShowPinned(*_pinnedBelow, isBelow);
}

// Filled as it appears: animators keep no state while they are hidden.
void RankedList::ShowPinned(RankedCell& pinned, bool isShown) {
    bool appears = isShown && !pinned.Host().IsOn();
    pinned.Host().SetActive(isShown);
    if (auto paper = pinned.Host().Parent()->Find("Paper")) paper->SetActive(isShown);
    if (appears) Fill(pinned, _adaptor->OwnIndex());
}

// --- Moves ----------------------------------------------------------------------------------------------------------

void RankedList::ScrollToOwn() {
    constexpr int FarRows = 30;
    constexpr float ScrollSeconds = 0.6f;
    int own = _adaptor->OwnIndex(), middle = (_table->MinVisibleIndex() + _table->MaxVisibleIndex()) / 2;
    if (IsBusy() || own < 0) return;
    // With rows 4 to 12 in view the middle is 8: row 37 is scrolled to, row 38 is jumped to.
    if (std::abs(own - middle) >= FarRows) return ShowAt(own);
    _isScrolling = true;
    _table->ScrollToTargetIndex(own, Ease::OutCirc, ScrollSeconds, {this, &RankedList::EndMove});
}

void RankedList::Glide(int targetIndex, Action onArrival) {
    auto arrive = [this, onArrival] {
        // The order matters: the flag is cleared so that Reload may show a pinned row again, the
        // action brings the new order before Reload reads it, and OnRest comes last, when the list
        // is up to date.
        _isGliding = false;
        onArrival();
        Reload();
        EndMove();
    };
    _isGliding = true;
    PlacePinned();
    // The adaptor still gives the old index here, which is where the glide starts.
    _table->MoveCellToTargetIndex(_adaptor->OwnIndex(), targetIndex, {this, arrive});
}

void RankedList::EndMove() {
    _isScrolling = false;
    OnRest();
}
