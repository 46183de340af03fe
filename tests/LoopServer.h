#pragma once
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <string>
#include <thread>

// A server on this machine, for the length of a test: one connection after the other, on a thread of its own.
class LoopServer {
public:
    explicit LoopServer(std::function<void(int client, const std::string& head)> serve) {
        setenv("no_proxy", "*", 1);
        _listener = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        bind(_listener, reinterpret_cast<sockaddr*>(&address), size);
        getsockname(_listener, reinterpret_cast<sockaddr*>(&address), &size);
        listen(_listener, 8);
        Address = "127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        _thread = std::thread([this, serve] {
            for (int client; (client = accept(_listener, nullptr, nullptr)) >= 0; close(client)) {
                timeval patience{.tv_sec = 5};
                setsockopt(client, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
                std::string head;
                while (head.find("\r\n\r\n") == std::string::npos && Read(client, head)) {
                }
                serve(client, head);
            }
        });
    }
    LoopServer(const LoopServer&) = delete;
    ~LoopServer() {
        shutdown(_listener, SHUT_RDWR);
        _thread.join();
        close(_listener);
    }

    // Waits for more of a request; false when nothing comes any more.
    static bool Read(int client, std::string& request) {
        char buffer[4096];
        ssize_t size = recv(client, buffer, sizeof buffer, 0);
        if (size > 0) request.append(buffer, size_t(size));
        return size > 0;
    }
    static void Send(int client, const std::string& text) { send(client, text.data(), text.size(), MSG_NOSIGNAL); }

    std::string Address;

private:
    int _listener;
    std::thread _thread;
};
