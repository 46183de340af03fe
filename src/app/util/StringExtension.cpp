#include "app/util/StringExtension.h"

#include <stdexcept>
#include <string>

#include "engine/data/Text.h"

namespace {
bool Take(std::string_view& text, std::string_view sign) {
    if (text.starts_with(sign)) return text.remove_prefix(sign.size()), true;
    return false;
}

// What a number may have besides its digits.
struct Form {
    bool Commas = false, SignBehind = false, Point = false, Exponent = false, Money = false;
};

// The number as "-1234.5e6", or "" when the text isn't one of that form.
std::string Plain(std::string_view text, Form form) {
    text = Trim(text);
    bool below = false;
    if (form.Money && text.starts_with('(') && text.ends_with(')')) {
        below = true;
        text = text.substr(1, text.size() - 2);
    }
    if (form.Money) Take(text, "$");
    bool isSigned = below || text.starts_with('-') || text.starts_with('+');
    if (!below && isSigned) below = text.front() == '-', text.remove_prefix(1);
    if (form.SignBehind && !isSigned && !text.empty() && (text.back() == '-' || text.back() == '+')) {
        below = text.back() == '-';
        text = Trim(text.substr(0, text.size() - 1));
    }
    std::string plain = below ? "-" : "";
    bool digits = false, point = false;
    for (size_t i = 0; i < text.size(); ++i) {
        char letter = text[i];
        if (letter >= '0' && letter <= '9') {
            digits = true;
        } else if (letter == ',' && form.Commas && digits && !point) {
            continue;
        } else if (letter == '.' && form.Point && !point) {
            point = true;
        } else if ((letter == 'e' || letter == 'E') && form.Exponent && digits) {
            std::string_view rest = text.substr(i + 1);
            plain += 'e';
            if (!Take(rest, "+") && Take(rest, "-")) plain += '-';
            bool isWhole = !rest.empty() && rest.find_first_not_of("0123456789") == rest.npos;
            return isWhole ? plain + std::string(rest) : "";
        } else {
            return "";
        }
        plain += letter;
    }
    return digits ? plain : "";
}

template <class T>
T Read(std::string plain, T otherwise = 0) {
    if constexpr (std::is_floating_point_v<T>) {
        return ToNumber<T>(plain).value_or(otherwise);
    } else {  // "7.00" is whole
        size_t point = plain.find('.');
        if (point != plain.npos && plain.find_first_not_of('0', point + 1) != plain.npos) return otherwise;
        auto number = ToNumber<std::conditional_t<std::is_signed_v<T>, int64_t, uint64_t>>(plain.substr(0, point));
        return number && std::in_range<T>(*number) ? T(*number) : otherwise;
    }
}

constexpr Form Number{.Commas = true, .SignBehind = true, .Point = true};
constexpr Form Any{.Commas = true, .SignBehind = true, .Point = true, .Exponent = true, .Money = true};
}  // namespace

namespace StringExtension {

bool IsEmptyString(std::string_view text) { return text.empty() || text == "none"; }
bool ToBool(std::string_view text) { return LowerCase(Trim(text)) == "true"; }
uint8_t ToByte(std::string_view text) { return Read<uint8_t>(Plain(text, {})); }
int8_t ToSbyte(std::string_view text) { return Read<int8_t>(Plain(text, Number)); }
int16_t ToShort(std::string_view text) { return Read<int16_t>(Plain(text, Number)); }
uint16_t ToUShort(std::string_view text) { return Read<uint16_t>(Plain(text, Number)); }
int ToInt(std::string_view text, int otherwise) { return Read<int>(Plain(text, Number), otherwise); }
uint32_t ToUInt(std::string_view text) { return Read<uint32_t>(Plain(text, Number)); }
int64_t ToLong(std::string_view text) { return Read<int64_t>(Plain(text, Number)); }
uint64_t ToULong(std::string_view text) { return Read<uint64_t>(Plain(text, Number)); }

std::vector<int> ToIntList(std::string_view text) {
    std::vector<int> numbers;
    for (size_t begin = 0, end; begin <= text.size() && !text.empty(); begin = end + 1) {
        end = std::min(text.find(',', begin), text.size());
        numbers.push_back(ToInt(text.substr(begin, end - begin)));
    }
    return numbers;
}

float ToFloat(std::string_view text) { return Read<float>(Plain(text, {.Point = true, .Exponent = true})); }
double ToDouble(std::string_view text) { return Read<double>(Plain(text, Any)); }
double ToDecimal(std::string_view text) { return ToDouble(text); }

Color HexToColor(std::string_view text) {
    if (auto color = ToColor("#" + std::string(text.substr(0, text.size() < 8 ? 6 : 8)))) return *color;
    throw std::invalid_argument("no colour: " + std::string(text));
}

}  // namespace StringExtension
