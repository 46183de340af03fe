/*
 * Changes the case of letters, trims blanks and reads numbers and colours, independently of the
 * locale. TakeNumber does the reading, ToNumber adds that nothing may be left over, and ToColor
 * builds on that with base 16.
 */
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
std::optional<T> TakeNumber(std::string_view& text, int base) {
    T number = 0;
    const char *begin = text.data(), *end = begin + text.size();
    std::from_chars_result read;
    if constexpr (std::is_integral_v<T>) {
        // Leading blanks and a plus sign are not accepted, so " 5" and "+5" give none.
        read = std::from_chars(begin, end, number, base);
    } else {
        read = std::from_chars(begin, end, number);
    }
    // A number too large for T fails as well, and the text isn't shortened then. "12px" gives 12
    // and leaves "px".
    if (read.ec != std::errc()) return std::nullopt;
    text.remove_prefix(size_t(read.ptr - begin));
    return number;
}

template <class T>
std::optional<T> ToNumber(std::string_view text, int base) {
    std::optional<T> number = TakeNumber<T>(text, base);
    return text.empty() ? number : std::nullopt;
}

// The templates' bodies stand here only, so a type has to be listed below to be usable elsewhere.
#define NUMBERS(T)                                                \
    template std::optional<T> TakeNumber(std::string_view&, int); \
    template std::optional<T> ToNumber(std::string_view, int);
NUMBERS(int)
NUMBERS(uint32_t)
NUMBERS(int64_t)
NUMBERS(uint64_t)
NUMBERS(float)
NUMBERS(double)
#undef NUMBERS

std::optional<Color> ToColor(std::string_view text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return std::nullopt;
    auto value = ToNumber<uint32_t>(text.substr(1), 16);
    if (!value) return std::nullopt;
    // With nine characters the lowest byte is the alpha: ff8800c0 gives the colour ff8800 and 192
    // / 255, about 0.75.
    return text.size() == 7 ? Color::Hex(*value) : Color::Hex(*value >> 8, float(*value & 255) / 255);
}
