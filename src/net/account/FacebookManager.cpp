/*
 * Asks the social network for the player's friends and opens its request and share dialogs. A
 * request for friends first passes a check of the access token and of data access, which may end
 * in an event instead of an answer. The network's reply is then turned into plain models, or
 * logged, reported and searched for a reason to sign in anew. Friends in the game reach the caller
 * through a queue that the frame handler empties, while invitable ones come straight from the
 * reply.
 */
#include "net/account/FacebookManager.h"

#include "app/core/DebugUtil.h"
#include "app/platform/PlatformBridge.h"
#include "app/platform/Settings.h"
#include "bi.pb.h"
#include "engine/data/Fields.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "net/Announce.h"
#include "net/BIManager.h"
#include "net/NetEvents.h"
#include "net/account/AccountManager.h"

using namespace Ferrunkit::SDKEvents;
using Ferrunkit::Network::API::Protocol::BiEventCommon;
using Ferrunkit::Network::BI::BIManager;

namespace Ferrunkit::Account {

namespace {

// A list of friends as the network writes it.
struct PictureData {
    std::string Url;
    int Width = 0, Height = 0;
    bool Is_silhouette = false;
    FIELDS(PictureData, Url, Width, Height, Is_silhouette)
};
// The network wraps a picture in an object of its own, so the address lies at picture, data, url.
struct Picture {
    PictureData Data;
    FIELDS(Picture, Data)
};
struct Friend {
    std::string Id, Name;
    // The word struct keeps the type apart from the member of the same name.
    struct Picture Picture;
    FIELDS(Friend, Id, Name, Picture)
};
struct FriendList {
    Rows<Friend> Data;
    FIELDS(FriendList, Data)
};

SocialNetwork& Network() { return *SignInServices::Instance().Social; }

// Links to further pages hold the player's access token.
std::string WithoutTokens(std::string text) {
    // Takes out each value that follows the name, in a link as well as in JSON, where quotes may
    // be escaped. For "access_token=abc&limit=5" the search skips the "=", finds the "&" after
    // "abc" and leaves "access_token=...&limit=5". A value without a delimiter behind it is
    // replaced up to the end of the text.
    static const std::string name = "access_token";
    for (size_t at = 0; (at = text.find(name, at)) != text.npos;) {
        at = text.find_first_not_of("\\\": =", at + name.size());
        if (at == text.npos) break;
        text.replace(at, std::min(text.find_first_of("\\\"& ", at), text.size()) - at, "...");
    }
    return text;
}

}  // namespace

std::vector<int> FacebookManager::Permissions() const {
    const auto& settings = ConfigurationController::Instance();
    std::vector<int> permissions;
    if (settings.UserPermissionLoginToken) permissions.push_back(1);
    if (settings.UserPermissionBasicInfo) permissions.push_back(2);
    if (settings.UserPermissionPublish) permissions.push_back(3);
    if (settings.UserPermissionFriendList) permissions.push_back(4);
    return permissions;
}

void FacebookManager::ReauthFacebookToken(OnDone onDone) {
    DebugUtil::Log("ReauthFacebookToken 此处有log: IsLoggedIn()  {0}", IsLoggedIn());
    // When there is no service, Expect has already answered the caller with an error. Unlike
    // Login, this goes ahead when the player is signed in, since a token is to be renewed.
    if (auto* service = Expect(std::move(onDone), "重新绑定facebook")) service->Reauthorise(Permissions());
}

// --- Friends ---------------------------------------------------------------------------------------------------------

static void AnnounceDataAccess(bool isValid) {
    if (isValid) {
        Announce<ReauthFacebookDataAccessSuccessEvent>(
            BiEventCommon::COMMON_GAME_EVENT_TYPE_REAUTH_FACEBOOK_DATA_ACCESS_SUCCESS);
    } else {
        Announce<ReauthFacebookDataAccessFailureEvent>(
            BiEventCommon::COMMON_GAME_EVENT_TYPE_REAUTH_FACEBOOK_DATA_ACCESS_FAILURE);
    }
}

// Whether friends can be asked for; there is no answer when the player has to sign in first.
void FacebookManager::CheckAccess(Delegate<void(bool)> onChecked) {
    if (!Network().IsTokenActive()) {
        DebugUtil::Log(" AccessToken is inactive, need ReauthFacebookAccessToken");
        return Announce<ReauthFacebookAccessTokenComfirmEvent>(
            BiEventCommon::COMMON_GAME_EVENT_TYPE_REAUTH_FACEBOOK_ACCESS_TOKEN_COMFIRM);
    }
    if (!Network().IsDataAccessExpired()) return onChecked(true);
    DebugUtil::Log(" DataAccess is Expired, need ReauthorizeFacebookDataAccess");
    Announce<ReauthFacebookDataAccessPopEvent>(BiEventCommon::COMMON_GAME_EVENT_TYPE_REAUTH_FACEBOOK_DATA_ACCESS_POP);
    // The lambda holds its own copy of onChecked, because the answer may come after this method
    // has returned.
    Network().ReauthoriseDataAccess([=](bool isValid) {
        AnnounceDataAccess(isValid);
        onChecked(isValid);
    });
}

void FacebookManager::GetFBFriendInGame(OnFriends onFriends) {
    DebugUtil::Log("GetFBFriendInGame");
    if (!AccountManager::Instance().HasBindFacebook()) return onFriends({});
    // The inner lambda copies the list, as the reference is to a local of TakeFriends that is gone
    // by the next frame. An empty list after a failure takes the same way through the queue.
    RequestFriends("me/friends?fields=id,name,picture",
                   [this, onFriends](const auto& friends) { _actions.push_back([=] { onFriends(friends); }); });
}

void FacebookManager::GetFBFriendInvitable(OnFriends onFriends) {
    if (!AccountManager::Instance().HasBindFacebook()) return;
    RequestFriends("/me/invitable_friends?fields=id,name,picture", std::move(onFriends));
}

void FacebookManager::RequestFriends(const std::string& path, OnFriends onFriends) {
    // With the local network the check, the request and the answer all run before this call
    // returns.
    CheckAccess([=, this](bool isAllowed) {
        if (!isAllowed) return onFriends({});
        Network().Get(path, {this, [=, this](const SocialNetwork::Answer& answer) { TakeFriends(answer, onFriends); }});
    });
}

void FacebookManager::TakeFriends(const SocialNetwork::Answer& answer, const OnFriends& onFriends) {
    if (!answer.Error.empty()) {
        // The caller gets its answer first; the error is then looked into apart from it.
        onFriends({});
        return CheckGraphAPIError(answer);
    }
    FriendList list;
    // An unreadable answer is logged but doesn't stop here: the caller still gets a list, made of
    // whatever rows were read.
    if (!ReadFields(answer.Text, list)) DebugUtil::LogError("unreadable list of friends");
    std::vector<FacebookFriendInfoModel> friends;
    for (const auto& row : list.Data) {
        const PictureData& picture = row->Picture.Data;
        friends.push_back({row->Id, row->Name, picture.Url, picture.Width, picture.Height, picture.Is_silhouette});
    }
    DebugUtil::Log("Friends Count = {0}", friends.size());
    onFriends(friends);
}

void FacebookManager::CheckGraphAPIError(const SocialNetwork::Answer& answer) {
    DebugUtil::LogError("Error fetching friends : {0}", WithoutTokens(answer.Error));
    BiEventCommon::ErrorEvent event;
    event.set_errno_("FacebookGraphAPIError");
    event.set_errmsg(WithoutTokens("error : " + answer.Error + " result : " + answer.Text));
    BIManager::Instance().SendErrorEvent(event);

    std::string fault;
    const Json text = Json::Parse(answer.Text, &fault);
    if (!fault.empty()) DebugUtil::Log("FB.API error json format = {0}", fault);
    const Json& error = text["error"];
    // Codes may be written as numbers or as strings. Both become text, so that 190 and "190"
    // compare alike.
    auto read = [&](const char* name) { return error[name].IsNumber() ? error[name].Write() : error[name].Text(); };
    if (LowerCase(read("type")) != "oauthexception") return;
    // Code 190 with subcode 460 asks for a new sign-in whatever the flag says. Code 190 with
    // another subcode does so only while ReauthFacebookAccessTokenCareCode is false, and an error
    // of another type has returned above.
    bool isInvalid = read("code") == "190" && read("error_subcode") == "460";
    if (!isInvalid && ReauthFacebookAccessTokenCareCode) return;
    EventManager::Instance().Trigger<ReauthFacebookAccessTokenComfirmEvent>().Trigger();
}

void FacebookManager::OnFrame() {
    while (!_actions.empty()) {
        // Taken off the queue before it runs, so that the action may itself add to the queue. The
        // loop goes on until nothing is left, so what it adds runs in this same frame.
        Action action = std::move(_actions.front());
        _actions.pop_front();
        action();
    }
}

// --- Invitations -----------------------------------------------------------------------------------------------------

void FacebookManager::SendRequest(const std::vector<std::string>& friendIds) {
    // The list must hold at least one id, as at() throws on an empty one.
    Network().Post(friendIds.at(0) + "/apprequests", {{"action_type", "SEND"}, {"message", "Come play"}}, nullptr);
}

void FacebookManager::AppRequest(const std::string& message) { Network().OpenRequestDialog(message); }

bool FacebookManager::MessangerShare(const std::string& linkUrl, const std::string& imageUrl, const std::string& pageId,
                                     const std::string& title, const std::string& subTitle,
                                     const std::string& buttonText) {
    return PlatformBridge::Instance().FBMessagerShare({linkUrl, imageUrl, pageId, title, subTitle, buttonText});
}

void FacebookManager::FeedShare(const std::string& link, const std::string& name, const std::string& description,
                                const std::string& picture) {
    Network().OpenShareDialog(link, name, description, picture);
}

}  // namespace Ferrunkit::Account
