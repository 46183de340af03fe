#include "app/util/TextUtils.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/core/Random.h"
#include "engine/data/Codec.h"
#include "engine/data/Format.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "engine/data/Utf.h"

namespace Ferrunkit::Utils {

constexpr uint64_t PlayerIdOffset = 11715540;

std::string PlayerIdToString(uint64_t playerId) {
    char text[16];
    return {text, std::to_chars(text, text + sizeof text, playerId + PlayerIdOffset, 16).ptr};
}

uint64_t StringToPlayerId(std::string_view text) {
    return TakeNumber<uint64_t>(text, 16).value_or(PlayerIdOffset) - PlayerIdOffset;
}

std::string FormatSize(int64_t bytes) {
    if (bytes <= 0) return "0K";
    if (bytes < 1048576) return Format("{0:F1}K", std::max(0.1, double(bytes) / 1024));
    return Format("{0:F1}M", double(bytes) / 1048576);
}

static bool IsInvisible(char16_t unit) {
    static constexpr char16_t ranges[][2] = {{0x0000, 0x001F}, {0x007F, 0x009F}, {0x00AD, 0x00AD}, {0x0600, 0x0605},
                                             {0x061C, 0x061C}, {0x06DD, 0x06DD}, {0x070F, 0x070F}, {0x180E, 0x180E},
                                             {0x200B, 0x200F}, {0x202A, 0x202E}, {0x2060, 0x206F}, {0xD800, 0xF8FF},
                                             {0xFDD0, 0xFDEF}, {0xFEFF, 0xFEFF}, {0xFFF0, 0xFFFB}, {0xFFFE, 0xFFFF}};
    return std::ranges::any_of(ranges, [=](auto& range) { return unit >= range[0] && unit <= range[1]; });
}

std::string Validate(std::string_view text) {
    std::u16string units = ToUtf16(text);
    std::erase_if(units, IsInvisible);
    return ToUtf8(units);
}

// A part of an address: begins and ends with a plain letter or digit.
static bool IsAddressPart(std::u16string_view part, bool mayHavePoints) {
    auto isPlain = [](char16_t unit) { return unit < 0x80 && std::isalnum(unit); };
    return !part.empty() && isPlain(part.front()) && isPlain(part.back()) &&
           std::ranges::all_of(part, [=](char16_t unit) {
               return IsLetterOrDigit(unit) || unit == '-' || unit == '_' || (unit == '.' && mayHavePoints);
           });
}

bool IsWebAddress(std::string_view text) {
    std::string scheme = LowerCase(text.substr(0, text.find("://")));
    return scheme.size() < text.size() && (scheme == "http" || scheme == "https");
}

bool IsEmail(std::string_view text) {
    std::u16string units = ToUtf16(Trim(text));
    std::u16string_view rest = units;
    size_t at = rest.find('@');
    if (at == rest.npos || !IsAddressPart(rest.substr(0, at), true)) return false;
    rest.remove_prefix(at + 1);
    bool hasName = false;  // before the last point
    for (size_t point = rest.find('.'); point != rest.npos; point = rest.find('.')) {
        if (point < 2 || !IsAddressPart(rest.substr(0, point), false)) return false;
        rest.remove_prefix(point + 1);
        hasName = true;
    }
    return hasName && rest.size() >= 2 && rest.size() <= 9 &&
           std::ranges::all_of(rest, [](char16_t unit) { return unit < 0x80 && std::isalpha(unit); });
}

std::vector<std::pair<std::string, std::string>> ParseQueryString(std::string_view text) {
    std::vector<std::pair<std::string, std::string>> values;
    if (size_t mark = text.find('?'); mark != text.npos) text.remove_prefix(mark + 1);
    while (!text.empty()) {
        std::string_view piece = text.substr(0, text.find('&'));
        text.remove_prefix(std::min(text.size(), piece.size() + 1));
        size_t equals = piece.find('=');
        bool isPair = equals != piece.npos && piece.find('=', equals + 1) == piece.npos;
        values.emplace_back(piece.substr(0, equals), isPair ? piece.substr(equals + 1) : "");
    }
    return values;
}

std::string FirstCharToUpper(std::string text) {
    if (!text.empty() && text[0] >= 'a' && text[0] <= 'z') text[0] = char(text[0] - 'a' + 'A');
    return text;
}

std::string FormatMoney(double amount) { return Format(amount < 0 ? "-${0:N2}" : "${0:N2}", std::abs(amount)); }

std::string ConvertJsonString(const std::string& text) {
    Json json = Json::Parse(text);
    return json.IsAbsent() ? text : json.Write(true);
}

std::string GetMD5Hash(std::string_view text) {
    std::string ascii;
    for (char16_t unit : ToUtf16(text)) ascii += unit < 0x80 ? char(unit) : '?';
    return UpperCase(Codec::Hex(Codec::Md5(ascii)));
}

int RandomByWeight(const std::vector<int>& weights) { return std::max(0, Random::Instance().PlaceByWeight(weights)); }

int RandomIdByWeight(const std::map<int, int>& idWeights) {
    if (idWeights.empty()) return 0;
    int place = Random::Instance().PlaceByWeight(idWeights, &std::pair<const int, int>::second);
    return place < 0 ? idWeights.rbegin()->first : std::next(idWeights.begin(), place)->first;
}

std::vector<int> GetRandomList(int begin, int end) {
    std::vector<int> numbers;
    for (int number = begin; number <= end; ++number) numbers.push_back(number);
    Random::Instance().Shuffle(numbers);
    return numbers;
}

}  // namespace Ferrunkit::Utils
