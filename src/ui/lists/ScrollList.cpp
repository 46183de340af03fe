/*
 * Shows a list of any length with a few items that are filled again as they come round. ReBuild
 * prepares the content, makes the items through SetChildCount and listens to the scroll view;
 * before it has run with a template, SetChildCount only remembers the count. From then on a scroll
 * renders just when the first line in view changes. Places are measured from the content's upper
 * left corner with Y pointing up, so lower ones are negative.
 */
#include "ui/lists/ScrollList.h"

#include "engine/content/Template.h"
#include "engine/ui/Layout.h"
#include "ui/lists/ScrollHelpers.h"

void ScrollList::SetItem(Ref<Node> item) {
    if (!item) return;
    _template = item;
    item->SetPivot({0, 1});
    // The cell size comes from TakeLayout, which therefore has to run before SetItem to have an
    // effect.
    if (_cell != Vec2()) item->SetSize(_cell);
    _itemSize = item->Layout().SizeDelta;
    ReBuild();
}

void ScrollList::SetItem(const Template& item) {
    _ownTemplate = item.Make();
    SetItem(*_ownTemplate);
}

void ScrollList::TakeLayout() {
    Node& content = *Scroll().Content;
    auto group = content.Get<LayoutGroup>();
    if (!group) return;
    arrangement = Scroll().Vertical ? Arrangement::Vertical : Arrangement::Horizontal;
    columuSpace = group->Spacing.X;
    rowSpace = group->Spacing.Y;
    marginLeft = group->Padding.Left, marginRight = group->Padding.Right;
    marginTop = group->Padding.Top, marginBottom = group->Padding.Bottom;
    auto grid = content.Get<GridLayout>();
    if (!grid) return;
    _cell = grid->Cell;
    int fixed = Down() ? grid->Columns : grid->Rows;
    // One gap is added because n cells have only n - 1 gaps. A window of 320 with margins of 10
    // and 10, cells of 90 and gaps of 10 gives 310 / 100, so 3 per line.
    float room =
        Across(Scroll().Window().Size() - Vec2(marginLeft + marginRight, marginTop + marginBottom) + grid->Spacing);
    SetMaxPerLine(fixed > 0 ? fixed : int(room / Across(grid->Cell + grid->Spacing)));
}

void ScrollList::SetViewPort(Vec2 size) {
    // An unchanged size must not rebuild, as that would scroll back to the beginning.
    if (Distance(size, ViewPort()) < 1e-5f) return;
    _viewPort = size;
    ReBuild();
}

void ScrollList::ReBuild() {
    if (!_template || !Scroll().Content) return;
    Node& content = *Scroll().Content;
    RestLayout(content);
    RectLayout layout = content.Layout();
    layout.AnchorMin = layout.AnchorMax = layout.Pivot = {0, 1};
    content.SetLayout(layout);
    _items.clear();
    // The children are hidden, not removed: MakeItem takes them up again by their place in the
    // content.
    for (auto& child : content.Children()) child->SetActive(false);
    // A view of 500 with items of 100 gets 6 lines, because halfway through an item parts of 6 are
    // in view.
    _lines = size_t(std::ceil(Along(Host().Size()) / std::max(Along(_itemSize), 1.f))) + 1;
    SetChildCount(_count);
    BackTop();
    // Removed first, so that another ReBuild doesn't leave it listening twice.
    Scroll().Changed.Remove({this, &ScrollList::OnScroll});
    Scroll().Changed.Add({this, &ScrollList::OnScroll});
}

// The last item has no gap after it: three of 90 with gaps of 10 make 290.
float ScrollList::Block() const { return Across(Step()) * float(_perLine) - Across({columuSpace, rowSpace}); }

Vec2 ScrollList::Begin() const {
    // What a full line leaves free. In a view of 400, a block of 290 leaves 110, so centred lines
    // begin at 55, whatever the margins are.
    float room = Across(Host().Size()) - Block();
    if (Down()) {
        bool right = horizontalAlign == HorizontalAlign::Right, left = horizontalAlign == HorizontalAlign::Left;
        return {left ? marginLeft : right ? room - marginRight : room / 2, -marginTop};
    }
    bool bottom = verticalAlign == VerticalAlign::Bottom, top = verticalAlign == VerticalAlign::Top;
    return {marginLeft, -(top ? marginTop : bottom ? room - marginBottom : room / 2)};
}

Vec2 ScrollList::PlaceOf(int index) const {
    float line = float(index / _perLine), inLine = float(index % _perLine);
    Vec2 away = Step() * (Down() ? Vec2(inLine, line) : Vec2(line, inLine));
    return Begin() + Vec2(away.X, -away.Y);
}

void ScrollList::SetChildCount(int count) {
    _count = std::max(count, 0);
    if (_lines == 0) return;  // not built yet
    // A short list needs fewer items than fill the view. When the count falls, surplus items are
    // kept and Render hides them.
    size_t wanted = std::min(size_t(_count), _lines * size_t(_perLine));
    while (_items.size() < wanted) _items.push_back({MakeItem(_items.size())});

    Vec2 view = ViewPort(), margins{marginLeft + marginRight, marginTop + marginBottom};
    float lines = std::ceil(float(_count) / float(_perLine));
    float along = Along(margins) + Along(Step()) * lines - Along({columuSpace, rowSpace});
    float across = std::max(Across(margins) + Block(), Across(view));
    Node& content = *Scroll().Content;
    content.SetSize(Down() ? Vec2(across, along) : Vec2(along, across));
    Vec2 position = content.AnchoredPosition();
    float hidden = along - Along(view);
    // After the list has become shorter, the content must not stay scrolled beyond its new end.
    // Scrolling down raises Y, scrolling sideways lowers X.
    if (Down() && hidden > 0) position.Y = std::min(position.Y, hidden);
    if (!Down() && hidden > 0) position.X = std::max(position.X, -hidden);
    content.SetAnchoredPosition(position);
    Render(LineInView(), true);
}

// What stands in the content already is taken first.
Node& ScrollList::MakeItem(size_t index) {
    Node& content = *Scroll().Content;
    bool isThere = index < content.ChildCount();
    Node& item = isThere ? content.Child(index) : _template->CopyTo(content);
    RectLayout layout = item.Layout();
    layout.AnchorMin = layout.AnchorMax = layout.Pivot = {0, 1};
    item.SetLayout(layout);
    item.SetLocalScale(1);
    // Children that were there already are not announced, not even after a rebuild.
    if (!isThere) OnItemCreate(item);
    return item;
}

int ScrollList::LineInView() const {
    Vec2 position = Scroll().Content->AnchoredPosition();
    float scrolled = Down() ? position.Y - marginTop : -position.X - marginLeft;
    return int(std::max(scrolled, 0.f) / std::max(Along(Step()), 1.f));
}

void ScrollList::OnScroll() {
    if (int line = LineInView(); line != _line) Render(line, false);
}

// Index i is always shown by the same item, as no more of them than there are items can be in view at a time.
void ScrollList::Render(int line, bool all) {
    _line = line;
    int from = _perLine * line, to = std::min((int(_lines) + line) * _perLine, _count);
    auto isIn = [&](int index) { return index >= from && index < to; };
    for (auto& item : _items) {
        if (isIn(item.Index)) continue;
        if (std::exchange(item.Index, -1) >= 0) OnItemLeave(*item.Shown);
        item.Shown->SetActive(false);
    }
    for (int i = from; i < to; ++i) {
        Item& item = _items[size_t(i) % _items.size()];
        bool isNew = item.Index != i;
        // An item that keeps its index is filled again only on request, as when the data has
        // changed.
        if (!isNew && !all) continue;
        item.Index = i;
        item.Shown->Name = std::to_string(i);
        item.Shown->SetActive(true);
        item.Shown->SetAnchoredPosition(PlaceOf(i));
        onItemRender(i, *item.Shown);
    }
}

// Places further down are negative, but ShowPosition takes a distance.
void ScrollList::ShowIndex(int index) { ShowPosition(std::abs(Along(PlaceOf(index)))); }

void ScrollList::ShowPosition(float position) {
    Vec2 place = Down() ? Vec2(0, -position) : Vec2(position, 0);
    Scroll().SetPosition(Scroll().PositionFor(*Scroll().Content, place, {0, 1}));
    Render(LineInView(), true);
}

void ScrollList::BackTop() {
    Scroll().Stop();
    Scroll().Content->SetAnchoredPosition({0, 0});
    Render(0, true);
}

void ScrollList::BackBottom() {
    // Vertically the end is at 0, sideways it is at 1.
    Scroll().SetPosition(Down() ? Vec2(0, 0) : Vec2(1, 0));
    Render(LineInView(), true);
}

void ScrollList::RefreshViewItem() { Render(_line, true); }

// The index is only checked. The data lies with whoever renders it, so changing the count and
// rendering the view again is enough.
void ScrollList::AddChild(int index) {
    if (index >= 0) SetChildCount(_count + 1);
}

void ScrollList::RemoveChild(int index) {
    if (index >= 0 && index < _count) SetChildCount(_count - 1);
}
