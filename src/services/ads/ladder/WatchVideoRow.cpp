/*
 * Matches a row of cells to the steps of a ladder and moves the scroll view to them. The first
 * cell belongs to the scene and has a bar on either side; the rest are copies of a model cell,
 * made or destroyed as the number of steps changes. Steps are looked up among the existing cells,
 * so Show has to run before a later step can be focused or animated.
 */
#include "services/ads/ladder/WatchVideoRow.h"

#include <algorithm>

#include "services/ads/ladder/WatchVideoCell.h"
#include "ui/lists/ScrollHelpers.h"

void WatchVideoRow::OnCreate() {
    _scroll = Host().Get<ScrollRect>();
    _navigation = Host().Add<ScrollRectNavigation>();
    _firstCell = Host().Find("Viewport/Content/CellFirst")->Add<WatchVideoFirstCell>();
    _cells = {_firstCell};
}

void WatchVideoRow::MakeCells(size_t count) {
    // At least the scene's own first cell stays, even for an empty ladder, so CellOf has something
    // to answer.
    for (; _cells.size() > std::max<size_t>(count, 1); _cells.pop_back()) _cells.back()->Host().Destroy();
    Node& model = *Host().Find("Viewport/Content/Cell01");
    while (_cells.size() < count) {
        Node& cell = model.CopyTo(*_scroll->Content);
        cell.SetActive(true);
        _cells.push_back(cell.Add<WatchVideoCell>());
    }
}

WatchVideoCell& WatchVideoRow::CellOf(int step) const {
    return *_cells[size_t(std::clamp(step, 0, int(_cells.size()) - 1))];
}

// A bar is full when the step that it leads to is paid.
void WatchVideoRow::Show(const std::vector<Step>& steps, int paid) {
    MakeCells(steps.size());
    _firstCell->SwitchLeftBar(true);
    _firstCell->ShowLeftBarValue(paid > 0);
    for (int step = 0, count = int(steps.size()); step < count; ++step) {
        WatchVideoCell& cell = CellOf(step);
        cell.ShowReward(step + 1, steps[size_t(step)].Reward, steps[size_t(step)].IsSpecial, step < paid);
        cell.SwitchRightBar(step + 1 < count);
        // With 3 steps paid, the bars after steps 0 and 1 are full and the one after step 2 is
        // empty until FillBarTo(3) runs.
        cell.ShowRightBarValue(step + 1 < paid);
    }
}

void WatchVideoRow::FillBarTo(int step, Action onEnd) {
    if (step == 0) return _firstCell->ShowSelfGetAnima(std::move(onEnd));
    CellOf(step - 1).ShowGetAnima(std::move(onEnd));
}

Vec2 WatchVideoRow::PlaceOf(int step) const { return CellOf(step).Host().Position().Flat(); }

void WatchVideoRow::FocusOn(int step) { _navigation->FocusOnItem(CellOf(step).Host()); }

void WatchVideoRow::ScrollTo(int step) {
    constexpr int stepsAtStart = 2, stepsAtEnd = 3;
    constexpr float seconds = 0.5f;
    // With 10 cells, only steps 2 to 6 scroll.
    if (step < stepsAtStart || step >= int(_cells.size()) - stepsAtEnd) return;
    _navigation->ScrollToItem(CellOf(step).Host(), seconds);
}
