#include "app/core/DebugUtil.h"

#include "engine/scene/Clock.h"

namespace Ferrunkit {

std::string DebugUtil::GetLogString(std::string_view text, std::initializer_list<FormatArg> values) {
    return FormatDate({Clock::Instance().LocalMilliseconds()}, "HH:mm:ss.fff ") +
           FormatWith(text, values.begin(), values.size());
}

void DebugUtil::Write(LogLevel level, std::string_view text, std::initializer_list<FormatArg> values) {
    Log::Write(level, GetLogString(text, values));
}

}  // namespace Ferrunkit
