/*
 * Chooses the address that content comes from and, where none is set, plays the web server itself.
 * Address takes the command line's address first, then the one in the settings, and at last its
 * own, for which it registers Answer with HttpClient. Answer then serves HEAD and range requests
 * from the content folder, so the downloaders work the same way with either kind of server.
 */
#include "assets/download/ContentServer.h"

#include "app/core/CommandLine.h"
#include "app/platform/Settings.h"
#include "engine/content/Content.h"
#include "engine/data/Files.h"
#include "engine/net/HttpClient.h"

namespace Ferrunkit::Asset {

static constexpr std::string_view OwnAddress = "http://content.invalid/";  // a name that no machine can have

namespace {
struct GivenServer : Singleton<GivenServer> {
    std::string Address;
};
}  // namespace

static const CommandOption NAMELESS{
    "content-server", "ADDRESS", "fetches content from there: a web server that shows content.server, beside the game",
    [](auto& address) { GivenServer::Instance().Address = address; }};

// The game's own server: it has the list of all bundles and the bundles themselves, and gives any part of them.
static bool Answer(const HttpRequest& request, HttpReply& reply) {
    if (!request.Url.starts_with(OwnAddress)) return false;
    std::string path = request.Url.substr(OwnAddress.size());  // "android/Version.1.txt", "android/v1_0_0/ui/home.ab"
    // In "android/v1_0_0/ui/home.ab" version is 8 and bundle 15, which leaves "ui/home.ab".
    // "android/Version.1.txt" has no second slash: npos + 1 wraps to 0, which stands for the list.
    size_t version = path.find('/') + 1, bundle = path.find('/', version) + 1;
    std::string file = bundle == 0 ? "online/version.txt" : Content::PackedBundle(path.substr(bundle));
    if (Files::Read(Folder::Content, file, reply.Body) != FileResult::Done) {
        reply.Status = 404;
        return true;
    }
    for (auto& [name, value] : request.Headers) {
        size_t from = 0, to = 0;
        // Both ends must be given: "bytes=400-" yields one number and is passed over, so the whole
        // file is sent.
        if (name != "Range" || std::sscanf(value.c_str(), "bytes=%zu-%zu", &from, &to) != 2) continue;
        reply.Status = from < reply.Body.size() ? 206 : 416;
        // Both ends are inclusive. An end beyond the file does no harm, as substr stops at the
        // last byte.
        reply.Body = from < reply.Body.size() ? reply.Body.substr(from, to - from + 1) : "";
    }
    // Taken after the range was cut but before HEAD clears the body, since the length is what a
    // HEAD request is sent for.
    reply.Headers["content-length"] = {std::to_string(reply.Body.size())};
    if (request.Method == HttpMethod::Head) reply.Body.clear();
    return true;
}

namespace {
struct OwnServer : Singleton<OwnServer> {
    // The singleton's constructor runs once, so repeated calls of Address don't add a second
    // responder.
    OwnServer() { HttpClient::Instance().AddResponder(Answer); }
};
}  // namespace

bool ContentServer::IsOwn() { return Address() == OwnAddress; }

std::string ContentServer::Address() {
    std::string address = GivenServer::Instance().Address;
    if (address.empty()) address = ConfigurationController::Instance().ResServerUrl();
    if (address.empty()) {
        OwnServer::Instance();
        return std::string(OwnAddress);
    }
    return address.ends_with('/') ? address : address + '/';
}

}  // namespace Ferrunkit::Asset
