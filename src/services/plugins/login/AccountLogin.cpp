/*
 * Passes a provider's login, logout and renewal results on through one OnOver, with the user
 * copied into the account layer's form.
 */
#include "services/plugins/login/AccountLogin.h"

namespace Tivlet {

AccountLogin::AccountLogin(std::shared_ptr<IUserLogin> provider, UserLoginDispatcher& dispatcher)
    : _provider(std::move(provider)) {
    for (auto* event : {&dispatcher.onLoginOver, &dispatcher.onLogoutOver, &dispatcher.onReauthAccessTokenOver}) {
        event->Add({this, &AccountLogin::OnProviderOver});
    }
}

void AccountLogin::OnProviderOver(const std::string&, const UserInfo* user, const SDKError& error) {
    // A report without a user leaves the last copy; User() gives it out only while the provider
    // counts as logged in.
    if (user) {
        _user = {user->userId, user->userName, user->userToken, user->appleIdentityToken, user->appleAuthorizationCode};
    }
    OnOver({error.err, error.errmsg});
}

}  // namespace Tivlet
