/*
 * Receives the game's log lines once Start has set the sink, prints them to stderr and keeps the
 * newest under a lock, from which Lines hands out copies.
 */
#include "debug/cheats/DevelopersLog.h"

#include <cstdio>
#include <mutex>

#include "app/core/DebugUtil.h"

void DevelopersLog::Start() {
    _isStarted = true;
    Ferrunkit::DebugUtil::LogEnable = true;
    Log::SetSink({this, &DevelopersLog::Write});
}

void DevelopersLog::Silence() {
    Ferrunkit::DebugUtil::LogEnable = false;
    Instance()._isSilent = true;
}

DevelopersLog::~DevelopersLog() {
    // The sink holds this object's address, so it must be taken back before the object goes.
    if (_isStarted) Log::SetSink(nullptr);
}

void DevelopersLog::Write(LogLevel level, std::string_view text) {
    static constexpr const char* names[] = {"debug", "info", "warning", "error"};
    std::lock_guard lock(_mutex);
    if (_isSilent && !Ferrunkit::DebugUtil::LogEnable) return;
    std::fprintf(stderr, "%s: %.*s\n", names[int(level)], int(text.size()), text.data());
    _lines.push_back({level, std::string(text)});
    // The 2001st line pushes out the oldest, which leaves 2000.
    if (_lines.size() > MostLines) _lines.pop_front();
}

std::vector<DevelopersLog::Line> DevelopersLog::Lines() const {
    std::lock_guard lock(_mutex);
    return {_lines.begin(), _lines.end()};
}

void DevelopersLog::Clear() {
    std::lock_guard lock(_mutex);
    _lines.clear();
}
