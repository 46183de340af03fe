/*
 * Fills placeholders such as {0,8:N2} in a text and prints numbers and dates by short forms or
 * patterns. FormatWith cuts the text into items and has FormatArg::Print write each; Format does
 * the same for Args after turning them into FormatArgs. Print makes a number into a Decimal first,
 * so that rounding happens on decimal digits and Fixed, General and Custom merely place them.
 * Dates go to FormatDate, which shares the rules for plain characters with Custom. Nothing is kept
 * between calls.
 */
#include "engine/data/Format.h"

#include <charconv>
#include <chrono>
#include <climits>
#include <cmath>
#include <cstring>
#include <vector>

#include "engine/core/Value.h"
#include "engine/data/Text.h"

namespace {

// A number as its decimal digits: 0.DIGITS times ten to the power of Point. Zero has no digits.
struct Decimal {
    bool IsNegative = false;
    std::string Digits;
    // 12.5 has the Digits "125" and Point 2; 0.05 has "5" and Point -1.
    int Point = 0;

    // The sign is turned in unsigned arithmetic, since the lowest int64_t has no positive
    // counterpart.
    explicit Decimal(int64_t value) : Decimal(value < 0 ? 0 - static_cast<uint64_t>(value) : value) {
        IsNegative = value < 0;
    }
    explicit Decimal(uint64_t value) : Digits(value ? std::to_string(value) : "") {
        Point = static_cast<int>(Digits.size());
    }
    // Keeps `precision` significant digits. 12.5 at 7 is written as "1.250000e+01", which gives
    // "1250000" and Point 2, then "125" once trimmed.
    Decimal(double value, int precision) : IsNegative(value < 0) {
        char text[40];
        auto written = std::to_chars(text, text + 39, std::abs(value), std::chars_format::scientific, precision - 1);
        *written.ptr = 0;
        // Zero keeps no digits and Point 0, which the code below relies on. Negative zero loses
        // its sign, as it isn't below 0.
        if (value == 0) return;
        char* exponent = std::strchr(text, 'e');
        for (char* c = text; c < exponent; c++) {
            if (*c != '.') Digits += *c;
        }
        Point = 1 + std::atoi(exponent + 1);
        Trim();
    }

    void Trim() {
        while (Digits.ends_with('0')) Digits.pop_back();
        if (Digits.empty()) Point = 0;
    }

    // Leaves so many digits behind the point; halves go away from zero.
    void Round(int decimals) {
        // The count of leading digits that stay. It is negative when even the first digit lies
        // more than one place behind the last one kept, and the number then becomes zero.
        int keep = Point + decimals;
        if (keep >= static_cast<int>(Digits.size())) return;
        // The first dropped digit alone decides.
        bool isUp = keep >= 0 && Digits[keep] >= '5';
        Digits.resize(std::max(keep, 0));
        if (isUp) {
            while (Digits.ends_with('9')) Digits.pop_back();
            // Nothing but nines, or nothing at all, was kept: 9.96 to one decimal goes from "99"
            // to "1" with Point 2, which is 10.
            if (Digits.empty()) {
                Digits = "1";
                Point++;
            } else {
                Digits.back()++;
            }
        }
        Trim();
        // So -0.004 to two decimals prints "0.00" without a minus.
        if (Digits.empty()) IsNegative = false;
    }

    // The digit so many places left of the point, or right of it for -1 and below.
    char At(int place) const {
        // Place 0 is the ones: 12.5 gives '2' at 0 and '5' at -1. Places outside the digits read
        // as '0', which supplies the padding on both sides.
        int index = Point - 1 - place;
        return index >= 0 && index < static_cast<int>(Digits.size()) ? Digits[index] : '0';
    }
};

// Writes the places from `from` down to `to`, and nothing when `from` is lower. Commas follow
// places 3, 6 and so on: 1234567 becomes 1,234,567.
void AddWhole(std::string& text, const Decimal& number, int from, int to, bool isGrouped) {
    for (int place = from; place >= to; place--) {
        text += number.At(place);
        if (isGrouped && place > 0 && place % 3 == 0) text += ',';
    }
}

// Takes its own copy of the number, as Round changes it. minWhole pads with zeros: 7 with a
// minWhole of 3 gives "007".
std::string Fixed(Decimal number, int decimals, bool isGrouped, int minWhole = 1) {
    number.Round(decimals);
    std::string text = number.IsNegative ? "-" : "";
    AddWhole(text, number, std::max(number.Point, minWhole) - 1, 0, isGrouped);
    if (decimals > 0) text += '.';
    for (int i = 1; i <= decimals; i++) text += number.At(-i);
    return text;
}

std::string General(const Decimal& number, int precision) {
    int exponent = number.Point - 1;
    // The digits that lie behind the point: three digits with Point 2 leave one.
    int decimals = std::max(0, static_cast<int>(number.Digits.size()) - number.Point);
    // Plain notation holds for exponents from -4 to precision - 1: 0.0001 stays as it is, 0.00001
    // becomes "1E-05".
    if (number.Digits.empty() || (exponent > -5 && exponent < precision)) return Fixed(number, decimals, false);
    std::string text = number.IsNegative ? "-" : "";
    text += number.Digits[0];
    if (number.Digits.size() > 1) text += '.' + number.Digits.substr(1);
    char power[16];
    std::snprintf(power, sizeof power, "E%c%02d", exponent < 0 ? '-' : '+', std::abs(exponent));
    return text + power;
}

// A pattern's plain characters, which stand as they are: quoted, behind a backslash, or without a meaning.
// Gives how many characters of the pattern it took; 0 when there is a meaning.
size_t TakeLiteral(std::string_view pattern, std::string_view meanings, std::string& text) {
    char c = pattern[0];
    // A lone backslash at the very end falls through and stands for itself.
    if (c == '\\' && pattern.size() > 1) return text += pattern[1], 2;
    if (c == '\'' || c == '"') {
        // A quote that is never closed runs to the end. The count returned is then one more than
        // the pattern has, so callers must compare with < and not with ==.
        size_t end = std::min(pattern.find(c, 1), pattern.size());
        text += pattern.substr(1, end - 1);
        return end + 1;
    }
    if (meanings.find(c) != std::string_view::npos) return 0;
    return text += c, 1;
}

// A pattern of placeholders such as "#,##0.0#" or "0%".
std::string Custom(Decimal number, std::string_view pattern) {
    // The first pass only counts placeholders, as rounding and leading zeros depend on the totals;
    // its plain text is thrown away. The second pass writes.
    std::string skipped;
    int whole = 0, decimals = 0, firstZero = -1, lastZero = 0;
    bool hasPoint = false, isGrouped = false;
    for (size_t i = 0; i < pattern.size();) {
        size_t taken = TakeLiteral(pattern.substr(i), "#0.,%", skipped);
        if (!taken) {
            char c = pattern[i];
            // Times 100. Zero must keep Point 0, or it would print as "00".
            if (c == '%' && !number.Digits.empty()) number.Point += 2;
            if (c == ',' && whole > 0 && !hasPoint) isGrouped = true;
            if (c == '.') hasPoint = true;
            // How many whole placeholders stand before the first '0'. They write no leading zeros;
            // those from there on do.
            if (c == '0' && !hasPoint && firstZero < 0) firstZero = whole;
            if (c == '0' && hasPoint) lastZero = decimals + 1;
            if (c == '0' || c == '#') (hasPoint ? decimals : whole)++;
        }
        i += taken ? taken : 1;
    }

    // Comes after the shift for '%': 0.125 with "0%" is rounded as 12.5 and gives "13%".
    number.Round(decimals);
    // Decimals up to the last '0' are always shown, later ones only while digits are left: with
    // "0.0#", 5 gives "5.0" and 5.25 gives "5.25".
    int decimalsShown = std::max(lastZero, static_cast<int>(number.Digits.size()) - number.Point);
    std::string text = number.IsNegative ? "-" : "";
    int place = whole, decimal = 0;
    hasPoint = false;
    for (size_t i = 0; i < pattern.size();) {
        size_t taken = TakeLiteral(pattern.substr(i), "#0.,%", text);
        i += taken ? taken : 1;
        if (taken) continue;
        char c = pattern[i - 1];
        if (c == '%') text += '%';
        if (c == '.' && !hasPoint) {
            hasPoint = true;
            // Without a placeholder before the point the whole digits go here: ".00" turns 12.5
            // into "12.50" and 0.5 into ".50".
            if (whole == 0) AddWhole(text, number, number.Point - 1, 0, false);
            if (decimalsShown > 0) text += '.';
        } else if ((c == '0' || c == '#') && hasPoint) {
            if (++decimal <= decimalsShown) text += number.At(-decimal);
        } else if (c == '0' || c == '#') {
            place--;
            // The first placeholder also writes all digits that are too high for the pattern, so
            // "0" prints 1234 in full.
            int first = place == whole - 1 ? std::max(number.Point - 1, place) : place;
            // An optional place above the number's highest digit starts below its own place, so
            // AddWhole writes nothing, not even a comma.
            if (firstZero < 0 || place > whole - 1 - firstZero) first = std::min(first, number.Point - 1);
            AddWhole(text, number, first, place, isGrouped);
        }
    }
    return text;
}

}  // namespace

std::string FormatArg::Print(std::string_view form) const {
    if (_kind == Kind::None) return "";
    if (_kind == Kind::Bool) return _int ? "True" : "False";
    if (_kind == Kind::Text) return std::string(_text);
    if (_kind == Kind::Date) return FormatDate({_int}, form.empty() ? "yyyy-MM-dd HH:mm:ss" : form);
    bool isWhole = _kind == Kind::Int || _kind == Kind::UInt;
    // Has to come before Decimal, which looks for an exponent that these values don't have when
    // written out.
    if (!isWhole && !std::isfinite(_double)) {
        return std::isnan(_double) ? "NaN" : _double < 0 ? "-Infinity" : "Infinity";
    }
    // Few enough digits to hide what binary fractions add: 0.1f prints as 0.1.
    int precision = _kind == Kind::Float ? 7 : 15;
    Decimal number = isWhole ? (_kind == Kind::Int ? Decimal(_int) : Decimal(_uint)) : Decimal(_double, precision);

    int digits = form.size() > 1 ? ToNumber<int>(form.substr(1)).value_or(-1) : -1;
    // A letter alone or with a number of up to two digits, such as "N" or "N2". Everything else is
    // a pattern for Custom.
    bool isStandard = !form.empty() && std::isalpha(static_cast<unsigned char>(form[0])) && form.size() <= 3 &&
                      (form.size() == 1 || digits >= 0);
    int decimals = digits < 0 ? 2 : digits;
    switch (form.empty() ? 'G' : isStandard ? std::toupper(form[0]) : 0) {
        case 'G': return isWhole ? Fixed(number, 0, false) : General(number, precision);
        // The number behind D is the least count of whole digits, not of decimals: "D3" prints 7
        // as "007".
        case 'D': return Fixed(number, 0, false, std::max(digits, 1));
        case 'F': return Fixed(number, decimals, false);
        case 'N': return Fixed(number, decimals, true);
        case 'P':
            // 0.256 becomes "25.60%". Zero is left out for the same reason as in Custom.
            if (!number.Digits.empty()) number.Point += 2;
            return Fixed(number, decimals, true) + '%';
        case 'C': {
            std::string text = Fixed(number, decimals, true);
            // The sign stays in front: -5 gives "-$5.00".
            return text.insert(text[0] == '-' ? 1 : 0, "$");
        }
        default: return Custom(number, form);
    }
}

// Doubled braces give one brace. A single '}' or one bad item gives back the whole text unchanged,
// so mistakes stay visible and nothing is half filled in.
std::string FormatWith(std::string_view text, const FormatArg* args, size_t count) {
    std::string result;
    for (size_t i = 0; i < text.size(); i++) {
        char c = text[i];
        if (c != '{' && c != '}') {
            result += c;
            continue;
        }
        if (i + 1 < text.size() && text[i + 1] == c) {
            result += c;
            i++;
            continue;
        }
        size_t end = c == '{' ? text.find('}', i) : std::string_view::npos;
        if (end == std::string_view::npos) return std::string(text);

        std::string_view item = text.substr(i + 1, end - i - 1);
        auto index = TakeNumber<size_t>(item);
        int width = 0;
        if (item.starts_with(',')) {
            item.remove_prefix(std::min(item.find_first_not_of(' ', 1), item.size()));
            // A comma without a number gets a width that the check below turns down.
            width = TakeNumber<int>(item).value_or(INT_MAX);
        }
        bool isGood = index && *index < count && std::abs(width) < 1000 && (item.empty() || item[0] == ':');
        if (!isGood) return std::string(text);
        std::string value = args[*index].Print(item.substr(item.empty() ? 0 : 1));
        // The subtraction wraps when the value is longer than the width; the cast makes it
        // negative again and max makes it 0, so long values aren't cut.
        size_t missing = std::max(static_cast<int>(std::abs(width) - value.size()), 0);
        // A positive width aligns right, a negative one left: 42 in {0,5} gets three spaces in
        // front, in {0,-5} three behind.
        result += width > 0 ? std::string(missing, ' ') + value : value + std::string(missing, ' ');
        i = end;
    }
    return result;
}

std::string Format(std::string_view text, const Args& args) {
    // Has its full size from the start, so the strings don't move while `list` is filled from
    // them.
    std::vector<std::string> texts(args.Size());
    std::vector<FormatArg> list(args.Size());
    for (size_t i = 0; i < args.Size(); i++) {
        // Whole numbers are tried first, then fractions. What is neither goes in as text, on which
        // a form has no effect.
        if (auto whole = args[i].As<int64_t>()) {
            list[i] = *whole;
        } else if (auto fraction = args[i].As<float>()) {
            list[i] = *fraction;
        } else {
            texts[i] = args[i].ToText();
            list[i] = texts[i];
        }
    }
    return FormatWith(text, list.data(), list.size());
}

std::string FormatDate(Date date, std::string_view pattern) {
    static const char* const days[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
    static const char* const months[] = {"January", "February", "March",     "April",   "May",      "June",
                                         "July",    "August",   "September", "October", "November", "December"};
    // Counted from the start of 1970 in UTC; no time zone is applied.
    std::chrono::sys_time<std::chrono::milliseconds> moment{std::chrono::milliseconds(date.Milliseconds)};
    // Rounds down, also before 1970: -1 falls on 1969-12-31 at 23:59:59.999, so the time of day is
    // never negative.
    auto midnight = std::chrono::floor<std::chrono::days>(moment);
    std::chrono::year_month_day day(midnight);
    std::chrono::hh_mm_ss time(moment - midnight);
    int hour = static_cast<int>(time.hours().count());

    std::string text;
    for (size_t i = 0; i < pattern.size();) {
        size_t taken = TakeLiteral(pattern.substr(i), "yMdHhmsft", text);
        i += taken;
        if (taken) continue;
        char c = pattern[i];
        // A run of the same letter is one item, and its length picks the form.
        size_t length = std::min(pattern.find_first_not_of(c, i), pattern.size()) - i;
        i += length;
        auto number = [&](int value, int digits) { text += Fixed(Decimal(int64_t(value)), 0, false, digits); };
        int digits = length > 1 ? 2 : 1;
        int year = static_cast<int>(day.year());
        int month = static_cast<int>(static_cast<unsigned>(day.month()));
        const char* weekday = days[std::chrono::weekday(midnight).c_encoding()];
        switch (c) {
            // "yyyy" gives 2024, "yy" gives 24.
            case 'y': number(length > 2 ? year : year % 100, length > 2 ? static_cast<int>(length) : digits); break;
            case 'M':
                if (length > 2) {
                    // "MMM" gives the first three letters, longer runs the whole name; weekdays
                    // work alike.
                    text += std::string(months[month - 1]).substr(0, length == 3 ? 3 : std::string::npos);
                } else {
                    number(month, digits);
                }
                break;
            case 'd':
                if (length > 2) {
                    text += std::string(weekday).substr(0, length == 3 ? 3 : std::string::npos);
                } else {
                    number(static_cast<int>(static_cast<unsigned>(day.day())), digits);
                }
                break;
            case 'H': number(hour, digits); break;
            // Hours 0 and 12 both show as 12.
            case 'h': number(hour % 12 ? hour % 12 : 12, digits); break;
            case 'm': number(static_cast<int>(time.minutes().count()), digits); break;
            case 's': number(static_cast<int>(time.seconds().count()), digits); break;
            case 'f':
                // Adding 1000 keeps leading zeros: 7 ms is "1007", and "fff" takes "007" from it.
                // Shorter runs cut and don't round.
                text += std::to_string(1000 + time.subseconds().count()).substr(1, std::min<size_t>(length, 3));
                break;
            case 't': text += std::string(hour < 12 ? "AM" : "PM").substr(0, digits); break;
        }
    }
    return text;
}
