#pragma once
#include <string>
#include <string_view>

// These know the letters and blanks of ASCII; all others stay as they are.
std::string LowerCase(std::string_view text);
std::string UpperCase(std::string_view text);
std::string_view Trim(std::string_view text);  // without the blanks and line ends around it
