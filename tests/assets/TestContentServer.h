#pragma once
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <deque>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// A content server on this machine, for the length of a test. It can misbehave: each GET takes the next of its moods.
class TestContentServer {
public:
    std::map<std::string, std::string>
        Files;  // by address: "/android/Version.1.txt". Set them before the first request
    enum Mood { Good, NoRanges, BadRange, WrongBody, CutOff, NoLength, Broken, Gone };

    TestContentServer() {
        setenv("no_proxy", "*", 1);
        _listener = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        bind(_listener, reinterpret_cast<sockaddr*>(&address), size);
        getsockname(_listener, reinterpret_cast<sockaddr*>(&address), &size);
        listen(_listener, 8);
        Address = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        _thread = std::thread([this] {
            for (int client; (client = accept(_listener, nullptr, nullptr)) >= 0; close(client)) Serve(client);
        });
    }
    TestContentServer(const TestContentServer&) = delete;
    ~TestContentServer() {
        shutdown(_listener, SHUT_RDWR);
        _thread.join();
        close(_listener);
    }

    std::string Address;
    void Set(std::deque<Mood> moods) {
        std::lock_guard hold(_lock);
        _moods = std::move(moods);
    }
    // What has been asked for since the last time: "HEAD /a.ab;GET /a.ab 3-9;".
    std::string Seen() {
        std::lock_guard hold(_lock);
        return std::exchange(_seen, "");
    }

private:
    Mood Note(const std::string& method, const std::string& path, const std::string& range) {
        std::lock_guard hold(_lock);
        _seen += method + ' ' + path + (range.empty() ? "" : " " + range) + ';';
        Mood mood = _moods.empty() ? Good : _moods.front();
        if (!_moods.empty() && (method == "GET" || mood == Gone)) _moods.pop_front();
        return mood;
    }

    void Serve(int client) {
        std::string request;
        char buffer[4096];
        timeval patience{.tv_sec = 5};
        setsockopt(client, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        while (request.find("\r\n\r\n") == std::string::npos) {
            ssize_t size = recv(client, buffer, sizeof buffer, 0);
            if (size <= 0) return;
            request.append(buffer, size_t(size));
        }
        std::string method = request.substr(0, request.find(' '));
        std::string path = request.substr(method.size() + 1, request.find(" HTTP") - method.size() - 1), range;
        if (size_t at = request.find("Range: bytes="); at != std::string::npos) {
            range = request.substr(at + 13, request.find('\r', at) - at - 13);
        }
        Mood mood = Note(method, path, range);
        auto file = Files.find(path);
        auto answer = [&](const char* status, std::string body, bool withLength = true,
                          size_t sent = std::string::npos) {
            std::string head = std::string("HTTP/1.1 ") + status + "\r\nConnection: close\r\n";
            if (withLength) head += "Content-Length: " + std::to_string(body.size()) + "\r\n";
            head += "\r\n" + (method == "HEAD" ? "" : body.substr(0, sent));
            send(client, head.data(), head.size(), MSG_NOSIGNAL);
        };
        if (mood == Gone) return;
        if (file == Files.end()) return answer("404 Not Found", "nothing here");
        const std::string& bytes = file->second;
        if (method == "HEAD") return answer("200 OK", bytes, mood != NoLength);
        size_t from = size_t(std::atoi(range.c_str()));
        if (mood == Broken) return answer("500 Out Of Order", "sorry");
        if (mood == BadRange || (from > 0 && from >= bytes.size())) return answer("416 Bad Range", "");
        if (mood == WrongBody) return answer("206 Partial", std::string(bytes.size() - from, '?'));
        if (mood == CutOff) return answer("206 Partial", bytes.substr(from), true, 3);
        if (mood == NoRanges || range.empty()) return answer("200 OK", bytes);
        answer("206 Partial", bytes.substr(from));
    }

    int _listener;
    std::thread _thread;
    std::mutex _lock;
    std::deque<Mood> _moods;
    std::string _seen;
};
