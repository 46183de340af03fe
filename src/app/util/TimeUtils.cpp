#include "app/util/TimeUtils.h"

#include <chrono>
#include <cmath>

#include "app/core/DebugUtil.h"
#include "engine/data/Format.h"
#include "engine/scene/Clock.h"

namespace Ferrunkit::Utils {

constexpr int64_t SecondsPerDay = 86400;

int64_t GetTimeStamp() { return Clock::Instance().UtcMilliseconds(); }

int64_t GetTimeStampSeconds() { return Clock::Instance().UtcSeconds(); }

int64_t TotalSeconds() { return std::llrint(double(GetTimeStamp()) / 1000); }

int64_t GetTomorrowTimestamp() { return (GetTimeStampSeconds() / SecondsPerDay + 1) * SecondsPerDay; }

static int64_t ZoneMilliseconds() { return int64_t(Clock::Instance().ZoneMinutes()) * 60000; }

int64_t ConvertDateTimeToTimeStampWithZone(int64_t wallClock) { return wallClock - ZoneMilliseconds(); }

int64_t ConvertUTCTimeToLocalZeroUTCTime(int64_t milliseconds) {
    return milliseconds - (milliseconds + ZoneMilliseconds()) % (SecondsPerDay * 1000);
}

int64_t GetLocalTomorrowTimestamp() { return ConvertUTCTimeToLocalZeroUTCTime(GetTimeStamp()) / 1000 + SecondsPerDay; }

int64_t GetDayTimeStamp(int year, int month, int day) {
    using namespace std::chrono;
    sys_days date = std::chrono::year(year) / month / day;
    return ConvertDateTimeToTimeStampWithZone(milliseconds(date.time_since_epoch()).count());
}

int GetDayBySeconds(int64_t seconds) { return int(seconds / SecondsPerDay); }

int GetDayInterval(int64_t seconds1, int64_t seconds2) {
    return std::abs(GetDayBySeconds(seconds1) - GetDayBySeconds(seconds2));
}

bool IsSameDay(int64_t seconds1, int64_t seconds2) { return GetDayInterval(seconds1, seconds2) == 0; }

static bool Replace(std::string& text, std::string_view what, const std::string& by) {
    size_t at = text.find(what);
    if (at == text.npos) return false;
    for (; at != text.npos; at = text.find(what, at + by.size())) text.replace(at, what.size(), by);
    return true;
}

std::string GetTimeString(std::string_view format, int64_t seconds) {
    struct Unit {
        char Letter;
        int Seconds;
    };
    static constexpr Unit units[] = {{'d', 86400}, {'h', 3600}, {'m', 60}, {'s', 1}};
    std::string text(format);
    int64_t left = std::max<int64_t>(seconds, 0);
    for (auto [letter, size] : units) {
        std::string shortForm = {'%', letter}, longForm = shortForm + letter;
        int64_t count = left / size;
        bool isShown =
            Replace(text, longForm, Format("{0:D2}", count)) || Replace(text, shortForm, std::to_string(count));
        if (isShown) left %= size;
    }
    return text;
}

std::string CountDown(int64_t endSeconds, int64_t nowSeconds, bool& isCountEnd, const std::string& finishText) {
    int64_t left = endSeconds - nowSeconds;
    isCountEnd = left <= 0;
    if (isCountEnd) return finishText;
    if (left < SecondsPerDay) return GetTimeString(left < 3600 ? "%mm:%ss" : "%hh:%mm:%ss", left);
    int64_t days = left / SecondsPerDay, hours = left / 3600 % 24;
    return hours == 0 ? Format("{0}d", days) : Format("{0}d {1:D2}h", days, hours);
}

std::string TimeSpanToString(int64_t seconds) { return GetTimeString("%hh:%mm", seconds); }

bool IsSameDayWithToday(int64_t milliseconds) {
    std::string then = GetTimeStampDateString(double(milliseconds), "yyyy-MM-dd"),
                today = GetTimeStampDateString(double(GetTimeStamp()), "yyyy-MM-dd");
    if (then != today) DebugUtil::Log("[StoreModel] last purchase={0},today= {1}", then, today);
    return then == today;
}

std::string GetDateString() { return GetTimeStampDateString(double(GetTimeStamp())); }

std::string GetTimeStampDateString(double milliseconds, std::string_view format) {
    return FormatDate({int64_t(milliseconds) + ZoneMilliseconds()}, format);
}

}  // namespace Ferrunkit::Utils

std::string Framework::TimeUtils::GetTimeString(int seconds, bool isShort) {
    constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;
    auto write = [=](int large, const char* largeName, int small, const char* smallName) {
        std::string text = std::to_string(seconds / large) + largeName;
        return isShort ? text : text + Format("{0:D2}{1}", seconds % large / small, smallName);
    };
    if (std::abs(seconds) < hour) return write(minute, "m", 1, "s");
    return seconds >= day ? write(day, "d", hour, "h") : write(hour, "h", minute, "m");
}

std::string Framework::TimeUtils::GetDateByTimeStamp(int64_t milliseconds) {
    return Ferrunkit::Utils::GetTimeStampDateString(double(milliseconds), "yyyy-MM-dd  HH:mm:ss");
}
