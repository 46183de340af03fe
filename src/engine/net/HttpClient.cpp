/*
 * Runs HTTP requests through libcurl's multi interface without holding up the frame. Send only
 * queues a transfer; Poll starts it, lets the library move bytes, notes which transfers are done
 * and then dispatches each one. During the library's work its callbacks just collect headers and
 * bytes in the Transfer, while OnData and OnEnd run afterwards from Dispatch.
 */
#include "engine/net/HttpClient.h"

#include <curl/curl.h>

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/data/Text.h"

// The library holds this object's bare address, so it must stay in place until Close has taken the
// handle away.
struct HttpClient::Transfer {
    HttpRequest Request;
    HttpReply Reply;
    HttpEnd End = HttpEnd::Running;  // told in the reply once all data has been handed over
    int Number = 0;
    bool IsStarted = false;
    bool IsAborted = false;
    std::string Data;  // came since the last Poll
    CURL* Easy = nullptr;
    curl_slist* Headers = nullptr;
    void* Multi = nullptr;

    ~Transfer() { Close(); }

    // May run twice, from Dispatch and again from the destructor; the emptied Easy ends the second
    // call. The header list goes last, since the handle refers to it until its cleanup.
    void Close() {
        if (!Easy) return;
        curl_multi_remove_handle(Multi, Easy);
        curl_easy_cleanup(Easy);
        curl_slist_free_all(Headers);
        Easy = nullptr;
    }

    void Fail(std::string error) {
        End = HttpEnd::Error;
        Reply.Error = std::move(error);
    }

    // "Set-Cookie: a=1" is kept under "set-cookie", and a second such line adds a second value.
    // Lines without a colon, such as the blank one at the end, are passed over, yet their size
    // must be returned: the library takes any other number for a failure.
    static size_t TakeHeader(char* text, size_t, size_t size, void* transfer) {
        HttpReply& reply = static_cast<Transfer*>(transfer)->Reply;
        std::string_view line(text, size);
        if (line.starts_with("HTTP/")) reply.Headers.clear();  // after a redirect only the last answer counts
        size_t colon = line.find(':');
        if (colon == std::string_view::npos) return size;
        reply.Headers[LowerCase(line.substr(0, colon))].emplace_back(Trim(line.substr(colon + 1)));
        return size;
    }

    static size_t TakeData(char* bytes, size_t, size_t size, void* transfer) {
        Transfer& self = *static_cast<Transfer*>(transfer);
        // Body holds what earlier polls handed over and Data what came since, so the limit counts
        // both. With 64 << 20, a body of 67108864 bytes passes and one more byte is refused.
        size_t kept = self.Reply.Body.size() + self.Data.size();
        if (!self.Request.OnData && kept + size > self.Request.LongestBody) return 0;  // which ends the transfer
        self.Data.append(bytes, size);
        return size;
    }

    // The library gives 0 as long as no answer has come.
    void ReadStatus() {
        long status = 0;
        curl_easy_getinfo(Easy, CURLINFO_RESPONSE_CODE, &status);
        Reply.Status = static_cast<int>(status);
    }

    void Finish(CURLcode result) {
        if (result == CURLE_OK) {
            End = HttpEnd::Finished;
        } else if (result == CURLE_OPERATION_TIMEDOUT) {
            // The first time stays 0 until the connection stands, and both are in microseconds.
            // With limits of 20 and 60 seconds, giving up unconnected at 20 is a ConnectTimeout;
            // reaching 60 is a Timeout, connected or not.
            curl_off_t connected = 0, total = 0;
            curl_easy_getinfo(Easy, CURLINFO_PRETRANSFER_TIME_T, &connected);
            curl_easy_getinfo(Easy, CURLINFO_TOTAL_TIME_T, &total);
            bool isConnecting = connected == 0 && total < Request.Timeout * 1e6;
            End = isConnecting ? HttpEnd::ConnectTimeout : HttpEnd::Timeout;
            Reply.Error = curl_easy_strerror(result);
        } else if (result == CURLE_WRITE_ERROR) {
            // TakeData refuses bytes only for their length, so a write error is told as that.
            Fail("The answer is too long.");
        } else {
            Fail(curl_easy_strerror(result));
        }
    }
};

std::string HttpReply::Header(std::string_view name) const {
    // TakeHeader adds a value as it makes an entry, so there is a front. A responder that fills in
    // headers has to do the same.
    const std::vector<std::string>* values = Headers.Find(name);
    return values ? values->front() : "";
}

HttpClient::HttpClient() {
    // Being static, this runs once however many clients are made, and before the first multi
    // handle.
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    (void)ready;
    _multi = curl_multi_init();
}

HttpClient::~HttpClient() {
    // The transfers go first, as each takes its handle out of the multi that is cleaned up next.
    // Their OnEnd isn't called.
    _transfers.clear();
    curl_multi_cleanup(_multi);
}

// Nothing is opened here; the next Poll does it. Numbers begin at 1.
int HttpClient::Send(HttpRequest request) {
    auto transfer = std::make_shared<Transfer>();
    transfer->Request = std::move(request);
    transfer->Number = ++_lastNumber;
    transfer->Multi = _multi;
    _transfers.push_back(transfer);
    return _lastNumber;
}

// Sets only a flag, which Dispatch turns into the end. A number that isn't in the list changes
// nothing.
void HttpClient::Abort(int number) {
    for (auto& transfer : _transfers) {
        if (transfer->Number == number) transfer->IsAborted = true;
    }
}

void HttpClient::Start(Transfer& transfer) {
    transfer.IsStarted = true;
    const HttpRequest& request = transfer.Request;
    for (const Responder& responder : _responders) {
        // Each responder gets a fresh reply, so what a declining one wrote into it is lost. The
        // first to answer true wins.
        HttpReply reply;
        reply.End = HttpEnd::Finished;
        reply.Status = 200;
        if (!responder(request, reply)) continue;
        // The body takes the way of received bytes, so Dispatch gives it to OnData or Body as
        // usual. End is held back too, so that OnData still sees Running.
        transfer.Data = std::exchange(reply.Body, "");
        transfer.End = std::exchange(reply.End, HttpEnd::Running);
        transfer.Reply = std::move(reply);
        return;
    }

    CURL* easy = curl_easy_init();
    transfer.Easy = easy;
    for (auto& [name, value] : request.Headers) {
        std::string line = name + ": " + value;
        if (value.empty()) line = name + ";";  // how the library is told of an empty value
        // A line end would begin another header, and c_str() would be cut at a zero byte. The
        // length 3 is what gets the zero into the set.
        if (line.find_first_of(std::string_view("\r\n\0", 3)) != std::string::npos) {
            transfer.Fail("The header " + name.substr(0, name.find_first_of("\r\n")) + " holds a line end.");
            return;
        }
        transfer.Headers = curl_slist_append(transfer.Headers, line.c_str());
    }
    transfer.Headers = curl_slist_append(transfer.Headers, "Expect:");  // the body goes along at once
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, transfer.Headers);
    curl_easy_setopt(easy, CURLOPT_URL, request.Url.c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, request.FollowsRedirects ? 1L : 0L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);  // else the end of a request waits until its name is looked up
    curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(request.ConnectTimeout * 1000));
    curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, static_cast<long>(request.Timeout * 1000));
    // Poll gets the transfer back from the handle through this pointer.
    curl_easy_setopt(easy, CURLOPT_PRIVATE, &transfer);
    curl_easy_setopt(easy, CURLOPT_HEADERFUNCTION, Transfer::TakeHeader);
    curl_easy_setopt(easy, CURLOPT_HEADERDATA, &transfer);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, Transfer::TakeData);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, &transfer);
    if (request.Method == HttpMethod::Head) curl_easy_setopt(easy, CURLOPT_NOBODY, 1L);
    if (request.Method == HttpMethod::Post) {
        curl_easy_setopt(easy, CURLOPT_POST, 1L);
        // The library doesn't copy the body but reads it from the request, which lives as long as
        // the transfer. The size is told because the bytes may include zeros.
        curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.Body.size()));
        curl_easy_setopt(easy, CURLOPT_POSTFIELDS, request.Body.data());
    }
    curl_multi_add_handle(_multi, easy);
}

void HttpClient::Poll() {
    auto transfers = _transfers;  // what a callback sends now has to wait for the next time
    for (auto& transfer : transfers) {
        // One that was aborted before its start never gets a handle and goes straight to Dispatch
        // for its end.
        if (!transfer->IsStarted && !transfer->IsAborted) Start(*transfer);
    }
    int running = 0;
    curl_multi_perform(_multi, &running);
    int left = 0;
    while (CURLMsg* message = curl_multi_info_read(_multi, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        Transfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        transfer->Finish(message->data.result);
    }
    for (auto& transfer : transfers) Dispatch(*transfer);
}

void HttpClient::Dispatch(Transfer& transfer) {
    // Read before OnData, so that it sees the status. An answer from a responder has no handle and
    // keeps its own.
    if (transfer.Easy) transfer.ReadStatus();
    // An abort wins over an end reached in the same Poll, and bytes not yet handed over are
    // dropped.
    if (transfer.IsAborted) {
        transfer.End = HttpEnd::Aborted;
    } else if (!transfer.Data.empty()) {
        std::string data = std::exchange(transfer.Data, "");
        if (transfer.Request.OnData) {
            Guarded("HTTP data", [&] { transfer.Request.OnData(transfer.Reply, data); });
            // Aborted from within OnData: the end waits for the next Poll.
            if (transfer.IsAborted) return;
        } else {
            transfer.Reply.Body += data;
        }
    }
    if (transfer.End == HttpEnd::Running) return;
    transfer.Reply.End = transfer.End;
    transfer.Close();
    // Out of the list before OnEnd, so IsIdle can already be true in there. Poll's copy of the
    // list keeps the transfer alive until the call is over.
    std::erase_if(_transfers, [&](auto& other) { return other.get() == &transfer; });
    Guarded("HTTP end", [&] { transfer.Request.OnEnd(transfer.Reply); });
}
