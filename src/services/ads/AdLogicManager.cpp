#include "services/ads/AdLogicManager.h"

#include "engine/core/Log.h"

bool AdLogicManager::ShouldShowRV(eAdReward placement, bool /*withAnalytics*/) {
    if (!HasRewardedVideo(placement)) return false;
    NOT_BUILT("limits of how often a player is offered adverts");
    return true;
}
