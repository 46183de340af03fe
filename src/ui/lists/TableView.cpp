/*
 * Shows a long list through a few cells that follow the scroll position. A reload asks the source
 * for count and sizes, turns them into running start positions, sizes the content and settles
 * where it stands. After that, scrolling searches those positions for the range in view, hides the
 * cells that left it and fills cells for the rows that entered. Hidden cells wait in stacks by
 * kind, for the source to draw on. Init must come first, then a reload. Timed scrolls and row
 * moves share a counter that keeps the wheel off until the last of them ends.
 */
#include "ui/lists/TableView.h"

#include "engine/scene/Clock.h"
#include "ui/lists/ScrollHelpers.h"

namespace VariVovir {

constexpr int ExtraCells = 1;  // beyond each edge of the view

ScrollRect& TableView::Scroll() const {
    if (!_scroll) _scroll = GetComponent<ScrollRect>();
    return *_scroll;
}

// HideAll files its cells by the old kinds, so it runs before they are cleared. Emptying _starts
// makes Count() -1, and OnScroll then does nothing until ReloadData has laid out the new source.
void TableView::Init(TableSource source) {
    HideAll();
    _kinds.clear();
    _starts.clear();
    _source = std::move(source);
    Prepare();
    Scroll().Changed.Remove({this, &TableView::OnScroll});
    Scroll().Changed.Add({this, &TableView::OnScroll});
}

// The table places the cells itself, from the beginning of a content as wide as the view.
void TableView::Prepare() {
    Node& content = Content();
    RestLayout(content);
    RectLayout layout = content.Layout();
    // Between spread anchors SizeDelta is what the content adds to the view's width. A fixed width
    // of 500 would make it 500 too wide, so it is dropped; a content that was already spread keeps
    // its margins.
    if (layout.AnchorMin.X == layout.AnchorMax.X) layout.SizeDelta.X = layout.Position.X = 0;
    layout.AnchorMin.X = 0;
    layout.AnchorMax.X = 1;
    if (Vertical()) {
        layout.AnchorMin.Y = layout.AnchorMax.Y = layout.Pivot.Y = 1;
    } else {
        layout.Pivot.X = 0;
    }
    content.SetLayout(layout);
    _lastContentPos = content.AnchoredPosition();
}

// --- Reload ---------------------------------------------------------------------------------------------------------

void TableView::ReloadData(ReloadType type, int startIndex, bool indexAtCenter, bool clearCell) {
    if (!_source.NumberOfCells) return;
    // Comes before LayOut because it still needs the _kindOf of the last layout. It leaves the
    // range at 0 to -1, which no table with rows can match, so Follow fills the rows anew even
    // when the position is kept.
    HideAll();
    if (clearCell) _kinds.clear();
    LayOut();
    if (type == ReloadType::Start) ShowStart();
    if (type == ReloadType::ScrollTo && Count() > 0) ShowIndex(std::clamp(startIndex, 0, Count() - 1), indexAtCenter);
    Follow();
    if (!PageScroll) return;
    auto& pages = Host().GetOrAdd<UIPageable>();
    pages.DelegatePageChanged = {this, [this](int page) { OnPageChanged(page); }};
    pages.Init(Count(), pages.CurrentPage());
}

void TableView::LayOut() {
    size_t count = size_t(std::max(_source.NumberOfCells(), 0));
    if (_kinds.empty() && !_source.IdentifierOfIndex) _kinds.emplace_back();
    _starts.resize(count + 1);
    _kindOf.resize(_source.IdentifierOfIndex ? count : 0);
    float end = Vertical() ? Offset.Top : Offset.Left, size = _source.CellSize;
    // _starts gets one entry more than there are cells, so a cell's size is the next start minus
    // its own. An offset of 10 and cells of 100 and 50 give 10, 110, 160.
    for (size_t i = 0; i < count; ++i) {
        _starts[i] = end;
        if (_source.SizeOfIndex) size = _source.SizeOfIndex(int(i));
        end += size;
        if (!_kindOf.empty()) _kindOf[i] = FindKind(_source.IdentifierOfIndex(int(i)));
    }
    _starts[count] = end;

    RectLayout layout = Content().Layout();
    if (Vertical()) {
        float room = Scroll().Host().Size().Y;
        layout.SizeDelta.Y = end + Offset.Bottom;
        if (_source.Centralized && layout.SizeDelta.Y < room) {
            // The block is centred as a whole: three cells of 100 in a room of 500 begin at 100,
            // 200 and 300, and the last ends at 400.
            for (size_t i = 0; i <= count; ++i) _starts[i] = (room - size * float(count)) / 2 + size * float(i);
            layout.SizeDelta.Y = room;
        }
    } else {
        layout.SizeDelta.X = std::max(0.f, end - ViewSize().X) + Offset.Right + AppendWidthAtEnd;
    }
    Content().SetLayout(layout);
}

uint16_t TableView::FindKind(const char* identifier) {
    auto found = std::ranges::find(_kinds, identifier, &Kind::Identifier);
    if (found == _kinds.end()) found = _kinds.insert(found, {identifier, {}});
    return uint16_t(found - _kinds.begin());
}

Rect TableView::GetCellRect(int index) const {
    float start = _starts.at(size_t(index)), size = _starts.at(size_t(index) + 1) - start;
    Vec2 view = ViewSize();
    return Vertical() ? Rect{0, -start, view.X, size} : Rect{start, 0, size, view.Y};
}

void TableView::ShowStart() {
    Scroll().Stop();
    Vec2 position = Content().AnchoredPosition(), view = ViewSize();
    Content().SetAnchoredPosition(Vertical() ? Vec2(position.X, -view.Y) : Vec2(view.X, position.Y));
}

void TableView::ShowIndex(int index, bool) { Scroll().SetPosition(PositionOf(index, 0.5f, 0.5f)); }

// cellPart runs from 0 at the cell's beginning to 1 at its end, and values outside reach past it.
// The window's upright axis counts from below, hence 1 - viewPart, which makes 0 the top of a
// vertical table.
Vec2 TableView::PositionOf(int index, float cellPart, float viewPart) const {
    Rect cell = GetCellRect(index), content = Content().Area();
    Vec2 point = Vertical() ? Vec2(content.Center().X, content.Top() + cell.Y - cell.Height * cellPart)
                            : Vec2(content.X + cell.X + cell.Width * cellPart, content.Center().Y);
    return Scroll().PositionFor(Content(), point, {viewPart, 1 - viewPart});
}

// --- Cells ----------------------------------------------------------------------------------------------------------

float TableView::Scrolled() const {
    Vec2 position = Content().AnchoredPosition();
    return Vertical() ? position.Y : -position.X;
}

// Finds the last cell that starts at or before the place. The final entry of _starts, the end, is
// kept out of the search, so a place past it still yields the last cell. With 0, 100, 200 in
// _starts, 100 and 250 both give 1, and -5 gives 0. _starts must not be empty.
int TableView::IndexAt(float place) const {
    auto after = std::upper_bound(_starts.begin(), _starts.end() - 1, place);
    return std::max(int(after - _starts.begin()) - 1, 0);
}

void TableView::OnScroll() {
    if (Count() <= 0) return;
    Follow();
    if (!_source.OnCellMove) return;
    for (int i = _first; i <= _last; ++i) {
        if (auto cell = GetCell(i)) _source.OnCellMove(*cell, i);
    }
}

// With cells of 100, a view of 300 scrolled by 250 touches 2 to 5 and so yields 1 to 6.
std::pair<int, int> TableView::RangeInView() const {
    float from = Scrolled();
    return {std::max(IndexAt(from) - ExtraCells, 0),
            std::min(IndexAt(from + Along(ViewSize())) + ExtraCells, Count() - 1)};
}

void TableView::Follow() {
    if (Count() <= 0) {
        for (auto& pinned : {_minFloatingCell, _maxFloatingCell}) {
            if (pinned) pinned->Host().SetActive(false);
        }
        return;
    }
    auto [first, last] = RangeInView();
    if (first != _first || last != _last) ShowRange(first, last);
    TellEdges();
    Bend();
}

// Hiding comes first, so that Show can use the freed cells. When 0 to 5 becomes 2 to 7, rows 0 and
// 1 are hidden, 2 to 5 move to slots 0 to 3 of _nextShown, and 6 and 7 are filled. GetCell counts
// from the old _first until the swap, so the range must not change earlier.
void TableView::ShowRange(int first, int last) {
    for (int i = _first; i <= _last; ++i) {
        if (i < first || i > last) Hide(i, true);
    }
    _nextShown.assign(size_t(last - first + 1), nullptr);
    for (int i = std::max(first, _first); i <= std::min(last, _last); ++i) _nextShown[size_t(i - first)] = GetCell(i);
    std::swap(_shown, _nextShown);
    _first = first;
    _last = last;
    for (int i = _first; i <= _last; ++i) {
        if (!GetCell(i)) Show(i);
    }
}

Ref<TableViewCell> TableView::GetCell(int index) const {
    return index >= _first && index <= _last ? _shown[size_t(index - _first)] : nullptr;
}

void TableView::Show(int index) {
    auto cell = _source.TransformOfIndex(index);
    // The slot stays null, and ShowRange tries this row again when the range next changes.
    if (!cell) return;
    _shown[size_t(index - _first)] = cell;
    if (!_fillsHiddenCells) cell->Host().SetActive(true);
    Place(*cell, index);
    _source.OnInitCell(*cell, index);
    if (_fillsHiddenCells) cell->Host().SetActive(true);
}

void TableView::Hide(int index, bool tell) {
    auto cell = GetCell(index);
    if (!cell) return;
    KindOf(index).Hidden.push_back(cell);
    cell->Host().SetActive(false);
    if (tell) _source.OnCellRecycle(*cell);
}

// From the last one on: so each row gets its own cell again.
void TableView::HideAll() {
    for (int i = _last; i >= _first; --i) Hide(i, false);
    _shown.clear();
    _first = 0;
    _last = -1;
}

Ref<TableViewCell> TableView::DequeueReusabelCell(int index) {
    auto& hidden = KindOf(index).Hidden;
    while (!hidden.empty()) {
        auto cell = hidden.back();
        hidden.pop_back();
        if (cell && !cell->Host().IsDying()) return cell;
    }
    return nullptr;
}

void TableView::Place(TableViewCell& cell, int index) {
    Node& node = cell.Host();
    if (node.Parent() != Content()) node.SetParent(Content(), false);
    if (node.LocalScale() != Vec3(1, 1, 1)) node.SetLocalScale(1);
    Rect place = GetCellRect(index);
    RectLayout layout = node.Layout();
    layout.Pivot = {0.5f, 0.5f};
    if (Vertical()) {
        layout.SizeDelta = {0, node.Size().Y};
        layout.AnchorMin = {0, 1};
        layout.AnchorMax = {1, 1};
        layout.Position = {0, place.Y - place.Height / 2};
    } else {
        layout.SizeDelta = node.Size();
        layout.AnchorMin = layout.AnchorMax = {0, 0.5f};
        layout.Position = {place.X + place.Width / 2, 0};
    }
    node.SetLayout(layout);
}

// --- Edges and arc --------------------------------------------------------------------------------------------------

void TableView::SetFloatingIndex(Delegate<int()> index) {
    _floatingIndex = std::move(index);
    Scroll().Moves = ScrollRect::Movement::Clamped;
}

void TableView::TellEdges() {
    if (!OnCellsFading && !_floatingIndex) return;
    float from = std::max(Scrolled(), 0.f), to = std::max(Scrolled() + Along(ViewSize()), 0.f);
    int first = IndexAt(from), last = IndexAt(to);
    if (_floatingIndex) {
        int index = std::clamp(_floatingIndex(), 0, Count() - 1);
        // The row is pinned as soon as its outer edge is cut off, not only when it is gone: one
        // from 200 to 300 is pinned above once from passes 200, and below while to is under 300.
        Pin(_minFloatingCell, index, _starts[size_t(index)] < from, true);
        Pin(_maxFloatingCell, index, _starts[size_t(index) + 1] > to, false);
    }
    auto seen = [&](int index) {
        float start = _starts[size_t(index)], end = _starts[size_t(index) + 1];
        // A cell from 200 to 300 in a view that begins at 250 gives 0.5. One without size counts
        // as fully seen, which avoids a division by zero.
        return end > start ? Clamp01((std::min(to, end) - std::max(from, start)) / (end - start)) : 1;
    };
    OnCellsFading(first, seen(first), last, seen(last));
}

// The pinned cell is made on first need and then kept. Place gives it its width and top anchors;
// then it moves from the content to the window, so it stands still while the list scrolls.
// Measured from those anchors, a row of 100 in a window of 500 sits at -50 or at -450.
void TableView::Pin(Ref<TableViewCell>& row, int index, bool shown, bool atTop) {
    shown = shown && !IsAutoMoving();
    Node& window = Scroll().Viewport ? *Scroll().Viewport : Host();
    if (!row && shown) {
        row = _source.TransformOfIndex(index);
        if (!row) return;
        Place(*row, index);
        row->Host().SetParent(window, false);
    }
    if (!row) return;
    row->Host().SetActive(shown);
    if (!shown) return;
    float half = row->Host().Size().Y / 2;
    row->Host().SetAnchoredPosition({0, atTop ? -half : half - window.Size().Y});
    _source.OnInitCell(*row, index);
}

// Overrides the position that Place gave, so it must run after it. A cell 300 off the middle with
// a radius of 500 has a part of 0.6: it turns by about 37 degrees and drops by 500 * (1 - 0.8) =
// 100. The clamp keeps asin and sqrt defined for cells farther out than the radius.
void TableView::Bend() {
    if (!ArcCell || Vertical() || ArcRadiusScale <= 0) return;
    float radius = Host().Size().X * ArcRadiusScale;
    for (int i = _first; i <= _last; ++i) {
        auto cell = GetCell(i);
        if (!cell) continue;
        Rect place = GetCellRect(i);
        float middle = place.X + place.Width / 2;
        float away = -Content().PlacementIn(Host()).Point({Content().Area().X + middle, 0}).X;
        float part = std::clamp(away / radius, -1.f, 1.f);
        cell->Host().SetAngle(std::asin(part) * ToDegrees);
        cell->Host().SetAnchoredPosition({middle, -radius * (1 - std::sqrt(1 - part * part))});
    }
}

// --- Moves by itself ------------------------------------------------------------------------------------------------

void TableView::Travel(Vec2 position, float seconds, Ease ease, float delay, Action onFinish) {
    StopMovement();
    ++_autoMoves;
    SetScrollEnable(false);
    Tween move = ScrollTo(Scroll(), position, seconds).SetEase(ease).SetDelay(delay);
    auto end = [this, onFinish] {
        EndAutoMove();
        onFinish();
    };
    move.SetOwner(this).OnComplete({this, end});
}

// Moves can overlap: MoveCellToTargetIndex counts itself and its Travel, and the wheel comes back
// only with the last.
void TableView::EndAutoMove() {
    if (--_autoMoves == 0) SetScrollEnable(true);
}

void TableView::ScrollToTargetIndex(int targetIndex, Ease ease, float seconds, Action onFinish) {
    if (Count() <= 0) return onFinish();
    Travel(PositionOf(std::clamp(targetIndex, 0, Count() - 1), 0.5f, 0.5f), seconds, ease, 0, std::move(onFinish));
}

// Cells that come into view meanwhile are added after it.
static void KeepInFront(const Ref<TableViewCell>& cell) {
    auto parent = cell ? cell->Host().Parent() : nullptr;
    if (parent && &parent->Child(parent->ChildCount() - 1) != &cell->Host()) cell->Host().SetLast();
}

// The row must have a cell; otherwise nothing travels and onFinish is called at once. The list is
// reloaded before onFinish runs, so the source must give the new order by the time the row lands.
void TableView::MoveCellToTargetIndex(int moveIndex, int targetIndex, Action onFinish) {
    constexpr float Lift = 0.1f;
    auto row = GetCell(moveIndex);
    if (moveIndex == targetIndex || !row) return onFinish();
    targetIndex = std::clamp(targetIndex, 0, Count() - 1);
    int way = std::abs(targetIndex - moveIndex);
    float seconds = float(way) * (way <= 3 ? 0.3f : way <= 6 ? 0.2f : 0.1f);

    // Another cell travels in the row's place, above all others.
    auto traveler = _source.TransformOfIndex(moveIndex);
    if (!traveler) return onFinish();
    Node& node = traveler->Host();
    node.SetActive(true);
    Place(*traveler, moveIndex);
    _source.OnInitCell(*traveler, moveIndex);
    row->Host().SetActive(false);
    KeepInFront(traveler);

    Rect place = GetCellRect(targetIndex);
    Vec2 to = Vertical() ? Vec2(0, place.Y - place.Height / 2) : Vec2(place.X + place.Width / 2, 0);
    size_t kind = size_t(&KindOf(moveIndex) - _kinds.data());  // the row may be gone when it arrives
    auto arrive = [this, traveler, kind, targetIndex, onFinish] {
        if (traveler) {
            // An Init or a clearing reload may have emptied _kinds meanwhile. Filed here, the
            // traveler can be used by the reload below, though HideAll stacks the shown cells on
            // top of it.
            if (kind < _kinds.size()) _kinds[kind].Hidden.push_back(traveler);
            traveler->Host().SetActive(false);
        }
        EndAutoMove();
        ReloadData();
        onFinish();
        if (auto arrived = GetCell(targetIndex)) arrived->ShowComplete();
    };
    ++_autoMoves;
    Tween::Sequence()
        .Append(Tween::Scale(node, 1.03f, Lift))
        .Append(Tween::MoveAnchored(node, to, seconds).SetEase(Ease::InSine))
        .Append(Tween::Scale(node, 1, Lift))
        .SetOwner(this)
        .OnUpdate([traveler] { KeepInFront(traveler); })
        .OnComplete(arrive);
    Tween::Call(Lift, {traveler.Get(), [=] { traveler->OnUpdate(moveIndex, targetIndex, seconds); }});
    // Shares delay, time and ease with the row's flight, so that list and row go together.
    Travel(PositionOf(targetIndex, 0, 0), seconds, Ease::InSine, Lift, nullptr);
}

// Samples the position about five times a second and tells only the change from moving to still:
// moved, moved, still, still gives one OnStopMove, at the first still.
void TableView::OnFixedStep() {
    constexpr float CheckEvery = 0.2f;
    _sinceCheck += Clock::FixedStep;
    if (_sinceCheck <= CheckEvery || !_source.NumberOfCells) return;
    _sinceCheck = 0;
    Vec2 now = Content().AnchoredPosition();
    bool moved = Distance(now, _lastContentPos) > 1e-5f;
    _lastContentPos = now;
    if (std::exchange(_moving, moved) && !moved) _source.OnStopMove();
}

}  // namespace VariVovir

// --------------------------------------------------------------------------------------------------------------------

namespace VariVovir2 {

void TableView::ShowStart() {
    if (Vertical()) return VariVovir::TableView::ShowStart();
    Scroll().SetPosition({0, Scroll().Position().Y});
}

// With 2 to 8 in range, extra cells included, index 10 becomes 10 - 3 = 7. That cell goes to the
// window's beginning, which leaves 10 near the middle.
void TableView::ShowIndex(int index, bool atCenter) {
    auto [first, last] = RangeInView();
    if (atCenter) index = std::max(index - (last - first) / 2, 0);
    Scroll().SetPosition(PositionOf(index, Vertical() ? 0 : 0.5f, 0));
}

void TableView::ScrollToTargetIndex(int currentIndex, int targetIndex, float seconds, Action onFinish) {
    if (Count() <= 0) return onFinish();
    int way = std::abs(targetIndex - currentIndex);
    // A negative time asks for one by distance: 2 rows take 0.6 s, 5 take 1 s and 10 take 0.5 s.
    if (seconds < 0) seconds = float(way) * (way <= 3 ? 0.3f : way <= 6 ? 0.2f : 0.05f);
    targetIndex = std::clamp(targetIndex, 0, Count() - 1);
    // The window begins half a cell before the target, so part of the row before it stays in
    // sight.
    Travel(PositionOf(targetIndex, -0.5f, 0), seconds, Ease::Linear, 0.1f, std::move(onFinish));
}

}  // namespace VariVovir2
