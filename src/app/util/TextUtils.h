#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Ferrunkit::Utils {

// A player's number as it is shown to players.
std::string PlayerIdToString(uint64_t playerId);
uint64_t StringToPlayerId(std::string_view text);

// "0.1K", "2.0K", "1.5M".
std::string FormatSize(int64_t bytes);

// The text without what can't be seen or typed: control characters, marks of direction, and all beyond the basic
// plane, emoji among them.
std::string Validate(std::string_view text);

bool IsWebAddress(std::string_view text);  // of http or https: all that strangers may have opened or fetched
bool IsEmail(std::string_view text);       // looks like an address; blanks around it don't matter

// "x?a=1&b" gives a with 1 and b with "". Nothing is decoded.
std::vector<std::pair<std::string, std::string>> ParseQueryString(std::string_view text);

std::string FirstCharToUpper(std::string text);          // a plain letter
std::string FormatMoney(double amount);                  // "$1,234.50"
std::string ConvertJsonString(const std::string& text);  // laid out for people; as it is when it is no JSON
inline std::string GetLevelDisplay(int levelId) { return std::to_string(levelId % 100); }

std::string GetMD5Hash(std::string_view text);  // 32 upper-case digits

// Random::PlaceByWeight for those who want an answer even when no weight is above 0.
int RandomByWeight(const std::vector<int>& weights);        // the first place then
int RandomIdByWeight(const std::map<int, int>& idWeights);  // an id; the last one when no weight is above 0

// From the first number to the last one in any order.
std::vector<int> GetRandomList(int begin, int end);

}  // namespace Ferrunkit::Utils
