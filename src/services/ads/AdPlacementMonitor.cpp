/*
 * Reports when an advert button comes into sight. Bind attaches a monitor to the button, and the
 * monitor enrols with AdLogicManager for as long as it exists. Check compares the button's state
 * with that of the previous call, and on a change to visible runs the subclass's Report and raises
 * the shared total.
 */
#include "services/ads/AdPlacementMonitor.h"

#include "app/core/DebugUtil.h"
#include "bi.pb.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "net/BIManager.h"
#include "services/ads/AdLogicManager.h"
#include "services/ads/VideoReport.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Network::API::Protocol::BiEventCommon;
using Ferrunkit::Network::BI::BIManager;

// Null means that nothing was added: a monitor of this type that is already there keeps its
// placement and check. A node without a Button only gets a warning, but Check can't count it as
// exposed.
template <class Monitor>
Monitor* AdPlacementMonitor::AddTo(const Ref<Node>& button, CustomCheck customCheck) {
    if (!button) return nullptr;
    if (button->Get<Monitor>()) {
        DebugUtil::Log("$已经绑定了");
        return nullptr;
    }
    if (!button->Get<Button>()) DebugUtil::LogWarning("需要绑定在button上{0}", button->Path());
    Monitor& monitor = button->Add<Monitor>();
    monitor._customCheck = std::move(customCheck);
    return &monitor;
}

void AdPlacementMonitor::OnCreate() { AdLogicManager::Instance().RegisterPlacementMonitor(this); }

void AdPlacementMonitor::OnDestroy() {
    if (AdLogicManager::HasInstance()) AdLogicManager::Instance().UnregisterPlacementMonitor(this);
}

void AdPlacementMonitor::Check() {
    auto button = Host().Get<Button>();
    bool isExposed = button && button->Usable() && IsOffered() && (!_customCheck || _customCheck());
    // The exchange must come first, so that going out of sight is stored too; otherwise a button
    // could report only once. Checks of false, true, true, false, true report twice.
    if (std::exchange(_isExposed, isExposed) || !isExposed) return;
    Report();
    ++AdLogicManager::Instance().ValidShouleTotalCnt;
}

void AdRewardedVideoPlacementMonitor::Bind(const Ref<Node>& button, eAdReward placement, CustomCheck customCheck) {
    if (auto* monitor = AddTo<AdRewardedVideoPlacementMonitor>(button, std::move(customCheck))) {
        monitor->_placement = placement;
    }
}

bool AdRewardedVideoPlacementMonitor::IsOffered() {
    auto canvas = Host().GetAbove<Canvas>();
    if (!canvas) return false;
    // One point of the button decides, and the edges count as outside: on a screen 1080 wide, an X
    // of 1080 fails.
    Vec2 at = canvas->RootCanvas().LocalToScreen(Host(), {}), screen = Screen::Instance().Size();
    bool isOnScreen = at.X > 0 && at.Y > 0 && at.X < screen.X && at.Y < screen.Y;
    return isOnScreen && AdLogicManager::Instance().ShouldShowRV(_placement, false);
}

void AdRewardedVideoPlacementMonitor::Report() {
    VideoReport::Offered(AdPlacements::Name(_placement));
    DebugUtil::Log("曝光检测 激励广告位：{0} 曝光一次", AdPlacements::Name(_placement));
}

void AdOfferWallPlacementMonitor::Bind(const Ref<Node>& button, std::string placement, CustomCheck customCheck) {
    // Refused before AddTo, so the button stays free for a later Bind.
    if (placement.empty()) return DebugUtil::LogWarning("placementId为无效值");
    if (auto* monitor = AddTo<AdOfferWallPlacementMonitor>(button, std::move(customCheck))) {
        monitor->_placement = std::move(placement);
    }
}

void AdOfferWallPlacementMonitor::Report() {
    BIManager::Instance().SendCommonMonetizationAdEvent(
        BiEventCommon::COMMON_MONETIZATION_EVENT_OFFERWALL_AD_SHOULD_DISPLAY, _placement);
    DebugUtil::Log("曝光检测 offerwall广告位：{0} 曝光一次", _placement);
}
