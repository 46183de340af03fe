#pragma once
#include <vector>

#include "engine/ui/Controls.h"

// Turns the scroll view of a world into pages: each is a place in its content that comes to rest in the middle. A drag
// turns one page at most, however long it is.
class WorldMapScroll : public Component, public TakesDrag {
public:
    void Init(std::vector<Ref<Node>> pages) { _pages = std::move(pages); }

    void GotoPage(int page);  // the nearest that there is
    void GotoLeftPage() { GotoPage(_page - 1); }
    void GotoRightPage() { GotoPage(_page + 1); }
    void GotoLastPage() { GotoPage(LastPage()); }
    int CurrentPage() const { return _page; }
    bool IsLastPage() const { return _page >= LastPage(); }
    bool Moving() const { return _isDragged || _move.Running(); }

    Action OnBeginDragDelegate, OnEndDragDelegate;
    Delegate<void(int page)> DelegatePageChanged;  // it has come to rest, perhaps where it was

private:
    void OnCreate() override;
    void OnFrame() override;
    void OnBeginDrag(PointerEvent&) override;
    void OnDrag(PointerEvent&) override {}
    void OnEndDrag(PointerEvent&) override;
    int LastPage() const { return int(_pages.size()) - 1; }
    void StopMoving();
    Routine MoveToPage();

    Ref<ScrollRect> _scroll;
    std::vector<Ref<Node>> _pages;
    int _page = 0;
    float _dragFrom = 0;
    bool _isDragged = false;
    RoutineHandle _move;
    Vec2 _fittedTo;  // the size of the view
};
