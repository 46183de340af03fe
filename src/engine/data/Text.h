#pragma once
#include <optional>
#include <string>
#include <string_view>

struct Color;

// These know the letters and blanks of ASCII; all others stay as they are.
std::string LowerCase(std::string_view text);
std::string UpperCase(std::string_view text);
std::string_view Trim(std::string_view text);  // without the blanks and line ends around it

// Of a text that is a number and nothing else: ToNumber<int>("-12"). There are int, uint32_t, int64_t, uint64_t, float
// and double; whole ones may have another base. Those that forgive more stand in StringExtension.
template <class T>
std::optional<T> ToNumber(std::string_view text, int base = 10);
// Of the number that a text begins with, which is taken off it; the text stays as it is when it begins with none.
template <class T>
std::optional<T> TakeNumber(std::string_view& text, int base = 10);

std::optional<Color> ToColor(std::string_view text);  // "#ff8800", or with its alpha "#ff8800c0"
