#pragma once
#include "events/common/views/EventWindow.h"
#include "events/passes/rank/RankUIAdaptor.h"
#include "ui/lists/RankedList.h"

namespace Passes {

class TaskPass;

// The window of a pass's board. The player's row moves from where they saw it last, the rank's chest opens if its time
// has come, and the list goes to the top; only then can it be closed.
class UIRankComMain : public Activity::EventWindow, private RankAdaptor {
public:
    Ref<Node> GetCloseBtn() const { return _close; }

private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnAppeared() override { StartRoutine(Present()); }
    void OnEventEnd() override;

    int RowCount() const override { return int(_rows.size()); }
    int OwnIndex() const override;
    void ShowRow(RankedCell& cell, int index) override;

    Routine Present();
    Routine MoveOwnRow();
    Routine PayReward();
    Routine ScrollToTop();
    void AcceptRank();
    void ReadRows();
    void CloseTips();
    void ShowHelp();
    TaskPass& Pass() const;
    PassBoard& Board() const;

    Ref<RankedList> _list;
    Ref<Node> _close;
    std::vector<RankPlayer> _rows;
};

}  // namespace Passes
