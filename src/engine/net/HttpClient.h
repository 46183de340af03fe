#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"
#include "engine/data/OrderedMap.h"

enum class HttpMethod { Head, Get, Post };

enum class HttpEnd { Running, Finished, Error, Aborted, ConnectTimeout, Timeout };

struct HttpReply {
    HttpEnd End = HttpEnd::Running;  // Finished: the server answered, with whatever status
    std::string Error;
    int Status = 0;                                             // 0: no answer
    OrderedMap<std::string, std::vector<std::string>> Headers;  // names in lower case
    std::string Body;                                           // empty when OnData takes it

    std::string Header(std::string_view name) const;  // its first value, or ""
};

struct HttpRequest {
    std::string Url;  // http or https
    HttpMethod Method = HttpMethod::Get;
    std::vector<std::pair<std::string, std::string>> Headers;
    std::string Body;
    double ConnectTimeout = 20;  // seconds
    double Timeout = 60;         // for the whole of it, body included
    bool FollowsRedirects = false;
    size_t LongestBody = 64 << 20;  // a longer one is an error; OnData sets its own limit
    Delegate<void(const HttpReply& soFar, std::string_view bytes)> OnData;  // takes the body piece by piece
    Delegate<void(const HttpReply&)> OnEnd;                                 // comes once, whatever the end
};

// Talks to servers. All callbacks come on the main thread from Poll, never inside Send or Abort.
class HttpClient : public Singleton<HttpClient> {
public:
    HttpClient();
    ~HttpClient();

    int Send(HttpRequest request);  // gives a number to abort it with
    void Abort(int number);         // the end is reported at the next Poll; harmless when it has ended

    void Poll();  // once a frame
    bool IsIdle() const { return _transfers.empty(); }

    // Stands in for the network: fills in the reply and answers true, or false to let the request through.
    using Responder = Delegate<bool(const HttpRequest&, HttpReply&)>;
    void AddResponder(Responder responder) { _responders.push_back(std::move(responder)); }

private:
    struct Transfer;

    void Start(Transfer& transfer);
    void Dispatch(Transfer& transfer);

    void* _multi;
    std::vector<std::shared_ptr<Transfer>> _transfers;
    int _lastNumber = 0;
    std::vector<Responder> _responders;
};
