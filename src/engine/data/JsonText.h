#pragma once

// What the .cpp files that read and write JSON text share. Heavy: no other header includes it.

#include <rapidjson/error/en.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <string>
#include <string_view>

namespace JsonText {

constexpr size_t MaxDepth = 200;  // deeper texts are refused: readers and writers recurse

// Gives the reader's events to the handler; an error comes with its line, and `why` where the handler gave one.
template <class Handler>
bool Parse(std::string_view text, Handler& handler, std::string* error) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    rapidjson::MemoryStream stream(text.data(), text.size());
    rapidjson::Reader reader;
    auto result = reader.Parse<rapidjson::kParseFullPrecisionFlag>(stream, handler);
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
