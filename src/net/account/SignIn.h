#pragma once
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"

// The accounts outside of the game with which a player can sign in: that of the social network and that of the
// platform.
namespace Ferrunkit::Account {

struct UserInfo {
    std::string UserId, UserName;
    std::string UserToken;                                   // the social network's
    std::string AppleIdentityToken, AppleAuthorizationCode;  // the platform's
};

struct SignInError {
    static constexpr int Canceled = 3, Unknown = 5, Refused = 8;
    int Code = 0;  // 0: none
    std::string Text;
};

// A service that knows such accounts. It reports on the main thread.
class SignInService {
public:
    virtual ~SignInService() = default;
    virtual void Login(const std::vector<int>& permissions) = 0;
    virtual void Reauthorise(const std::vector<int>& permissions) = 0;  // asks the player in any case
    virtual void Logout() = 0;
    virtual const UserInfo* User() const = 0;  // null when nobody is signed in

    virtual void WhenRevoked(const std::string& /*userId*/, Action) {}  // called if that user is no longer known

    Delegate<void(const SignInError&)> OnOver;  // signing in or out comes to an end with this
};

class SocialNetwork : public SignInService {
public:
    struct Answer {
        std::string Error;
        std::string Text;  // JSON
    };
    using OnAnswer = Delegate<void(const Answer&)>;
    using Form = std::vector<std::pair<std::string, std::string>>;

    virtual bool IsTokenActive() const = 0;
    virtual bool HasPermission(const std::string& /*name*/) const { return true; }
    virtual bool IsDataAccessExpired() const = 0;
    virtual void ReauthoriseDataAccess(Delegate<void(bool)> done) = 0;
    virtual void Get(const std::string& path, OnAnswer done) = 0;
    virtual void Post(const std::string& path, const Form& form, OnAnswer done) = 0;
    virtual void OpenRequestDialog(const std::string& message) = 0;
    virtual void OpenShareDialog(const std::string& link, const std::string& title, const std::string& description,
                                 const std::string& picture) = 0;

    Delegate<void(bool isGameShown)> OnGameShown;  // its own screens cover the game, and leave it again
};

struct SignInServices : Singleton<SignInServices> {
    SignInServices();
    std::unique_ptr<SocialNetwork> Social;    // one that the game brings along, until another takes its place
    std::unique_ptr<SignInService> Platform;  // null where the platform has none

    // Players sign in through the plug-ins of these two. Without its plug-in a service is asked itself.
    std::unique_ptr<SignInService> SocialPlugin, PlatformPlugin;
    SignInService* SocialLogin() const { return SocialPlugin ? SocialPlugin.get() : Social.get(); }
    SignInService* PlatformLogin() const { return PlatformPlugin ? PlatformPlugin.get() : Platform.get(); }
};

// The game's side of such a service. One callback waits at a time: a later one takes its place.
class SignIn {
public:
    using OnDone = Delegate<void(const UserInfo* user, const SignInError& error)>;

    virtual ~SignIn() = default;
    bool IsLoggedIn() const { return User(); }
    const UserInfo* GetUserInfo();        // starts a sign-in when nobody is signed in; null while that runs
    void Login(OnDone onDone = nullptr);  // nothing happens when somebody is signed in
    void LogOut(OnDone onDone = nullptr);

protected:
    virtual SignInService* Service() const = 0;
    virtual std::vector<int> Permissions() const { return {}; }
    virtual const char* LogName() const = 0;
    // Null where there is none, which onDone has been told. The log tells by `what` how it ended.
    SignInService* Expect(OnDone onDone, std::string what);

private:
    const UserInfo* User() const;
    void End(const SignInError& error);

    OnDone _waiting;
    std::string _what;
};

}  // namespace Ferrunkit::Account
