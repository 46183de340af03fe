#pragma once
#include <deque>
#include <string>
#include <vector>

#include "app/core/Manager.h"
#include "net/account/SignIn.h"

namespace Ferrunkit::Account {

struct FacebookFriendInfoModel {
    std::string Id, Name;
    std::string AvatarUrl;
    int AvatarWidth = 0, AvatarHeight = 0;
    bool IsSilhouette = false;  // the friend has no picture of their own
};

// The player's account of the social network: its friends, requests to them, and sharing.
class FacebookManager : public Manager<FacebookManager>, public SignIn {
public:
    static constexpr const char* TypeName = "Ferrunkit.Account.FacebookManager";
    using OnFriends = Delegate<void(const std::vector<FacebookFriendInfoModel>&)>;

    void ReauthFacebookToken(OnDone onDone);

    // Friends who play the game. Nothing comes when the player has to sign in anew first, an empty list after any
    // other failure.
    void GetFBFriendInGame(OnFriends onFriends);
    void GetFBFriendInvitable(OnFriends onFriends);  // those who don't; nothing comes without a bound account

    void SendRequest(const std::vector<std::string>& friendIds);  // reaches the first
    void AppRequest(const std::string& message);
    // False where there is no messenger: the caller shares in another way.
    bool MessangerShare(const std::string& linkUrl, const std::string& imageUrl, const std::string& pageId,
                        const std::string& title, const std::string& subTitle, const std::string& buttonText);
    void FeedShare(const std::string& link, const std::string& name, const std::string& description,
                   const std::string& picture);

    // When false, any failed authorisation means that the player has to sign in anew.
    bool ReauthFacebookAccessTokenCareCode = true;

private:
    void OnFrame() override;
    SignInService* Service() const override { return SignInServices::Instance().SocialLogin(); }
    std::vector<int> Permissions() const override;
    const char* LogName() const override { return "facebook"; }

    void CheckAccess(Delegate<void(bool)> onChecked);
    void RequestFriends(const std::string& path, OnFriends onFriends);
    void TakeFriends(const SocialNetwork::Answer& answer, const OnFriends& onFriends);
    void CheckGraphAPIError(const SocialNetwork::Answer& answer);

    std::deque<Action> _actions;  // answers that wait for the next frame
};

}  // namespace Ferrunkit::Account
