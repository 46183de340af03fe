#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/data/Json.h"
#include "engine/net/WebSocket.h"

namespace Ferrunkit::Network {

// A connection to a Socket.IO server (protocol 5 over Engine.IO 4): events with a name, arguments and attachments go
// both ways. All callbacks come from Poll.
class SocketIo {
public:
    using Query = std::vector<std::pair<std::string, std::string>>;

    // What came with an event or an acknowledgement. An attachment holds a place among the arguments too.
    struct Packet {
        Json Arguments;
        std::vector<std::string> Attachments;
    };

    SocketIo(const std::string& address, const Query& query);

    void Poll();
    bool IsConnected() const { return _isConnected && !IsOver(); }
    bool IsOver() const { return _socket.IsOver(); }
    const std::string& Error() const { return _error.empty() ? _socket.Error() : _error; }

    // With one attachment, the first argument, and a flag behind it.
    void Emit(const std::string& event, std::string_view attachment, bool flag, Delegate<void(const Packet&)> onAnswer);
    void Disconnect();

    Delegate<void(const std::string& event, const Packet&)> OnEvent;

private:
    void Take(std::string_view message, bool isText);
    void TakePacket(std::string_view packet);
    void Deliver();
    void Fail(std::string error);

    WebSocket _socket;
    bool _isConnected = false;
    std::string _error;
    double _silenceAllowed = 60, _lastHeard;  // seconds
    char _kind = 0;                           // of the packet whose attachments are still to come
    int _id = 0;
    size_t _attachmentCount = 0;
    Packet _packet;
    int _lastId = 0;
    std::map<int, Delegate<void(const Packet&)>> _answers;
};

}  // namespace Ferrunkit::Network
