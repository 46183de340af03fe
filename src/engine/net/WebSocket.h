#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Delegate.h"

// A connection over which both sides send whole messages at any time. All that it does, it does in Poll.
class WebSocket {
public:
    // The address begins with http or https. The handshake's end is told by IsOpen.
    explicit WebSocket(const std::string& url);
    WebSocket(const WebSocket&) = delete;
    ~WebSocket();

    void Poll();
    bool IsOpen() const { return _state == State::Open; }
    bool IsOver() const { return _state == State::Over; }
    const std::string& Error() const { return _error; }  // why it is over; "" after an orderly end

    void SendText(std::string_view text) { Send(0x1, text); }
    void SendBytes(std::string_view bytes) { Send(0x2, bytes); }
    void Close();

    Delegate<void(std::string_view message, bool isText)> OnMessage;

private:
    enum class State : uint8_t { Connecting, Greeting, Open, Over };

    void Greet();
    void ReadGreeting();
    void ReadFrames();
    void Send(int kind, std::string_view payload);
    bool Flush();
    void End(const std::string& error);

    void *_multi, *_easy;
    State _state = State::Connecting;
    std::string _error, _host, _path, _key;
    std::string _in, _out;
    std::string _message;  // the parts of it that have come
    bool _isText = false;
};
