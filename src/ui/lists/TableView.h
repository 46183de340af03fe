#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Layout.h"

namespace VariVovir {

// The base of what a table shows. A cell is used again and again, for one index after another.
class TableViewCell : public Component {
public:
    virtual void OnCreated() {}                                                           // once: finds its parts
    virtual void OnUpdate(int /*startIndex*/, int /*targetIndex*/, float /*seconds*/) {}  // it travels to another place
    virtual void ShowComplete() {}                                                        // a row has arrived here
};

// What a table asks its owner; the first four it can't do without. The answers hold until the next reload.
struct TableSource {
    Delegate<int()> NumberOfCells;
    float CellSize = 0;                                            // a height, or a width in a horizontal table
    Delegate<Ref<TableViewCell>(int index)> TransformOfIndex;      // a cell to show it: see TableView::Reuse
    Delegate<void(TableViewCell& cell, int index)> OnInitCell;     // fills the cell
    Delegate<float(int index)> SizeOfIndex = nullptr;              // where cells differ
    Delegate<const char*(int index)> IdentifierOfIndex = nullptr;  // cells are only used again for rows of their kind
    Delegate<void(TableViewCell& cell, int index)> OnCellMove = nullptr;  // for each shown one, whenever the list moves
    Action OnStopMove = nullptr;                                          // it has come to rest
    bool Centralized = false;                                             // a short vertical list stands in the middle
    Delegate<void(TableViewCell& cell)> OnCellRecycle = nullptr;          // it has left the view
};

// A list of any length in a scroll view, on the same node. Only the rows in view, and one more on each side, have
// cells. Its window says what it shows, then reloads it whenever that has changed:
//   _table = GetItem<TableView>("Root/Scroll View");
//   _table->Init({.NumberOfCells = {this, &Ranks::Count}, .CellSize = 110, .TransformOfIndex = ..., ...});
//   _table->ReloadData();
class TableView : public Component {
public:
    enum class ReloadType {
        Start,     // from its beginning, which it glides in to
        ScrollTo,  // at once to an index
        Keep,      // where it is
    };

    LayoutGroup::Edges Offset;  // around all cells
    float AppendWidthAtEnd = 0;
    bool PageScroll = false;  // a horizontal table that stops at pages, one a cell
    bool ArcCell = false;     // rows bend along an arc, with a radius of so many times the table's width
    float ArcRadiusScale = 1;

    void Init(TableSource source);
    void ReloadData(ReloadType type = ReloadType::Keep, int startIndex = 0, bool indexAtCenter = true,
                    bool clearCell = false);  // clearCell: forgets all cells, which somebody else has destroyed

    // A cell that is free again, or a new one of this class, made from a node to copy or from a Template.
    template <class T, class Source>
    Ref<TableViewCell> Reuse(int index, const Source& source) {
        if (auto cell = DequeueReusabelCell(index)) return cell;
        T& cell = New(source).template GetOrAdd<T>();
        cell.OnCreated();
        return cell;
    }
    Ref<TableViewCell> DequeueReusabelCell(int index);

    void ScrollToTargetIndex(int targetIndex, Ease ease = Ease::OutCirc, float seconds = 0.8f,
                             Action onFinish = nullptr);
    // A row lifts, travels to another index while the list goes along, and the list is reloaded.
    void MoveCellToTargetIndex(int moveIndex, int targetIndex, Action onFinish = nullptr);
    bool IsAutoMoving() const { return _autoMoves > 0; }

    // One row is pinned to the upper or lower edge while it isn't in view.
    void SetFloatingIndex(Delegate<int()> index);
    // How much is seen of the first and the last cell in view: 0 to 1.
    Delegate<void(int first, float firstPart, int last, float lastPart)> OnCellsFading;
    Delegate<void(int page)> OnPageChanged;

    int MinVisibleIndex() const { return _first; }
    int MaxVisibleIndex() const { return _last; }
    Ref<TableViewCell> GetCell(int index) const;  // none when it isn't shown
    std::vector<Ref<TableViewCell>> GetVisibleCells() const { return _shown; }
    // From the content's upper left corner; the cell extends down from Y.
    Rect GetCellRect(int index) const;

    ScrollRect& Scroll() const;
    void StopMovement() { Scroll().Stop(); }
    Vec2 ViewportSize() const { return Scroll().Window().Size(); }
    bool ScrollEnable() const { return Scroll().WheelStep == 1; }
    void SetScrollEnable(bool enable) { Scroll().WheelStep = enable ? 1 : 0; }  // the wheel alone

protected:
    bool _fillsHiddenCells = false;

    bool Vertical() const { return Scroll().Vertical; }
    float Along(Vec2 size) const { return Vertical() ? size.Y : size.X; }
    int Count() const { return int(_starts.size()) - 1; }
    Node& Content() const { return *Scroll().Content; }
    virtual Vec2 ViewSize() const { return Host().Size(); }
    std::pair<int, int> RangeInView() const;  // with the extra cells
    virtual void ShowStart();
    virtual void ShowIndex(int index, bool atCenter);
    // Where the scroll view shows this part of a cell at that part of its window; 0: their beginnings.
    Vec2 PositionOf(int index, float cellPart, float viewPart) const;
    void Travel(Vec2 position, float seconds, Ease ease, float delay, Action onFinish);

private:
    struct Kind {
        std::string Identifier;
        std::vector<Ref<TableViewCell>> Hidden;  // the last is the first to be used again
    };

    template <class Source>
    Node& New(const Source& source) {
        if constexpr (std::is_same_v<Source, Node>) {
            return source.CopyTo(Content());
        } else {
            return source.MakeIn(Content());
        }
    }

    void OnFixedStep() override;
    void OnScroll();
    void Prepare();
    void LayOut();
    uint16_t FindKind(const char* identifier);
    Kind& KindOf(int index) { return _kinds[_kindOf.empty() ? 0 : _kindOf[size_t(index)]]; }

    float Scrolled() const;  // how far the content's beginning lies before that of the view
    int IndexAt(float place) const;
    void Follow();
    void ShowRange(int first, int last);
    void Show(int index);
    void Hide(int index, bool tell);
    void HideAll();
    void Place(TableViewCell& cell, int index);

    void TellEdges();
    void Pin(Ref<TableViewCell>& row, int index, bool shown, bool atTop);
    void Bend();
    void EndAutoMove();

    TableSource _source;
    std::vector<float> _starts;  // of all cells, and the end of the last
    std::vector<uint16_t> _kindOf;
    std::vector<Kind> _kinds;
    std::vector<Ref<TableViewCell>> _shown, _nextShown;  // from _first to _last
    int _first = 0, _last = -1;
    int _autoMoves = 0;
    mutable Ref<ScrollRect> _scroll;
    Delegate<int()> _floatingIndex;
    Ref<TableViewCell> _minFloatingCell, _maxFloatingCell;

    Vec2 _lastContentPos;
    bool _moving = false;
    float _sinceCheck = 0;
};

}  // namespace VariVovir

// The same with other manners: it shows an index near the middle by counting cells, and begins at once.
namespace VariVovir2 {

using TableViewCell = VariVovir::TableViewCell;

class TableView : public VariVovir::TableView {
public:
    TableView() { _fillsHiddenCells = true; }
    // Without seconds it takes as long as the way from the current index asks for.
    void ScrollToTargetIndex(int currentIndex, int targetIndex, float seconds = -1, Action onFinish = nullptr);

protected:
    Vec2 ViewSize() const override { return ViewportSize(); }
    void ShowStart() override;
    void ShowIndex(int index, bool atCenter) override;
};

}  // namespace VariVovir2
