#include "net/account/AccountManager.h"

#include "account.pb.h"
#include "app/core/DebugUtil.h"
#include "app/core/Registered.h"
#include "app/platform/DeviceHelper.h"
#include "app/platform/GamePauseManager.h"
#include "app/platform/PlatformBridge.h"
#include "app/platform/Settings.h"
#include "app/util/TextUtils.h"
#include "bi.pb.h"
#include "engine/data/Codec.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "engine/scene/Clock.h"
#include "error_code.pb.h"
#include "net/APIManager.h"
#include "net/Announce.h"
#include "net/BIManager.h"
#include "net/FailureLog.h"
#include "net/NetEvents.h"
#include "net/account/AppleLoginManager.h"
#include "net/account/FacebookManager.h"
#include "net/remoteconfig/ChangeableConfig.h"
#include "save/FillIfEmpty.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"

using namespace Ferrunkit::Network::API::Protocol;
using namespace Ferrunkit::SDKEvents;
using Ferrunkit::Asset::ChangeableConfig;
using Ferrunkit::Network::API::APIManager;
using Ferrunkit::Network::BI::BIManager;

namespace Ferrunkit::Account {

static constexpr float AutoLoginInterval = 30, RefreshActiveInterval = 20;  // seconds
static const char* const ReauthorisationKey = "FBAccessTokenReauth";

// --- The two kinds of accounts outside of the game -------------------------------------------------------------------

struct Credential {
    std::string Token, Code;
};

struct AccountManager::Provider {
    using Message = Messages::Message;

    const char* Name;
    const char* MissingText;  // of the failure when somebody is signed in without a token
    bool HasCode;             // beside the token
    SignIn& (*Manager)();
    Credential (*Read)(const UserInfo& user);
    void (*FillLogin)(CLogin& login, const Credential& credential);
    std::unique_ptr<Message> (*MakeBind)(const Credential& credential);
    void (*KeepBound)(StorageCommon& common, const Message& reply);
    ErrorCode BoundElsewhere;
    std::unique_ptr<Message> (*MakeUnbind)(const std::string& deviceId);
    Saved<std::string> StorageCommon::* Id;
};

template <class Request>
static std::unique_ptr<Messages::Message> MakeUnbindOf(const std::string& deviceId) {
    auto unbind = std::make_unique<Request>();
    unbind->set_device_id(deviceId);
    return unbind;
}

// A login and a request to bind carry the credential under the same names.
template <class Request>
static void WriteSocial(Request& request, const Credential& credential) {
    request.set_facebook_token(credential.Token);
}

template <class Request>
static void WritePlatform(Request& request, const Credential& credential) {
    request.set_apple_identity_token(credential.Token);
    request.set_apple_authorization_code(credential.Code);
}

template <class Request, void (*Write)(Request&, const Credential&)>
static std::unique_ptr<Messages::Message> MakeBindOf(const Credential& credential) {
    auto bind = std::make_unique<Request>();
    Write(*bind, credential);
    return bind;
}

static void KeepSocial(StorageCommon& common, const Messages::Message& message) {
    auto& reply = static_cast<const SBindFacebook&>(message);
    FillIfEmpty(common.FacebookId, reply.facebook_id());
    FillIfEmpty(common.FacebookName, reply.facebook_name());
    FillIfEmpty(common.FacebookEmail, reply.facebook_email());
}

static void KeepPlatform(StorageCommon& common, const Messages::Message& reply) {
    FillIfEmpty(common.AppleAccountId, static_cast<const SBindApple&>(reply).apple_account_id());
}

const AccountManager::Provider AccountManager::Social = {
    .Name = "facebook",
    .MissingText = "IsLoggedInAndEmptyFacebookToken",
    .HasCode = false,
    .Manager = []() -> SignIn& { return FacebookManager::Instance(); },
    .Read = [](const UserInfo& user) { return Credential{user.UserToken, ""}; },
    .FillLogin = WriteSocial,
    .MakeBind = MakeBindOf<CBindFacebook, WriteSocial>,
    .KeepBound = KeepSocial,
    .BoundElsewhere = FACEBOOK_ALREADY_BINDED_ERROR,
    .MakeUnbind = MakeUnbindOf<CUnbindFacebook>,
    .Id = &StorageCommon::FacebookId,
};

const AccountManager::Provider AccountManager::Platform = {
    .Name = "apple",
    .MissingText = "IsLoggedInAndEmptyAppleToken",
    .HasCode = true,
    .Manager = []() -> SignIn& { return AppleLoginManager::Instance(); },
    .Read = [](const UserInfo& user) { return Credential{user.AppleIdentityToken, user.AppleAuthorizationCode}; },
    .FillLogin = WritePlatform,
    .MakeBind = MakeBindOf<CBindApple, WritePlatform>,
    .KeepBound = KeepPlatform,
    .BoundElsewhere = APPLE_ID_ALREADY_BINDED_ERROR,
    .MakeUnbind = MakeUnbindOf<CUnbindApple>,
    .Id = &StorageCommon::AppleAccountId,
};

// --- What is known of the login --------------------------------------------------------------------------------------

static StorageCommon* Common() { return StorageManager::Instance().GetStorage<StorageCommon>(); }

AccountManager::AccountManager() = default;
AccountManager::~AccountManager() = default;

void AccountManager::Init() {
    if (std::exchange(_inited, true)) return;
    const Preferences& kept = Preferences::Instance();
    if (kept.Has("token")) _token = kept.GetText("token");
    if (kept.Has("refreshToken")) _refreshToken = kept.GetText("refreshToken");
    if (kept.Has("tokenExpire")) _tokenExpire = ToNumber<uint64_t>(kept.GetText("tokenExpire")).value_or(0);

    if (_token && !_token->empty() && uint64_t(DeviceHelper::CurrentTimeMillis()) < _tokenExpire) {
        _status = LoginStatus::LOGIN;
    } else if (_refreshToken && !_refreshToken->empty()) {
        _status = LoginStatus::TOKEN_EXPIRED;
    }
    DebugUtil::Log("login status at the start: {0}", int(_status));
}

bool AccountManager::HasBindFacebook() const { return !GetFacebookId().empty(); }
bool AccountManager::HasBindApple() const {
    StorageCommon* common = Common();
    return AppleLoginManager::Instance().IsCurrentPlatformSupported() && common && !common->AppleAccountId->empty();
}
bool AccountManager::HasBindEmail() const {
    StorageCommon* common = Common();
    return common && !common->Email->empty();
}
std::string AccountManager::GetFacebookId() const {
    StorageCommon* common = Common();
    return common ? common->FacebookId.Get() : "";
}

void AccountManager::OnTokenExpire() {
    _token.reset();
    _tokenExpire = UINT64_MAX;
    Preferences::Instance().Delete("token");
    Preferences::Instance().Delete("tokenExpire");
    if (_status != LoginStatus::LOGIN) return;
    // Without a refresh token only a whole login helps.
    bool canRefresh = _refreshToken && !_refreshToken->empty();
    _status = canRefresh ? LoginStatus::TOKEN_EXPIRED : LoginStatus::LOGOUT;
}

void AccountManager::OnRefreshTokenExpire() {
    _refreshToken.reset();
    Preferences::Instance().Delete("refreshToken");
    _status = LoginStatus::LOGOUT;
    Announce<AccountLoginOtherDeviceEvent>(BiEventCommon::COMMON_GAME_EVENT_TYPE_ACCOUNT_LOGIN_OTHER_DEVICE);
}

void AccountManager::Clear() {
    _status = LoginStatus::LOGOUT;
    _token.reset();
    _refreshToken.reset();
    for (auto key : {"token", "tokenExpire", "refreshToken"}) Preferences::Instance().Delete(key);
}

void AccountManager::OnFrame() {
    float seconds = Clock::Instance().RealDelta();
    if (_loginCalled && _status == LoginStatus::LOGOUT) {
        _autoLoginTimer += seconds;
        if (_autoLoginTimer > AutoLoginInterval && APIManager::Instance().HasNetwork()) {
            _autoLoginTimer = 0;
            Login([](bool done) { DebugUtil::Log("AutoLogin result = {0}", done); });
        }
    }
    if (_status == LoginStatus::TOKEN_EXPIRED && _refreshToken) {
        Relogin(*_refreshToken, [](bool done) { DebugUtil::Log("relogin result = {0}", done); });
    }
    _refreshActiveTimer += seconds;
    if (_refreshActiveTimer > RefreshActiveInterval) {
        _refreshActiveTimer = 0;
        RefreshActiveDays();
    }
}

void AccountManager::RefreshActiveDays() {
    StorageCommon* common = Common();
    if (!common) return;
    StorageActiveData& active = common->ActiveData;
    uint64_t now = uint64_t(DeviceHelper::CurrentTimeMillis()) / 1000;
    uint32_t today = uint32_t(now / 86400), lastDay = uint32_t(active.LastActiveTime / 86400);
    if (today <= lastDay) return;
    ++active.TotalActiveDays;
    active.LastActiveTime = now;
    active.ContinuousActiveDays = lastDay + 1 == today ? active.ContinuousActiveDays + 1 : 1;
}

// --- Logging in ------------------------------------------------------------------------------------------------------

static void TellFollowers() {
    for (auto& follower : Registered<LoginFollower>::All()) Guarded("after a login", follower.OnLoginSuccess);
}

void AccountManager::Login(Result onDone, Action onCancel) {
    _loginCalled = true;
    DebugUtil::Log("account login loginStatus : {0}", int(_status));
    if (_status == LoginStatus::LOGIN) return GoOnWithLogin(std::move(onDone));
    if (_refreshToken && !_refreshToken->empty()) return Relogin(*_refreshToken, std::move(onDone));
    for (auto* provider : {&Social, &Platform}) {
        if (!(provider == &Social ? HasBindFacebook() : HasBindApple())) continue;
        auto logIn = [=, this](const Credential* credential) {
            if (!credential) return onDone(false);
            LoginWith(*provider, *credential, onDone);
        };
        return GetCredential(*provider, logIn, std::move(onCancel));
    }

    CLogin login;
    std::string deviceId = DeviceHelper::GetDeviceId();
    login.set_checksum(Codec::Hex(Codec::Sha1(deviceId + ConfigurationController::Instance().ApiServerSecret())));
    login.set_old_device_id(PlatformBridge::Instance().GetDeviceId());
    SendLogin(login, std::move(onDone));
}

// The token of an earlier run still holds. It outlives a save that is lost: the new one knows neither its player nor
// the copy on the server, and has to ask for them.
void AccountManager::GoOnWithLogin(Result onDone) {
    StorageManager& storage = StorageManager::Instance();
    bool isNobodys = Common() && Common()->PlayerId == 0;
    if (Preferences::Instance().GetInt(ReauthorisationKey) == 1) {
        ReauthoriseSocialNetwork(onDone);
    } else if (isNobodys && _refreshToken) {
        return Relogin(*_refreshToken, std::move(onDone));
    } else if (storage.RemoteVersionACK() == 0) {
        storage.GetOrCreateProfile(onDone);
    } else {
        onDone(true);
    }
    TellFollowers();
}

void AccountManager::AskForReauthorisation() { Preferences::Instance().SetInt(ReauthorisationKey, 1); }

void AccountManager::Relogin(const std::string& refreshToken, Result onDone) {
    CLogin login;
    login.set_refresh_token(refreshToken);
    SendLogin(login, std::move(onDone));
}

void AccountManager::LoginWith(const Provider& provider, const Credential& credential, Result onDone) {
    CLogin login;
    provider.FillLogin(login, credential);
    SendLogin(login, std::move(onDone));
}

// The player has confirmed that the social network may go on trusting the game.
void AccountManager::ReauthoriseSocialNetwork(Result onDone) {
    Announce<ReauthFacebookAccessTokenPopEvent>(BiEventCommon::COMMON_GAME_EVENT_TYPE_REAUTH_FACEBOOK_ACCESS_TOKEN_POP);
    FacebookManager::Instance().ReauthFacebookToken([=, this](const UserInfo* user, const SignInError& error) {
        if (error.Code) _lastErrorMessage = error.Text;
        OnReauthorised(user && !error.Code ? Social.Read(*user) : Credential(), onDone);
    });
}

void AccountManager::OnReauthorised(const Credential& credential, const Result& onDone) {
    if (credential.Token.empty()) {
        Announce<ReauthFacebookAccessTokenFailureEvent>(
            BiEventCommon::COMMON_GAME_EVENT_TYPE_REAUTH_FACEBOOK_ACCESS_TOKEN_FAILURE);
        return onDone(false);
    }
    Announce<ReauthFacebookAccessTokenSuccessEvent>(
        BiEventCommon::COMMON_GAME_EVENT_TYPE_REAUTH_FACEBOOK_ACCESS_TOKEN_SUCCESS);
    Preferences::Instance().SetInt(ReauthorisationKey, 0);
    LoginWith(Social, credential, onDone);
}

void AccountManager::SendLogin(CLogin& login, Result onDone) {
    if (_status == LoginStatus::LOGIN_LOCKING) {
        DebugUtil::Log("LOGIN_LOCKING");
        return onDone(false);
    }
    _status = LoginStatus::LOGIN_LOCKING;

    if (StorageCommon* common = Common()) {
        login.set_adjust_id(common->AdjustId);
        login.set_invite_code(common->InviteCode);
        login.set_idfa(common->Idfa);
        login.set_idfv(common->Idfv);
        login.set_gps_adid(common->Gaid);
        login.set_firebase_instance_id(common->FirebaseInstanceId);
    }
    login.set_group_id(ChangeableConfig::Instance().GetGroups());
    login.set_device_id(DeviceHelper::GetDeviceId());
    login.set_platform(Protocol::Platform(DeviceHelper::GetPlatform()));

    BIManager::Instance().SendCommonGameEvent(BiEventCommon::COMMON_GAME_EVENT_TYPE_LOGIN_START);
    APIManager::Instance().Send<CLogin, SLogin>(
        login, [=, this](const SLogin& reply) { OnLogin(reply, onDone); },
        [=, this](ErrorCode code, const std::string& text, auto*) { OnLoginFailed(code, text, onDone); });
}

void AccountManager::OnLoginFailed(ErrorCode code, const std::string& text, const Result& onDone) {
    BIManager::Instance().SendCommonGameEvent(BiEventCommon::COMMON_GAME_EVENT_TYPE_LOGIN_FAILURE,
                                              {Messages::EnumName(code), text});
    _status = LoginStatus::LOGOUT;
    LogFailure("login", code, text);
    onDone(false);
}

void AccountManager::OnLogin(const SLogin& reply, const Result& onDone) {
    BIManager::Instance().SendCommonGameEvent(BiEventCommon::COMMON_GAME_EVENT_TYPE_LOGIN_SUCCESS);
    _token = reply.token();
    _refreshToken = reply.refresh_token();
    _tokenExpire = reply.expire() + uint64_t(DeviceHelper::CurrentTimeMillis());
    Preferences& kept = Preferences::Instance();
    kept.SetText("token", *_token);
    kept.SetText("refreshToken", *_refreshToken);
    kept.SetText("tokenExpire", std::to_string(_tokenExpire));

    _status = LoginStatus::LOGIN;
    _loginResult = std::make_unique<SLogin>(reply);
    UpdateStorageAfterLogin(reply);
    Guarded("login event", [] { EventManager::Instance().Trigger<LoginEvent>().Trigger(); });
    APIManager::Instance().HeartBeat();
    APIManager::Instance().CloseWebsocket();
    ChangeableConfig::Instance().SetGroupId(reply.group_id());
    TellFollowers();
    StorageManager::Instance().GetOrCreateProfile(onDone);
}

void AccountManager::UpdateStorageAfterLogin(const SLogin& reply) {
    StorageCommon* common = Common();
    if (!common) return;
    bool isOtherPlayer = common->PlayerId != reply.player_id();
    if (isOtherPlayer && !common->Extensions.empty()) common->Extensions.Clear();
    if (isOtherPlayer && common->PlayerId != 0) {  // what belongs to the player before goes
        common->FacebookId = "";
        common->AppleAccountId = "";
        StorageManager::Instance().ForgetServerVersions();
    }
    common->PlayerId = reply.player_id();
    if (!reply.facebook_id().empty()) common->FacebookId = reply.facebook_id();
    if (!reply.facebook_name().empty()) common->FacebookName = reply.facebook_name();
    if (!reply.facebook_email().empty()) common->FacebookEmail = reply.facebook_email();
    if (common->InstalledAt == 0) common->InstalledAt = reply.timestamp();
    FillIfEmpty(common->Adid, PlatformBridge::Instance().GetAdvertisingId());
    FillIfEmpty(common->Country, reply.region().country_code());
    FillIfEmpty(common->Region, reply.region().region_code());
    FillIfEmpty(common->TimeZone, reply.region().time_zone());
    FillIfEmpty(common->AppleAccountId, reply.apple_account_id());
}

// --- Accounts outside of the game ------------------------------------------------------------------------------------

void AccountManager::BindFacebook(Result onDone, Action onCancel) {
    if (HasBindFacebook()) return onDone(true);
    Bind(Social, std::move(onDone), std::move(onCancel));
}
void AccountManager::BindApple(Result onDone, Action onCancel) {
    if (HasBindApple()) return onDone(true);
    Bind(Platform, std::move(onDone), std::move(onCancel));
}
void AccountManager::LogoutWithFacebook(Result onDone) { Unbind(Social, std::move(onDone)); }
void AccountManager::LogoutWithApple(Result onDone) {
    if (!AppleLoginManager::Instance().IsCurrentPlatformSupported()) return onDone(false);
    Unbind(Platform, std::move(onDone));
}

void AccountManager::GetCredential(const Provider& provider, OnCredential onCredential, Action onCancel) {
    SignIn& manager = provider.Manager();
    if (manager.IsLoggedIn()) return HandOver(provider, manager.GetUserInfo(), provider.MissingText, onCredential);
    manager.Login([=, this, &provider](const UserInfo* user, const SignInError& error) {
        if (error.Code == SignInError::Canceled && onCancel) {
            DebugUtil::Log("{0} user canceled", provider.Name);
            return onCancel();
        }
        HandOver(provider, error.Code ? nullptr : user, error.Text, onCredential);
    });
}

// The user's credential if it is whole; else none, and the error is noted.
void AccountManager::HandOver(const Provider& provider, const UserInfo* user, const std::string& error,
                              const OnCredential& onCredential) {
    Credential credential = user ? provider.Read(*user) : Credential();
    bool isWhole = !credential.Token.empty() && !(provider.HasCode && credential.Code.empty());
    if (!isWhole) _lastErrorMessage = error;
    onCredential(isWhole ? &credential : nullptr);
}

void AccountManager::Bind(const Provider& provider, Result onDone, Action onCancel) {
    if (&provider == &Social) GamePauseManager::RegisterPauseReason(GamePauseManager::BindFacebook);
    auto bind = [=, this, &provider](const Credential* credential) {
        if (!credential) return onDone(false);
        if (!HasLogin()) return LoginWith(provider, *credential, onDone);
        BindOnServer(provider, *credential, onDone);
    };
    GetCredential(provider, bind, std::move(onCancel));
}

void AccountManager::BindOnServer(const Provider& provider, const Credential& credential, Result onDone) {
    auto onReply = [=, &provider](const Messages::Message& reply) {
        if (StorageCommon* common = Common()) provider.KeepBound(*common, reply);
        StorageManager::Instance().GetOrCreateProfile(onDone);
    };
    auto onError = [=, this, &provider](ErrorCode code, const std::string& text, const Messages::Message*) {
        OnBindFailed(provider, credential, code, text, onDone);
    };
    APIManager::Instance().Send(*provider.MakeBind(credential), onReply, onError);
}

void AccountManager::OnBindFailed(const Provider& provider, const Credential& credential, ErrorCode code,
                                  const std::string& text, const Result& onDone) {
    LogFailure(code, Format("bind {0} failure errno {1} errmsg {2}", provider.Name, Messages::EnumName(code), text));
    if (code != provider.BoundElsewhere) {
        _lastErrorMessage = text;
        return onDone(false);
    }
    Clear();  // the player goes on with the game account that it belongs to
    LoginWith(provider, credential, [=, this](bool done) {
        if (_loginResult) UpdateStorageAfterLogin(*_loginResult);
        onDone(done);
    });
}

void AccountManager::Unbind(const Provider& provider, Result onDone) {
    auto onReply = [=, &provider](const Messages::Message&) { SignOut(provider, onDone); };
    auto onError = [=, &provider](ErrorCode code, const std::string& text, const Messages::Message*) {
        LogFailure(code, Format("Unbind{0} errno = {1} errmsg={2}", Utils::FirstCharToUpper(provider.Name),
                                Messages::EnumName(code), text));
        onDone(false);
    };
    APIManager::Instance().Send(*provider.MakeUnbind(DeviceHelper::GetDeviceId()), onReply, onError);
}

void AccountManager::SignOut(const Provider& provider, const Result& onDone) {
    provider.Manager().LogOut([=, &provider](const UserInfo*, const SignInError& error) {
        StorageCommon* common = Common();
        if (!error.Code && common) common->*provider.Id = "";
        onDone(!error.Code);
    });
}

}  // namespace Ferrunkit::Account
