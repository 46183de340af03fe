#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "app/core/DebugUtil.h"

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

// Conditions under which something is there for the player, as tables number them. Times are in seconds.
enum class OpenType {
    PassLevel = 1,
    PlayerType,  // 1: has paid; 2: never has
    GreaterThanRegisterTime,
    LessThanRegisterTime,
    LessThanLevel,
    SinceLastLogin
};

namespace UtilsCustom {

// Whether all conditions hold, each with the parameter at its place; a missing one counts as 0.
bool CheckOpenType(const std::vector<int>& openType, const std::vector<int>& openTypeParam, std::string logText = "",
                   bool log = false);
bool CheckOpenType(const std::string& openType, const std::string& openTypeParam);  // "1,5" and "11005,12001"
// The player is in the last hotel, and has not yet come to its levels that repeat.
bool IsInLimitedMapNoLoopLevel();

}  // namespace UtilsCustom

}  // namespace Activity
