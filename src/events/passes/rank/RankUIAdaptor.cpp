/*
 * Turns the board's entries into rows for its window. Rivals appear with their current rank and
 * score, the player with those stored by SaveLastInfo, so the window can show the move between the
 * two before it saves again.
 */
#include "events/passes/rank/RankUIAdaptor.h"

#include <algorithm>

#include "events/passes/rank/PassBoard.h"
#include "services/profile/UserProfileModel.h"

namespace Passes {

static RankRewardState ChestState(bool isOpen) { return isOpen ? RankRewardState::Claimed : RankRewardState::NotClaim; }

static RankPlayer RowOfRival(const PassBoard& board, const PassBoard::Entry& rival) {
    return {.PlayerId = rival.AgentRuntimeId,
            .Rank = rival.PlayerRank,
            .Score = rival.PlayerScore,
            .PlayerName = rival.PlayerName,
            .PortraitId = rival.PlayerPortrait,
            .PortraitFrameId = board.GetRankFakePortraitFrameId(rival.PlayerPortrait + rival.AgentRuntimeId),
            .RewardState = ChestState(board.Pass.IsActivityInReward() || rival.PlayerScore >= board.RankMaxScore())};
}

// The player's chest counts as open only once it is paid, whereas a rival's opens by score or
// phase.
RankPlayer RankUIAdaptor::UserAsLastSeen() const {
    const UserProfileModel& profile = UserProfileModel::Instance();
    return {.PlayerId = _board.GetUserPlayerId(),
            .Rank = UserLastRank(),
            .Score = UserLastScore(),
            .PlayerName = profile.GetNickName(),
            .PortraitId = profile.GetCurPortraitId(),
            .PortraitFrameId = profile.GetCurFrameId(),
            .RewardState = ChestState(_board.IsGainRankReward())};
}

std::vector<RankPlayer> RankUIAdaptor::AllSortedPlayers() const {
    std::vector<RankPlayer> rows;
    for (const auto& entry : _board.Entries()) {
        if (entry->AgentRuntimeId != _board.GetUserPlayerId()) rows.push_back(RowOfRival(_board, *entry));
    }
    std::ranges::sort(rows, {}, &RankPlayer::Rank);
    // Last rank 3 goes to index 2; the clamp keeps 0 at the front and a too large rank at the end.
    // Rivals keep their present ranks, so a number can appear twice: after a climb from 5 to 3 the
    // list reads 1, 2, 4, 5, 5, 6.
    rows.insert(rows.begin() + std::clamp(UserLastRank() - 1, 0, int(rows.size())), UserAsLastSeen());
    return rows;
}

int RankUIAdaptor::UserLastRank() const { return _board.GetData().LastUserRank; }
int RankUIAdaptor::UserLastScore() const { return _board.GetData().LastUserScore; }

// Takes the stored standing, so the board has to be updated first.
void RankUIAdaptor::SaveLastInfo() const {
    _board.GetData().LastUserRank = _board.GetUserRank();
    _board.GetData().LastUserScore = _board.GetUserScore();
}

}  // namespace Passes
