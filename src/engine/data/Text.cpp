#include "engine/data/Text.h"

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
