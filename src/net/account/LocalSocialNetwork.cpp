/*
 * Plays the social network from a JSON text in the game's content. Login, Logout, Get and Post
 * call back before they return, so a caller must have its handlers in place beforehand. The
 * signed-in state is the stored user alone, and the dialogs do no more than log.
 */
#include "net/account/LocalSocialNetwork.h"

#include "app/core/DebugUtil.h"
#include "app/platform/ShortAbsence.h"
#include "engine/content/Content.h"
#include "engine/data/Json.h"
#include "net/account/AccountManager.h"

namespace Ferrunkit::Account {

static Json People() { return Json::Parse(Content::Instance().Text("Server/People.json")); }

void LocalSocialNetwork::Login(const std::vector<int>&) {
    if (!AccountManager::Instance().HasBindFacebook()) TellOfShortAbsence();  // afterwards it needs no screen
    const Json people = People();
    std::string id = people["me"]["id"].Text();
    if (id.empty()) return OnOver({SignInError::Refused, "no account"});
    // The id serves as the token too.
    _user = UserInfo{.UserId = id, .UserToken = id};
    OnOver({});
}

void LocalSocialNetwork::Logout() {
    _user.reset();
    OnOver({});
}

void LocalSocialNetwork::Get(const std::string& path, OnAnswer done) {
    const Json people = People();
    // "me/friends?..." contains "/friends", but "/me/invitable_friends?..." has an underscore
    // before the word and so gets the invitable list.
    bool isFriends = path.find("/friends") != path.npos;
    // Wrapped in "data", where FacebookManager looks for the rows; the empty first field means no
    // error.
    done({"", Json::Object({{"data", people[isFriends ? "friends" : "invitable"]}}).Write()});
}

void LocalSocialNetwork::Post(const std::string& path, const Form&, OnAnswer done) {
    DebugUtil::Log("social network: {0}", path);
    done({"", "{}"});
}

void LocalSocialNetwork::OpenRequestDialog(const std::string& message) {
    DebugUtil::Log("social network: request \"{0}\"", message);
}

void LocalSocialNetwork::OpenShareDialog(const std::string& link, const std::string& title, const std::string&,
                                         const std::string&) {
    DebugUtil::Log("social network: share \"{0}\" {1}", title, link);
}

}  // namespace Ferrunkit::Account
