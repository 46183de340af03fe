#pragma once
#include <string>
#include <string_view>

#include "engine/core/Delegate.h"

enum class LogLevel { Debug, Info, Warning, Error };

// The engine's own log lines. The game puts its logging facade in place of the plain print to the error stream.
class Log {
public:
    static void Info(std::string_view text) { Write(LogLevel::Info, text); }
    static void Warning(std::string_view text) { Write(LogLevel::Warning, text); }
    static void Error(std::string_view text) { Write(LogLevel::Error, text); }
    static void Write(LogLevel level, std::string_view text);

    using Sink = Delegate<void(LogLevel, std::string_view)>;
    static void SetSink(Sink sink);  // none: back to the plain print
};

// Runs one callback; an exception ends that callback alone and is logged with where it came from.
template <class F>
bool Guarded(const char* where, F&& call) {
    try {
        call();
        return true;
    } catch (const std::exception& e) {
        Log::Error(std::string(where) + ": " + e.what());
    }
    return false;
}
