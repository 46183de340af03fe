#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Math.h"

// Values out of the texts of settings: ToNumber, for those who go on with 0 when there is none, and log an error.
namespace Framework::StringUtils {

int StringToInt(std::string_view text);
uint32_t StringToUInt(std::string_view text);
std::vector<int> StringToIntList(std::string_view text);  // "3,5,8"
Vec3 StringToVector3(std::string_view text);              // "1,2.5,3"
Color StringToColor(std::string_view text);               // "ff8000" or "0xff8000"; else white

// Where a camera stands, and how wide it sees.
struct CameraPose {
    Vec3 Position{1, 1, 1};
    Quat Rotation;
    float FieldOfView = 55;
};
bool ParsePosAndRot(std::string_view text, CameraPose& pose);  // "1,2,3;0,90,0;60"; else false, and the pose above

std::pair<int, int> GetStartAndEndValue(std::string text);  // "[3,7]"; throws when it isn't two numbers

std::string UPPER_UNDERLINE_2_UpperCamelCase(std::string_view name);  // HOTEL_LEVEL_PASS gives HotelLevelPass
inline std::string GetDummyString(size_t length) { return std::string(length, ' '); }

}  // namespace Framework::StringUtils
