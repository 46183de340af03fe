#pragma once

#include <string>
#include <string_view>

// Texts as 16-bit code units, for rules that count or cut by them. What isn't valid becomes U+FFFD.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view units);

// Whatever the language; the length stays.
std::u16string ToLower(std::u16string units);
bool IsLetterOrDigit(char16_t unit);
