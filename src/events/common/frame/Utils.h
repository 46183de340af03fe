#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "app/core/DebugUtil.h"
#include "meta/progress/OpenConditions.h"

struct StorageHotelActivity;

namespace Activity {

namespace Utils {

constexpr uint64_t Second = 1000, Hour = 3600 * Second, Day = 24 * Hour;

// A line of the log: plain, a warning, an error.
template <class... T>
void L(std::string_view text, const T&... values) {
    Ferrunkit::DebugUtil::Log("Activity -> " + std::string(text), values...);
}
template <class... T>
void W(std::string_view text, const T&... values) {
    Ferrunkit::DebugUtil::LogWarning("Activity -> " + std::string(text), values...);
}
template <class... T>
void E(std::string_view text, const T&... values) {
    Ferrunkit::DebugUtil::LogError("Activity -> " + std::string(text), values...);
}

uint64_t GetServerTime();  // milliseconds since 1970
constexpr uint64_t GetDayByMillisecond(uint64_t time) { return time / Day; }
// Whether what was stored at that time, in seconds of the device's clock, is younger than so many seconds.
bool IsLocalConfigValid(std::string_view storedAt, int cdTime);
bool IsActivityValid(const std::string& activityType);  // the game's table defines it

}  // namespace Utils

// What events know of the rest of the game.
namespace Configure {

StorageHotelActivity& GetData();
bool IsPassLevel(int levelId);
int GetCurLevelId();
void ReloadGame();

}  // namespace Configure

}  // namespace Activity
