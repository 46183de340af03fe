/*
 * Fills one row of the board from a RankPlayer: the common entry, the ground behind the rank and
 * the chest. The board supplies the player's id, the reward of the rank and the look of the pass.
 */
#include "events/passes/rank/UIRankComItem.h"

#include "events/passes/BiUtils.h"
#include "events/passes/rank/PassBoard.h"

namespace Passes {

void UIRankComItem::Show(const RankPlayer& player, const PassBoard& board) {
    ShowEntry({.IsOwn = player.PlayerId == board.GetUserPlayerId(),
               .Rank = player.Rank,
               .Score = player.Score,
               .Name = player.PlayerName,
               .PortraitId = player.PortraitId,
               .FrameId = player.PortraitFrameId});
    ShowMedal(player.Rank, board.Pass.Descriptor.Board.IsPlain);
    ShowChest(player, board);
}

void UIRankComItem::ShowMedal(int rank, bool isPlain) {
    constexpr const char* Grounds[] = {"RankBg/RankBg0", "RankBg/RankBg1", "RankBg/RankBg2", "RankBg/RankNormal"};
    constexpr int Medals = 3;
    // Ranks 1 to 3 give 0 to 2, and all later ranks share index 3. On a plain board the first
    // three share ground 0.
    int shown = std::min(rank - 1, Medals);
    if (isPlain && shown < Medals) shown = 0;
    for (int i = 0; i <= Medals; ++i) _item->Find(Grounds[i])->SetActive(i == shown);
}

void UIRankComItem::ShowChest(const RankPlayer& player, const PassBoard& board) {
    _chest->CountText = nullptr;
    _chest->Init(Leaderboard::RankChest::Of(board.GetRankRewardInfo(player.Rank)), player.RewardState);
    // The descriptor is captured by reference, so the pass must outlive this callback.
    _chest->OnPreview = [&pass = board.Pass.Descriptor] { BiUtils::SendRankRewardBoxClick(pass); };
}

}  // namespace Passes
