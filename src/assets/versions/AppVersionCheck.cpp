#include <charconv>

#include "app/platform/PlatformBridge.h"
#include "assets/download/AssetEvents.h"
#include "assets/versions/VersionManager.h"
#include "bi.pb.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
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
    Delegate<void(AppUpdateResult)> Pending;
    float WaitWhenForce = 0;
    int OwnCode = 0;

    void Answer(AppUpdateResult result) {
        if (auto callback = std::exchange(Pending, nullptr)) callback(result);
    }
};

// The server writes numbers and flags as such or as texts.
static int ReadNumber(const Json& value) {
    std::string text = value.Text();
    int number = value.Int();
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

static bool IsForced(const Json& force) {
    const Json platforms = force.IsText() ? Json::Parse(force.Text()) : force;
    const Json& flag = platforms["google"];
    return flag.Bool() || flag.Text() == "true" || flag.Text() == "True";
}

void VersionManager::CheckAppVersion(Delegate<void(AppUpdateResult)> callback, float nextWaitTimeWhenForce) {
    float now = Clock::Instance().Time();
    if (_isOffline || (_lastCheckAppVersionTime > 0 && now - _lastCheckAppVersionTime < OnceADay)) {
        return callback(_versionStatus);
    }
    _lastCheckAppVersionTime = now;
    BIManager::Instance().SendCommonGameEvent(BiEventCommon::COMMON_GAME_EVENT_TYPE_CHECK_UPDATE_START);
    auto check = std::make_shared<AppCheck>();
    *check = {std::move(callback), nextWaitTimeWhenForce, PlatformBridge::Instance().GetVersionCode()};
    CGetConfig request;
    request.set_route("minSupportAppVer");
    APIManager::Instance().Send<CGetConfig, SGetConfig>(
        request, {this, [this, check](const SGetConfig& reply) { TakeAppVersion(*check, reply.config().json()); }},
        {this, [this, check](ErrorCode code, const std::string& text, const SGetConfig*) {
             LogFailure("check version get config", code, text);
             _versionStatus = AppUpdateResult::Newest;
             BIManager::Instance().SendCommonGameEvent(BiEventCommon::COMMON_GAME_EVENT_TYPE_CHECK_UPDATE_FAILURE,
                                                       {Messages::EnumName(code), text});
             check->Answer(_versionStatus);
         }});
    StartRoutine(AnswerAfter(Preferences::Instance().GetFloat(WaitKey), check));
}

Routine VersionManager::AnswerAfter(float seconds, std::shared_ptr<AppCheck> check) {
    co_await RealSeconds(seconds);
    check->Answer(_versionStatus);
}

void VersionManager::TakeAppVersion(AppCheck& check, const std::string& json) {
    const Json answer = Json::Parse(json);
    if (check.OwnCode >= ReadNumber(answer["google"])) {
        _versionStatus = AppUpdateResult::Newest;
    } else {
        _versionStatus = IsForced(answer["force"]) ? AppUpdateResult::Force : AppUpdateResult::Suggested;
    }
    using SDKEvents::CheckUpdateEvent;
    EventManager::Instance().Trigger<CheckUpdateEvent>().Data(CheckUpdateEvent::Type::Finish, _versionStatus).Trigger();
    BIManager::Instance().SendCommonGameEvent(BiEventCommon::COMMON_GAME_EVENT_TYPE_CHECK_UPDATE_SUCCESS,
                                              {NameOf(_versionStatus)});
    Preferences::Instance().SetFloat(WaitKey, _versionStatus == AppUpdateResult::Force ? check.WaitWhenForce : 0);
    check.Answer(_versionStatus);
}

}  // namespace Ferrunkit::Asset
