#pragma once
#include <optional>
#include <string>

#include "net/account/SignIn.h"
#include "services/plugins/Providers.h"
#include "services/plugins/login/UserLoginDispatcher.h"

class Json;

namespace Tivlet {

// The social network as a provider: its login, and the events that it counts for campaigns.
class FacebookSDKPlugin : public IUserLogin {
public:
    void Initialize() override;
    bool CheckLoggedIn() const override;
    std::string GetAccessToken() const;
    std::string GetAppId() const { return m_PluginDefine.m_PluginParam; }

    void Login(const Permissions& permissions) override;  // ends at once when the token allows all that is asked for
    void Logout() override;
    void ReauthToken(const Permissions& permissions) override;
    void ChangePermission(const Permissions& permissions) override;
    void RefreshUserInfo() override;
    void OnHideKestle(bool isGameShown);  // the game stands still behind the network's own screens

    static void LogAppEvent(const std::string& name, const Json& parameters);
    void LogAdEvent(AD_Type type, AD_Event_Type event) override;
    void LogPurchaseEvent(double price, const std::string& currency, const std::string& productId) override;

private:
    using Result = Ferrunkit::Account::SignInError;
    void AskPlayer(const Permissions& permissions, void (FacebookSDKPlugin::*onResult)(const Result&));
    void AuthCallback(const Result& result);
    void ReAuthCallback(const Result& result);
    void PermissionCallback(const Result& result);
    void OnProfile(const Ferrunkit::Account::SocialNetwork::Answer& answer);
    void TakeToken(UserInfo user);
    void Tell(UserLoginDispatcher::Event UserLoginDispatcher::* event, const SDKError& error = {});

    std::optional<float> m_LastTimeScale;  // while the game is hidden
};

}  // namespace Tivlet
