#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// The device's time as stamps since 1970, UTC days, and texts of spans. Server times go through the same functions.
namespace Ferrunkit::Utils {

int64_t GetTimeStamp();          // milliseconds
int64_t GetTimeStampSeconds();   // cut off
int64_t TotalSeconds();          // to the nearest
int64_t GetTomorrowTimestamp();  // seconds: the next 00:00 UTC

// Days of the device's zone, as stamps like all others.
int64_t GetLocalTomorrowTimestamp();                             // seconds: the next 00:00 there
int64_t GetDayTimeStamp(int year, int month, int day);           // milliseconds: the beginning of a day
int64_t ConvertUTCTimeToLocalZeroUTCTime(int64_t milliseconds);  // the beginning of the day that a moment is in
int64_t ConvertDateTimeToTimeStampWithZone(int64_t wallClock);   // milliseconds: when clocks there show that

// A day is one of UTC, the same for every player.
int GetDayBySeconds(int64_t seconds);
int GetDayInterval(int64_t seconds1, int64_t seconds2);
bool IsSameDay(int64_t seconds1, int64_t seconds2);
bool IsSameDayWithToday(int64_t milliseconds);  // the same date in the device's zone

// A span by a format such as "%hh:%mm:%ss". The largest unit in it takes all that there is: "%mm:%ss" of 3725 s gives
// "62:05". One letter instead of two: no leading zero. A span that is over reads as 0.
std::string GetTimeString(std::string_view format, int64_t seconds);

// What is left until a moment: "00:59", "01:00:00", "1d", "1d 01h". It is over when less than a second is.
std::string CountDown(int64_t endSeconds, int64_t nowSeconds, bool& isCountEnd,
                      const std::string& finishText = "00:00");

std::string TimeSpanToString(int64_t seconds);  // hours and minutes: "24:05"

// A moment in the device's zone.
std::string GetTimeStampDateString(double milliseconds, std::string_view format = "yyyy-MM-dd HH:mm:ss");
std::string GetDateString();  // now

}  // namespace Ferrunkit::Utils

namespace Framework::TimeUtils {

// A span in its two largest units, "0m59s", "23h59m", "1d01h"; short, in the largest alone.
std::string GetTimeString(int seconds, bool isShort);
std::string GetDateByTimeStamp(int64_t milliseconds);  // in the device's zone: "2024-05-01  13:00:00"

}  // namespace Framework::TimeUtils
