/*
 * Runs signing in and out against whichever service the derived class names. Expect stores the
 * caller's callback and points the service's OnOver at End before the service is started; End logs
 * the outcome and passes on the user with the error. One callback is held at a time.
 */
#include "net/account/SignIn.h"

#include "app/core/DebugUtil.h"
#include "net/account/LocalSocialNetwork.h"

namespace Ferrunkit::Account {

SignInServices::SignInServices() : Social(std::make_unique<LocalSocialNetwork>()) {}

const UserInfo* SignIn::GetUserInfo() {
    // The user is there at once only if already signed in or if the service finishes within the
    // call, as the local network does.
    Login();
    return User();
}

const UserInfo* SignIn::User() const {
    SignInService* service = Service();
    return service ? service->User() : nullptr;
}

void SignIn::Login(OnDone onDone) {
    DebugUtil::Log("此处有log: IsLoggedIn()  {0}", IsLoggedIn());
    if (IsLoggedIn()) return;
    if (auto* service = Expect(std::move(onDone), Format("{0}登录", LogName()))) service->Login(Permissions());
}

void SignIn::LogOut(OnDone onDone) {
    if (auto* service = Expect(std::move(onDone), Format("解绑{0}", LogName()))) service->Logout();
}

SignInService* SignIn::Expect(OnDone onDone, std::string what) {
    SignInService* service = Service();
    if (!service) {
        onDone(nullptr, {SignInError::Unknown, "not available"});
        return nullptr;
    }
    _what = std::move(what);
    if (onDone) _waiting = std::move(onDone);
    service->OnOver = {this, &SignIn::End};
    return service;
}

void SignIn::End(const SignInError& error) {
    error.Code ? DebugUtil::LogWarning("{0}失败{1}", _what, error.Text) : DebugUtil::Log("{0}成功", _what);
    // Emptied before the call, so that the callback can start another sign-in and leave its own
    // callback here.
    if (auto waiting = std::exchange(_waiting, nullptr)) waiting(User(), error);
}

}  // namespace Ferrunkit::Account
