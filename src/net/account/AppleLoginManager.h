#pragma once
#include "net/account/AccountManager.h"
#include "net/account/SignIn.h"

namespace Ferrunkit::Account {

// The player's account of the platform, where the platform has such accounts.
class AppleLoginManager : public Singleton<AppleLoginManager>, public SignIn {
public:
    bool IsCurrentPlatformSupported() const { return Service(); }
    bool CanShowAppleLogin() const { return Service() && !AccountManager::Instance().HasBindApple(); }

private:
    SignInService* Service() const override { return SignInServices::Instance().PlatformLogin(); }
    const char* LogName() const override { return "apple"; }
};

}  // namespace Ferrunkit::Account
