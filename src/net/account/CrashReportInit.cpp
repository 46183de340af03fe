/*
 * Hands what the platform reports about push messages and links on to the game, and tells the game
 * server the device's push token. A token goes into the save and raises a flag; the frame handler
 * sends it once there is a login and a network. A failed send raises the flag again after a pause.
 * The same handler gives the player's id to the platform a single time.
 */
#include "net/account/CrashReportInit.h"

#include "account.pb.h"
#include "app/buses/SdkEvents.h"
#include "app/core/DebugUtil.h"
#include "app/platform/PlatformBridge.h"
#include "app/util/TextUtils.h"
#include "bi.pb.h"
#include "net/APIManager.h"
#include "net/BIManager.h"
#include "net/FailureLog.h"
#include "net/account/AccountManager.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"

using namespace Ferrunkit::Network::API::Protocol;
using namespace Ferrunkit::SDKEvents;
using Ferrunkit::Network::API::APIManager;

namespace Ferrunkit {

static StorageCommon* Common() {
    StorageManager& storage = StorageManager::Instance();
    return storage.Inited() ? storage.GetStorage<StorageCommon>() : nullptr;
}

void CrashReportInit::OnTokenReceived(const std::string& token) {
    EventManager::Instance().Trigger<FirebaseInstanceIdReceived>().Data(token).Trigger();
    Network::BI::BIManager::Instance().SendCommonGameEvent(BiEventCommon::COMMON_GAME_EVENT_TYPE_FIREBASE_ID_UPDATED,
                                                           {token});
    if (StorageCommon* common = Common()) common->FirebaseInstanceId = token;
    _tokenUpdated = true;
}

void CrashReportInit::OnMessageReceived(const std::string& message) { DebugUtil::Log("push message: {0}", message); }

void CrashReportInit::OnDynamicLink(const std::string& link) {
    EventManager::Instance().Trigger<DeepLinkEvent>().Data(Utils::ParseQueryString(link)).Trigger();
}

void CrashReportInit::OnFrame() {
    StorageCommon* common = Common();
    if (!common) return;
    if (!_userIdSet && common->PlayerId != 0) {
        PlatformBridge::Instance().SetReportUserId(std::to_string(common->PlayerId));
        _userIdSet = true;
    }
    if (_tokenUpdated && Account::AccountManager::Instance().HasLogin() && APIManager::Instance().HasNetwork()) {
        SendToken();
    }
}

void CrashReportInit::SendToken() {
    // Cleared before the answer comes, so that the next frames don't send the same token again. A
    // token that arrives meanwhile raises the flag anew.
    _tokenUpdated = false;
    CBindFirebase request;
    // Common() isn't null here, because OnFrame returns early without a save.
    request.set_firebase_instance_id(Common()->FirebaseInstanceId);
    APIManager::Instance().Send<CBindFirebase, SBindFirebase>(
        request, nullptr, {this, [this](ErrorCode code, const std::string& text, const SBindFirebase*) {
                               LogFailure("bind the push token", code, text);
                               StartRoutine(SendTokenLater());
                           }});
}

Routine CrashReportInit::SendTokenLater() {
    // Without the pause a failing request would be repeated as fast as its answers come.
    co_await RealSeconds(10);
    _tokenUpdated = true;
}

}  // namespace Ferrunkit
