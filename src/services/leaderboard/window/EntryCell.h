#pragma once
#include "services/leaderboard/LeaderboardEntity.h"
#include "services/leaderboard/window/UIEntryRewardCell.h"
#include "ui/lists/RankedList.h"

namespace Leaderboard {

// One player's row of a board: rank, looks, score, and the chest that the rank would get.
class EntryCell : public RankedCell {
public:
    void Show(const SData& data, const LeaderboardEntity& board);
    bool IsSelf() const { return _isSelf; }
    Node& GetRewardScenode() const { return _reward->Host(); }
    void OnRewardClick() { _reward->OnClickShowTip(); }

    void OnCreated() override;
    void OnUpdate(int startIndex, int targetIndex, float seconds) override;

private:
    void ShowRank(uint64_t rank, int showRange);
    void ShowProfile(const SData& data);
    void ShowScore(const SData& data, const ScoreCategory& category);
    void ShowReward(int rank, const LeaderboardEntity& board);

    Ref<Node> _item;
    Ref<UIEntryRewardCell> _reward;
    bool _isSelf = false;
};

}  // namespace Leaderboard
