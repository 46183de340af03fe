#pragma once
#include "services/leaderboard/LeaderboardProxy.h"
#include "services/leaderboard/window/EntryCell.h"

class UIWindow;

namespace Leaderboard {

// The list of one board in the window. It shows the rows as they were last viewed, and then what has become of them.
class LeaderboardCom : public Component, RankAdaptor {
public:
    void Init(UIWindow& window, LeaderboardEntity& board);
    // Takes the board as it is now. While the list moves, that waits until it has come to rest.
    void ShowLeaderboard(bool scrollToTop);
    void ScrollTo(int index) { _list->ShowAt(index); }
    Ref<EntryCell> GetCell(int index) const;

private:
    int RowCount() const override { return _proxy.Count(); }
    int OwnIndex() const override { return _proxy.ViewedMyRankIdx; }
    void ShowRow(RankedCell& cell, int index) override;

    void OnPlayerRankChanged();
    void GlideToNewRank();
    void AcceptRows();
    void OnRest();
    void OnClickSelf();

    Ref<UIWindow> _window;
    Ref<RankedList> _list;
    LeaderboardProxy _proxy;
    Tween _beforeGlide;
    bool _hasNews = false;
};

}  // namespace Leaderboard
