#pragma once
#include <memory>

#include "engine/content/Template.h"
#include "ui/lists/TableView.h"

// A row of a ranked list.
class RankedCell : public VariVovir::TableViewCell {
public:
    void ShowComplete() override;  // the sound of a row that has found its place

protected:
    // For OnUpdate of a row whose rank runs along while it glides.
    void CountRank(Label& rank, int startIndex, int targetIndex, float seconds, Action atEnd = nullptr);

private:
    Tween _counting;
};

// What a ranked list shows. While the player's row glides, these are still the rows from before.
class RankAdaptor {
public:
    virtual int RowCount() const = 0;
    virtual int OwnIndex() const = 0;  // -1: the player has no row
    virtual void ShowRow(RankedCell& cell, int index) = 0;

protected:
    ~RankAdaptor() = default;
};

// Players in the order of their ranks, any number of them. The player's own row sticks to the edge over which it has
// left the view, and glides to its new place when the rank has changed. It stands on a scroll view whose children
// "Bottom1" and "Bottom2" mark the upper and the lower edge; the adaptor must live as long.
//   list.Init<RaceCell>(*this, rowTemplate, 5);
//   list.ShowAt(OwnIndex());
//   list.Glide(newIndex, {this, &Race::TakeNewRanks});
class RankedList : public Component {
public:
    Action OnClickOwn;  // on the pinned row
    Action OnRest;      // a glide or a scroll has ended

    template <class Cell>
    void Init(RankAdaptor& adaptor, TemplatePtr row, float gap) {
        Init(adaptor, std::move(row), gap, [](Node& node) -> RankedCell& { return node.Add<Cell>(); });
    }

    void Reload();           // where it is
    void ShowAt(int index);  // at once, with that row in the middle
    void ScrollToOwn();      // gently, unless it is far
    // The action makes the adaptor answer with the new order, which is then shown.
    void Glide(int targetIndex, Action onArrival);

    bool IsBusy() const { return _isGliding || _isScrolling; }
    VariVovir::TableView& Table() const { return *_table; }

private:
    using AddCell = RankedCell& (*)(Node& row);
    void Init(RankAdaptor& adaptor, TemplatePtr row, float gap, AddCell addCell);
    void OnEnable() override { _isScrolling = false; }

    RankedCell& MakeCell(Node& parent) const;
    Ref<VariVovir::TableViewCell> CellFor(int index);
    void Fill(VariVovir::TableViewCell& cell, int index);
    RankedCell& MakePinned(const char* edge, float side);
    void RefreshPinned();
    void PlacePinned();
    void ShowPinned(RankedCell& pinned, bool isShown);
    void EndMove();

    RankAdaptor* _adaptor = nullptr;
    TemplatePtr _row;
    AddCell _addCell = nullptr;
    Ref<VariVovir::TableView> _table;
    Ref<RankedCell> _pinnedAbove, _pinnedBelow;
    int _count = 0;  // at the latest reload
    bool _isGliding = false, _isScrolling = false;
};
