#include "services/profile/heads/PlayerName.h"

#include <algorithm>

#include "app/util/TextUtils.h"
#include "engine/data/Text.h"
#include "engine/data/Utf.h"
#include "engine/ui/Graphic.h"
#include "ui/texts/LocalizationManager.h"

static constexpr size_t LongestName = 40, LongestLine = 80;  // in 16-bit units
static constexpr int MostAccents = 2;                        // on one letter: more would climb into the row above

static bool IsAccent(char16_t unit) { return unit >= 0x300 && unit <= 0x36F; }

// Takes room, but can't be seen.
static bool IsBlank(char16_t unit) {
    constexpr std::u16string_view blanks = u" \u00A0\u115F\u1160\u1680\u202F\u205F\u2800\u3000\u3164\uFFA0";
    return blanks.find(unit) != blanks.npos || (unit >= 0x2000 && unit <= 0x200A);
}

static std::string CleanLine(std::string_view name, size_t longest) {
    std::u16string kept;
    int accents = 0;
    for (char16_t unit : ToUtf16(Trim(Ferrunkit::Utils::Validate(name)))) {
        if (kept.size() == longest) break;
        // Counts accents in a row: of five on one letter the first two stay, and the next letter
        // starts at 0 again.
        accents = IsAccent(unit) ? accents + 1 : 0;
        if (accents <= MostAccents && unit != u'\n' && unit != u'\r' && unit != u'\t') kept += unit;
    }
    // This also holds for a line with no units at all.
    return std::ranges::all_of(kept, &IsBlank) ? "" : ToUtf8(kept);
}

std::string PlayerName::Clean(std::string_view name) {
    std::string kept = CleanLine(name, LongestName);
    return kept.empty() ? Localized("UI_profile_nameless") : kept;
}

bool PlayerName::IsSeen(std::string_view name) { return !CleanLine(name, LongestName).empty(); }

void PlayerName::Show(Label& label, std::string_view name) { ShowLine(label, Clean(name)); }

void PlayerName::ShowLine(Label& label, std::string_view line) {
    label.RichText = label.Wrap = false;
    float shrunk = label.SmallestFit > 0 ? std::min(1.f, label.SmallestFit / label.Style().Size) : 1;
    // Counts the room in unshrunk text: a label 100 wide whose size may fall from 20 to 10 has
    // room for 200.
    float room = label.Host().Size().X / shrunk;

    std::string text = CleanLine(line, LongestLine);
    std::u16string units = ToUtf16(text);
    // Measured again with the ellipsis after each cut. At least one unit stays, and a label
    // without a width isn't cut.
    while (room > 0 && units.size() > 1 && label.SizeFor(text).X > room) {
        units.pop_back();
        text = ToUtf8(units) + "…";
    }
    label.SetText(std::move(text));
}
