/*
 * Sends one analytics event when a rewarded video is offered and another when it is displayed,
 * each with the placement's name.
 */
#include "services/ads/VideoReport.h"

#include "bi.pb.h"
#include "net/BIManager.h"

using Ferrunkit::Network::API::Protocol::BiEventCommon;
using Ferrunkit::Network::BI::BIManager;

void VideoReport::Offered(const std::string& placement) {
    BIManager::Instance().SendCommonMonetizationAdEvent(
        BiEventCommon::COMMON_MONETIZATION_EVENT_REWARD_VIDEO_SHOULD_DISPLAY, placement);
}

// The event is the DISPLAY that TryShowRewardedVideo also sends, not DISPLAY_SUCCESS.
void VideoReport::Watched(const std::string& placement) {
    BIManager::Instance().SendCommonMonetizationAdEvent(BiEventCommon::COMMON_MONETIZATION_EVENT_REWARD_VIDEO_DISPLAY,
                                                        placement);
}
