#include "net/account/SignIn.h"

#include "app/core/DebugUtil.h"
#include "net/account/LocalSocialNetwork.h"

namespace Ferrunkit::Account {

SignInServices::SignInServices() : Social(std::make_unique<LocalSocialNetwork>()) {}

const UserInfo* SignIn::GetUserInfo() {
    Login();
    return User();
}

const UserInfo* SignIn::User() const {
    SignInService* service = Service();
    return service ? service->User() : nullptr;
}

void SignIn::Login(OnDone onDone) {
    if (IsLoggedIn()) return;
    if (SignInService* service = Expect(std::move(onDone))) service->Login(Permissions());
}

void SignIn::LogOut(OnDone onDone) {
    if (SignInService* service = Expect(std::move(onDone))) service->Logout();
}

SignInService* SignIn::Expect(OnDone onDone) {
    SignInService* service = Service();
    if (!service) {
        onDone(nullptr, {SignInError::Unknown, "not available"});
        return nullptr;
    }
    if (onDone) _waiting = std::move(onDone);
    service->OnOver = {this, &SignIn::End};
    return service;
}

void SignIn::End(const SignInError& error) {
    if (error.Code) DebugUtil::LogWarning("signing in or out failed: {0} {1}", error.Code, error.Text);
    if (auto waiting = std::exchange(_waiting, nullptr)) waiting(User(), error);
}

}  // namespace Ferrunkit::Account
