/*
 * Moves scroll views to positions between 0 and 1 of their hidden range. Members and items are
 * brought to the middle by a tween or at once, while pages are approached frame by frame. For
 * pages, a drag suspends that movement, and its end always chooses a page to go to.
 */
#include "ui/lists/ScrollHelpers.h"

#include "app/core/DebugUtil.h"
#include "engine/ui/Layout.h"

Tween ScrollTo(ScrollRect& scroll, Vec2 position, float seconds) {
    Vec2 from = scroll.Position();
    return Tween::Change(&scroll, 0, 1, seconds,
                         [&scroll, from, position](float part) { scroll.SetPosition(Lerp(from, position, part)); });
}

void RestLayout(Node& content) {
    // Left enabled, they would arrange and size the content again and undo what its owner sets.
    if (auto group = content.Get<LayoutGroup>()) group->SetEnabled(false);
    if (auto fitter = content.Get<SizeFitter>()) fitter->SetEnabled(false);
}

Routine Common::ScrollRectMemberUtils::TryAimMemberToCenter(Ref<Node> member, std::optional<float> seconds) {
    constexpr float Least = 10, SecondsPerUnit = 0.001f;
    auto scroll = member ? member->GetAbove<ScrollRect>() : nullptr;
    if (!scroll || !scroll->Content) co_return;
    Vec2 target = scroll->PositionFor(*member, member->Area().Center());
    // Turns a difference of positions into units: half of a hidden 800 is 400, which takes 0.4 s.
    // The time stays at 0.1 s below 100 units and at 0.5 s above 500.
    float way = ((target - scroll->Position()) * scroll->Hidden()).Length();
    if (way < Least) co_return;
    Tween move = ScrollTo(*scroll, target, seconds.value_or(std::clamp(way * SecondsPerUnit, 0.1f, 0.5f)));
    co_await move.Ended();
}

// --- ScrollRectNavigation -------------------------------------------------------------------------------------------

static void LogPlace(std::string_view text, const Node& scroll, const Node& node) {
    Vec2 place = scroll.ToLocal(node.ToWorld(node.Area().Center())).Flat();
    Ferrunkit::DebugUtil::Log(text, place.X, place.Y);
}

Vec2 ScrollRectNavigation::GetNewNormalizePosition(Node& item) const {
    LogPlace("Item Anchor Pos In Scroll: ({0:0.0}, {1:0.0})", Host(), item);
    LogPlace("Target Anchor Pos In Scroll: ({0:0.0}, {1:0.0})", Host(), GetComponent<ScrollRect>()->Window());
    return GetComponent<ScrollRect>()->PositionFor(item, item.Area().Center());
}

void ScrollRectNavigation::FocusOnItem(Node& item) {
    GetComponent<ScrollRect>()->SetPosition(GetNewNormalizePosition(item));
}

void ScrollRectNavigation::ScrollToItem(Node& item, float seconds) {
    // Two tweens at once would both set the position.
    _move.Kill();
    _move = ScrollTo(*GetComponent<ScrollRect>(), GetNewNormalizePosition(item), seconds);
}

// --- UIPageable -----------------------------------------------------------------------------------------------------

void UIPageable::Init(int pages, int page) {
    std::vector<float> positions;
    // Four pages stand at 0, 1/3, 2/3 and 1. A single page stands at 0, which avoids dividing by
    // zero.
    for (int i = 0; i < pages; ++i) positions.push_back(pages > 1 ? float(i) / float(pages - 1) : 0);
    Init(std::move(positions), page);
}

void UIPageable::Init(std::vector<float> positions, int page) {
    // Fast enough that the first step, 0.05 * 100, already covers the whole way.
    constexpr float AtOnce = 100;
    _positions = std::move(positions);
    GotoPage(page, AtOnce);
}

void UIPageable::GotoPage(int page, float speed) {
    if (_positions.empty()) return;
    // Turning beyond the first or last page thus leads back to it.
    _page = std::clamp(page, 0, int(_positions.size()) - 1);
    _speed = speed;
    _progress = 0;
    _dragging = false;
    _moving = true;
}

void UIPageable::OnFrame() {
    constexpr float Step = 0.05f;
    if (_dragging || !_moving) return;
    auto scroll = GetComponent<ScrollRect>();
    _progress += Step;
    float part = Clamp01(_progress * _speed);
    Vec2 position = scroll->Position();
    // Blends from the current position, not from the start, with a growing part. At speed 4 the
    // parts are 0.2, 0.4, 0.6, 0.8 and 1, which leave 0.8, 0.48, 0.192, 0.0384 and 0 of the way.
    // Progress counts frames, not seconds.
    scroll->SetPosition({Lerp(position.X, _positions[size_t(_page)], part), position.Y});
    if (part < 1) return;
    _moving = false;
    // Coming back to the page told last stays silent. As _told starts at 0, a first arrival at
    // page 0 is silent too.
    if (std::exchange(_told, _page) != _page) DelegatePageChanged(_page);
}

void UIPageable::OnBeginDrag(PointerEvent&) {
    _dragging = _moving = true;
    _from = GetComponent<ScrollRect>()->Position().X;
    OnBeginDragDelegate();
}

void UIPageable::OnEndDrag(PointerEvent&) {
    OnEndDragDelegate();
    float moved = GetComponent<ScrollRect>()->Position().X - _from;
    // With four pages, the position must have changed by 0.075 to turn.
    bool turns = std::abs(moved) * float(_positions.size()) >= DragMaxDeltaOfScreen;
    // Needed without a turn too, to end the drag and bring the view back to its page.
    GotoPage(turns ? _page + (moved > 0 ? 1 : -1) : _page);
}
