/*
 * Answers GET and HEAD requests on this machine from a map of files, with faults on demand.
 * LoopServer hands each request to Serve, which reads it, lets Note log it and choose a mood, and
 * sends at most one reply. The lock guards the moods and the log, which the test and the server
 * both touch; Files is not under it.
 */
#pragma once
#include <deque>
#include <map>
#include <mutex>
#include <string>

#include "LoopServer.h"

// A content server on this machine, for the length of a test. It can misbehave: each GET takes the next of its moods.
class TestContentServer {
public:
    // By address, "/android/Version.1.txt". Set them before the first request.
    std::map<std::string, std::string> Files;
    // NoRanges sends the whole file whatever was asked, WrongBody the right length with other
    // bytes. CutOff promises all but sends three bytes, NoLength leaves the length out of the
    // reply to HEAD, and Gone sends nothing at all.
    enum Mood { Good, NoRanges, BadRange, WrongBody, CutOff, NoLength, Broken, Gone };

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
        // HEAD leaves the mood to the GET that follows it. Only Gone is used up by either. With no
        // moods left, all is Good.
        if (!_moods.empty() && (method == "GET" || mood == Gone)) _moods.pop_front();
        return mood;
    }

    void Serve(int client, const std::string& request) {
        std::string method = request.substr(0, request.find(' '));
        std::string path = request.substr(method.size() + 1, request.find(" HTTP") - method.size() - 1), range;
        if (size_t at = request.find("Range: bytes="); at != std::string::npos) {
            // 13 is the length of "Range: bytes=", so "Range: bytes=3-9" gives "3-9".
            range = request.substr(at + 13, request.find('\r', at) - at - 13);
        }
        Mood mood = Note(method, path, range);
        auto file = Files.find(path);
        auto answer = [&](const char* status, std::string body, bool withLength = true,
                          size_t sent = std::string::npos) {
            std::string head = std::string("HTTP/1.1 ") + status + "\r\nConnection: close\r\n";
            if (withLength) head += "Content-Length: " + std::to_string(body.size()) + "\r\n";
            // HEAD gets the length that GET would have, but no body.
            LoopServer::Send(client, head + "\r\n" + (method == "HEAD" ? "" : body.substr(0, sent)));
        };
        if (mood == Gone) return;
        if (file == Files.end()) return answer("404 Not Found", "nothing here");
        const std::string& bytes = file->second;
        if (method == "HEAD") return answer("200 OK", bytes, mood != NoLength);
        // Reading stops at the dash: "3-9" gives 3, and no range gives 0. The end of the range is
        // not used, so a part runs to the end of the file.
        size_t from = size_t(std::atoi(range.c_str()));
        if (mood == Broken) return answer("500 Out Of Order", "sorry");
        // Starting exactly at the end is already out of range, as for a file that is complete. An
        // empty file can still be asked for from 0.
        if (mood == BadRange || (from > 0 && from >= bytes.size())) return answer("416 Bad Range", "");
        if (mood == WrongBody) return answer("206 Partial", std::string(bytes.size() - from, '?'));
        if (mood == CutOff) return answer("206 Partial", bytes.substr(from), true, 3);
        if (mood == NoRanges || range.empty()) return answer("200 OK", bytes);
        answer("206 Partial", bytes.substr(from));
    }

    std::mutex _lock;
    std::deque<Mood> _moods;
    std::string _seen;
    // Declared after the lock, the moods and the log, so they exist before the first request and
    // outlive the server.
    LoopServer _server{[this](int client, const std::string& request) { Serve(client, request); }};

public:
    // Must stay below _server, from which it is made.
    const std::string Address = "http://" + _server.Address + "/";
};
