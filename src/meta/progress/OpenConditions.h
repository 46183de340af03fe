#pragma once
#include <span>
#include <string>

namespace Activity {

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
bool CheckOpenType(std::span<const int> openType, std::span<const int> openTypeParam, std::string logText = "",
                   bool log = false);
bool CheckOpenType(const std::string& openType, const std::string& openTypeParam);  // "1,5" and "11005,12001"
// The player is in the last hotel, and has not yet come to its levels that repeat.
bool IsInLimitedMapNoLoopLevel();

}  // namespace UtilsCustom

}  // namespace Activity
