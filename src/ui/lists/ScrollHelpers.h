#pragma once
#include <optional>

#include "engine/motion/Tween.h"
#include "engine/ui/Controls.h"

// Moves a scroll view to a position; whatever it was doing stops.
Tween ScrollTo(ScrollRect& scroll, Vec2 position, float seconds);

// For whoever places the content's children himself: its layout group and size fitter rest from now on.
void RestLayout(Node& content);

namespace Common {
// Scrolls a member of a scroll view into its middle, as far as the content goes; without seconds at its own speed. Not
// for a content that fits, nor for the last few units.
struct ScrollRectMemberUtils {
    static Routine TryAimMemberToCenter(Ref<Node> member, std::optional<float> seconds = {});
};
}  // namespace Common

// Brings items into the middle of the scroll view beside it.
class ScrollRectNavigation : public Component {
public:
    void FocusOnItem(Node& item);
    void ScrollToItem(Node& item, float seconds);    // in place of one that is on its way
    Vec2 GetNewNormalizePosition(Node& item) const;  // at which it stands in the middle

private:
    Tween _move;
};

// Turns the scroll view beside it into pages: after a drag it moves on by one, or back when the drag was short.
class UIPageable : public Component, public TakesDrag {
public:
    float DragMaxDeltaOfScreen = 0.3f;  // what a drag must cover of a page to turn it
    Action OnBeginDragDelegate, OnEndDragDelegate;
    Delegate<void(int page)> DelegatePageChanged;  // another page has come to rest

    void Init(int pages, int page = 0);  // equally wide
    void Init(std::vector<float> positions, int page = 0);
    void GotoPage(int page, float speed = StandardSpeed);
    int CurrentPage() const { return _page; }
    bool Moving() const { return _moving; }

private:
    static constexpr float StandardSpeed = 4;
    void OnFrame() override;
    void OnBeginDrag(PointerEvent&) override;
    void OnDrag(PointerEvent&) override {}
    void OnEndDrag(PointerEvent&) override;

    std::vector<float> _positions;
    int _page = 0, _told = 0;
    float _from = 0, _speed = StandardSpeed, _progress = 0;
    bool _dragging = false, _moving = false;
};
