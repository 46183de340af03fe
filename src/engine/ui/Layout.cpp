/*
 * Gives nodes their sizes and places from what their contents ask for. Asking goes up from the
 * contents: a group sums up its members through Layout::Asks, which asks the groups inside them in
 * turn. Placing goes down from parent to child in Solve. The whole width pass comes before the
 * height pass, because wrapped text and free grids need their final width to know their height.
 * Changed settings are noticed by comparing hashes once a frame, which marks the node for
 * RebuildAll.
 */
#include "engine/ui/Layout.h"

#include <bit>

#include "engine/scene/World.h"
#include "engine/ui/Graphic.h"

// Hashes the values in order, each as the bits of a float. Every step can be undone, so if just
// one of these floats differs, the result is sure to differ.
template <class... A>
static uint64_t Mix(uint64_t start, A... values) {
    ((start = (start ^ std::bit_cast<uint32_t>(float(values))) * 0x9E3779B97F4A7C15u, start ^= start >> 32), ...);
    return start;
}

static float Along(Vec2 v, Axis axis) { return axis == Axis::Across ? v.X : v.Y; }

// Does something with each component of a class that is switched on, whether or not the node is living yet.
template <class T, class F>
static void ForEach(const Node& node, F&& call) {
    for (auto& component : node.Components()) {
        if (!component->Enabled() || component->IsDying()) continue;
        if (auto* match = dynamic_cast<T*>(component.get())) call(*match);
    }
}

// --- Parts ----------------------------------------------------------------------------------------------------------

void LayoutPart::OnLateFrame() {
    // Settings are plain fields that anyone may assign, so they are polled here and need no
    // setters. A new field that affects the layout must be added to Settings, or its changes go
    // unnoticed.
    uint64_t settings = Settings();
    if (settings == _settings) return;
    _settings = settings;
    Host().MarkLayout();
}

uint64_t LayoutElement::Settings() const {
    return Mix(1, Ignore, Min.X, Min.Y, Preferred.X, Preferred.Y, Flexible.X, Flexible.Y, Priority);
}

void LayoutElement::CopyLook(const Component& original) {
    auto& from = static_cast<const LayoutElement&>(original);
    Ignore = from.Ignore;
    Min = from.Min;
    Preferred = from.Preferred;
    Flexible = from.Flexible;
    Priority = from.Priority;
}

uint64_t SizeFitter::Settings() const { return Mix(1, Width, Height); }

void SizeFitter::CopyLook(const Component& original) {
    auto& from = static_cast<const SizeFitter&>(original);
    Width = from.Width;
    Height = from.Height;
}

// --- Groups ---------------------------------------------------------------------------------------------------------

uint64_t LayoutGroup::Settings() const {
    // Derived groups start their own hash from this one, so they needn't repeat these fields.
    return Mix(1, Padding.Left, Padding.Right, Padding.Top, Padding.Bottom, Spacing.X, Spacing.Y, Alignment.X,
               Alignment.Y);
}

void LayoutGroup::CopyLook(const Component& original) {
    auto& from = static_cast<const LayoutGroup&>(original);
    Padding = from.Padding;
    Spacing = from.Spacing;
    Alignment = from.Alignment;
}

std::vector<Node*> LayoutGroup::Members() const {
    std::vector<Node*> members;
    for (size_t i = 0; i < Host().ChildCount(); ++i) {
        Node& child = Host().Child(i);
        if (!child.IsOn() || child.IsDying() || !child.HasRect()) continue;
        bool ignored = false;
        // One element that says Ignore is enough, whatever others on the node say.
        ForEach<LayoutElement>(child, [&](LayoutElement& element) { ignored |= element.Ignore; });
        if (!ignored) members.push_back(&child);
    }
    return members;
}

float LayoutGroup::PaddingAlong(Axis axis) const {
    return axis == Axis::Across ? Padding.Left + Padding.Right : Padding.Top + Padding.Bottom;
}

// The distance from the left or top edge at which contents of this length begin; the length is
// without padding. In a width of 300 with a padding of 10 on both sides, 180 leaves a rest of 100,
// so an alignment of 0.5 begins at 60. Alignment.Y counts upwards but the distance downwards,
// hence the 1 - Y.
float LayoutGroup::Begin(Axis axis, float length) const {
    float rest = Along(Host().Size(), axis) - PaddingAlong(axis) - length;
    return axis == Axis::Across ? Padding.Left + rest * Alignment.X : Padding.Top + rest * (1 - Alignment.Y);
}

static void PlaceMember(Node& member, Axis axis, float begin, float size) {
    member.TieToEdge(axis == Axis::Across ? Node::Edge::Left : Node::Edge::Top, begin, size);
}

// --- Rows and columns -----------------------------------------------------------------------------------------------

uint64_t RowLayout::Settings() const {
    return Mix(LayoutGroup::Settings(), Vertical, ControlWidth, ControlHeight, ExpandWidth, ExpandHeight, Reverse);
}

void RowLayout::CopyLook(const Component& original) {
    LayoutGroup::CopyLook(original);
    auto& from = static_cast<const RowLayout&>(original);
    Vertical = from.Vertical;
    ControlWidth = from.ControlWidth;
    ControlHeight = from.ControlHeight;
    ExpandWidth = from.ExpandWidth;
    ExpandHeight = from.ExpandHeight;
    Reverse = from.Reverse;
}

// A member that keeps its own size asks for that one, or for the one that its fitter is going to give it.
LayoutAsk RowLayout::MemberAsks(const Node& member, Axis axis) const {
    LayoutAsk asks;
    if (Controls(axis)) {
        asks = Layout::Asks(member, axis);
    } else {
        float size = Along(member.Size(), axis);
        // Parents are solved before their children, so the fitter hasn't run yet and the member's
        // present size may be out of date.
        ForEach<SizeFitter>(member, [&](SizeFitter& fitter) {
            if (axis == Axis::Across ? fitter.Width : fitter.Height) size = Layout::Asks(member, axis).Preferred;
        });
        asks = {size, size, 0};
    }
    // Expanding gives each member at least one share of the spare room, even if it asks for none.
    if (Expands(axis)) asks.Flexible = std::max(asks.Flexible, 1.f);
    return asks;
}

LayoutAsk RowLayout::Asks(Axis axis) const {
    LayoutAsk all;
    bool along = Vertical == (axis == Axis::Up);
    auto members = Members();
    for (Node* member : members) {
        LayoutAsk one = MemberAsks(*member, axis);
        // Adds up in the direction of the row and takes the largest across it. Members of 50 and
        // 70 with a spacing of 10 and a padding of 5 on each side ask for 140 along and 80 across.
        auto add = [&](float& sum, float part) { sum = along ? sum + part : std::max(sum, part); };
        add(all.Min, one.Min);
        add(all.Preferred, one.Preferred);
        add(all.Flexible, one.Flexible);
    }
    float space = PaddingAlong(axis);
    if (along && members.size() > 1) space += Along(Spacing, axis) * float(members.size() - 1);
    all.Min += space;
    all.Preferred = std::max(all.Preferred + space, all.Min);
    return all;
}

void RowLayout::Place(Axis axis) {
    auto members = Members();
    // Turns round the list made for this call; the children keep their order in the node.
    if (Reverse) std::ranges::reverse(members);
    float room = Along(Host().Size(), axis) - PaddingAlong(axis);
    if (Vertical != (axis == Axis::Up)) {  // side by side in this direction
        for (Node* member : members) {
            LayoutAsk asks = MemberAsks(*member, axis);
            // Across the row, a flexible member takes all the room and another at most what it
            // prefers. The minimum wins over both, even if the member then sticks out.
            float most = asks.Flexible > 0 ? room : asks.Preferred;
            float size = Controls(axis) ? std::max(asks.Min, std::min(room, most)) : asks.Preferred;
            PlaceMember(*member, axis, Begin(axis, size), size);
        }
        return;
    }
    LayoutAsk all = Asks(axis);
    // The full length again, since the sums from Asks include the padding.
    float whole = room + PaddingAlong(axis);
    // How far all members get from their minimum to their preferred size. With 100 and 200 in a
    // length of 150 it is 0.5, so each gets half of its own difference.
    float towardsBest = all.Preferred > all.Min ? Clamp01((whole - all.Min) / (all.Preferred - all.Min)) : 1;
    float left = std::max(0.f, whole - all.Preferred);
    // Room beyond the preferred length is split by flexibility: 100 left over for members of 1 and
    // 3 makes a share of 25, so they get 25 and 75 more.
    float share = all.Flexible > 0 ? left / all.Flexible : 0;
    float at = share > 0 ? Begin(axis, room) : Begin(axis, all.Preferred - PaddingAlong(axis));
    for (Node* member : members) {
        LayoutAsk asks = MemberAsks(*member, axis);
        float space = Lerp(asks.Min, asks.Preferred, towardsBest) + asks.Flexible * share;
        float size = Controls(axis) ? space : asks.Preferred;
        // A member that keeps its own size is aligned inside its space: 50 in a space of 80 is
        // moved by 15 when centred.
        float inset = (space - size) * (axis == Axis::Across ? Alignment.X : 1 - Alignment.Y);
        PlaceMember(*member, axis, at + inset, size);
        at += space + Along(Spacing, axis);
    }
}

// --- Grids ----------------------------------------------------------------------------------------------------------

uint64_t GridLayout::Settings() const { return Mix(LayoutGroup::Settings(), Cell.X, Cell.Y, Columns, Rows); }

void GridLayout::CopyLook(const Component& original) {
    LayoutGroup::CopyLook(original);
    auto& from = static_cast<const GridLayout&>(original);
    Cell = from.Cell;
    Columns = from.Columns;
    Rows = from.Rows;
}

// A fixed number of columns goes first, then a fixed number of rows, rounded up: 7 members in 3
// rows need 3 columns. Otherwise as many as fit, and at least one.
int GridLayout::ColumnsFor(int members) const {
    if (Columns > 0) return Columns;
    if (Rows > 0) return std::max(1, (members + Rows - 1) / Rows);
    // The last cell needs no spacing behind it, so one is added to the room: 320 holds three cells
    // of 100 with a spacing of 10, as 330 / 110 = 3. The small addition below keeps rounding
    // errors from losing a column.
    float room = Host().Size().X - PaddingAlong(Axis::Across) + Spacing.X;
    float step = std::max(Cell.X + Spacing.X, 1.f);
    return std::max(1, int(room / step + 0.001f));
}

LayoutAsk GridLayout::Asks(Axis axis) const {
    int members = int(Members().size());
    int best = 0, least = 0;
    if (axis == Axis::Up) {
        // Reads the node's width, so this answer holds only once the width pass is done.
        int columns = ColumnsFor(members);
        best = least = Rows > 0 && !Columns ? Rows : (members + columns - 1) / columns;
    } else if (Columns > 0 || Rows > 0) {
        best = least = ColumnsFor(members);
    } else {
        // With nothing fixed, it would like to be about square, 3 columns for 7 members, but can
        // do with one.
        best = int(std::ceil(std::sqrt(float(members))));
        least = std::min(best, 1);
    }
    auto length = [&](int cells) {
        // There is one spacing fewer than cells: 3 * 110 - 10 = 320, plus the padding.
        float step = Along(Cell, axis) + Along(Spacing, axis);
        return PaddingAlong(axis) + (cells > 0 ? step * float(cells) - Along(Spacing, axis) : 0);
    };
    return {length(least), length(best), 0};
}

void GridLayout::Place(Axis axis) {
    auto members = Members();
    if (members.empty()) return;
    int count = int(members.size()), columns = ColumnsFor(count);
    int rows = (count + columns - 1) / columns;
    float size = Along(Cell, axis), step = size + Along(Spacing, axis);
    for (int i = 0; i < count; ++i) {
        // With 7 members in 3 columns, the last row has 7 - 6 = 1 member, which is placed as a row
        // of one.
        int row = i / columns, inRow = std::min(columns, count - row * columns);  // a short one is aligned by itself
        auto [cell, cells] = axis == Axis::Across ? std::pair(i % columns, inRow) : std::pair(row, rows);
        float begin = Begin(axis, step * float(cells) - Along(Spacing, axis));
        PlaceMember(*members[size_t(i)], axis, begin + step * float(cell), size);
    }
}

// --- Solving --------------------------------------------------------------------------------------------------------

LayoutAsk Layout::Asks(const Node& node, Axis axis) {
    LayoutAsk asks;
    ForEach<Graphic>(node, [&](Graphic& graphic) {
        asks.Preferred = std::max(asks.Preferred, Along(graphic.PreferredSize(), axis));
    });
    ForEach<LayoutGroup>(node, [&](LayoutGroup& group) {
        LayoutAsk inner = group.Asks(axis);
        // A group can raise the minimum and preferred size, but its flexibility replaces the one
        // before.
        asks = {std::max(asks.Min, inner.Min), std::max(asks.Preferred, inner.Preferred), inner.Flexible};
    });
    // One priority for each of the three values, so they may come from different elements.
    int priorities[3] = {INT32_MIN, INT32_MIN, INT32_MIN};
    ForEach<LayoutElement>(node, [&](LayoutElement& element) {
        auto answer = [&](float& value, float own, int& priority) {
            // A negative value says nothing. Of equal priorities the first element wins, and its
            // value replaces the measured one even if it is smaller.
            if (own >= 0 && element.Priority > priority) value = own, priority = element.Priority;
        };
        answer(asks.Min, Along(element.Min, axis), priorities[0]);
        answer(asks.Preferred, Along(element.Preferred, axis), priorities[1]);
        answer(asks.Flexible, Along(element.Flexible, axis), priorities[2]);
    });
    asks.Preferred = std::max(asks.Preferred, asks.Min);
    return asks;
}

Vec2 Layout::PreferredSize(const Node& node) {
    return {Asks(node, Axis::Across).Preferred, Asks(node, Axis::Up).Preferred};
}

static void Solve(Node& node, Axis axis, bool all) {
    // An unmarked node ends the walk for all below it, so a marked node is reached only if its
    // ancestors are marked too.
    if (!all && !node.LayoutMarked()) return;
    // The order matters: the fitter sets the size that the groups then divide, and the groups set
    // the sizes that the children start from.
    ForEach<SizeFitter>(node, [&](SizeFitter& fitter) {
        Vec2 size = node.Size();
        if (axis == Axis::Across && fitter.Width) size.X = Layout::Asks(node, axis).Preferred;
        if (axis == Axis::Up && fitter.Height) size.Y = Layout::Asks(node, axis).Preferred;
        node.SetSize(size);
    });
    ForEach<LayoutGroup>(node, [&](LayoutGroup& group) { group.Place(axis); });
    for (size_t i = 0; i < node.ChildCount(); ++i) {
        Node& child = node.Child(i);
        if (child.IsOn() && !child.IsDying()) Solve(child, axis, all);
    }
    // Cleared in the second pass only, or that pass would skip the node. Children that are off
    // aren't visited and keep their marks.
    if (axis == Axis::Up) node.ClearLayoutMark();
}

// Solves the node and everything switched on below it, marked or not. The node's ancestors are not
// solved again.
void Layout::Rebuild(Node& node) {
    Solve(node, Axis::Across, true);
    Solve(node, Axis::Up, true);
}

void Layout::RebuildAll() {
    // Each tree gets both passes, and only its marked branches are walked.
    for (Node* root : {&World::Instance().SceneRoot(), &World::Instance().StayingRoot()}) {
        Solve(*root, Axis::Across, false);
        Solve(*root, Axis::Up, false);
    }
}
