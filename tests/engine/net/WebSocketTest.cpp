/*
 * Floods a WebSocket with messages and checks that they all arrive, spread over many polls.
 */
#include "engine/net/WebSocket.h"

#include <doctest/doctest.h>

#include "LoopServer.h"
#include "engine/data/Codec.h"

TEST_CASE("a server that keeps on talking doesn't hold the frame") {
    constexpr int all = 20'000;
    LoopServer server([](int client, const std::string& head) {
        // The key is 16 bytes in Base64, hence 24 characters.
        std::string key = head.substr(head.find("Key: ") + 5, 24);
        std::string flood = "HTTP/1.1 101\r\nSec-WebSocket-Accept: " +
                            Codec::Base64(Codec::Sha1(key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11")) + "\r\n\r\n";
        // 0x81 starts a whole text message, and 0x64 is its length of 100.
        for (int i = 0; i < all; ++i) flood += "\x81\x64" + std::string(100, 'x');
        LoopServer::Send(client, flood);
    });
    WebSocket socket("http://" + server.Address);
    int heard = 0, mostAtOnce = 0;
    socket.OnMessage = [&](std::string_view, bool) {
        if (++heard % 100 == 0) usleep(100);  // the server stays ahead
    };
    for (int i = 0; i < 5000 && !socket.IsOver(); ++i) {
        int before = heard;
        socket.Poll();
        mostAtOnce = std::max(mostAtOnce, heard - before);
        usleep(1000);
    }
    CHECK(heard == all);
    // No single Poll may hand over 5000 messages or more.
    CHECK(mostAtOnce < all / 4);
}
