/*
 * Asks the server for the lowest supported app version and turns the reply into Newest, Suggested
 * or Force. Both public checks go through AskForAppVersion, which either answers at once with the
 * last status or sends a request. The reply, a failure and, for CheckAppVersion, a timer then
 * compete to answer the same AppCheck, and the first one wins. The status stays in the manager for
 * later checks, while the wait for the next check is kept in the preferences.
 */
#include <optional>

#include "app/core/DebugUtil.h"
#include "app/platform/PlatformBridge.h"
#include "assets/download/AssetEvents.h"
#include "assets/versions/VersionManager.h"
#include "bi.pb.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "engine/scene/Clock.h"
#include "error_code.pb.h"
#include "net/APIManager.h"
#include "net/BIManager.h"
#include "net/FailureLog.h"
#include "net/Messages.h"
#include "others.pb.h"

using namespace Ferrunkit::Network::API::Protocol;
using Ferrunkit::Network::API::APIManager;
using Ferrunkit::Network::BI::BIManager;

namespace Ferrunkit::Asset {

static constexpr const char* WaitKey = "CheckAppVersionWaitTime";  // seconds that the next check gives the server

// One question to the server, and who waits for its answer.
struct VersionManager::AppCheck {
    // Emptied by the first answer, so a reply that comes after the timer doesn't call back again.
    Delegate<void(AppUpdateResult)> Pending;
    std::optional<float> WaitWhenForce;  // none: the next check waits as long as it would have

    void Answer(AppUpdateResult result) {
        // The callback is taken out before it is called, so it can't run twice even if it leads to
        // another Answer.
        if (auto callback = std::exchange(Pending, nullptr)) callback(result);
    }
};

// The server writes numbers and flags as such or as texts.
static int ReadNumber(const Json& value) { return ToNumber<int>(Trim(value.Text())).value_or(value.Int()); }

static bool IsForced(const Json& force) {
    // The flags may come as an object or as a text that holds one; the text is parsed a second
    // time.
    const Json platforms = force.IsText() ? Json::Parse(force.Text()) : force;
    const Json& flag = platforms["google"];
    return flag.Bool() || flag.Text() == "true" || flag.Text() == "True";
}

void VersionManager::CheckAppVersion(Delegate<void(AppUpdateResult)> callback, float nextWaitTimeWhenForce) {
    auto check = std::make_shared<AppCheck>(AppCheck{std::move(callback), nextWaitTimeWhenForce});
    // The timer runs only if a request went out. It uses the wait stored by an earlier reply,
    // since this one's isn't known yet.
    if (AskForAppVersion(check)) StartRoutine(AnswerAfter(Preferences::Instance().GetFloat(WaitKey), check));
}

void VersionManager::CheckAppVersionSync(Delegate<void(AppUpdateResult)> callback) {
    // No timer here: the callback waits for the reply or the failure. Without a wait of its own,
    // this check leaves the stored one alone.
    AskForAppVersion(std::make_shared<AppCheck>(AppCheck{std::move(callback)}));
}

// False when the server isn't asked: then the check has its answer.
bool VersionManager::AskForAppVersion(const std::shared_ptr<AppCheck>& check) {
    float now = Clock::Instance().Time();
    // A time of 0 means that nothing was asked yet. Offline, or too soon after the last question,
    // the last known status is the answer.
    if (_isOffline || (_lastCheckAppVersionTime > 0 && now - _lastCheckAppVersionTime < OnceADay)) {
        check->Answer(_versionStatus);
        return false;
    }
    DebugUtil::Log("Start CheckAppVersion");
    // Set before the reply is there, so a second check meanwhile gets the old status and sends no
    // second request. A failed request counts as asked too.
    _lastCheckAppVersionTime = now;
    BIManager::Instance().SendCommonGameEvent(BiEventCommon::COMMON_GAME_EVENT_TYPE_CHECK_UPDATE_START);

    CGetConfig request;
    request.set_route("minSupportAppVer");
    auto onReply = [this, check](const SGetConfig& reply) { TakeAppVersion(*check, reply.config().json()); };
    auto onError = [this, check](ErrorCode code, const std::string& text, const SGetConfig*) {
        LogFailure(code, Format("check version get config failed with errno = {0} errmsg = {1}",
                                Messages::EnumName(code), text));
        GiveUpAppCheck(*check, Messages::EnumName(code), text);
    };
    APIManager::Instance().Send<CGetConfig, SGetConfig>(request, {this, onReply}, {this, onError});
    return true;
}

void VersionManager::GiveUpAppCheck(AppCheck& check, const std::string& code, const std::string& text) {
    // A failure counts as Newest, even if an earlier status was stricter. The stored wait doesn't
    // change.
    _versionStatus = AppUpdateResult::Newest;
    BIManager::Instance().SendCommonGameEvent(BiEventCommon::COMMON_GAME_EVENT_TYPE_CHECK_UPDATE_FAILURE, {code, text});
    check.Answer(_versionStatus);
}

Routine VersionManager::AnswerAfter(float seconds, std::shared_ptr<AppCheck> check) {
    co_await RealSeconds(seconds);
    // Gives the status from before the request if no reply has come. A later reply still updates
    // the status and the stored wait, but finds no callback.
    check->Answer(_versionStatus);
}

void VersionManager::TakeAppVersion(AppCheck& check, const std::string& json) {
    const Json answer = Json::Parse(json);
    int local = PlatformBridge::Instance().GetVersionCode(), remote = ReadNumber(answer["google"]);
    DebugUtil::Log("localVersionCode : {0}   remoteVersionCode : {1}", local, remote);
    if (local >= remote) {
        _versionStatus = AppUpdateResult::Newest;
    } else {
        // The force flag matters only for an older app: local 120 against remote 121 gives Force
        // or Suggested, while 121 against 121 is Newest whatever the flag says.
        _versionStatus = IsForced(answer["force"]) ? AppUpdateResult::Force : AppUpdateResult::Suggested;
    }
    using SDKEvents::CheckUpdateEvent;
    // Listeners hear of the result before the callback does, and also when the timer has already
    // answered.
    EventManager::Instance().Trigger<CheckUpdateEvent>().Data(CheckUpdateEvent::Type::Finish, _versionStatus).Trigger();
    BIManager::Instance().SendCommonGameEvent(BiEventCommon::COMMON_GAME_EVENT_TYPE_CHECK_UPDATE_SUCCESS,
                                              {NameOf(_versionStatus)});
    if (check.WaitWhenForce) {
        // With 5 passed in, Force stores 5 and any other result 0. It takes effect at the next
        // check, as the timer of this one has already started.
        Preferences::Instance().SetFloat(WaitKey, _versionStatus == AppUpdateResult::Force ? *check.WaitWhenForce : 0);
    }
    check.Answer(_versionStatus);
}

}  // namespace Ferrunkit::Asset
