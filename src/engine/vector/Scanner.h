#pragma once
#include <algorithm>
#include <cmath>
#include <optional>
#include <string_view>

#include "engine/data/Text.h"

namespace Vector {

// Reads the numbers and letters of an SVG attribute, which need nothing between them: "M1-2.5.5".
class Scanner {
public:
    explicit Scanner(std::string_view text) : _rest(text) {}

    // What comes after blanks and commas; 0 at the end.
    char Peek() {
        _rest.remove_prefix(std::min(_rest.find_first_not_of(" \t\r\n,"), _rest.size()));
        return _rest.empty() ? '\0' : _rest.front();
    }

    bool Take(char letter) {
        if (Peek() != letter) return false;
        _rest.remove_prefix(1);
        return true;
    }

    std::optional<float> Number() {
        constexpr float Largest = 1e6f;
        Take('+');
        std::string_view rest = _rest;
        auto number = TakeNumber<float>(rest);
        if (!number || !(std::abs(*number) <= Largest)) return std::nullopt;
        _rest = rest;
        return number;
    }

    std::optional<float> Flag() {
        if (Take('0')) return 0.f;
        if (Take('1')) return 1.f;
        return std::nullopt;
    }

    // All before the next such letter, which is taken too; "" when none comes.
    std::string_view TakeUpTo(char letter) {
        Peek();
        size_t end = _rest.find(letter);
        std::string_view taken = end == _rest.npos ? "" : _rest.substr(0, end);
        _rest.remove_prefix(end == _rest.npos ? _rest.size() : end + 1);
        return taken;
    }

private:
    std::string_view _rest;
};

}  // namespace Vector
