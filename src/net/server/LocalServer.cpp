#include "net/server/LocalServer.h"

#include <google/protobuf/message.h>

#include <algorithm>
#include <random>
#include <thread>

#include "app/core/DebugUtil.h"
#include "app/platform/Settings.h"
#include "engine/content/Content.h"
#include "engine/data/Codec.h"
#include "engine/data/Files.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Clock.h"
#include "error_code.pb.h"
#include "net/Routes.h"

using namespace Ferrunkit::Network::API::Protocol;

namespace Ferrunkit::Network {

static std::string FileOf(std::string_view part) { return "server/" + std::string(part) + ".json"; }

struct LocalServer::Writer {
    std::jthread Thread;
};

LocalServer::LocalServer() : _writer(std::make_unique<Writer>()) {
    for (const ServerRow& row : Registered<ServerRow>::All()) _answers[row.Request()] = row.Answer;
}

LocalServer::~LocalServer() = default;

// One that was uploaded, or one of content/Server/Pictures.
static bool ReadPicture(const std::string& path, std::string& bytes) {
    bool isUploaded = path.starts_with("/files/");
    if (!isUploaded && !path.starts_with("/pictures/")) return false;
    return Files::Read(isUploaded ? Folder::Player : Folder::Content, "server" + path, bytes) == FileResult::Done;
}

static bool VisitPage(const std::string& address) {
    size_t end = std::min(address.find('?'), address.size());
    for (const ServerPage& page : Registered<ServerPage>::All()) {
        if (address.substr(0, end) != page.Path) continue;
        page.OnVisit(address.substr(std::min(end + 1, address.size())));
        return true;
    }
    return false;
}

bool LocalServer::Answer(const HttpRequest& http, HttpReply& reply) {
    if (!http.Url.starts_with(Address)) return false;
    std::string path = http.Url.substr(std::string_view(Address).size());
    if (http.Method == HttpMethod::Get) {
        reply.Status = ReadPicture(path, reply.Body) || VisitPage(path) ? 200 : 404;
        KeepMemory();
        return true;
    }

    auto header = [&](std::string_view name) -> std::string {
        for (auto& [key, value] : http.Headers) {
            if (key == name) return value;
        }
        return "";
    };
    const std::string& secret = ConfigurationController::Instance().ApiServerSecret();
    std::string body = Codec::Rc4(http.Body, secret), answer;
    if (!header("x-gzip").empty()) body = Codec::Gunzip(body).value_or("");

    static const APIConfig routes("");
    std::string request = routes.RequestAt(path, header("x-method"));
    int code = API_NOT_EXISTS_ERROR;
    if (!request.empty()) {
        std::string token = Memory("account")["token"].Text();
        bool mayCome = routes.Find(request)->IgnoreAuth || (!token.empty() && header("x-token") == token);
        code = mayCome ? Answer(request, body, answer) : int(TOKEN_EXPIRE_ERROR);
        KeepMemory();
    }
    reply.Headers["x-errno"] = {std::to_string(code)};
    reply.Headers["x-errmsg"] = {Messages::EnumName(ErrorCode(code))};
    reply.Headers["x-server-time"] = {std::to_string(Time())};
    reply.Body = Codec::Rc4(answer, secret);
    return true;
}

int LocalServer::Answer(const std::string& request, const std::string& body, std::string& answer) {
    auto message = Messages::Create(request), reply = Messages::Create("S" + request.substr(1));
    if (!message->ParseFromString(body)) return PARAMETER_ERROR;
    auto how = _answers.find(request);
    int code = how == _answers.end() ? int(SUCCESS) : how->second(*message, *reply);
    answer = reply->SerializeAsString();
    return code;
}

// --- What it remembers -----------------------------------------------------------------------------------------------

Json& LocalServer::Memory(std::string_view name) {
    auto known = _memory.find(name);
    if (known == _memory.end()) {
        known = _memory.emplace(name, Part()).first;
        std::string& text = known->second.Written;
        if (Files::HasFolder(Folder::Player)) Files::Read(Folder::Player, FileOf(name), text);
        known->second.Value = Json::Parse(text);
        if (!known->second.Value.IsObject()) known->second.Value = Json::Object();
    }
    known->second.IsTouched = true;
    return known->second.Value;
}

void LocalServer::KeepMemory() {
    if (!Files::HasFolder(Folder::Player)) return;
    std::vector<std::pair<std::string, std::string>> changed;
    for (auto& [name, part] : _memory) {
        if (!std::exchange(part.IsTouched, false)) continue;
        std::string text = part.Value.Write();
        if (text == part.Written) continue;
        part.Written = text;
        changed.emplace_back(FileOf(name), std::move(text));
    }
    if (changed.empty()) return;
    // A slow disk doesn't hold up the game, unless it is still busy with what came before. That must end first: else
    // the older state could be written last.
    WaitForDisk();
    _writer->Thread = std::jthread([files = std::move(changed)] {
        for (auto& [name, text] : files) Files::Write(Folder::Player, name, text);
    });
}

void LocalServer::WaitForDisk() { _writer->Thread = {}; }

Json LocalServer::Content(std::string_view name) {
    std::string error;
    Json value = Json::Parse(::Content::Instance().Text("Server/" + std::string(name) + ".json"), &error);
    if (!error.empty()) DebugUtil::LogError("Server/{0}.json: {1}", name, error);
    return value;
}

void LocalServer::Content(std::string_view name, Message& message) {
    if (!Messages::FromJson(Content(name).Write(), message)) DebugUtil::LogError("Server/{0}.json is unreadable", name);
}

void LocalServer::BeginVisit() {
    uint64_t now = Time();
    Json& account = Memory("account");
    auto past = [&](const char* name) { return std::min(account[name].UInt64(), now); };  // the clock may be set back
    if (account.Has("installedAt")) account.Set("installedAt", past("installedAt"));
    account.Set("lastLogin", past("login"));
    account.Set("login", now);
    _isVisited = true;
}

uint64_t LocalServer::VisitBefore() {
    if (!_isVisited) BeginVisit();
    return Memory("account")["lastLogin"].UInt64();
}

uint64_t LocalServer::Time() { return uint64_t(Clock::Instance().UtcMilliseconds()); }

std::string LocalServer::NewName() {
    std::random_device random;
    std::string bytes;
    for (int i = 0; i < 16; ++i) bytes += char(random());
    return Codec::Hex(bytes);
}

}  // namespace Ferrunkit::Network
