#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class Args;

// A moment to print: milliseconds since 1970, already in the zone in which it's shown.
struct Date {
    int64_t Milliseconds = 0;
};

// One value that goes into a text. It looks at texts, it doesn't keep them.
class FormatArg {
public:
    enum class Kind : uint8_t { None, Bool, Int, UInt, Float, Double, Text, Date };

    FormatArg(std::nullptr_t = nullptr) : _kind(Kind::None), _int(0) {}
    FormatArg(bool value) : _kind(Kind::Bool), _int(value) {}
    FormatArg(int value) : _kind(Kind::Int), _int(value) {}
    FormatArg(unsigned value) : _kind(Kind::Int), _int(value) {}
    FormatArg(long value) : _kind(Kind::Int), _int(value) {}
    FormatArg(unsigned long value) : _kind(Kind::UInt), _uint(value) {}
    FormatArg(long long value) : _kind(Kind::Int), _int(value) {}
    FormatArg(unsigned long long value) : _kind(Kind::UInt), _uint(value) {}
    FormatArg(float value) : _kind(Kind::Float), _double(value) {}
    FormatArg(double value) : _kind(Kind::Double), _double(value) {}
    FormatArg(const char* text) : FormatArg(std::string_view(text ? text : "")) {}
    FormatArg(const std::string& text) : FormatArg(std::string_view(text)) {}
    FormatArg(std::string_view text) : _kind(Kind::Text), _text(text) {}
    FormatArg(Date date) : _kind(Kind::Date), _int(date.Milliseconds) {}

    // The value in a form such as "N0" or "0.##"; without one a float shows up to 7 digits, a double up to 15.
    std::string Print(std::string_view form = {}) const;

private:
    Kind _kind;
    union {
        int64_t _int;
        uint64_t _uint;
        double _double;
        std::string_view _text;
    };
};

// Puts values into a text: Format("{0} of {1:N0}", 3, 12000) gives "3 of 12,000". An item may have a width and a form,
// {0,5:D2}; {{ and }} are single braces. A text with a broken item, or one that has no value, comes back as it is.
std::string FormatWith(std::string_view text, const FormatArg* args, size_t count);
std::string Format(std::string_view text, const Args& args);

template <class... A>
std::string Format(std::string_view text, const A&... args) {
    const FormatArg list[] = {FormatArg(args)..., FormatArg()};
    return FormatWith(text, list, sizeof...(A));
}

// A date by a pattern such as "yyyy-MM-dd HH:mm:ss".
std::string FormatDate(Date date, std::string_view pattern);
