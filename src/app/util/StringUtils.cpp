#include "app/util/StringUtils.h"

#include <algorithm>
#include <stdexcept>

#include "app/core/DebugUtil.h"
#include "engine/data/Text.h"

namespace Framework::StringUtils {

// Without the blanks around them.
static std::vector<std::string_view> Pieces(std::string_view text, char between) {
    std::vector<std::string_view> pieces;
    for (size_t begin = 0, end; begin <= text.size() && !text.empty(); begin = end + 1) {
        end = std::min(text.find(between, begin), text.size());
        pieces.push_back(Trim(text.substr(begin, end - begin)));
    }
    return pieces;
}

template <class T>
static T Refuse(std::string_view text, const char* wanted, T otherwise) {
    Ferrunkit::DebugUtil::LogError("{0} is no {1}", text, wanted);
    return otherwise;
}

template <class T>
static T ToWhole(std::string_view text) {
    std::string_view digits = Trim(text);
    if (digits.starts_with('+')) digits.remove_prefix(1);
    auto number = ToNumber<int64_t>(digits);
    return number && std::in_range<T>(*number) ? T(*number) : Refuse(text, "number", T(0));
}

int StringToInt(std::string_view text) { return ToWhole<int>(text); }
uint32_t StringToUInt(std::string_view text) { return ToWhole<uint32_t>(text); }

std::vector<int> StringToIntList(std::string_view text) {
    std::vector<int> numbers;
    for (std::string_view piece : Pieces(text, ',')) numbers.push_back(StringToInt(piece));
    return numbers;
}

Vec3 StringToVector3(std::string_view text) {
    std::vector<std::string_view> pieces = Pieces(text, ',');
    pieces.resize(3);
    auto x = ToNumber<float>(pieces[0]), y = ToNumber<float>(pieces[1]), z = ToNumber<float>(pieces[2]);
    return x && y && z ? Vec3(*x, *y, *z) : Refuse(text, "vector", Vec3());
}

Color StringToColor(std::string_view text) {
    std::string_view digits = text.substr(text.starts_with("0x") || text.starts_with("0X") ? 2 : 0);
    auto value = ToNumber<uint32_t>(digits, 16);
    return value ? Color::Hex(*value) : Refuse(text, "colour", Color());
}

bool ParsePosAndRot(std::string_view text, CameraPose& pose) {
    pose = {};
    std::vector<std::string_view> pieces = Pieces(text, ';');
    if (pieces.size() != 3) return false;
    auto fieldOfView = ToNumber<float>(pieces[2]);
    if (!fieldOfView) return Refuse(text, "pose of a camera", false);
    pose = {StringToVector3(pieces[0]), Quat::Euler(StringToVector3(pieces[1])), *fieldOfView};
    return true;
}

std::pair<int, int> GetStartAndEndValue(std::string text) {
    std::erase_if(text, [](char letter) { return letter == '[' || letter == ']'; });
    std::vector<std::string_view> pieces = Pieces(text, ',');
    pieces.resize(2);
    auto start = ToNumber<int>(pieces[0]), end = ToNumber<int>(pieces[1]);
    if (!start || !end) throw std::invalid_argument("no range: " + text);
    return {*start, *end};
}

std::string UPPER_UNDERLINE_2_UpperCamelCase(std::string_view name) {
    std::string joined;
    bool beginsWord = true;
    for (char letter : name) {
        if (letter != '_') joined += beginsWord ? UpperCase({&letter, 1}) : LowerCase({&letter, 1});
        beginsWord = letter == '_';
    }
    return joined;
}

}  // namespace Framework::StringUtils
