/*
 * Speaks the client's side of Socket.IO over a WebSocket. Poll brings messages to Take, which
 * answers greetings and pings itself and passes packets to TakePacket. A packet waits in _packet
 * until its attachments have come; then Deliver acts on its kind, giving events to OnEvent and
 * answers to the callback that Emit stored under their number. Fail records an error and closes
 * the socket.
 */
#include "net/SocketIo.h"

#include "engine/scene/Clock.h"

namespace Ferrunkit::Network {

static constexpr size_t MostAttachments = 4;  // of one packet; the game's own have one

static std::string Address(const std::string& address, const SocketIo::Query& query) {
    std::string text = address + "/socket.io/?EIO=4&transport=websocket";
    for (auto& [name, value] : query) {
        text += "&" + name + "=";
        for (char c : value) {
            static const char* const digits = "0123456789ABCDEF";
            bool isPlain = std::isalnum(uint8_t(c)) || c == '-' || c == '_' || c == '.' || c == '~';
            // Each byte of a value that isn't plain becomes % and two hex digits, a space %20.
            // Names go in unchanged, so they must be plain already.
            text += isPlain ? std::string(1, c) : std::string{'%', digits[uint8_t(c) >> 4], digits[uint8_t(c) & 15]};
        }
    }
    return text;
}

SocketIo::SocketIo(const std::string& address, const Query& query)
    : _socket(Address(address, query)), _lastHeard(Clock::Instance().SinceStart()) {
    _socket.OnMessage = {this, &SocketIo::Take};
}

void SocketIo::Poll() {
    _socket.Poll();
    if (!IsOver() && Clock::Instance().SinceStart() - _lastHeard > _silenceAllowed)
        Fail("the server has fallen silent");
}

void SocketIo::Fail(std::string error) {
    _error = std::move(error);
    _socket.Close();
}

// The first letter says what it is: 0 the greeting, 2 a ping, 4 a packet. Attachments follow as messages of bytes.
void SocketIo::Take(std::string_view message, bool isText) {
    _lastHeard = Clock::Instance().SinceStart();
    if (!isText) {
        // Bytes that no packet is waiting for are dropped.
        if (!_attachmentCount) return;
        _packet.Attachments.emplace_back(message);
        if (_packet.Attachments.size() == _attachmentCount) Deliver();
    } else if (message.starts_with('0')) {
        const Json greeting = Json::Parse(message.substr(1));
        // The greeting counts in milliseconds: 25000 and 20000 allow 45 seconds of silence.
        _silenceAllowed = (greeting["pingInterval"].Double(25000) + greeting["pingTimeout"].Double(20000)) / 1000;
        // Asks to join; the connection counts as up only when the server answers with a packet of
        // kind 0.
        _socket.SendText("40");
    } else if (message == "2") {
        _socket.SendText("3");
    } else if (message.starts_with('4')) {
        TakePacket(message.substr(1));
    }
}

// Its kind (0 connected, 1 disconnected, 2 and 5 event, 3 and 6 answer, 4 refused), the number of attachments with a
// dash, a number to answer to, and JSON.
void SocketIo::TakePacket(std::string_view packet) {
    auto readNumber = [&] {
        uint32_t number = 0;  // whatever comes, it wraps
        for (; !packet.empty() && std::isdigit(uint8_t(packet[0])); packet.remove_prefix(1)) {
            number = number * 10 + uint32_t(packet[0] - '0');
        }
        return int(number);
    };
    if (packet.empty()) return;
    _kind = packet[0];
    packet.remove_prefix(1);
    _attachmentCount = 0;
    if (_kind == '5' || _kind == '6') {
        // In 51-["/push",...] the kind is 5 and the count 1. A number that wraps to a negative one
        // becomes a huge size_t, which the limit below refuses.
        _attachmentCount = size_t(readNumber());
        if (_attachmentCount > MostAttachments) return Fail("too many attachments");
        if (!packet.empty()) packet.remove_prefix(1);
    }
    // Without digits this is 0, which no Emit uses, since its numbers start at 1.
    _id = readNumber();
    _packet = {Json::Parse(packet), {}};
    if (!_attachmentCount) Deliver();
}

void SocketIo::Deliver() {
    _attachmentCount = 0;
    Packet packet = std::move(_packet);
    switch (_kind) {
        case '0': _isConnected = true; break;
        case '1': _socket.Close(); break;
        case '4': Fail(packet.Arguments["message"].Text("refused")); break;
        case '2':
        case '5': OnEvent(packet.Arguments[0].Text(), packet); break;
        default:
            // Extracting removes the callback before it runs, so a repeated answer finds nothing
            // and is ignored.
            if (auto answer = _answers.extract(_id)) answer.mapped()(packet);
    }
}

void SocketIo::Emit(const std::string& event, std::string_view attachment, bool flag,
                    Delegate<void(const Packet&)> onAnswer) {
    _answers[++_lastId] = std::move(onAnswer);
    Json arguments = Json::Array({event, Json::Object({{"_placeholder", true}, {"num", 0}}), flag});
    // The first call sends 451-1 and the arguments: a packet, an event with attachments, one of
    // them, answer number 1. The text must go before the bytes, which the placeholder refers to.
    _socket.SendText("451-" + std::to_string(_lastId) + arguments.Write());
    _socket.SendBytes(attachment);
}

void SocketIo::Disconnect() {
    _socket.SendText("41");
    _socket.Close();
}

}  // namespace Ferrunkit::Network
