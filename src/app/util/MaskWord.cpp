/*
 * Finds and masks listed words through one shared table. SetWords stores each word in lower case
 * along with its beginnings, so LengthAt can lengthen a piece unit by unit and stop at the first
 * that begins no word. Check and Format try it from place to place.
 */
#include "app/util/MaskWord.h"

#include <unordered_map>

#include "engine/core/Singleton.h"
#include "engine/data/Utf.h"

namespace Ferrunkit {

namespace {
struct Words : Singleton<Words> {
    // Each beginning of a word, and whether it is a whole word too.
    std::unordered_map<std::u16string, bool> Pieces;

    // How long the longest word is that stands at this place; 0 for none.
    size_t LengthAt(const std::u16string& text, size_t at) const {
        size_t longest = 0;
        for (size_t length = 1; at + length <= text.size(); ++length) {
            auto piece = Pieces.find(text.substr(at, length));
            if (piece == Pieces.end()) break;
            if (piece->second) longest = length;
        }
        return longest;
    }
};
}  // namespace

void MaskWord::SetWords(const std::vector<std::string>& words) {
    for (const std::string& word : words) {
        std::u16string units = ToLower(ToUtf16(word));
        if (units.empty()) continue;
        // try_emplace leaves an entry that is there alone: "bad", set before "badge", stays a
        // whole word.
        for (size_t length = 1; length < units.size(); ++length)
            Words::Instance().Pieces.try_emplace(units.substr(0, length));
        Words::Instance().Pieces[units] = true;
    }
}

bool MaskWord::Check(std::string_view text) {
    std::u16string units = ToLower(ToUtf16(text));
    for (size_t at = 0; at < units.size(); ++at) {
        if (Words::Instance().LengthAt(units, at) > 0) return false;
    }
    return true;
}

std::string MaskWord::Format(std::string_view text, char mask) {
    // The search runs on the lower-case text and the masking on the original, so the rest keeps
    // its case. Both must have the same length for the places to match.
    std::u16string units = ToUtf16(text), lower = ToLower(units);
    for (size_t at = 0; at < units.size();) {
        size_t length = Words::Instance().LengthAt(lower, at);
        for (size_t i = 0; i < length; ++i) units[at + i] = char16_t(mask);
        at += std::max<size_t>(length, 1);
    }
    return ToUtf8(units);
}

}  // namespace Ferrunkit
