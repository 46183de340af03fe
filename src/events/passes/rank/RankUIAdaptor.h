#pragma once
#include <string>
#include <vector>

#include "services/leaderboard/window/UIEntryRewardCell.h"

namespace Passes {

class PassBoard;
using Leaderboard::RankRewardState;

// A row of the board, as it is shown.
struct RankPlayer {
    int PlayerId = 0, Rank = 0, Score = 0;
    std::string PlayerName;
    int PortraitId = 0, PortraitFrameId = 0;
    RankRewardState RewardState = RankRewardState::NotClaim;
};

// The board as its window sees it: the player stands where they saw themselves last, until the move has been shown.
class RankUIAdaptor {
public:
    explicit RankUIAdaptor(const PassBoard& board) : _board(board) {}

    std::vector<RankPlayer> AllSortedPlayers() const;
    int UserLastRank() const;
    int UserLastScore() const;
    void SaveLastInfo() const;  // the player has seen the rank and the score of now

private:
    RankPlayer UserAsLastSeen() const;

    const PassBoard& _board;
};

}  // namespace Passes
