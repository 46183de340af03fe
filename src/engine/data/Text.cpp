#include "engine/data/Text.h"

#include <charconv>
#include <cstdint>

#include "engine/core/Math.h"

std::string LowerCase(std::string_view text) {
    std::string lower(text);
    for (char& c : lower) {
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    }
    return lower;
}

std::string UpperCase(std::string_view text) {
    std::string upper(text);
    for (char& c : upper) {
        if (c >= 'a' && c <= 'z') c += 'A' - 'a';
    }
    return upper;
}

std::string_view Trim(std::string_view text) {
    constexpr std::string_view blanks = " \t\n\v\f\r";
    size_t from = text.find_first_not_of(blanks);
    return from == text.npos ? "" : text.substr(from, text.find_last_not_of(blanks) - from + 1);
}

template <class T>
std::optional<T> ToNumber(std::string_view text) {
    T number = 0;
    const char* end = text.data() + text.size();
    auto [rest, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && rest == end ? std::optional(number) : std::nullopt;
}
template std::optional<int> ToNumber(std::string_view);
template std::optional<int64_t> ToNumber(std::string_view);
template std::optional<uint64_t> ToNumber(std::string_view);
template std::optional<float> ToNumber(std::string_view);
template std::optional<double> ToNumber(std::string_view);

std::optional<Color> ToColor(std::string_view text) {
    uint32_t value = 0;
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return std::nullopt;
    const char* end = text.data() + text.size();
    auto [rest, error] = std::from_chars(text.data() + 1, end, value, 16);
    if (error != std::errc() || rest != end) return std::nullopt;
    return text.size() == 7 ? Color::Hex(value) : Color::Hex(value >> 8, float(value & 255) / 255);
}
