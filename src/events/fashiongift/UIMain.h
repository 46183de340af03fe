#pragma once
#include "engine/motion/Tween.h"
#include "events/common/views/EventWindow.h"

namespace EventFashionGift {

class UIGiftCell;

// The packs in a carousel that comes to rest on one of them; the button buys that one.
class UIMain : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventFashionGift/UIMain";
    UIMain();

private:
    void Bind() override;
    void AddEventListener() override;
    void Show(const Args&) override;
    void OnCloseWindow(bool destroy) override;
    void OnLateFrame() override;

    void MakeCells();
    float OffCentre(int index) const;  // to the right of the carousel's middle
    bool HasCell(int index) const { return index >= 0 && index < int(_giftCells.size()); }
    void OnScrollChanged();
    void OnCellFocusChanged();
    void ScrollToCellIndex(int index, float seconds);
    void Step(int cells);
    void OnClickButton();

    Ref<ScrollRect> _scroll;
    std::vector<Ref<UIGiftCell>> _giftCells;
    int _focusedCellIdx = -1;
    Tween _autoScroll;
};

}  // namespace EventFashionGift
