#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "app/core/Registered.h"
#include "engine/core/Nameless.h"
#include "engine/core/Singleton.h"
#include "engine/data/Json.h"
#include "net/Messages.h"

struct HttpRequest;
struct HttpReply;

namespace Ferrunkit::Network::API::Protocol {
enum ErrorCode : int;
}

namespace Ferrunkit::Network {

constexpr uint64_t Day = 24 * 60 * 60 * 1000;  // in the server's milliseconds

// The game server that the game brings along, for when no other is set. It stands where the network would begin and
// speaks like any other server, so the game can't tell the difference.
class LocalServer : public Singleton<LocalServer> {
public:
    static constexpr const char* Address = "http://game.invalid";  // a name that no machine can have

    LocalServer();
    ~LocalServer();
    bool Answer(const HttpRequest& request, HttpReply& reply);  // false for what goes elsewhere

    // What it remembers, in parts that are a file each in the player's folder. Any change by an answer is kept.
    Json& Memory(std::string_view part);
    // What the game's content tells it: content/Server/<name>.json, as it is or as the message that it describes.
    static Json Content(std::string_view name);
    static void Content(std::string_view name, google::protobuf::Message& message);

    // A visit begins with a login, or with a start of the game whose token still holds and which therefore sends none.
    void BeginVisit();
    uint64_t VisitBefore();  // when the one before this began, by which those who come back are known; 0: never

    static uint64_t Time();        // milliseconds since 1970
    static std::string NewName();  // that can't be guessed
    void WaitForDisk();            // until all that it has answered for is written

private:
    using Message = google::protobuf::Message;
    struct Part {
        Json Value;
        std::string Written;
        bool IsTouched = true;
    };

    int Answer(const std::string& request, const std::string& body, std::string& answer);
    void KeepMemory();

    std::map<std::string, std::function<int(const Message&, Message&)>> _answers;  // by the request's type name
    std::map<std::string, Part, std::less<>> _memory;
    bool _isVisited = false;
    struct Writer;
    std::unique_ptr<Writer> _writer;
};

struct ServerRow {
    std::string (*Request)();
    std::function<int(const google::protobuf::Message&, google::protobuf::Message&)> Answer;
};

// A web page that links lead to. It is as good as empty: what counts is who has followed the link.
struct ServerPage {
    const char* Path;
    void (*OnVisit)(const std::string& query);
};

// How it answers one kind of request, said in the file of the feature that sends it. A request without any gets an
// empty reply.
//   static const ServerAnswer<CListMail, SListMail> NAMELESS{[](auto& request, auto& reply) { ...; return SUCCESS; }};
template <class Request, class Reply>
struct ServerAnswer : Registered<ServerRow> {
    using Function = API::Protocol::ErrorCode (*)(const Request&, Reply&);
    ServerAnswer(Function answer)
        : Registered({&Messages::TypeName<Request>,
                      [answer](const google::protobuf::Message& request, google::protobuf::Message& reply) {
                          return int(answer(static_cast<const Request&>(request), static_cast<Reply&>(reply)));
                      }}) {}
};

}  // namespace Ferrunkit::Network
