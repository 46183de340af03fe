#pragma once
#include <vector>

#include "engine/ui/Controls.h"
#include "player/wallet/ItemData.h"

class ScrollRectNavigation;
class WatchVideoCell;
class WatchVideoFirstCell;

// The steps of a ladder of videos, in the scroll view beside it. Steps count from 0.
class WatchVideoRow : public Component {
public:
    struct Step {
        ItemData Reward;
        bool IsSpecial = false;
    };

    void Show(const std::vector<Step>& steps, int paid);
    void FillBarTo(int step, Action onEnd);
    Vec2 PlaceOf(int step) const;  // in the world
    void FocusOn(int step);
    void ScrollTo(int step);  // near either end the row stays where it is
    void AllowScrolling(bool isAllowed) { _scroll->Horizontal = isAllowed; }

private:
    void OnCreate() override;
    void MakeCells(size_t count);
    WatchVideoCell& CellOf(int step) const;  // or the nearest

    Ref<ScrollRect> _scroll;
    Ref<ScrollRectNavigation> _navigation;
    Ref<WatchVideoFirstCell> _firstCell;
    std::vector<Ref<WatchVideoCell>> _cells;
};
