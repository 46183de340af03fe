/*
 * Reports to analytics what happens on the leaderboard of a pass. The senders differ only in event
 * name and data, and all go through Send, which puts the pass's ActivityType first so that the
 * passes can be told apart.
 */
#include "events/passes/BiUtils.h"

#include "events/passes/PassDescriptor.h"
#include "player/analytics/ZovuzAD.h"

namespace Passes::BiUtils {

static void Send(const char* name, const PassDescriptor& pass, const std::string& data2,
                 const std::string& data3 = "") {
    ZovuzAD::SendGameEvent(name, pass.ActivityType, data2, data3);
}

void SendRankIconShow(const PassDescriptor& pass) { Send("GAME_EVENT_ACTIVITY_ICON_SHOW", pass, "Leaderboard"); }
void SendRankIconClick(const PassDescriptor& pass) { Send("GAME_EVENT_ACTIVITY_ICON_CLICK", pass, "Leaderboard"); }
void SendRankMainUIShow(const PassDescriptor& pass) { Send("GAME_EVENT_ACTIVITY_MAINUI_SHOW", pass, "Leaderboard"); }
void SendRankRewardBoxClick(const PassDescriptor& pass) { Send("GAME_EVENT_LEADER_BOARD_CLICK", pass, "box"); }

// A score of 250 at rank 3 goes out as "250" and "3", in this order.
void SendRankScoreChanged(const PassDescriptor& pass, int score, int rank) {
    Send("GAME_EVENT_ACTIVITY_GRADE", pass, std::to_string(score), std::to_string(rank));
}

// A level travels in the place of the score, under the same event name.
void SendRankLevelChanged(const PassDescriptor& pass, int level, int rank) { SendRankScoreChanged(pass, level, rank); }

void SendGainRankReward(const PassDescriptor& pass, int rank) {
    Send("GAME_EVENT_REWARD_CENTER", pass, std::to_string(rank));
}

ItemChangeReasonArgs GetRankRewardItemChangeReason(const PassDescriptor& pass, int rank) {
    // Works on a copy, so the reason in the shared descriptor keeps its own data.
    ItemChangeReasonArgs reason = pass.Board.RewardReason;
    reason.Data1 = pass.ActivityType;
    reason.Data2 = std::to_string(rank);
    return reason;
}

}  // namespace Passes::BiUtils
