/*
 * Declares the carnival's analytics senders, which all carry Tag, and a helper that packs the
 * reason for an item grant. MissionFactory hands the same Tag to its missions.
 */
#pragma once
#include <string>

#include "player/analytics/ItemChangeReason.h"

// What the carnival tells analytics.
namespace SevenDaysCarnival::BiUtils {

inline constexpr const char* Tag = "CARNIVAL";

void SendIconShow();
void SendIconClick();
void SendWelcomeShow();
void SendWelcomeClick();
void SendMainUIShow();
void SendBuildingClick(const std::string& buildNodeName, const std::string& state);
void SendGotoMission(const std::string& buildNodeName);
void SendAdTaskShow();
void SendFinishMissionAndProgress(int missionCfgId, int finishMissionCount);
ItemChangeReasonArgs GetItemChangeReason(int nodeId, int rewardId, int rewardCount);

}  // namespace SevenDaysCarnival::BiUtils
