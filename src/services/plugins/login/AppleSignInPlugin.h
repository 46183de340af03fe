#pragma once
#include <stdexcept>

#include "net/account/SignIn.h"
#include "services/plugins/Providers.h"

namespace Tivlet {

// The platform's own sign-in as a provider. It can sign in and out, and nothing else.
class AppleSignInPlugin : public IUserLogin {
public:
    void Initialize() override;
    void Login(const Permissions&) override;
    void Logout() override;

    void ReauthToken(const Permissions&) override { Refuse(); }
    void ChangePermission(const Permissions&) override { Refuse(); }
    void RefreshUserInfo() override { Refuse(); }
    void LogAdEvent(AD_Type, AD_Event_Type) override { Refuse(); }
    void LogPurchaseEvent(double, const std::string&, const std::string&) override { Refuse(); }

private:
    [[noreturn]] static void Refuse() { throw std::logic_error("the platform's sign-in can't do that"); }
    void OnSignInOver(const Ferrunkit::Account::SignInError& result);
};

}  // namespace Tivlet
