#pragma once
#include "player/analytics/ItemChangeReason.h"

// What analytics hear of the board of a pass.
namespace Passes {

struct PassDescriptor;

namespace BiUtils {

void SendRankIconShow(const PassDescriptor& pass);
void SendRankIconClick(const PassDescriptor& pass);
void SendRankMainUIShow(const PassDescriptor& pass);
void SendRankRewardBoxClick(const PassDescriptor& pass);
void SendRankScoreChanged(const PassDescriptor& pass, int score, int rank);
void SendRankLevelChanged(const PassDescriptor& pass, int level, int rank);
void SendGainRankReward(const PassDescriptor& pass, int rank);
ItemChangeReasonArgs GetRankRewardItemChangeReason(const PassDescriptor& pass, int rank);

}  // namespace BiUtils

}  // namespace Passes
