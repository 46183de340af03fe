#pragma once
#include <optional>
#include <string>
#include <string_view>

struct Color;

// These know the letters and blanks of ASCII; all others stay as they are.
std::string LowerCase(std::string_view text);
std::string UpperCase(std::string_view text);
std::string_view Trim(std::string_view text);  // without the blanks and line ends around it

// Of a text that is a number and nothing else: ToNumber<int>("-12"). There are int, int64_t, uint64_t, float and
// double.
template <class T>
std::optional<T> ToNumber(std::string_view text);

std::optional<Color> ToColor(std::string_view text);  // "#ff8800", or with its alpha "#ff8800c0"
