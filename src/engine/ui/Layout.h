#pragma once
#include "engine/scene/Node.h"

// What a node asks of the layout that it stands in; -1 leaves the answer to its graphics.
class LayoutElement : public Component {
public:
    bool Ignore = false;
    Vec2 Min{-1, -1}, Preferred{-1, -1}, Flexible{-1, -1};
    int Priority = 1;

protected:
    void CopyLook(const Component& original) override;
};

// Places its children. Switched off, it leaves them where they are; destroyed ones are skipped at once.
class LayoutGroup : public Component {
public:
    struct Edges {
        float Left = 0, Right = 0, Top = 0, Bottom = 0;
    };
    Edges Padding;
    Vec2 Spacing;
    Vec2 Alignment{0, 1};  // where the block of children stands: 0 left and bottom, 1 right and top

    virtual Vec2 PreferredSize() const = 0;
    virtual void Place() = 0;

protected:
    void CopyLook(const Component& original) override;
    std::vector<Node*> Members() const;
};

class RowLayout : public LayoutGroup {  // or a column
public:
    bool Vertical = false;
    bool ControlWidth = false, ControlHeight = false;  // gives children their preferred sizes
    bool ExpandWidth = false, ExpandHeight = false;    // shares out what is left
    bool Reverse = false;

    Vec2 PreferredSize() const override;
    void Place() override;

protected:
    void CopyLook(const Component& original) override;
};

class GridLayout : public LayoutGroup {
public:
    Vec2 Cell{100, 100};
    int Columns = 0, Rows = 0;  // a fixed number of one of them; both 0: as many columns as fit

    Vec2 PreferredSize() const override;
    void Place() override;

protected:
    void CopyLook(const Component& original) override;
};

// Makes its node as large as its content asks.
class SizeFitter : public Component {
public:
    bool Width = true, Height = true;

protected:
    void CopyLook(const Component& original) override;
};

namespace Layout {
// What a node asks for: its layout element, graphics and layout group.
Vec2 PreferredSize(const Node& node);
// Solves it and everything below at once: sizes can be read in the next statement.
void Rebuild(Node& node);
// All there is; the frame does it before drawing.
void RebuildAll();
}  // namespace Layout
