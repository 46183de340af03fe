#pragma once
#include "events/common/rank/BoardWindow.h"
#include "events/passes/rank/RankUIAdaptor.h"

namespace Passes {

class TaskPass;

// The window of a pass's board. The rank's chest opens if its time has come, and the list goes to the top.
class UIRankComMain : public Activity::BoardWindow {
private:
    void Bind() override;
    void Show(const Args& args) override;

    int RowCount() const override { return int(_rows.size()); }
    int OwnIndex() const override;
    int CurrentIndex() const override;
    void ShowRow(RankedCell& cell, int index) override;
    void AcceptRank() override;
    Routine PayRewards() override;

    Routine ScrollToTop();
    void ReadRows();
    void ShowHelp();
    TaskPass& Pass() const;
    PassBoard& Board() const;

    std::vector<RankPlayer> _rows;
};

}  // namespace Passes
