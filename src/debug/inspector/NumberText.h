#pragma once
#include <charconv>
#include <optional>
#include <string>

namespace DataInspector {

// The shortest text that reads as the same number again.
template <class T>
std::string NumberText(T number) {
    char digits[32];
    return {digits, std::to_chars(digits, std::end(digits), number).ptr};
}

template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    T number{};
    auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (fault != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

}  // namespace DataInspector
