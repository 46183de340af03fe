/*
 * Carries requests to the game server, hands back its answers and pushed messages, and keeps the
 * server's clock. A request is copied into a shared Call and goes out by HTTP or by the push
 * channel's socket. Both ways end in Finish or Fail, which queue a callback instead of running it.
 * OnFrame later takes at most one delivery from each queue, so one frame runs no more than three.
 * InitImmediately has to come before any sending, as the routes, the host, the secret and the push
 * channel are set up there.
 */
#include "net/APIManager.h"

#include <google/protobuf/message.h>

#include "app/core/CommandLine.h"
#include "app/core/DebugUtil.h"
#include "app/platform/DeviceHelper.h"
#include "app/platform/PlatformBridge.h"
#include "app/platform/Settings.h"
#include "engine/data/Codec.h"
#include "engine/data/Text.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Clock.h"
#include "error_code.pb.h"
#include "net/BIManager.h"
#include "net/PushChannel.h"
#include "net/Routes.h"
#include "net/account/AccountManager.h"
#include "net/analytics/ThirdPartyTracking.h"
#include "net/server/LocalServer.h"
#include "others.pb.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"

using namespace Ferrunkit::Network::API::Protocol;
using Ferrunkit::Account::AccountManager;
using Ferrunkit::Account::LoginStatus;
using Ferrunkit::Network::BI::BIManager;

namespace Ferrunkit::Network::API {

// In bytes, before compression: a body of 1024 still goes plain, one of 1025 is gzipped if its
// route allows it.
static constexpr size_t LongestPlainBody = 1024;
static constexpr uint64_t LongestSilence = 2 * 60 * 60 * 1000;  // of the server, in milliseconds

// InitImmediately reads this address once, so the option has to be taken in before that.
static const CommandOption NAMELESS{"server", "ADDRESS",
                                    "plays against this game server; node tools/server/server.js starts one",
                                    [](auto& address) { DeviceNetwork::Instance().Server = address; }};
// ReadNetworkStatus then gives None whatever the machine says, and SendByHttp fails with
// NETWORK_ERROR even when the server is on this machine.
static const CommandOption NAMELESS{"offline", "", "plays as if there were no network",
                                    [](auto&) { DeviceNetwork::Instance().Status = DeviceNetwork::None; }};

// Shared by the routine, the reply handler and the queued callback, so it lives until the last of
// them lets go.
struct APIManager::Call {
    std::shared_ptr<const Message> Request;
    std::string Name;
    OnResponse<Message> Response;
    OnError<Message> Error;
    std::optional<std::string> Token{};  // with which it went out
    // Set by whichever comes first, the answer or a failure; what comes after finds it set and
    // calls nobody back.
    bool IsAnswered = false;
};

// Both stand here because the unique_ptr members need the whole types of APIConfig and
// PushChannel, which the header merely declares.
APIManager::APIManager() = default;
APIManager::~APIManager() = default;

static bool IsOnThisMachine(std::string_view address) {
    if (size_t scheme = address.find("://"); scheme != address.npos) address.remove_prefix(scheme + 3);
    if (address.starts_with("[::1]")) return true;
    std::string_view host = address.substr(0, address.find_first_of(":/"));
    return host == "localhost" || host == "127.0.0.1";
}

// A server on this machine counts as reachable without asking the platform, so play goes on
// without a connection.
int APIManager::ReadNetworkStatus() const {
    bool isReachable = _isServerHere || PlatformBridge::Instance().IsNetworkReachable();
    return isReachable ? DeviceNetwork::Instance().Status : DeviceNetwork::None;
}

void APIManager::InitImmediately() {
    const auto& settings = ConfigurationController::Instance();
    _routes = std::make_unique<APIConfig>(settings.ApiConfigClassName);
    DeviceNetwork& device = DeviceNetwork::Instance();
    // An address from the command line wins over the settings. Slashes at its end are taken off
    // because each route's Uri is put right behind it.
    _host = device.Server.empty() ? settings.ApiServerUrl() : device.Server;
    while (_host.ends_with('/')) _host.pop_back();
    // Noted before the next line fills in _host, as _isServerHere and the push channel still
    // depend on whether an address was given.
    bool hasServer = !_host.empty();
    if (!hasServer) _host = LocalServer::Address;
    // Beside another server too: the pictures that the game's content names lie at this address.
    HttpClient::Instance().AddResponder([](const HttpRequest& request, HttpReply& reply) {
        return request.Url.starts_with(LocalServer::Address) && LocalServer::Instance().Answer(request, reply);
    });
    _secret = settings.ApiServerSecret();
    _timeout = settings.ApiServerTimeout();
    if (_secret.empty()) DebugUtil::LogError("The settings lack the secret of the game server: no request can go out.");
    DebugUtil::Log("api server host = {0}", _host);
    // Has to be known before ReadNetworkStatus runs, which looks at it first.
    _isServerHere = !hasServer || IsOnThisMachine(_host);
    _networkStatus = ReadNetworkStatus();
    // NetworkStatus lies one above the numbers of DeviceNetwork: None, 0 here, is handed on as 1,
    // and Local, 2 here, as 3.
    DeviceHelper::SetNetworkSource({this, [this] { return NetworkStatus(_networkStatus + 1); }});
    // Without a server of its own the channel gets an empty address, not that of LocalServer.
    _pushChannel = std::make_unique<PushChannel>(hasServer ? _host : "");
    _pushChannel->OnPush = {this, &APIManager::TakePush};
    _inited = true;
}

static std::string NoRoute(const std::string& request) { return "api mapping dosen't contain the " + request; }

std::vector<std::pair<std::string, std::string>> APIManager::ClientFacts() {
    std::vector<std::pair<std::string, std::string>> facts = {
        {"x-platform", DeviceHelper::GetPlatformString()},
        {"x-client-version-name", DeviceHelper::GetAppVersion()},
        {"x-client-version-code", std::to_string(PlatformBridge::Instance().GetVersionCode())},
        {"x-device-id", DeviceHelper::GetDeviceId()}};
    // The group is left out when there is no StorageCommon to read it from.
    if (auto* common = StorageManager::Instance().GetStorage<StorageCommon>()) {
        facts.emplace_back("x-user-group", std::to_string(common->AdsPredictUserGroup));
    }
    return facts;
}

// --- Requests --------------------------------------------------------------------------------------------------------

void APIManager::Send(const Message& request, OnResponse<Message> onResponse, OnError<Message> onError) {
    // Goes by HTTP even where the route names a socket. A missing route is found in SendByHttp
    // here, so that failure is queued like the others.
    StartRoutine(SendByHttp(MakeCall(request, std::move(onResponse), std::move(onError))));
}

APIManager::CallPtr APIManager::MakeCall(const Message& request, OnResponse<Message> onResponse,
                                         OnError<Message> onError) {
    // The caller's request may be gone before a waiting routine gets to it. New() makes an object
    // of the request's real type, though just the base class is known here.
    std::shared_ptr<Message> copy(request.New());
    copy->CopyFrom(request);
    return std::make_shared<Call>(Call{copy, Messages::TypeName(request), std::move(onResponse), std::move(onError)});
}

void APIManager::SendTyped(const Message& request, const std::string& responseType, OnResponse<Message> onResponse,
                           OnError<Message> onError) {
    std::string name = Messages::TypeName(request);
    // CListMail belongs to SListMail: the first letter changes and the rest must be equal. The
    // typed Send casts the reply to its Response without a check, and this test is what makes that
    // cast hold.
    if (name[0] != 'C' || responseType != "S" + name.substr(1)) {
        DebugUtil::LogError("request type {0} response type {1} not match", name, responseType);
        // No Call exists yet, so this failure and the next reach onError at once and not through
        // the queue.
        return onError(PARAMETER_ERROR, "request and response type not match", nullptr);
    }
    const APIEntry* route = _routes->Find(name);
    if (!route) return onError(API_NOT_EXISTS_ERROR, NoRoute(name), nullptr);
    CallPtr call = MakeCall(request, std::move(onResponse), std::move(onError));
    // Takes in "ws" and "wss" alike. While the socket is down such a route goes by HTTP instead.
    bool bySocket = WebsocketConnected() && route->Scheme.starts_with("ws");
    StartRoutine(bySocket ? SendBySocket(call) : SendByHttp(call));
}

// The call is taken by value because the routine may outlive whoever started it.
Routine APIManager::SendByHttp(CallPtr call) {
    if (!HasNetwork()) co_return Fail(call, NETWORK_ERROR, "no network");
    const APIEntry* route = _routes->Find(call->Name);
    if (!route) co_return Fail(call, API_NOT_EXISTS_ERROR, NoRoute(call->Name));
    if (_secret.empty()) co_return Fail(call, UNKNOWN_ERROR, "no secret");

    // The route can lengthen the common timeout but not shorten it: 5 against a common 10 gives
    // 10, and 30 gives 30.
    int timeout = std::max(route->Timeout, _timeout);
    auto& account = AccountManager::Instance();
    if (!route->IgnoreAuth && !account.HasLogin()) {
        // After a logout there is no login to wait for. This goes to Fail directly, so
        // OnTokenExpire isn't called as it would be for the server's own refusal.
        if (account.Status() == LoginStatus::LOGOUT) co_return Fail(call, TOKEN_EXPIRE_ERROR, "not login");
        // The wait for the login has a limit of its own, and the request then gets the full
        // timeout again. With 10 seconds, a login after 9 still leaves the request 10.
        double end = Clock::Instance().SinceStart() + timeout;
        co_await Until([end, &account] { return account.HasLogin() || Clock::Instance().SinceStart() > end; });
        // The wait ends for either of two reasons, so the login is asked for once more.
        if (!account.HasLogin()) co_return Fail(call, HTTP_TIMEOUT_ERROR, "timeout wating for login lock");
    }

    HttpRequest request;
    request.Url = _host + route->Uri;
    request.Method = HttpMethod::Post;
    request.Timeout = timeout;
    request.Headers = {{"x-type", "protobuf"},
                       {"content-type", "application/octet-stream"},
                       {"x-method", route->Method},
                       {"x-accept-gzip", "1"},
                       {"User-Agent", DeviceHelper::GetUserAgent()}};
    for (auto& fact : ClientFacts()) request.Headers.push_back(std::move(fact));
    // Read after the wait, since the login may just have brought it. The call keeps it so that
    // Finish can tell whether a refusal concerns the token still in use.
    call->Token = account.Token();
    if (call->Token && !call->Token->empty()) request.Headers.emplace_back("x-token", *call->Token);
    bool isCompressed = false;
    // Has to come before the x-gzip header, as Encode decides whether the body is compressed.
    request.Body = Encode(*call->Request, route->Gzip, isCompressed);
    if (isCompressed) request.Headers.emplace_back("x-gzip", "1");
    // The handler holds the call, which keeps it alive once this routine has ended.
    request.OnEnd = {this, [this, call](const HttpReply& reply) { Read(call, reply); }};
    HttpClient::Instance().Send(std::move(request));
}

// Sorts out failures from the outside in: first the transport, then the HTTP status, then the
// body, and last the server's own code.
void APIManager::Read(const CallPtr& call, const HttpReply& http) {
    switch (http.End) {
        case HttpEnd::Aborted: return Fail(call, HTTP_ERROR, "http request aborted");
        case HttpEnd::ConnectTimeout:
        case HttpEnd::Timeout: return Fail(call, HTTP_TIMEOUT_ERROR, "http request timeout");
        case HttpEnd::Finished: break;
        default:
            return Fail(call, UNKNOWN_ERROR, http.Error.empty() ? "http request error withou exception" : http.Error);
    }
    // Whole division keeps the first digit: 204 gives 2 and passes, 302 gives 3 and fails with the
    // text "302".
    if (http.Status / 100 != 2) return Fail(call, HTTP_ERROR, std::to_string(http.Status));

    std::shared_ptr<Message> reply;
    try {
        // The reply's type comes from the request's name, CListMail giving SListMail. Decode
        // throws if there is no such type or the bytes don't fit it.
        reply = Decode("S" + call->Name.substr(1), http.Body, http.Headers.Has("x-gzip"));
    } catch (const std::exception& error) {
        Fail(call, UNKNOWN_ERROR, error.what());
        BIManager::Instance().SendException(error, call->Name);
        return;
    }
    // Values that aren't numbers are passed over; of several good ones the last stays.
    for (const std::string& value : http.Headers.Get("x-server-time")) {
        if (auto time = ToNumber<uint64_t>(value)) SaveServerTime(*time);
    }
    // A code that can't be read as a number counts as UNKNOWN_ERROR, even though the body was
    // decoded.
    int code = ToNumber<int>(http.Header("x-errno")).value_or(UNKNOWN_ERROR);
    std::string text = http.Headers.Has("x-errmsg") ? http.Header("x-errmsg") : "Unknow";
    // Codes below SUCCESS are raised to it and so count as an answer. Acknowledgements of the
    // socket go to Finish as they are.
    Finish(call, std::max(code, int(SUCCESS)), text, reply);
}

Routine APIManager::SendBySocket(CallPtr call) {
    // Not tested for null, because SendTyped has found this route before choosing the socket.
    const APIEntry* route = _routes->Find(call->Name);
    call->Token = AccountManager::Instance().Token();
    bool isCompressed = false;
    std::string bytes = Encode(*call->Request, route->Gzip, isCompressed);
    // Copies the call, so an acknowledgement that comes after the timeout still finds it.
    auto onAnswer = [=, this](const SocketIo::Packet& answer) {
        ReadAcknowledgement(call, answer.Arguments, answer.Attachments.empty() ? "" : answer.Attachments[0]);
    };
    _pushChannel->Connection()->Emit(call->Name, bytes, isCompressed, {this, onAnswer});
    // Waits the whole time even when the answer came early. Fail then sees IsAnswered and does
    // nothing.
    co_await Seconds(float(std::max(route->Timeout, _timeout)));
    Fail(call, HTTP_TIMEOUT_ERROR, "websocket timeout");
}

// Its arguments: the code, the text, the attachment's place, and whether that is compressed.
void APIManager::ReadAcknowledgement(const CallPtr& call, const Json& arguments, std::string_view attachment) {
    try {
        const Json& code = arguments[0];
        // The code may come as text or as a number. Text that is no number leaves this empty and
        // throws below, while a value of another kind is read with UNKNOWN_ERROR to fall back on.
        auto number = code.IsText() ? ToNumber<int>(code.Text()) : std::optional(code.Int(UNKNOWN_ERROR));
        if (!number) throw std::runtime_error("an answer without a code");
        // The third argument isn't read, as the caller has already picked the first attachment.
        Finish(call, *number, arguments[1].Text(), Decode("S" + call->Name.substr(1), attachment, arguments[3].Bool()));
    } catch (const std::exception& error) {
        Fail(call, UNKNOWN_ERROR, error.what());
        DebugUtil::Log("APIManager Exception {0} ", error.what());
        BIManager::Instance().SendException(error, call->Name);
    }
}

// What the server said of a request, whichever way it went.
void APIManager::Finish(const CallPtr& call, int code, const std::string& text, std::shared_ptr<Message> reply) {
    // The account hears of a refused token before IsAnswered is looked at, so even an answer after
    // the timeout can report it.
    AccountManager& account = AccountManager::Instance();
    // A late answer may refuse a token that another has followed since.
    if (code == TOKEN_EXPIRE_ERROR && call->Token == account.Token()) account.OnTokenExpire();
    if (code == REFRESH_TOKEN_EXPIRE_ERROR) account.OnRefreshTokenExpire();
    if (code != SUCCESS) return Fail(call, code, text, std::move(reply));
    if (std::exchange(call->IsAnswered, true)) return;
    // Copies the shared pointers to call and reply, which keeps both alive until the frame that
    // delivers them.
    _responses.push_back({call->Name, [=] { call->Response(*reply); }});
}

void APIManager::Fail(const CallPtr& call, int code, const std::string& text, std::shared_ptr<Message> reply) {
    if (std::exchange(call->IsAnswered, true)) return;
    // The callback gets a bare pointer, valid during the call alone; the copy of the reply held
    // here keeps it so.
    _errors.push_back({call->Name, [=] { call->Error(ErrorCode(code), text, reply.get()); }});
}

// The message as it travels: compressed when it is long and its route allows it, then enciphered.
std::string APIManager::Encode(const Message& message, bool mayCompress, bool& isCompressed) const {
    // Compressing comes first because enciphered bytes hardly shrink. Decode goes the other way
    // round.
    std::string bytes = message.SerializeAsString();
    isCompressed = mayCompress && bytes.size() > LongestPlainBody;
    return Codec::Rc4(isCompressed ? Codec::Gzip(bytes) : bytes, _secret);
}

// Throws when the bytes can't be unpacked, the type is unknown or the message doesn't parse, so
// callers have to be ready to catch.
std::shared_ptr<Messages::Message> APIManager::Decode(const std::string& type, std::string_view bytes,
                                                      bool isCompressed) const {
    // The same call as in Encode, since RC4 enciphers and deciphers alike with one key.
    std::string plain = Codec::Rc4(bytes, _secret);
    // An empty body is not unpacked even when marked as compressed; it goes to the parser as it
    // is.
    if (isCompressed && !plain.empty()) {
        auto unpacked = Codec::Gunzip(plain);
        if (!unpacked) throw std::runtime_error("the compressed reply can't be unpacked");
        plain = std::move(*unpacked);
    }
    std::shared_ptr<Message> message = Messages::Create(type);
    if (!message) throw std::runtime_error("there is no message " + type);
    if (!Messages::Parse(plain, *message)) throw std::runtime_error("the reply is no " + type);
    return message;
}

void APIManager::SetPushHandler(const std::string& type, OnResponse<Message> handler) {
    if (_pushHandlers.count(type)) DebugUtil::Log("push callback duplicated, replacing...");
    _pushHandlers[type] = std::move(handler);
}

void APIManager::TakePush(const std::string& type, const std::string& payload) {
    auto known = _pushHandlers.find(type);
    if (known == _pushHandlers.end()) return DebugUtil::LogError("websocket push {0} no callbacks", type);
    // Decoded at once but delivered in a frame. The handler is copied into the delivery, so
    // replacing it later doesn't change pushes that already wait.
    Guarded("push", [&] {
        auto message = Decode(type, payload, false);
        _pushes.push_back({type, [handler = known->second, message] { handler(*message); }});
    });
}

// --- Each frame ------------------------------------------------------------------------------------------------------

void APIManager::OnFrame() {
    float seconds = Clock::Instance().RealDelta();
    _networkTimer += seconds;
    if (_networkTimer >= 1) _networkStatus = ReadNetworkStatus();

    _heartBeatTimer += seconds;
    if (_heartBeatTimer > HeartBeatInterval) {
        // Set back before the call, so the next beat is counted from here whatever becomes of this
        // one.
        _heartBeatTimer = 0;
        HeartBeat();
    }
    _pushChannel->Step(seconds);

    // Five responses that arrive together take five frames. Within a frame a push goes before a
    // response, and that before an error.
    for (auto* queue : {&_pushes, &_responses, &_errors}) {
        if (queue->empty()) continue;
        // Taken off the queue before it runs, so a callback that throws isn't run again in the
        // next frame.
        Delivery next = std::move(queue->front());
        queue->pop_front();
        try {
            next.Deliver();
        } catch (const std::exception& error) {
            BIManager::Instance().SendException(error, next.Name);
        }
    }
}

void APIManager::HeartBeat() {
    // Goes out at each beat, also after a logout, when the server is not asked.
    OutsideTrackers::Instance().Attribution("heart_beat", "{}");
    if (AccountManager::Instance().Status() == LoginStatus::LOGOUT) return;  // each login asks for the time itself
    Send<CHeartBeat, SHeartBeat>(
        {}, [this](const SHeartBeat& reply) { SaveServerTime(reply.timestamp()); },
        [](ErrorCode code, const std::string& text, const SHeartBeat*) {
            DebugUtil::LogWarning("heart beat errno = {0} errmsg = {1}", Messages::EnumName(code), text);
        });
}

void APIManager::SaveServerTime(uint64_t time) {
    if (time == 0) return;  // a server that doesn't know it
    _isClockDoubted = false;
    _lastSyncServerTime = time;
    _lastSyncLocalTime = uint64_t(DeviceHelper::CurrentTimeMillis());
    // The unsigned difference wraps when the device is ahead, and the cast makes it negative:
    // server 1000 and device 1500 give -500.
    _serverTimeOffset = int64_t(time - _lastSyncLocalTime);
    StorageManager::Instance().TakeServerTime(time);
}

uint64_t APIManager::GetServerTime() const {
    uint64_t now = uint64_t(DeviceHelper::CurrentTimeMillis());
    // Before the first answer _lastSyncLocalTime is 0, so neither test holds, and with an offset
    // of 0 the device's own time comes out.
    if (now < _lastSyncLocalTime || (_lastSyncLocalTime && now > _lastSyncLocalTime + LongestSilence)) {
        // Logged once until SaveServerTime lowers the flag, since this may be asked for many times
        // in a frame.
        if (!std::exchange(_isClockDoubted, true)) {
            DebugUtil::LogError("时间前调");
        }
        // Adding the offset to this moment gives back just what the server told: 1500 with -500 is
        // 1000. The clock then stands still until the next answer.
        now = _lastSyncLocalTime;
    }
    return now + uint64_t(_serverTimeOffset);
}

bool APIManager::HasLogin() const { return AccountManager::Instance().HasLogin(); }

void APIManager::CloseWebsocket() { _pushChannel->Close(); }

// False before InitImmediately too, when there is no channel yet.
bool APIManager::WebsocketConnected() const { return _pushChannel && _pushChannel->Connection(); }

void APIManager::Clear() { AccountManager::Instance().Clear(); }

}  // namespace Ferrunkit::Network::API
