#include "events/passes/rank/UIRankComItem.h"

#include "events/passes/BiUtils.h"
#include "events/passes/rank/PassBoard.h"
#include "services/profile/heads/PlayerHead.h"
#include "services/profile/heads/PlayerName.h"

namespace Passes {

void UIRankComItem::OnCreated() {
    _item = Host().Find("Item");
    _arrival = Host().Find("vfx_Item");
    _rank = _item->Get<Label>("RankBg/RankNumber");
    _chest = _item->Find("UIRankRewardCell")->GetOrAdd<Leaderboard::UIEntryRewardCell>();
    _chest->Bind();
}

void UIRankComItem::Show(const RankPlayer& player, const PassBoard& board) {
    _arrival->SetActive(false);
    _item->Find("frame")->SetActive(player.PlayerId == board.GetUserPlayerId());
    ShowRank(player.Rank, board.Pass.Descriptor.Board.IsPlain);
    PlayerHead::In(*_item->Find("Headframe")).Show(player.PortraitId, player.PortraitFrameId);
    PlayerName::Show(*_item->Get<Label>("NickName"), player.PlayerName);
    _item->Get<Label>("Points")->SetText(std::to_string(player.Score));
    ShowChest(player, board);
}

void UIRankComItem::ShowRank(int rank, bool isPlain) {
    constexpr const char* Grounds[] = {"RankBg/RankBg0", "RankBg/RankBg1", "RankBg/RankBg2", "RankBg/RankNormal"};
    constexpr int Medals = 3;
    int shown = std::min(rank - 1, Medals);
    if (isPlain && shown < Medals) shown = 0;
    for (int i = 0; i <= Medals; ++i) _item->Find(Grounds[i])->SetActive(i == shown);
    _rank->SetText(std::to_string(rank));
}

void UIRankComItem::ShowChest(const RankPlayer& player, const PassBoard& board) {
    _chest->Init(Leaderboard::RankChest::Of(board.GetRankRewardInfo(player.Rank)), player.RewardState);
    _chest->OnPreview = [&pass = board.Pass.Descriptor] { BiUtils::SendRankRewardBoxClick(pass); };
}

void UIRankComItem::OnUpdate(int startIndex, int targetIndex, float seconds) {
    CountRank(*_rank, startIndex, targetIndex, seconds, {this, &UIRankComItem::Sparkle});
}

void UIRankComItem::ShowComplete() {
    RankedCell::ShowComplete();
    Sparkle();
}

}  // namespace Passes
