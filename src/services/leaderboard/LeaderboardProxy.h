#pragma once
#include "services/leaderboard/LeaderboardEntity.h"

namespace Leaderboard {

// A board's rows as they are, and as they were last viewed: with the player where the window left them. It copies none
// of them, so a long board costs no more than a short one.
class LeaderboardProxy {
public:
    Ref<LeaderboardEntity> Board;
    SData MyData, ViewedMyData;
    int MyRankIdx = 0, ViewedMyRankIdx = 0;

    void Load(LeaderboardEntity& board);
    void Update();
    void OnViewed();  // the rows as they are become the viewed ones

    int Count() const { return int(_entries.size()) + _isAppended; }
    const SData& At(int index) const;
    SData ViewedAt(int index) const;

private:
    int GetRankIndex(uint64_t rank) const;
    void UpdateViewedData();

    List<SData> _entries;
    bool _isAppended = false;  // the player ranks below all of them
    bool _isViewed = true;
};

}  // namespace Leaderboard
