#pragma once
#include "engine/ui/Controls.h"

// A grid of equal items of any length in the scroll view beside it: lines of MaxPerLine items. It makes only as many as
// fill the view and one line more, and fills them anew as they come round. Set what is public, then Child, then
// MaxPerLine and ChildCount. An item's name is the index that it shows.
class ScrollList : public Component {
public:
    enum class Arrangement {
        Horizontal,  // lines are columns, and it scrolls sideways
        Vertical,    // lines are rows
    };
    enum class HorizontalAlign { Left, Middle, Right };
    enum class VerticalAlign { Top, Middle, Bottom };

    Delegate<void(int index, Node& item)> onItemRender;  // shows the data of an index
    Delegate<void(Node& item)> OnItemCreate;
    Delegate<void(Node& item)> OnItemLeave;  // it no longer shows its index
    Arrangement arrangement = Arrangement::Horizontal;
    float rowSpace = 0, columuSpace = 0;
    HorizontalAlign horizontalAlign = HorizontalAlign::Left;  // of lines shorter than the view
    VerticalAlign verticalAlign = VerticalAlign::Top;
    float marginTop = 0, marginBottom = 0, marginLeft = 0, marginRight = 0;

    void SetItem(Ref<Node> item);  // the template, which may stand in the content
    void SetItem(const class Template& item);
    void TakeLayout();  // all settings from the content's layout group
    void SetMaxPerLine(int count) { _perLine = std::max(count, 1); }
    void SetChildCount(int count);
    int ChildCount() const { return _count; }
    Vec2 ViewPort() const { return _viewPort.value_or(Host().Size()); }
    void SetViewPort(Vec2 size);  // what is seen of the content, where that is not the whole scroll view
    void ReBuild();               // after a change of anything else

    void ShowIndex(int index);          // at the beginning of the view
    void ShowPosition(float position);  // so far from the beginning of the content
    void BackTop();
    void BackBottom();
    void RefreshViewItem();  // the data has changed
    void AddChild(int index);
    void RemoveChild(int index);
    bool HScrollingNeeded() const { return Scroll().Content->Size().X > ViewPort().X + 0.01f; }
    bool VScrollingNeeded() const { return Scroll().Content->Size().Y > ViewPort().Y + 0.01f; }

private:
    void OnStart() override { ReBuild(); }
    ScrollRect& Scroll() const { return *GetComponent<ScrollRect>(); }
    bool Down() const { return arrangement == Arrangement::Vertical; }
    // Of a vector: along the way it scrolls, and across it.
    float Along(Vec2 v) const { return Down() ? v.Y : v.X; }
    float Across(Vec2 v) const { return Down() ? v.X : v.Y; }
    Vec2 Step() const { return _itemSize + Vec2(columuSpace, rowSpace); }
    float Block() const;  // the length of a full line
    Vec2 Begin() const;   // of item 0, from the content's upper left corner
    Vec2 PlaceOf(int index) const;
    int LineInView() const;
    void OnScroll();
    void Render(int line, bool all);
    Node& MakeItem(size_t index);

    struct Item {
        Ref<Node> Shown;
        int Index = -1;
    };
    std::unique_ptr<Node> _ownTemplate;
    Ref<Node> _template;
    Vec2 _itemSize, _cell;  // _cell: as the layout group has it
    std::optional<Vec2> _viewPort;
    int _perLine = 1, _count = 0, _line = 0;
    size_t _lines = 0;  // that can be seen at a time
    std::vector<Item> _items;
};
