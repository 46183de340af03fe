/*
 * Turns the carnival's moments into analytics events: each sender fixes an event name, adds Tag
 * and passes numbers on as text. GetItemChangeReason sends nothing; it only packs the node, item
 * and count that ArriveRouteNode attaches to a grant.
 */
#include "events/sevendays/BiUtils.h"

#include "player/analytics/ZovuzAD.h"

namespace SevenDaysCarnival::BiUtils {

using std::to_string;

void SendIconShow() { ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_ICON_SHOW", Tag); }
void SendIconClick() { ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_ICON_CLICK", Tag); }
void SendWelcomeShow() { ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_POP_SHOW", Tag); }
void SendWelcomeClick() { ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_POP_CLICK", Tag); }
void SendMainUIShow() { ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_MAINUI_SHOW", Tag); }
// Here "adtask" comes before Tag, unlike in the other senders, where Tag is the first argument
// after the name.
void SendAdTaskShow() { ZovuzAD::SendGameEvent("GAME_EVENT_MAINUI_SHOW", "adtask", Tag); }

void SendBuildingClick(const std::string& buildNodeName, const std::string& state) {
    ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_MAINUI__CLICK", Tag, buildNodeName, state);
}

void SendGotoMission(const std::string& buildNodeName) {
    ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_FLOATWINDOW_CLICK", Tag, buildNodeName);
}

void SendFinishMissionAndProgress(int missionCfgId, int finishMissionCount) {
    ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_TASK_FINISH", Tag, to_string(missionCfgId),
                           to_string(finishMissionCount));
}

ItemChangeReasonArgs GetItemChangeReason(int nodeId, int rewardId, int rewardCount) {
    return {ItemChangeReason::CarnivalReward, to_string(nodeId), to_string(rewardId), to_string(rewardCount)};
}

}  // namespace SevenDaysCarnival::BiUtils
