#pragma once
#include <charconv>
#include <string>

namespace DataInspector {

// The shortest text that reads as the same number again.
template <class T>
std::string NumberText(T number) {
    char digits[32];
    return {digits, std::to_chars(digits, std::end(digits), number).ptr};
}

}  // namespace DataInspector
