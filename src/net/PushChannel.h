#pragma once
#include <memory>
#include <string>

#include "net/SocketIo.h"

namespace Ferrunkit::Network::API {

// The connection over which the game server speaks unasked. It is there while the player is logged in, as far as the
// network lets it.
class PushChannel {
public:
    explicit PushChannel(std::string host) : _host(std::move(host)) {}  // "": of none

    void Step(float seconds);
    void Close();  // it comes back at once, as whoever is logged in then
    // Null as long as there is none.
    SocketIo* Connection() const { return _socket && _socket->IsConnected() ? _socket.get() : nullptr; }

    Delegate<void(const std::string& type, const std::string& payload)> OnPush;

private:
    static constexpr float ReconnectSeconds = 10;
    void Open();
    void End();
    void TakeEvent(const std::string& event, const SocketIo::Packet& packet);

    std::string _host;
    std::unique_ptr<SocketIo> _socket;
    float _reconnectTimer = ReconnectSeconds;  // so that the first frame tries it
    bool _isClosed = false;                    // by this side
    double _connectedAt = 0;                   // 0: not yet
};

}  // namespace Ferrunkit::Network::API
