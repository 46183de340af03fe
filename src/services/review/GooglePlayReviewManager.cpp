/*
 * Gets a store rating in two steps: the client's request yields a ticket that the manager keeps,
 * and the launch spends it. The ticket here is the address of the game's store page, needed only
 * when the in-app sheet doesn't open. Prepare has to come before each OpenReview, and both answers
 * come back through delegates.
 */
#include "services/review/GooglePlayReviewManager.h"

#include "app/core/DebugUtil.h"
#include "app/platform/PlatformBridge.h"
#include "app/platform/ShortAbsence.h"
#include "config/core/HotelConst.h"
#include "services/review/StoreReview.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::PlatformBridge;

void ReviewClient::RequestFlow(Delegate<void(const std::string&, const std::string&)> onDone) {
    PlatformBridge::Instance().PrepareInAppReview();
    onDone(HotelConst::RateUsURL_Android(), "");
}

void ReviewClient::LaunchFlow(const std::string& storePage, Delegate<void(const std::string&)> onDone) {
    PlatformBridge& platform = PlatformBridge::Instance();
    if (platform.OpenInAppReview()) return onDone("");
    // With no address the game's own window stands in, and that counts as a success.
    if (storePage.empty()) {
        UIManager::Instance().OpenWindow(StoreReview::Path, UIWindowType::SystemPopupTip);
        return onDone("");
    }
    bool isShown = platform.OpenPage(storePage);
    TellOfShortAbsence();
    onDone(isShown ? "" : "StoreNotFound");
}

void GooglePlayReviewManager::Prepare() { _reviewManager->RequestFlow({this, &GooglePlayReviewManager::OnPrepared}); }

void GooglePlayReviewManager::OnPrepared(const std::string& ticket, const std::string& error) {
    if (!error.empty()) return DebugUtil::Log("In App Review Prepare Error : {0}", error);
    _playReviewInfo = ticket;
}

void GooglePlayReviewManager::OpenReview() {
    // The field is emptied before the launch, so a second call without a new Prepare only logs.
    // Only nullopt means "no ticket"; an empty string is still launched.
    auto ticket = std::exchange(_playReviewInfo, std::nullopt);
    if (!ticket) return DebugUtil::Log("In App Review Launch Error : _playReviewInfo is null (没有拉到信息)!");
    _reviewManager->LaunchFlow(*ticket, {this, &GooglePlayReviewManager::OnLaunched});
}

void GooglePlayReviewManager::OnLaunched(const std::string& error) {
    if (!error.empty()) DebugUtil::Log("In App Review Launch Error : {0}", error);
}
