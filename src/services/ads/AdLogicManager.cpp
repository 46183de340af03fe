/*
 * Lets a rewarded video through only when HasRewardedVideo accepts the placement, while
 * interstitials are refused and the revive type is the same for everyone.
 */
#include "services/ads/AdLogicManager.h"

#include "engine/core/Log.h"

bool AdLogicManager::ShouldShowRV(eAdReward placement, bool /*withAnalytics*/) {
    if (!HasRewardedVideo(placement)) return false;
    NOT_BUILT("limits of how often a player is offered adverts");
    return true;
}

// On false the answer is dropped without being called, so the caller must carry on by itself. On
// true it has been handed to ShowRewardedVideo.
bool AdLogicManager::TryShowRewardedVideo(eAdReward placement, Answer answer) {
    if (!ShouldShowRV(placement, false)) return false;
    ShowRewardedVideo(placement, std::move(answer));
    return true;
}

bool AdLogicManager::TryShowInterstitial(eAdInterstitial) {
    NOT_BUILT("adverts between levels");
    return false;
}

void AdLogicManager::RecordBackgroundTime() { NOT_BUILT("adverts when the player comes back to the game"); }

int AdLogicManager::ReviveType() const {
    NOT_BUILT("rules of adverts by groups of players");
    return 1;
}

void AdRewardedVideoPlacementMonitor::Bind(const Ref<Node>&, eAdReward) {
    NOT_BUILT("adverts: watching whether the button of a placement is seen");
}
