#pragma once
#include "events/passes/rank/RankUIAdaptor.h"
#include "ui/lists/RankedList.h"

namespace Passes {

// A row of the board of a pass: rank, head, name, level, and the chest of that rank.
class UIRankComItem : public RankedCell {
public:
    void Show(const RankPlayer& player, const PassBoard& board);
    void CloseTip() { _chest->ResetState(); }

    void OnCreated() override;
    void OnUpdate(int startIndex, int targetIndex, float seconds) override;
    void ShowComplete() override;

private:
    void ShowRank(int rank, bool isPlain);
    void ShowChest(const RankPlayer& player, const PassBoard& board);
    void Sparkle() { _arrival->SetActive(true); }

    Ref<Node> _item, _arrival;
    Ref<Label> _rank;
    Ref<Leaderboard::UIEntryRewardCell> _chest;
};

}  // namespace Passes
