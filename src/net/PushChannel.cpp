/*
 * Keeps a Socket.IO connection to the game server for a logged-in player, hands on its pushes and
 * announces when it connects, fails or ends. Step drives everything: it polls the socket, notices
 * the moment of connecting, lets End clear up a socket that is over, and counts towards the next
 * attempt. _connectedAt and _isClosed describe the current socket, so Open resets them with each
 * new one.
 */
#include "net/PushChannel.h"

#include "app/core/DebugUtil.h"
#include "app/platform/DeviceHelper.h"
#include "app/platform/Settings.h"
#include "bi.pb.h"
#include "engine/scene/Clock.h"
#include "net/APIManager.h"
#include "net/Announce.h"
#include "net/NetEvents.h"
#include "net/account/AccountManager.h"

using namespace Ferrunkit::SDKEvents;
using Ferrunkit::Account::AccountManager;
using Ferrunkit::Network::API::Protocol::BiEventCommon;

namespace Ferrunkit::Network::API {

void PushChannel::Open() {
    // The old socket goes even when nobody is logged in, so no connection outlives its login here.
    _socket.reset();
    if (!AccountManager::Instance().HasLogin()) return;
    SocketIo::Query query = {{"x-token", AccountManager::Instance().Token().value_or("")},
                             {"x-type", "protobuf"},
                             {"x-encrypted", "true"},
                             {"x-accept-gzip", "1"}};
    for (auto& fact : APIManager::ClientFacts()) query.push_back(std::move(fact));
    query.emplace_back("User-Agent", DeviceHelper::GetUserAgent());
    _socket = std::make_unique<SocketIo>(_host, query);
    _socket->OnEvent = {this, &PushChannel::TakeEvent};
    _connectedAt = 0;
    _isClosed = false;
}

void PushChannel::Step(float seconds) {
    if (_socket) {
        _socket->Poll();
        // _connectedAt is still 0 only until the first poll that finds the connection up, so each
        // socket is announced once.
        if (Connection() && !_connectedAt) {
            _connectedAt = Clock::Instance().SinceStart();
            DebugUtil::Log("SocketIO Connect");
            Announce<SocketIOConnected>(BiEventCommon::COMMON_GAME_EVENT_TYPE_SOCKET_IO_CONNECTED);
        }
        if (_socket->IsOver()) End();
    }
    if (Connection() || _host.empty() || !ConfigurationController::Instance().SocketIoEnabled) return;
    // This also counts while an attempt is under way, so a socket still connecting when the timer
    // passes 10 is replaced by Open.
    _reconnectTimer += seconds;
    if (_reconnectTimer > ReconnectSeconds) {
        _reconnectTimer = 0;
        Open();
    }
}

void PushChannel::End() {
    if (!_socket->Error().empty()) {
        DebugUtil::LogError("SocketIO Error: {0}", _socket->Error());
        Announce<SocketIOError>(BiEventCommon::COMMON_GAME_EVENT_TYPE_SOCKET_IO_ERROR);
    }
    _socket.reset();
    // A socket that never connected is left to the timer in Step. One that was up for 12 seconds
    // is reopened at once below, one that lasted 3 waits for the timer.
    if (!_connectedAt) return;
    DebugUtil::Log("SocketIO Disconnect");
    Announce<SocketIODisconnected>(BiEventCommon::COMMON_GAME_EVENT_TYPE_SOCKET_IO_DISCONNECTED);
    // A server that takes a connection and drops it isn't asked again and again.
    if (_isClosed || Clock::Instance().SinceStart() - _connectedAt > ReconnectSeconds) Open();
}

void PushChannel::Close() {
    if (!Connection()) return;
    // The socket itself stays until Step finds it over, so a handler of OnPush can call this while
    // Poll is still running. End sees the mark and reopens however short the connection was.
    _isClosed = true;
    _socket->Disconnect();
}

void PushChannel::TakeEvent(const std::string& event, const SocketIo::Packet& packet) {
    if (event == "/push") {
        // Argument 0 is the event's name, so the type is argument 1. The payload is the first
        // attachment, or empty without one.
        OnPush(packet.Arguments[1].Text(), packet.Attachments.empty() ? "" : packet.Attachments[0]);
    } else if (event == "/debug") {
        DebugUtil::Log("websocket debug: {0}", packet.Arguments[1].Text());
    } else if (event == "/error") {
        DebugUtil::LogError("websocket error: {0}", packet.Arguments[1].Text());
    }
}

}  // namespace Ferrunkit::Network::API
