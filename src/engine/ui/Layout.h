#pragma once
#include <vector>

#include "engine/scene/Node.h"

enum class Axis { Across, Up };

// What is asked for along one axis: the least, the best, and a share of what is left over.
struct LayoutAsk {
    float Min = 0, Preferred = 0, Flexible = 0;
};

// What takes part in layouts. Its settings are plain fields, so it looks once a frame whether one has changed.
class LayoutPart : public Component {
protected:
    void OnLateFrame() override;
    virtual uint64_t Settings() const = 0;  // a number that changes with them

private:
    uint64_t _settings = 0;
};

// What a node asks of the layout that it stands in; -1 leaves the answer to its graphics.
class LayoutElement : public LayoutPart {
public:
    bool Ignore = false;
    Vec2 Min{-1, -1}, Preferred{-1, -1}, Flexible{-1, -1};
    int Priority = 1;  // of several on a node, the highest that answers wins

protected:
    uint64_t Settings() const override;
    void CopyLook(const Component& original) override;
};

// Places its children. Switched off, it leaves them where they are; destroyed ones are skipped at once.
class LayoutGroup : public LayoutPart {
public:
    struct Edges {
        float Left = 0, Right = 0, Top = 0, Bottom = 0;
    };
    Edges Padding;
    Vec2 Spacing;
    Vec2 Alignment{0, 1};  // where the block of children stands: 0 left and bottom, 1 right and top

    Vec2 PreferredSize() const { return {Asks(Axis::Across).Preferred, Asks(Axis::Up).Preferred}; }
    virtual LayoutAsk Asks(Axis axis) const = 0;
    virtual void Place(Axis axis) = 0;  // widths are settled before heights: texts wrap in them

protected:
    uint64_t Settings() const override;
    void CopyLook(const Component& original) override;
    std::vector<Node*> Members() const;
    float PaddingAlong(Axis axis) const;
    // Where a block of this length begins, from the left or the top.
    float Begin(Axis axis, float length) const;
};

class RowLayout : public LayoutGroup {  // or a column
public:
    bool Vertical = false;
    bool ControlWidth = false, ControlHeight = false;  // gives children their preferred sizes
    bool ExpandWidth = false, ExpandHeight = false;    // shares out what is left
    bool Reverse = false;

    LayoutAsk Asks(Axis axis) const override;
    void Place(Axis axis) override;

protected:
    uint64_t Settings() const override;
    void CopyLook(const Component& original) override;

private:
    LayoutAsk MemberAsks(const Node& member, Axis axis) const;
    bool Controls(Axis axis) const { return axis == Axis::Across ? ControlWidth : ControlHeight; }
    bool Expands(Axis axis) const { return axis == Axis::Across ? ExpandWidth : ExpandHeight; }
};

class GridLayout : public LayoutGroup {
public:
    Vec2 Cell{100, 100};
    int Columns = 0, Rows = 0;  // a fixed number of one of them; both 0: as many columns as fit

    LayoutAsk Asks(Axis axis) const override;
    void Place(Axis axis) override;

protected:
    uint64_t Settings() const override;
    void CopyLook(const Component& original) override;

private:
    int ColumnsFor(int members) const;
};

// Makes its node as large as its content asks.
class SizeFitter : public LayoutPart {
public:
    bool Width = true, Height = true;

protected:
    uint64_t Settings() const override;
    void CopyLook(const Component& original) override;
};

namespace Layout {
// What a node asks for: its layout element, graphics and layout group.
LayoutAsk Asks(const Node& node, Axis axis);
Vec2 PreferredSize(const Node& node);
// Solves it and everything below at once: sizes can be read in the next statement.
void Rebuild(Node& node);
// All that has changed; the frame does it before drawing.
void RebuildAll();
}  // namespace Layout
