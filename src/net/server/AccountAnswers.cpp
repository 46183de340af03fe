// The built-in server's one player: account, save and what concerns them.
#include <algorithm>
#include <random>

#include "account.pb.h"
#include "app/platform/Settings.h"
#include "engine/data/Codec.h"
#include "engine/data/Files.h"
#include "error_code.pb.h"
#include "helpers.pb.h"
#include "net/server/LocalServer.h"
#include "others.pb.h"
#include "profile.pb.h"

using namespace Ferrunkit::Network::API::Protocol;

namespace Ferrunkit::Network {

static constexpr uint64_t TokenLife = 7 * 24 * 60 * 60 * 1000ull;  // milliseconds

static Json& Account() { return LocalServer::Instance().Memory("account"); }

static const ServerAnswer<CLogin, SLogin> NAMELESS{[](auto& request, auto& reply) {
    Json& account = Account();
    const std::string& secret = ConfigurationController::Instance().ApiServerSecret();
    if (!request.refresh_token().empty()) {
        if (request.refresh_token() != account["refreshToken"].Text()) return REFRESH_TOKEN_EXPIRE_ERROR;
    } else if (!request.facebook_token().empty()) {
        account.Set("facebookId", request.facebook_token());
    } else if (!request.apple_identity_token().empty()) {
        account.Set("appleId", Codec::Hex(Codec::Sha1(request.apple_identity_token())));
    } else if (request.checksum() != Codec::Hex(Codec::Sha1(request.device_id() + secret))) {
        return CHECKSUM_ERROR;
    }
    if (!account.Has("playerId")) {
        account.Set("playerId", 10'000'000 + std::random_device()() % 90'000'000);
        account.Set("installedAt", LocalServer::Time());
    }
    account.Set("token", LocalServer::NewName());
    account.Set("refreshToken", LocalServer::NewName());
    LocalServer::Instance().BeginVisit();
    if (!request.group_id().empty()) account.Set("group", request.group_id());

    reply.set_player_id(account["playerId"].UInt64());
    reply.set_token(account["token"].Text());
    reply.set_refresh_token(account["refreshToken"].Text());
    reply.set_expire(TokenLife);
    reply.set_timestamp(account["installedAt"].UInt64());
    reply.set_facebook_id(account["facebookId"].Text());
    reply.set_apple_account_id(account["appleId"].Text());
    reply.set_group_id(account["group"].Text());
    reply.mutable_region()->set_country_code("US");
    return SUCCESS;
}};

static const ServerAnswer<CBindFacebook, SBindFacebook> NAMELESS{[](auto& request, auto& reply) {
    const Json people = LocalServer::Content("People");
    Account().Set("facebookId", request.facebook_token());
    reply.set_facebook_id(request.facebook_token());
    reply.set_facebook_name(people["me"]["name"].Text());
    return SUCCESS;
}};
static const ServerAnswer<CUnbindFacebook, SUnbindFacebook> NAMELESS{[](auto&, auto&) {
    Account().Remove("facebookId");
    return SUCCESS;
}};
static const ServerAnswer<CBindApple, SBindApple> NAMELESS{[](auto& request, auto& reply) {
    reply.set_apple_account_id(Codec::Hex(Codec::Sha1(request.apple_identity_token())));
    Account().Set("appleId", reply.apple_account_id());
    return SUCCESS;
}};
static const ServerAnswer<CUnbindApple, SUnbindApple> NAMELESS{[](auto&, auto&) {
    Account().Remove("appleId");
    return SUCCESS;
}};

static const ServerAnswer<CCheckDeleteAccount, SCheckDeleteAccount> NAMELESS{[](auto&, auto& reply) {
    reply.set_result(true);
    return SUCCESS;
}};

// --- The copy of the save --------------------------------------------------------------------------------------------

// The copy comes back when the device knows of none, or of an older one: it has lost its save, or another has played.
// Nobody replaces a copy without knowing it.

static void Keep(const Profile& profile) {
    Json& kept = LocalServer::Instance().Memory("profile");
    kept.Set("version", profile.version());
    kept.Set("json", profile.json());
}

static void Recall(Profile& profile) {
    const Json& kept = LocalServer::Instance().Memory("profile");
    profile.set_version(kept["version"].UInt64());
    profile.set_json(kept["json"].Text());
}

static const ServerAnswer<CGetProfile, SGetProfile> NAMELESS{[](auto& request, auto& reply) {
    const Json& kept = LocalServer::Instance().Memory("profile");
    if (!kept.Has("json")) return PROFILE_NOT_EXISTS_ERROR;
    Recall(*reply.mutable_profile());
    bool isKnown = request.old_version() != 0 && request.old_version() >= reply.profile().version();
    return isKnown ? SUCCESS : PROFILE_VERSION_CONFLICTION_ERROR;
}};
static const ServerAnswer<CCreateProfile, SCreateProfile> NAMELESS{[](auto& request, auto&) {
    Keep(request.profile());
    return SUCCESS;
}};
static const ServerAnswer<CUpdateProfile, SUpdateProfile> NAMELESS{[](auto& request, auto& reply) {
    const Json& kept = LocalServer::Instance().Memory("profile");
    if (kept.Has("json") && request.old_version() != kept["version"].UInt64()) {
        Recall(*reply.mutable_profile());
        return PROFILE_VERSION_CONFLICTION_ERROR;
    }
    Keep(request.profile());
    reply.mutable_profile()->set_version(request.profile().version());
    return SUCCESS;
}};

// --- All the rest ----------------------------------------------------------------------------------------------------

static const ServerAnswer<CHeartBeat, SHeartBeat> NAMELESS{[](auto&, auto& reply) {
    reply.set_timestamp(LocalServer::Time());
    return SUCCESS;
}};

static const ServerAnswer<CGetConfig, SGetConfig> NAMELESS{[](auto& request, auto& reply) {
    const Json configs = LocalServer::Content("Configs");
    const Json& config = configs[request.route()];
    reply.mutable_config()->set_json(config.IsObject() ? config.Write() : "{}");
    return SUCCESS;
}};

// The latest are kept. Names begin with their time; those of earlier versions of the game don't, and go first.
static std::string NameOfUpload() {
    constexpr size_t MostUploads = 20;
    std::vector<std::string> former = Files::List(Folder::Player, "server/files");
    std::ranges::stable_partition(former, [](auto& name) { return name.find('-') == name.npos; });
    for (size_t i = 0; i + MostUploads <= former.size(); ++i) Files::Remove(Folder::Player, former[i]);
    return Format("/files/{0:D14}-{1}", LocalServer::Time(), LocalServer::NewName());
}

static const ServerAnswer<CUploadFile, SUploadFile> NAMELESS{[](auto& request, auto& reply) {
    std::string name = NameOfUpload();
    if (Files::Write(Folder::Player, "server" + name, request.file().file_data()) != FileResult::Done) {
        return UNKNOWN_ERROR;
    }
    reply.set_file_rul(LocalServer::Address + name);
    return SUCCESS;
}};

}  // namespace Ferrunkit::Network
