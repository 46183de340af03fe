/*
 * Converts between UTF-8 and UTF-16 and answers questions about single units. Broken input doesn't
 * stop a conversion: U+FFFD takes its place and reading goes on behind it.
 */
#include "engine/data/Utf.h"

#include <cctype>
#include <clocale>
#include <cwctype>

constexpr char32_t Invalid = 0xFFFD;

// The text must not be empty. At least one byte is taken each time, which lets the loop in ToUtf16
// end.
static char32_t TakeUtf8(std::string_view& text) {
    auto lead = static_cast<unsigned char>(text[0]);
    text.remove_prefix(1);
    if (lead < 0x80) return lead;
    int more = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
    // Refuses continuation bytes without a lead, leads of forms that are too long, and those
    // beyond U+10FFFF.
    if (lead < 0xC2 || lead > 0xF4) return Invalid;
    char32_t code = lead & (0x3F >> more);
    for (int i = 0; i < more; i++) {
        // The byte that doesn't fit stays in the text and may begin the next character: E2 41
        // gives U+FFFD and "A".
        if (text.empty() || (text[0] & 0xC0) != 0x80) return Invalid;
        code = code << 6 | (text[0] & 0x3F);
        text.remove_prefix(1);
    }
    // The least code that needs so many further bytes; a smaller one was written too long.
    static constexpr char32_t least[] = {0, 0x80, 0x800, 0x10000};
    bool isSurrogate = code >= 0xD800 && code < 0xE000;
    return code < least[more] || code > 0x10FFFF || isSurrogate ? Invalid : code;
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    while (!text.empty()) {
        char32_t code = TakeUtf8(text);
        if (code >= 0x10000) {
            // 0xD7C0 is 0xD800 less 0x10000 >> 10. U+1F600 becomes D83D DE00.
            units += static_cast<char16_t>(0xD7C0 + (code >> 10));
            code = 0xDC00 + (code & 0x3FF);
        }
        units += static_cast<char16_t>(code);
    }
    return units;
}

std::string ToUtf8(std::u16string_view units) {
    std::string text;
    for (size_t i = 0; i < units.size(); i++) {
        char32_t code = units[i];
        if (code >= 0xD800 && code < 0xE000) {
            bool isPair = code < 0xDC00 && i + 1 < units.size() && (units[i + 1] & 0xFC00) == 0xDC00;
            // The second unit of a pair is used up here; half a pair alone is invalid.
            code = isPair ? ((code - 0xD7C0) << 10) + (units[++i] & 0x3FF) : Invalid;
        }
        if (code < 0x80) {
            text += static_cast<char>(code);
            continue;
        }
        int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
        // The cast keeps the low byte of the mark: C0, E0 or F0 for one, two or three further
        // bytes.
        text += static_cast<char>((0xF00 >> (more + 1)) | code >> (6 * more));
        while (more-- > 0) text += static_cast<char>(0x80 | (code >> (6 * more) & 0x3F));
    }
    return text;
}

// None on a system that knows no letters but A to Z.
static locale_t Letters() {
    static const locale_t letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return letters;
}

std::u16string ToLower(std::u16string units) {
    for (char16_t& unit : units) {
        if (Letters()) unit = static_cast<char16_t>(towlower_l(unit, Letters()));
    }
    return units;
}

bool IsLetterOrDigit(char16_t unit) { return Letters() ? iswalnum_l(unit, Letters()) : unit < 0x80 && isalnum(unit); }
