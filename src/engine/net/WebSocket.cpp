/*
 * Speaks the web socket protocol over a connection that libcurl opens and then leaves as a plain
 * stream of bytes. Poll waits for the connection, sends the greeting, checks the answer and cuts
 * what comes in into frames, giving whole messages to OnMessage. Sending appends frames to _out,
 * and Flush passes on as much as the line takes. The state only moves forward, and once it is
 * Over, Poll does nothing.
 */
#include "engine/net/WebSocket.h"

#include <curl/curl.h>

#include <random>
#include <utility>

#include "engine/data/Codec.h"

// Holds for a message over all its frames, and for what may wait in _out when a ping asks for an
// answer.
static const size_t LongestMessage = 64 << 20;
static const size_t MostBytesAPoll = 256 << 10;  // the rest waits: the other side can't hold the frame

WebSocket::WebSocket(const std::string& url) : _multi(curl_multi_init()), _easy(curl_easy_init()) {
    // The address must contain "://". The host keeps its port, and without a slash after it min()
    // turns npos into the size, which leaves the path empty.
    size_t host = url.find("://") + 3, path = std::min(url.find('/', host), url.size());
    _host = url.substr(host, path - host);
    _path = url.substr(path);
    if (_path.empty()) _path = "/";
    // The library connects and checks the other side's certificate; then the line is ours.
    curl_easy_setopt(_easy, CURLOPT_URL, url.substr(0, path).c_str());
    curl_easy_setopt(_easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(_easy, CURLOPT_CONNECT_ONLY, 1L);
    // This upgrade belongs to HTTP/1.1, so the two sides must not settle on HTTP/2.
    curl_easy_setopt(_easy, CURLOPT_HTTP_VERSION, CURL_HTTP_VERSION_1_1);
    curl_easy_setopt(_easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(_easy, CURLOPT_QUICK_EXIT, 1L);  // as for other requests
    curl_easy_setopt(_easy, CURLOPT_CONNECTTIMEOUT, 20L);
    curl_multi_add_handle(_multi, _easy);
}

WebSocket::~WebSocket() {
    curl_multi_remove_handle(_multi, _easy);
    curl_easy_cleanup(_easy);
    curl_multi_cleanup(_multi);
}

void WebSocket::Poll() {
    if (_state == State::Connecting) {
        int count = 0;
        curl_multi_perform(_multi, &count);
        CURLMsg* message = curl_multi_info_read(_multi, &count);
        if (!message) return;
        if (message->data.result != CURLE_OK) return End(curl_easy_strerror(message->data.result));
        // Only fills _out; the Flush at the end of this Poll sends it.
        Greet();
    }
    // Full reads of 16384 bytes reach the limit of 262144 after 16 rounds.
    for (size_t taken = 0; _state != State::Over && taken < MostBytesAPoll;) {
        char bytes[16384];
        size_t size = 0;
        CURLcode result = curl_easy_recv(_easy, bytes, sizeof bytes, &size);
        if (result == CURLE_AGAIN) break;
        if (result != CURLE_OK || size == 0) return End("the connection was lost");
        taken += size;
        _in.append(bytes, size);
        // Two separate tests, since the first frames may come in the same read as the end of the
        // greeting.
        if (_state == State::Greeting) ReadGreeting();
        if (_state == State::Open) ReadFrames();
    }
    if (_state != State::Over && !Flush()) End("the connection was lost");
}

void WebSocket::End(const std::string& error) {
    _state = State::Over;
    _error = error;
}

void WebSocket::Greet() {
    std::random_device random;
    std::string bytes;
    // The protocol asks for 16 random bytes; in Base64 they make 24 characters.
    for (int i = 0; i < 16; i++) bytes += static_cast<char>(random());
    _key = Codec::Base64(bytes);
    _out = "GET " + _path + " HTTP/1.1\r\nHost: " + _host +
           "\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Version: 13\r\nSec-WebSocket-Key: " + _key +
           "\r\n\r\n";
    _state = State::Greeting;
}

void WebSocket::ReadGreeting() {
    size_t end = _in.find("\r\n\r\n");
    if (end == std::string::npos) {
        if (_in.size() > 65536) End("no answer of a web socket");
        return;
    }
    // The other side proves that it speaks the protocol by sending back this hash of our key and
    // the protocol's fixed text.
    std::string accept = Codec::Base64(Codec::Sha1(_key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11"));
    std::string answer = _in.substr(0, end);
    if (!answer.starts_with("HTTP/1.1 101") || answer.find(accept) == std::string::npos) {
        return End("refused: " + answer.substr(0, answer.find('\r')));
    }
    // Goes past the blank line too; what is left already belongs to frames.
    _in.erase(0, end + 4);
    _state = State::Open;
}

void WebSocket::ReadFrames() {
    // Moves on by whole frames only, and the bytes before it are erased in one go at the end.
    size_t at = 0;
    while (_state == State::Open && _in.size() - at >= 2) {
        auto byte = [&](size_t place) { return static_cast<uint8_t>(_in[at + place]); };
        // The low seven bits are the length itself up to 125; 126 means that two bytes follow and
        // 127 eight, highest first. So 126, 1, 0 stands for 256.
        size_t lengthBytes = (byte(1) & 0x7f) == 126 ? 2 : (byte(1) & 0x7f) == 127 ? 8 : 0;
        if (_in.size() - at < 2 + lengthBytes) break;
        uint64_t length = lengthBytes ? 0 : byte(1) & 0x7f;
        for (size_t i = 0; i < lengthBytes; i++) length = length << 8 | byte(2 + i);
        // Checked before the payload is waited for, so that _in doesn't fill up with it. Testing
        // the length alone first keeps the sum from overflowing.
        if (length > LongestMessage || _message.size() + length > LongestMessage) return End("too long a message");
        // The protocol lets only the client mask its frames.
        if ((byte(1) & 0x80) != 0) return End("a masked frame");
        if (_in.size() - at < 2 + lengthBytes + length) break;

        bool isLast = (byte(0) & 0x80) != 0;
        int kind = byte(0) & 0xf;
        std::string payload = _in.substr(at + 2 + lengthBytes, length);
        at += 2 + lengthBytes + length;
        if (kind == 0x8) {
            // The close is answered before End, because Send drops everything once the state isn't
            // Open.
            Send(0x8, payload);
            Flush();
            End("");
        } else if (kind == 0x9) {
            if (_out.size() > LongestMessage) return End("the other side takes nothing");
            Send(0xa, payload);
        } else if (kind < 0x3) {
            // Kinds 1 and 2 begin a message and 0 carries it on: "ab" as kind 1, then "c" as a
            // last frame of kind 0, arrive as the text "abc". Pings in between leave _message
            // alone.
            if (kind != 0) {
                _message.clear();
                _isText = kind == 0x1;
            }
            _message += payload;
            if (isLast) OnMessage(std::exchange(_message, ""), _isText);
        }
    }
    _in.erase(0, at);
}

// One frame. Those of this side are masked, so that nothing on the way takes them for something else.
void WebSocket::Send(int kind, std::string_view payload) {
    // Whatever is sent before the greeting is answered, or after the end, is dropped silently.
    if (_state != State::Open) return;
    _out += static_cast<char>(0x80 | kind);
    // A payload of 300 bytes gets 126 and then the bytes 1 and 44, as 256 + 44 = 300.
    int lengthBytes = payload.size() < 126 ? 0 : payload.size() < 65536 ? 2 : 8;
    _out += static_cast<char>(0x80 | (lengthBytes == 0 ? payload.size() : lengthBytes == 2 ? 126 : 127));
    for (int i = lengthBytes - 1; i >= 0; i--) _out += static_cast<char>(payload.size() >> (8 * i));
    // A new mask for each frame. Its bytes go out lowest first, and payload byte i is mixed with
    // byte i % 4 in that same order.
    uint32_t mask = std::random_device()();
    for (int i = 0; i < 4; i++) _out += static_cast<char>(mask >> (8 * i));
    for (size_t i = 0; i < payload.size(); i++) _out += static_cast<char>(payload[i] ^ (mask >> (8 * (i % 4))));
}

// False only when the connection fails. If the line takes no more for now, the rest stays in _out
// for the next Poll.
bool WebSocket::Flush() {
    while (!_out.empty()) {
        size_t sent = 0;
        CURLcode result = curl_easy_send(_easy, _out.data(), _out.size(), &sent);
        if (result == CURLE_AGAIN) return true;
        if (result != CURLE_OK) return false;
        _out.erase(0, sent);
    }
    return true;
}

// Doesn't wait for the other side's answer. Before the connection is open no frame goes out, and
// it is simply over.
void WebSocket::Close() {
    Send(0x8, "");
    Flush();
    End("");
}
