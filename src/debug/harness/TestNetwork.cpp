/*
 * Sends login, profile and binding requests one by one. Both ways of logging in meet in SendLogin;
 * its reply leaves a new refresh token and leads on to GetProfile, which uploads a dummy save if
 * the server has none. RefreshLogin sends the token that the last reply left, which is empty
 * before the first login.
 */
#include "debug/harness/TestNetwork.h"

#include "account.pb.h"
#include "app/core/DebugUtil.h"
#include "app/util/TextUtils.h"
#include "debug/harness/TestSettings.h"
#include "engine/data/Codec.h"
#include "engine/data/Json.h"
#include "error_code.pb.h"
#include "net/APIManager.h"
#include "net/account/AccountManager.h"
#include "profile.pb.h"
#include "save/Save.h"
#include "save/StorageManager.h"
#include "services/plugins/SDK.h"

using namespace Ferrunkit::Network::API;
using namespace Protocol;
using Ferrunkit::DebugUtil;

static constexpr const char* TestDeviceId = "hello";

static void InitSave() {
    StorageManager::Instance().Init({StorageRoot::Of<StorageCommon>(), StorageRoot::Of<StorageHotel>()});
}

// In a running game all three have been started, and stay as they are.
void TestNetwork::OnCreate() {
    Tivlet::SDK::Instance().Initialize(false);
    InitSave();
    Ferrunkit::Account::AccountManager::Instance().Init();
}

void TestNetwork::Login() {
    CLogin login;
    login.set_device_id(TestDeviceId);
    // SHA-1, in hex, of the device id followed directly by the suffix, so it has to be built from
    // the same id that is sent above.
    login.set_checksum(Codec::Hex(Codec::Sha1(TestDeviceId + TestSettings::Instance().ChecksumSuffix)));
    SendLogin(login);
}

void TestNetwork::RefreshLogin() {
    CLogin login;
    login.set_refresh_token(refreshToken);
    SendLogin(login);
}

void TestNetwork::SendLogin(CLogin& login) {
    login.set_platform(Platform(1));
    auto onLogin = [this](const SLogin& reply) {
        refreshToken = reply.refresh_token();
        GetProfile();
    };
    // Tied to this object, as the listener writes its refreshToken.
    APIManager::Instance().Send<CLogin, SLogin>(login, {this, onLogin});
}

void TestNetwork::GetProfile() {
    // Nothing listens for success here. Of the errors, only a missing profile is acted on; others
    // pass without a log.
    APIManager::Instance().Send<CGetProfile, SGetProfile>({}, nullptr, [](ErrorCode code, auto&, auto*) {
        if (code == PROFILE_NOT_EXISTS_ERROR) UpdateProfile();
    });
}

void TestNetwork::UpdateProfile() {
    CUpdateProfile request;
    request.mutable_profile()->set_json(R"({"hello":"world"})");
    APIManager::Instance().Send<CUpdateProfile, SUpdateProfile>(request);
}

// Sizes alone: the save holds the player's address and tokens.
void TestNetwork::StorageTest() {
    // Being static, this can run before OnCreate has set up the storage.
    InitSave();
    Json save = Json::Parse(StorageManager::Instance().ToJson());
    for (const char* root : {StorageCommon::TypeName, StorageHotel::TypeName}) {
        // Each root is written out again by itself, so the size is that of its own JSON text.
        DebugUtil::Log("{0}: {1} bytes", root, save[root].Write().size());
    }
}

void TestNetwork::FacebookTest() {
    CBindFacebook request;
    request.set_facebook_token(TestSettings::Instance().SocialToken);
    APIManager::Instance().Send<CBindFacebook, SBindFacebook>(
        request, [](const SBindFacebook& reply) { DebugUtil::Log("bound to {0}", reply.facebook_name()); },
        [](ErrorCode code, auto& text, auto*) { DebugUtil::Log("{0} {1}", Messages::EnumName(code), text); });
}

void TestNetwork::PlayerIdTest() {
    constexpr uint64_t PlayerId = 123456;
    // A round trip: the last value logged equals the first, 123456, if the two conversions agree.
    std::string text = Ferrunkit::Utils::PlayerIdToString(PlayerId);
    DebugUtil::Log("{0} {1} {2}", PlayerId, text, Ferrunkit::Utils::StringToPlayerId(text));
}
