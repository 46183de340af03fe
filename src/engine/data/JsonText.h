#pragma once

// What the .cpp files that read and write JSON text share. Heavy: no other header includes it.

#include <rapidjson/error/en.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <string>
#include <string_view>

#include "engine/data/Text.h"

namespace JsonText {

constexpr size_t MaxDepth = 200;  // deeper texts are refused: readers and writers recurse

// A reader's handler: has Null, Bool, Int64, Uint64, Double, String, Key, and the start and end of objects and arrays.
// It reads numbers itself, since the library's own exact reading goes astray with some tiny ones.
template <class Derived>
struct Handler : rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Derived> {
    bool RawNumber(const char* text, unsigned length, bool) {
        Derived& self = static_cast<Derived&>(*this);
        // Nearly all are short. A short decimal is the quotient of two numbers that are exact, so it is rounded once.
        constexpr unsigned Short = 16;
        static constexpr double powers[Short] = {1,   1e1, 1e2,  1e3,  1e4,  1e5,  1e6,  1e7,
                                                 1e8, 1e9, 1e10, 1e11, 1e12, 1e13, 1e14, 1e15};
        const bool isNegative = *text == '-';
        unsigned at = isNegative, point = 0;
        int64_t whole = 0;
        for (; at < std::min(length, Short); ++at) {
            if (text[at] == '.') {
                point = at;
            } else if (text[at] >= '0' && text[at] <= '9') {
                whole = whole * 10 + (text[at] - '0');
            } else {
                break;
            }
        }
        if (at == length) {
            if (!point) return self.Int64(isNegative ? -whole : whole);
            double value = double(whole) / powers[length - 1 - point];
            return self.Double(isNegative ? -value : value);
        }

        std::string_view digits(text, length);
        if (auto large = ToNumber<int64_t>(digits)) return self.Int64(*large);
        if (auto huge = ToNumber<uint64_t>(digits)) return self.Uint64(*huge);
        auto value = ToNumber<double>(digits);
        return self.Double(value ? *value : std::strtod(text, nullptr));  // 0 or infinite
    }
};

// Gives the reader's events to the handler; an error comes with its line, and `why` where the handler gave one.
template <class Derived>
bool Parse(std::string_view text, Derived& handler, std::string* error) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    std::string copy(text);  // texts are decoded in place
    rapidjson::InsituStringStream stream(copy.data());
    rapidjson::Reader reader;
    auto result =
        reader.Parse < rapidjson::kParseInsituFlag | rapidjson::kParseNumbersAsStringsFlag > (stream, handler);
    if (error) error->clear();
    if (!result.IsError()) return true;
    if (error) {
        auto line = 1 + std::count(text.begin(), text.begin() + std::min(result.Offset(), text.size()), '\n');
        bool stopped = result.Code() == rapidjson::kParseErrorTermination;
        *error = "line " + std::to_string(line) + ": " +
                 (stopped ? handler.Why() : rapidjson::GetParseError_En(result.Code()));
    }
    return false;
}

template <class Writer>
void WriteDouble(Writer& writer, double value, bool isFloat) {
    if (!std::isfinite(value)) {
        writer.Null();
        return;
    }
    char text[40];
    char* end = isFloat ? std::to_chars(text, text + 36, value, std::chars_format::general, 7).ptr
                        : std::to_chars(text, text + 36, value).ptr;
    if (std::all_of(text, end, [](char c) { return c == '-' || (c >= '0' && c <= '9'); })) {
        *end++ = '.';  // it stays a number with a fraction when read again
        *end++ = '0';
    }
    writer.RawValue(text, end - text, rapidjson::kNumberType);
}

// Calls write(writer) with a writer of the wanted form, and gives the text.
template <class Write>
std::string Make(bool pretty, const Write& write) {
    rapidjson::StringBuffer text;
    if (pretty) {
        rapidjson::PrettyWriter<rapidjson::StringBuffer> writer(text);
        writer.SetIndent(' ', 2);
        write(writer);
    } else {
        rapidjson::Writer<rapidjson::StringBuffer> writer(text);
        write(writer);
    }
    return {text.GetString(), text.GetSize()};
}

}  // namespace JsonText
