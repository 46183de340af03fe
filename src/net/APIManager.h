#pragma once
#include <deque>
#include <memory>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"
#include "net/Messages.h"

struct HttpReply;
class APIConfig;
class Json;

namespace Ferrunkit::Network::API::Protocol {
enum ErrorCode : int;
}

namespace Ferrunkit::Network::API {

using Protocol::ErrorCode;
class PushChannel;

// What the game is told to believe of its connection. Ask APIManager::HasNetwork: it also knows what the machine says.
struct DeviceNetwork : Singleton<DeviceNetwork> {
    enum { None, Carrier, Local };
    int Status = Local;
    std::string Server;  // to be used instead of the one in the settings
};

// The one road to the game server, and the server's clock.
//   APIManager::Instance().Send<CListMail, SListMail>(request, {this, &Mailbox::OnList}, {this, &Mailbox::OnError});
class APIManager : public Manager<APIManager> {
public:
    static constexpr const char* TypeName = "Ferrunkit.Network.API.APIManager";
    static constexpr float HeartBeatInterval = 60;  // seconds

    using Message = google::protobuf::Message;
    template <class Response>
    using OnResponse = std::type_identity_t<Delegate<void(const Response&)>>;
    // The code and the text of a failure. The reply is there when the server sent them, otherwise null.
    template <class Response>
    using OnError = std::type_identity_t<Delegate<void(ErrorCode, const std::string&, const Response*)>>;

    APIManager();
    ~APIManager() override;

    // One of the two is called in a later frame, once. Only a request without a route fails inside this call.
    template <class Request, class Response>
    void Send(const Request& request, OnResponse<Response> onResponse = nullptr, OnError<Response> onError = nullptr) {
        Delegate<void(const Message&)> reply;
        Delegate<void(ErrorCode, const std::string&, const Message*)> error;
        if (onResponse) reply = [=](const Message& message) { onResponse(static_cast<const Response&>(message)); };
        if (onError) {
            error = [=](ErrorCode code, const std::string& text, const Message* message) {
                onError(code, text, static_cast<const Response*>(message));
            };
        }
        SendTyped(request, Messages::TypeName<Response>(), std::move(reply), std::move(error));
    }
    // The same for a reply of any type: that which belongs to the request.
    void Send(const Message& request, OnResponse<Message> onResponse = nullptr, OnError<Message> onError = nullptr);

    const std::string& ServerAddress() const { return _host; }  // without a slash at its end

    // Whoever registers last for a type of pushed messages gets them.
    template <class T>
    void OnPush(OnResponse<T> handler) {
        SetPushHandler(Messages::TypeName<T>(),
                       [=](const Message& message) { handler(static_cast<const T&>(message)); });
    }

    // Milliseconds since 1970. Until the server has told its time, that of the device; when the device's clock was set
    // back or the server has been silent for two hours, the time that it told last.
    uint64_t GetServerTime() const;
    uint64_t GetLastSyncServerTime() const { return _lastSyncServerTime; }
    uint64_t GetLastSyncLocalTime() const { return _lastSyncLocalTime; }
    int64_t GetServerTimeOffset() const { return _serverTimeOffset; }
    void HeartBeat();  // asks for the server's time

    bool HasNetwork() const { return _networkStatus != DeviceNetwork::None; }
    int GetNetworkStatus() const { return _networkStatus; }

    bool Inited() const { return _inited; }
    bool HasLogin() const;
    void Clear();  // forgets the login

    void CloseWebsocket();  // it comes back with the token of that moment
    bool WebsocketConnected() const;

    // What the server is told of this client with everything that is sent.
    static std::vector<std::pair<std::string, std::string>> ClientFacts();

private:
    struct Call;  // a request under way
    using CallPtr = std::shared_ptr<Call>;

    FrameOrder FramePlace() const override { return FrameOrder::Network; }
    void InitImmediately() override;
    void OnFrame() override;

    void SendTyped(const Message& request, const std::string& responseType, OnResponse<Message> onResponse,
                   OnError<Message> onError);
    static CallPtr MakeCall(const Message& request, OnResponse<Message> onResponse, OnError<Message> onError);
    Routine SendByHttp(CallPtr call);
    Routine SendBySocket(CallPtr call);
    void Read(const CallPtr& call, const HttpReply& http);
    void ReadAcknowledgement(const CallPtr& call, const Json& arguments, std::string_view attachment);
    void Fail(const CallPtr& call, int code, const std::string& text, std::shared_ptr<Message> reply = nullptr);
    void Finish(const CallPtr& call, int code, const std::string& text, std::shared_ptr<Message> reply);

    std::string Encode(const Message& message, bool mayCompress, bool& isCompressed) const;
    std::shared_ptr<Message> Decode(const std::string& type, std::string_view bytes, bool isCompressed) const;
    void SetPushHandler(const std::string& type, OnResponse<Message> handler);
    void TakePush(const std::string& type, const std::string& payload);
    void SaveServerTime(uint64_t time);
    int ReadNetworkStatus() const;

    // What waits for its frame. A frame delivers one of each queue.
    struct Delivery {
        std::string Name;  // of the request or of the pushed message
        std::function<void()> Deliver;
    };
    std::deque<Delivery> _pushes, _responses, _errors;

    bool _inited = false;
    std::unique_ptr<APIConfig> _routes;
    std::string _host, _secret;
    int _timeout = 0;            // seconds that each request has at least
    bool _isServerHere = false;  // on this machine, so that it needs no line
    int _networkStatus = 0;
    float _networkTimer = 0, _heartBeatTimer = 0;
    int64_t _serverTimeOffset = 0;
    uint64_t _lastSyncServerTime = 0, _lastSyncLocalTime = 0;
    mutable bool _isClockDoubted = false;  // since the last time that the server told
    std::unordered_map<std::string, OnResponse<Message>> _pushHandlers;
    std::unique_ptr<PushChannel> _pushChannel;
};

}  // namespace Ferrunkit::Network::API
