#pragma once
#include <memory>

#include "net/account/SignIn.h"
#include "services/plugins/Providers.h"
#include "services/plugins/login/UserLoginDispatcher.h"

namespace Tivlet {

// A login provider and its dispatcher, in the form in which the account layer speaks to them.
class AccountLogin : public Ferrunkit::Account::SignInService {
public:
    AccountLogin(std::shared_ptr<IUserLogin> provider, UserLoginDispatcher& dispatcher);

    void Login(const std::vector<int>& permissions) override { _provider->Login(permissions); }
    void Reauthorise(const std::vector<int>& permissions) override { _provider->ReauthToken(permissions); }
    void Logout() override { _provider->Logout(); }
    const Ferrunkit::Account::UserInfo* User() const override { return _provider->CheckLoggedIn() ? &_user : nullptr; }

private:
    void OnProviderOver(const std::string& pluginId, const UserInfo* user, const SDKError& error);

    std::shared_ptr<IUserLogin> _provider;
    Ferrunkit::Account::UserInfo _user;
};

}  // namespace Tivlet
