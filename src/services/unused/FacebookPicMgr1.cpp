/*
 * Fetches users' pictures over HTTP and keeps those that could be decoded. GetFacebookPic answers
 * within the call if the map has the picture; otherwise OnDownloaded stores it later and then
 * calls back. Failed downloads leave no trace in the map, so the next call asks for them anew.
 */
#include "services/unused/FacebookPicMgr1.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/net/HttpClient.h"
#include "services/binding/SocialPages.h"

using Ferrunkit::DebugUtil;

static std::string PictureAddress(const std::string& userId) {
    return Format("{0}/{1}/picture?width=84&height=84&type=normal", SocialPages::Instance().GraphUrl, userId);
}

// An id comes from outside, and becomes a part of a path.
static bool IsUserId(const std::string& id) {
    // std::isalnum is defined for the values of unsigned char and EOF, so a negative plain char
    // mustn't reach it.
    auto isPlain = [](unsigned char letter) { return std::isalnum(letter) || letter == '_' || letter == '-'; };
    // all_of is true for an empty range, hence the separate check. An id such as "12/34" is
    // refused, as its slash would add a step to the path.
    return !id.empty() && id != "0" && std::ranges::all_of(id, isPlain);
}

void FacebookPicMgr1::GetFacebookPic(const std::string& userId, Callback callback) {
    if (!IsUserId(userId)) return callback(userId, nullptr);
    if (auto known = _pictures.find(userId); known != _pictures.end()) return callback(userId, known->second);
    if (SocialPages::Instance().GraphUrl.empty()) return DebugUtil::Log("no graph is set in {0}", SocialPages::Path);
    HttpClient::Instance().Send({
        .Url = PictureAddress(userId),
        .ConnectTimeout = 5,
        .Timeout = 20,
        .FollowsRedirects = true,
        .OnEnd = {this, [=, this](const HttpReply& reply) { OnDownloaded(userId, reply, callback); }},
    });
}

void FacebookPicMgr1::OnDownloaded(const std::string& userId, const HttpReply& reply, const Callback& callback) {
    if (reply.End != HttpEnd::Finished) return DebugUtil::Log("GetPicture() Response null {0}", PictureAddress(userId));
    // Whole division keeps the hundreds: 204 gives 2 and passes, 404 gives 4.
    if (reply.Status / 100 != 2) {
        return DebugUtil::Log("GetPicture() Unexpected response from server, status = {0}", reply.Status);
    }
    if (TexturePtr picture = Texture::FromFile(reply.Body)) callback(userId, _pictures[userId] = picture);
}
