#pragma once
#include <initializer_list>

#include "engine/core/Log.h"
#include "engine/data/Format.h"

namespace Ferrunkit {

// What the game reports of itself, for developers: release builds write nothing and don't even look at the values.
//   DebugUtil::LogError("no room {0} on map {1}", room, map);
class DebugUtil {
public:
    static inline bool LogEnable = true;

    template <class... T>
    static void Log(std::string_view text, const T&... values) {
        if (Writes()) Write(LogLevel::Info, text, {FormatArg(values)...});
    }
    template <class... T>
    static void LogWarning(std::string_view text, const T&... values) {
        if (Writes()) Write(LogLevel::Warning, text, {FormatArg(values)...});
    }
    template <class... T>
    static void LogError(std::string_view text, const T&... values) {
        if (Writes()) Write(LogLevel::Error, text, {FormatArg(values)...});
    }
    static void LogError(const std::exception& error) { LogError("{0}", error.what()); }
    static void LogTagged(std::string_view text, std::string_view tag) { Log("[{0}] {1}", tag, text); }

    // "09:08:07.006 ", then the text with its values.
    static std::string GetLogString(std::string_view text, std::initializer_list<FormatArg> values);

private:
#ifdef CHECKED
    static bool Writes() { return LogEnable; }
#else
    static constexpr bool Writes() { return false; }
#endif
    static void Write(LogLevel level, std::string_view text, std::initializer_list<FormatArg> values);
};

}  // namespace Ferrunkit
