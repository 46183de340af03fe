/*
 * Tests HttpClient against a small server on this machine, and against responders that answer
 * without one. Serve mostly sends the request back as the body, so the checks can read in the
 * reply what really went out. Send only starts a request: its callbacks come from Poll, which
 * Fetch calls about once a millisecond until OnEnd has stored the reply. The system's name lookup
 * is replaced for this program, so that one name is slow without any real network.
 */
#include "engine/net/HttpClient.h"

#include <dlfcn.h>
#include <doctest/doctest.h>
#include <netdb.h>

#include <chrono>
#include <thread>
#include <utility>

#include "LoopServer.h"

// Stands before the system's own. As on a bad line, it takes long to find out that one name leads nowhere.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found) {
    // The name may be null, which getaddrinfo allows, so that is checked before the comparison.
    if (name && std::string_view(name) == "slow.invalid") {
        std::this_thread::sleep_for(std::chrono::seconds(3));
        return EAI_AGAIN;
    }
    // RTLD_NEXT finds the definition that comes after this one. A plain call would end up here
    // again.
    static const auto own = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    return own(name, service, hints, found);
}

// Shows the request it got, or does what the path says.
static void Serve(int client, const std::string& head) {
    // A copy, because Read adds to it what comes in later.
    std::string request = head;
    auto has = [&](const char* text) { return request.find(text) != std::string::npos; };
    // Keeps the connection open until the client leaves. If it closed early, the client would see
    // a broken answer instead of running into its timeout.
    auto waitUntilGone = [&] {
        while (LoopServer::Read(client, request)) {
        }
    };
    // The head can arrive before the body is complete, so a POST is read on until its closing
    // words "the end". A POST without them would wait here until the client goes away.
    while (has("POST") && !has("the end") && LoopServer::Read(client, request)) {
    }
    // An https client opens with a TLS handshake, in which no "HTTP/1.1" is found. It gets no
    // answer, so its connection is never ready.
    if (has(" /silent ") || !has("HTTP/1.1")) {
        waitUntilGone();
    } else if (has(" /half ")) {
        // Promises ten bytes and sends five, so the answer stays unfinished.
        LoopServer::Send(client, "HTTP/1.1 206 Partial\r\nContent-Length: 10\r\n\r\nhalf.");
        waitUntilGone();
    } else if (has(" /away ")) {
        LoopServer::Send(client, "HTTP/1.1 302 Found\r\nLocation: /there\r\nX-Old: 1\r\nContent-Length: 0\r\n\r\n");
    } else {
        // The two cookie headers differ in case and blanks, to test how names are matched and
        // values trimmed. A HEAD request gets the length, but no body.
        LoopServer::Send(client, "HTTP/1.1 200 OK\r\nSet-Cookie: a\r\nset-cookie:  b \r\nContent-Length: " +
                                     std::to_string(request.size()) + "\r\n\r\n" + (has("HEAD") ? "" : request));
    }
}

// Sends a request and polls until it has ended.
static HttpReply Fetch(HttpClient& client, HttpRequest request) {
    HttpReply result;
    // The result is still Running at the first call, so a second call of OnEnd would fail this
    // check.
    request.OnEnd = [&](const HttpReply& reply) {
        CHECK(result.End == HttpEnd::Running);
        result = reply;
    };
    client.Send(request);
    CHECK(result.End == HttpEnd::Running);
    // Gives up after 5000 rounds, at least five seconds, and returns a reply that is still
    // Running. The caller's checks then fail instead of hanging.
    for (int i = 0; i < 5000 && result.End == HttpEnd::Running; i++) {
        client.Poll();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // One more round, to catch an OnEnd that comes twice.
    client.Poll();
    return result;
}

static bool Holds(const std::string& text, const char* part) { return text.find(part) != std::string::npos; }

TEST_CASE("requests reach a server, and its answer comes back") {
    LoopServer server(Serve);
    HttpClient client;
    std::string url = "http://" + server.Address;

    HttpReply reply = Fetch(client, {.Url = url + "/x?a=1", .Headers = {{"Range", "bytes=5-9"}, {"X-Empty", ""}}});
    CHECK(reply.End == HttpEnd::Finished);
    CHECK(reply.Status == 200);
    CHECK(*reply.Headers.Find("set-cookie") == std::vector<std::string>{"a", "b"});
    for (const char* part : {"GET /x?a=1 HTTP", "\r\nRange: bytes=5-9\r\n", "\r\nX-Empty:\r\n"}) {
        CAPTURE(part);
        CHECK(Holds(reply.Body, part));
    }

    // The explicit length keeps the zero byte, at which the string would otherwise end. The 100012
    // bytes are far more than one read is likely to bring.
    std::string body = std::string("zero\0", 5) + std::string(100000, 'x') + "the end";
    reply = Fetch(client, {.Url = url, .Method = HttpMethod::Post, .Headers = {{"content-type", "a/b"}}, .Body = body});
    // The echo holds the head, an empty line and the body; 4 skips the "\r\n\r\n" between them.
    CHECK(reply.Body.substr(reply.Body.find("\r\n\r\n") + 4) == body);
    CHECK(Holds(reply.Body, "content-type: a/b\r\n"));
    // The reply before this one set cookies, and the client must not send them back.
    CHECK_FALSE(Holds(reply.Body, "Cookie"));

    reply = Fetch(client, {.Url = url, .Method = HttpMethod::Head});
    CHECK(reply.End == HttpEnd::Finished);
    CHECK(reply.Body == "");
    CHECK(std::stoi(reply.Header("content-length")) > 0);

    CHECK(Fetch(client, {.Url = url + "/away"}).Status == 302);
    reply = Fetch(client, {.Url = url + "/away", .FollowsRedirects = true});
    CHECK(Holds(reply.Body, "GET /there"));
    // Only the headers of the last answer remain, not those of the redirect on the way.
    CHECK(reply.Header("x-old") == "");
}

TEST_CASE("each way to end is told apart") {
    LoopServer server(Serve);
    HttpClient client;
    std::string url = "http://" + server.Address;
    // Silence and half an answer both end as Timeout, while a handshake that gets no reply counts
    // as ConnectTimeout. The line break in the last header would start a second header, so that
    // request has to fail.
    struct {
        HttpRequest request;
        HttpEnd end;
    } cases[] = {
        {{.Url = url + "/silent", .Timeout = 0.1}, HttpEnd::Timeout},
        {{.Url = url + "/half", .Timeout = 0.1}, HttpEnd::Timeout},
        {{.Url = "https://" + server.Address, .ConnectTimeout = 0.1}, HttpEnd::ConnectTimeout},
        {{.Url = "http://127.0.0.1:1/"}, HttpEnd::Error},
        {{.Url = "file:///etc/hostname"}, HttpEnd::Error},
        {{.Url = ""}, HttpEnd::Error},
        {{.Url = url, .Headers = {{"x-name", "a\r\nx-token: b"}}}, HttpEnd::Error},
    };
    for (auto& [request, end] : cases) {
        CAPTURE(request.Url);
        HttpReply reply = Fetch(client, request);
        CHECK(reply.End == end);
        CHECK(reply.Error != "");
    }
}

TEST_CASE("a name that is looked up for long doesn't hold the frame") {
    using namespace std::chrono;
    HttpClient client;
    auto start = steady_clock::now();
    CHECK(Fetch(client, {.Url = "http://slow.invalid/", .ConnectTimeout = 0.2}).End == HttpEnd::ConnectTimeout);
    // The lookup sleeps for three seconds, so staying below two shows that neither Poll nor the
    // timeout waits for it.
    CHECK(steady_clock::now() - start < seconds(2));
}

TEST_CASE("a body is handed over as it comes, and can be aborted") {
    LoopServer server(Serve);
    HttpClient client;
    std::string data;
    // OnData needs the number that Send returns later, so it captures this variable by reference.
    // That works because OnData is called from Poll, after the assignment.
    int number = 0;
    HttpRequest request{.Url = "http://" + server.Address + "/half"};
    request.OnData = [&](const HttpReply& soFar, std::string_view bytes) {
        CHECK(soFar.Status == 206);
        CHECK(soFar.End == HttpEnd::Running);
        data += bytes;
        // The five bytes may come in several pieces, so they are gathered first. The abort then
        // happens inside the callback, while the server still owes five bytes.
        if (data == "half.") client.Abort(number);
    };
    HttpReply result;
    request.OnEnd = [&](const HttpReply& reply) { result = reply; };
    number = client.Send(request);
    for (int i = 0; i < 5000 && result.End == HttpEnd::Running; i++) {
        client.Poll();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    CHECK(result.End == HttpEnd::Aborted);
    CHECK(data == "half.");
    // Bytes handed to OnData aren't gathered in the body as well.
    CHECK(result.Body == "");
}

TEST_CASE("a responder stands in for the network, also on a later frame") {
    HttpClient client;
    // Returning true means that the request is answered. For an address with "://" it returns
    // false, and the request goes on to the network although the body was already written.
    client.AddResponder([&](const HttpRequest& request, HttpReply& reply) {
        if (request.Url == "offline") reply = {.End = HttpEnd::Error, .Error = "no network"};
        reply.Body = "answer to " + request.Url;
        return !Holds(request.Url, "://");
    });
    std::string story;
    auto tell = [&](const HttpReply& reply) { story += std::to_string(reply.Status) + reply.Error + reply.Body + ";"; };
    // Polls once and empties the story, so each call shows what a single frame brought.
    auto take = [&] {
        client.Poll();
        return std::exchange(story, "");
    };

    // "two" is sent from within a callback, so its answer waits for the next Poll. An aborted
    // request still gets its OnEnd, with status 0 and nothing else, which reads "0;".
    client.Send({.Url = "one", .OnEnd = [&](const HttpReply& reply) {
                     tell(reply);
                     client.Send({.Url = "two", .OnEnd = tell});
                 }});
    client.Abort(client.Send({.Url = "aborted", .OnEnd = tell}));
    CHECK(story == "");
    CHECK(take() == "200answer to one;0;");
    CHECK(take() == "200answer to two;");
    CHECK(take() == "");

    client.Send({.Url = "offline", .OnEnd = tell});
    CHECK(take() == "0no networkanswer to offline;");
    client.Send({.Url = "nowhere://real", .OnEnd = tell});
    CHECK(Holds(take(), "protocol"));
}

TEST_CASE("an answer may be as long as the caller allows") {
    LoopServer server(Serve);
    HttpClient client;
    std::string url = "http://" + server.Address + "/";
    // The body echoes the request, so its length depends on the address and has to be measured
    // first. The limit itself is still allowed; one byte over it is an error.
    size_t length = Fetch(client, {.Url = url}).Body.size();
    CHECK(Fetch(client, {.Url = url, .LongestBody = length}).End == HttpEnd::Finished);
    CHECK(Fetch(client, {.Url = url, .LongestBody = length - 1}).End == HttpEnd::Error);
}
