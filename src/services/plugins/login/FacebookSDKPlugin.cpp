/*
 * Signs the player in at the social network, fetches the profile and sends events. Login,
 * ReauthToken and ChangePermission all ask through AskPlayer and differ in the callback that
 * judges the answer. A success goes through TakeToken into m_UserInfo, and Tell sends each outcome
 * to the matching event of the login dispatcher. While the network covers the game, OnHideKestle
 * stops the clock. Events take another way, through Measurement, and need no login.
 */
#include "services/plugins/login/FacebookSDKPlugin.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/scene/Clock.h"
#include "services/plugins/PluginsInfoManager.h"
#include "services/plugins/SDK.h"
#include "services/plugins/tracking/Measurement.h"

namespace Tivlet {

using Ferrunkit::DebugUtil;
using Ferrunkit::Account::SignInError;
using Ferrunkit::Account::SocialNetwork;

// A social network must be set before the plugin is used.
static SocialNetwork& Social() { return *Ferrunkit::Account::SignInServices::Instance().Social; }
static bool HasToken() { return Social().User() && Social().IsTokenActive(); }

static std::vector<std::string> PermissionNames(const IUserLogin::Permissions& permissions) {
    using namespace Constants;
    // One permission can stand for several names: basic info and friend list together give
    // public_profile, email and user_friends. The order is that of this table, a permission asked
    // for twice adds nothing, and one that isn't listed is passed over.
    constexpr std::pair<int, const char*> Names[] = {{kUserPermissionBasicInfo, "public_profile"},
                                                     {kUserPermissionBasicInfo, "email"},
                                                     {kUserPermissionPublish, "publish_actions"},
                                                     {kUserPermissionFriendList, "user_friends"}};
    std::vector<std::string> names;
    for (auto [permission, name] : Names) {
        if (std::ranges::count(permissions, permission) > 0) names.push_back(name);
    }
    return names;
}

static SDKError FailureOf(const SignInError& result, const char* callback, const char* what = "login") {
    if (result.Code == SignInError::Canceled) {
        DebugUtil::Log("FacebookSDKPlugin.{0} ----> {1} canceled", callback, what);
        return {Constants::kErrorUserCanceled, 0, "user canceled"};
    }
    if (result.Code) {
        DebugUtil::Log("FacebookSDKPlugin.{0} ----> {1} error {2}", callback, what, result.Text);
        return {Constants::kErrorChannelError, -1, result.Text};
    }
    // Reached when the network named no error and yet the caller found no usable token.
    return {Constants::kErrorUnknown, 0, "result is null, but token is illigal, this shouldn't happen"};
}

void FacebookSDKPlugin::Initialize() {
    auto* settings = PluginsInfoManager::Instance().GetPluginConfig<PlainPluginInfo>(Constants::FaceBook);
    m_PluginDefine = {settings ? settings->AppID : "", Constants::FaceBook, "1.0"};
    LogAppEvent("activate", Json::Object());
    DebugUtil::Log("FacebookSDKPlugin.Initialize ----> the fb appId is {0}", GetAppId());
}

// The network may know a user before this plugin does. Until TakeToken has filled m_UserInfo, the
// player counts as logged out.
bool FacebookSDKPlugin::CheckLoggedIn() const { return Social().User() && m_UserInfo; }
std::string FacebookSDKPlugin::GetAccessToken() const { return Social().User() ? Social().User()->UserToken : ""; }

void FacebookSDKPlugin::Tell(UserLoginDispatcher::Event UserLoginDispatcher::* event, const SDKError& error) {
    (SDK::Instance().loginDispatcher.*event)(Constants::FaceBook, GetUserInfo(), error);
}

void FacebookSDKPlugin::OnHideKestle(bool isGameShown) {
    Clock& clock = Clock::Instance();
    // A saved scale means that the game is hidden now. Without this check a second hiding would
    // save the 0 set by the first, and the game would stand still after coming back. With a scale
    // of 1, hiding saves 1 and sets 0, and showing puts 1 back.
    if (isGameShown == !m_LastTimeScale) return;  // told twice
    if (isGameShown) return clock.SetScale(*std::exchange(m_LastTimeScale, std::nullopt));
    m_LastTimeScale = clock.Scale();
    clock.SetScale(0);
}

// --- Signing in and out ---------------------------------------------------------------------------------------------

void FacebookSDKPlugin::Login(const Permissions& permissions) {
    DebugUtil::Log("FacebookSDKPlugin.Login");
    auto isGranted = [](const std::string& name) { return Social().HasPermission(name); };
    if (HasToken()) {
        DebugUtil::Log("FacebookSDKPlugin.Login ----> there is a existing token");
        auto names = PermissionNames(permissions);
        auto missing = std::ranges::find_if_not(names, isGranted);
        // All is granted already, so the player isn't asked and the listeners hear of it from
        // within this call. The empty result does no harm, as AuthCallback looks at the token
        // first. Asking for no permissions at all ends here too.
        if (missing == names.end()) return AuthCallback({});
        DebugUtil::Log("FacebookSDKPlugin.Login ----> permission {0} requested is not exists", *missing);
        DebugUtil::Log("FacebookSDKPlugin.Login ----> because permission not satisfy, we still will login.");
    }
    AskPlayer(permissions, &FacebookSDKPlugin::AuthCallback);
}

void FacebookSDKPlugin::ReauthToken(const Permissions& permissions) {
    DebugUtil::Log("facebooksdk ReauthToken 1");
    AskPlayer(permissions, &FacebookSDKPlugin::ReAuthCallback);
}

void FacebookSDKPlugin::ChangePermission(const Permissions& permissions) {
    DebugUtil::Log("FacebookSDKPlugin.ChangePermission");
    AskPlayer(permissions, &FacebookSDKPlugin::PermissionCallback);
}

void FacebookSDKPlugin::AskPlayer(const Permissions& permissions, void (FacebookSDKPlugin::*onResult)(const Result&)) {
    // There is one place for an answer: a new request replaces the callback of one that is still
    // open.
    Social().OnOver = {this, onResult};
    Social().OnGameShown = {this, &FacebookSDKPlugin::OnHideKestle};
    Social().Reauthorise(permissions);
}

// Only the id, token and status come from the network; the rest stays as the caller passed it. An
// empty user therefore loses name and email until the next RefreshUserInfo, while
// PermissionCallback passes the present user to keep them.
void FacebookSDKPlugin::TakeToken(UserInfo user) {
    user.userId = Social().User()->UserId;
    user.userToken = Social().User()->UserToken;
    user.status = Constants::kLoginStatusUserLogin;
    m_UserInfo = std::move(user);
}

// A good token wins, whatever the player has answered.
void FacebookSDKPlugin::AuthCallback(const Result& result) {
    if (!HasToken()) return Tell(&UserLoginDispatcher::onLoginOver, FailureOf(result, "AuthCallback"));
    TakeToken({});
    Tell(&UserLoginDispatcher::onLoginOver);
}

void FacebookSDKPlugin::ReAuthCallback(const Result& result) {
    // Stricter than AuthCallback: if the player cancels, it fails even though the old token is
    // still good.
    if (result.Code == Result::Canceled || !HasToken()) {
        SDKError error = FailureOf(result, "ReAuthCallback");
        // Only the fixed texts get the prefix, as in "ReAuthCallback user canceled"; the network's
        // own text stays as it came.
        if (error.err != Constants::kErrorChannelError) error.errmsg = "ReAuthCallback " + error.errmsg;
        return Tell(&UserLoginDispatcher::onReauthAccessTokenOver, error);
    }
    TakeToken({});
    Tell(&UserLoginDispatcher::onReauthAccessTokenOver);
}

void FacebookSDKPlugin::PermissionCallback(const Result& result) {
    // Any error code counts here, even with a good token, since the token says nothing about the
    // permission asked for.
    if (result.Code || !HasToken()) {
        return Tell(&UserLoginDispatcher::onChangePermissionOver,
                    FailureOf(result, "PermissionCallback", "permission"));
    }
    TakeToken(m_UserInfo.value_or(UserInfo()));
    Tell(&UserLoginDispatcher::onChangePermissionOver);
}

void FacebookSDKPlugin::Logout() {
    // Cleared first, so that nothing the network reports from now on is taken for the answer to an
    // earlier login.
    Social().OnOver = nullptr;
    Social().Logout();
    m_UserInfo.reset();
    Tell(&UserLoginDispatcher::onLogoutOver);
}

void FacebookSDKPlugin::RefreshUserInfo() {
    DebugUtil::Log("FacebookSDKPlugin.Refreshing UserInfo");
    Social().Get("/me?fields=name,id,email,picture", {this, &FacebookSDKPlugin::OnProfile});
}

void FacebookSDKPlugin::OnProfile(const SocialNetwork::Answer& answer) {
    constexpr auto Over = &UserLoginDispatcher::onRefreshUserInfoOver;
    if (!answer.Error.empty()) return Tell(Over, {Constants::kErrorChannelError, -1, answer.Error});
    // The answer comes later than the request, and the player may have logged out in between. The
    // profile only completes a user; it never makes one.
    if (!m_UserInfo) return Tell(Over, {Constants::kErrorNotLogin, 0, "should login first"});
    const Json profile = Json::Parse(answer.Text);
    m_UserInfo->userName = profile["name"].Text();
    m_UserInfo->email = profile["email"].Text();
    Tell(Over);
}

// --- Events ---------------------------------------------------------------------------------------------------------

void FacebookSDKPlugin::LogAppEvent(const std::string& name, const Json& parameters) {
    Measurement::Instance().Send({Measurement::SocialNetwork, name, parameters});
}

void FacebookSDKPlugin::LogAdEvent(AD_Type type, AD_Event_Type event) {
    if (type != AD_Type::Interstitial && type != AD_Type::RewardVideo) {
        return DebugUtil::LogWarning("Ad Type Not Supported");
    }
    LogAppEvent(
        event == AD_Event_Type::Impression ? "AdImpression" : "AdClick",
        Json::Object({{"valueToSum", 1}, {"ad_type", type == AD_Type::Interstitial ? "Interstitial" : "Rewarded"}}));
}

void FacebookSDKPlugin::LogPurchaseEvent(double price, const std::string& currency, const std::string& productId) {
    LogAppEvent("purchase", Json::Object({{"amount", price}, {"currency", currency}, {"product_id", productId}}));
}

}  // namespace Tivlet
