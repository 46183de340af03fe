/*
 * Moves the content of a scroll view until the wanted page rests in the middle, then reports it
 * through DelegatePageChanged. Jumps and finished drags both go through GotoPage, which stops the
 * running move before it starts another.
 */
#include "meta/worldmap/WorldMapScroll.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "ui/lists/ScrollHelpers.h"

void WorldMapScroll::OnCreate() {
    _scroll = GetComponent<ScrollRect>();
    _scroll->Inertia = false;
    _scroll->WheelStep = 0;
}

// The land covers a window of any shape, and the page stays in its middle when that changes.
void WorldMapScroll::OnFrame() {
    Vec2 view = _scroll->Window().Size(), land = _scroll->Content->Size();
    if (std::exchange(_fittedTo, view) == view) return;
    // Never shrinks the land: a view of 2000 by 1000 over land of 1600 by 1200 needs 1.25 for the
    // width and gets it.
    _scroll->Content->SetLocalScale(std::max({1.f, view.X / land.X, view.Y / land.Y}));
    if (_pages.empty() || _isDragged) return;
    // The running move was aimed for the old size, so it starts again.
    if (_move.Running()) return GotoPage(_page);
    _scroll->SetPosition(_scroll->PositionFor(*_pages[size_t(_page)], {}));
}

void WorldMapScroll::GotoPage(int page) {
    if (_pages.empty()) return;
    Ferrunkit::DebugUtil::Log("GoToPage:{0}", page);
    StopMoving();
    _page = std::clamp(page, 0, LastPage());
    _move = StartRoutine(MoveToPage());
}

Routine WorldMapScroll::MoveToPage() {
    co_await Common::ScrollRectMemberUtils::TryAimMemberToCenter(_pages[size_t(_page)]);
    // Reached only if nothing stopped the move, so an interrupted turn reports no page.
    DelegatePageChanged(_page);
}

void WorldMapScroll::StopMoving() {
    _move.Stop();
    Tween::KillAll(*_scroll);
}

void WorldMapScroll::OnBeginDrag(PointerEvent&) {
    StopMoving();
    _isDragged = true;
    _dragFrom = _scroll->Position().X;
    OnBeginDragDelegate();
    CommonEvent::DispatchEvent(EventEnum::StartDragWorldBg);
}

void WorldMapScroll::OnEndDrag(PointerEvent&) {
    constexpr float turningPart = 0.04f;  // of the whole way
    _isDragged = false;
    OnEndDragDelegate();
    float moved = _scroll->Position().X - _dragFrom;
    // A drag of 0.03 falls back to the same page, one of 0.05 turns it.
    if (std::abs(moved) < turningPart) return GotoPage(_page);
    GotoPage(moved > 0 ? _page + 1 : _page - 1);
}
