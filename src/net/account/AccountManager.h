#pragma once
#include <memory>
#include <optional>
#include <string>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"

namespace Ferrunkit::Network::API::Protocol {
class CLogin;
class SLogin;
enum ErrorCode : int;
}  // namespace Ferrunkit::Network::API::Protocol

namespace Ferrunkit::Account {

struct Credential;  // from an account outside of the game
struct UserInfo;

enum class LoginStatus {
    LOGOUT,         // requests that need a login fail
    LOGIN_LOCKING,  // a login is under way; they wait
    LOGIN,
    TOKEN_EXPIRED,  // the next frame logs in again; they wait
};

// Keeps the player logged in to the game server, with the best credential at hand: a token of an earlier login, a
// bound account of the social network or the platform, or the device.
class AccountManager : public Manager<AccountManager> {
public:
    static constexpr const char* TypeName = "Ferrunkit.Account.AccountManager";
    using Result = Delegate<void(bool)>;
    using SLogin = Network::API::Protocol::SLogin;

    AccountManager();
    ~AccountManager() override;
    void Init();
    bool Inited() const { return _inited; }

    // A sign-in that the player cancels is told to onCancel alone; without one it is a failure.
    void Login(Result onDone = nullptr, Action onCancel = nullptr);
    void Relogin(const std::string& refreshToken, Result onDone = nullptr);
    void BindFacebook(Result onDone = nullptr, Action onCancel = nullptr);
    void BindApple(Result onDone = nullptr, Action onCancel = nullptr);
    void LogoutWithFacebook(Result onDone = nullptr);  // unbinds; the game server's login stays
    void LogoutWithApple(Result onDone = nullptr);
    static void AskForReauthorisation();  // the next login signs in to the social network anew
    const std::string& LastErrorMessage() const { return _lastErrorMessage; }

    LoginStatus Status() const { return _status; }
    bool HasLogin() const { return _status == LoginStatus::LOGIN; }
    const SLogin* LoginResult() const { return _loginResult.get(); }  // null before the first login
    const std::optional<std::string>& Token() const { return _token; }
    const std::optional<std::string>& RefreshToken() const { return _refreshToken; }
    bool HasBindFacebook() const;
    bool HasBindApple() const;
    bool HasBindEmail() const;
    std::string GetFacebookId() const;

    void OnTokenExpire();         // the server refuses the token
    void OnRefreshTokenExpire();  // the account was logged in elsewhere
    void Clear();                 // forgets the login

    void RefreshActiveDays();  // counts today, if it hasn't been counted

private:
    struct Provider;  // of accounts outside of the game
    static const Provider Social, Platform;
    using OnCredential = Delegate<void(const Credential*)>;  // null: there is none
    using CLogin = Network::API::Protocol::CLogin;
    using ErrorCode = Network::API::Protocol::ErrorCode;

    FrameOrder FramePlace() const override { return FrameOrder::Storage; }  // after the network's
    void InitImmediately() override { Init(); }
    void OnFrame() override;

    void GoOnWithLogin(Result onDone);
    void LoginWith(const Provider& provider, const Credential& credential, Result onDone);
    void SendLogin(CLogin& login, Result onDone);
    void OnLogin(const SLogin& reply, const Result& onDone);
    void OnLoginFailed(ErrorCode code, const std::string& text, const Result& onDone);
    void UpdateStorageAfterLogin(const SLogin& reply);
    void ReauthoriseSocialNetwork(Result onDone);
    void OnReauthorised(const Credential& credential, const Result& onDone);
    void Bind(const Provider& provider, Result onDone, Action onCancel);
    void BindOnServer(const Provider& provider, const Credential& credential, Result onDone);
    void OnBindFailed(const Provider& provider, const Credential& credential, ErrorCode code, const std::string& text,
                      const Result& onDone);
    void Unbind(const Provider& provider, Result onDone);
    static void SignOut(const Provider& provider, const Result& onDone);
    void GetCredential(const Provider& provider, OnCredential onCredential, Action onCancel);
    void HandOver(const Provider& provider, const UserInfo* user, const std::string& error,
                  const OnCredential& onCredential);

    bool _inited = false, _loginCalled = false;
    LoginStatus _status = LoginStatus::LOGOUT;
    std::unique_ptr<SLogin> _loginResult;
    std::optional<std::string> _token, _refreshToken;
    uint64_t _tokenExpire = UINT64_MAX;  // device ms; tested at the start alone
    std::string _lastErrorMessage;
    float _autoLoginTimer = 0, _refreshActiveTimer = 0;
};

// What a feature does each time when a login has succeeded or is found to hold:
//   static const Registered<LoginFollower> NAMELESS{{[] { ConfigHubManager::Instance().OnLoginSuccess(); }}};
struct LoginFollower {
    void (*OnLoginSuccess)();
};

}  // namespace Ferrunkit::Account
