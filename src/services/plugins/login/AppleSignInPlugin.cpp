/*
 * Signs the player in through the platform and reports through AppleLoginDispatcher. Login hands
 * over to the platform's service, whose answer comes back to OnSignInOver; there it becomes either
 * a user or an error. The id of the last user is kept in the preferences, so that the next
 * Initialize can watch for its being revoked.
 */
#include "services/plugins/login/AppleSignInPlugin.h"

#include "app/core/DebugUtil.h"
#include "engine/data/Preferences.h"
#include "services/plugins/SDK.h"

namespace Tivlet {

using Ferrunkit::Account::SignInError;
using Ferrunkit::Account::SignInService;

constexpr const char* AppleUserIdKey = "AppleUserId";

// Null where the platform has no sign-in, so callers check it first.
static SignInService* PlatformSignIn() { return Ferrunkit::Account::SignInServices::Instance().Platform.get(); }

void AppleSignInPlugin::Initialize() {
    m_PluginDefine = {"", Constants::Apple, "1.0"};
    std::string lastUser = Preferences::Instance().GetText(AppleUserIdKey);
    if (!PlatformSignIn() || lastUser.empty()) return;
    // Once the sign-in is revoked the id is forgotten, and later starts have nothing to watch.
    PlatformSignIn()->WhenRevoked(lastUser, [] { Preferences::Instance().Delete(AppleUserIdKey); });
}

void AppleSignInPlugin::Login(const Permissions&) {
    SignInService* service = PlatformSignIn();
    // Goes the same way as a real answer, so that whoever waits for onLoginOver still hears of it.
    if (!service) return OnSignInOver({SignInError::Unknown, "not available"});
    service->OnOver = {this, &AppleSignInPlugin::OnSignInOver};
    service->Login({});
}

void AppleSignInPlugin::OnSignInOver(const SignInError& result) {
    SDKError error;
    // The platform is asked for its user only when the code is 0; a missing user is then treated
    // as a failure too.
    if (auto* user = result.Code ? nullptr : PlatformSignIn()->User()) {
        m_UserInfo = UserInfo{.userId = user->UserId,
                              .userName = user->UserName,
                              .userToken = user->UserId,
                              .status = Constants::kLoginStatusUserLogin,
                              .appleIdentityToken = user->AppleIdentityToken,
                              .appleAuthorizationCode = user->AppleAuthorizationCode};
        Preferences::Instance().SetText(AppleUserIdKey, user->UserId);
    } else {
        Ferrunkit::DebugUtil::Log("AppleSignInPlugin----- errCode {0} {1}", result.Code, result.Text);
        bool isCanceled = result.Code == SignInError::Canceled;
        error = {isCanceled ? Constants::kErrorUserCanceled : Constants::kErrorUnknown, 0, result.Text};
    }
    SDK::Instance().AppleLoginDispatcher.onLoginOver(Constants::Apple, GetUserInfo(), error);
}

void AppleSignInPlugin::Logout() {
    // Drops only the plugin's own record. The platform isn't asked, and the saved id stays.
    m_UserInfo.reset();
    SDK::Instance().AppleLoginDispatcher.onLogoutOver(Constants::Apple, nullptr, {});
}

}  // namespace Tivlet
