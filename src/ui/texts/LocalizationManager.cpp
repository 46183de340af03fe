#include "ui/texts/LocalizationManager.h"

#include <algorithm>
#include <map>

#include "app/platform/DeviceHelper.h"
#include "config/core/HotelConfigManager.h"
#include "engine/core/Random.h"
#include "engine/draw/Font.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"
#include "ui/texts/LocaleConfigManager.h"

// --- Languages ------------------------------------------------------------------------------------------------------

List<std::string> LocalizationManager::SupportedLocale() const {
    if (HotelConfigManager::HasInstance()) {
        auto& global = HotelConfigManager::Instance().HotelGlobalConfig;
        if (global && !global->Language.empty()) return global->Language;
    }
    return {"en", "de"};  // those that every text is written in; a table that the server sends may name others
}

bool LocalizationManager::IsSupported(std::string_view locale) const {
    auto supported = SupportedLocale();
    return std::ranges::find(supported, locale) != supported.end();
}

void LocalizationManager::MatchLanguage() {
    auto* common = StorageManager::Instance().GetStorage<StorageCommon>();
    if (!common) return;
    if (!IsSupported(common->Locale.Get())) common->Locale = common->OrigLocale = GetSystemLanguage();
    SetCurrentLocale(common->Locale);
}

bool LocalizationManager::SetCurrentLocale(const std::string& locale) {
    if (locale == _locale || !IsSupported(locale)) return false;
    _locale = locale;
    static const std::map<std::string, const char*> tags = {
        {"jp", "ja"}, {"kr", "ko"}, {"zh", "zh-Hans"}, {"zht", "zh-Hant"}};
    auto tag = tags.find(locale);
    Fonts::SetLanguage(tag == tags.end() ? locale : tag->second, locale == "ru" ? "Nunito-Black" : "");
    return true;
}

std::string LocalizationManager::GetSystemLanguage() const {
    std::string tag = Ferrunkit::DeviceHelper::GetLanguage();
    std::string language = tag.substr(0, tag.find('-'));
    if (language == "ja") language = "jp";
    if (language == "ko") language = "kr";
    if (language == "nb" || language == "nn") language = "no";
    for (const char* traditional : {"-TW", "-HK", "-MO", "-Hant"}) {
        if (language == "zh" && tag.find(traditional) != tag.npos) language = "zht";
    }
    return IsSupported(language) ? language : "en";
}

// --- Texts ----------------------------------------------------------------------------------------------------------

static std::string_view TrimUnicode(std::string_view text) {
    static const std::string_view blanks[] = {" ",      "\t",     "\n",     "\r",     "\v",     "\f",     "\u0085",
                                              "\u00a0", "\u1680", "\u2000", "\u2001", "\u2002", "\u2003", "\u2004",
                                              "\u2005", "\u2006", "\u2007", "\u2008", "\u2009", "\u200a", "\u2028",
                                              "\u2029", "\u202f", "\u205f", "\u3000"};
    for (bool again = true; again;) {
        again = false;
        for (std::string_view blank : blanks) {
            if (text.starts_with(blank)) text.remove_prefix(blank.size()), again = true;
            if (text.ends_with(blank)) text.remove_suffix(blank.size()), again = true;
        }
    }
    return text;
}

std::string LocalizationManager::GetLocalizedString(std::string_view key, std::string_view locale) const {
    key = TrimUnicode(key);
    if (key.starts_with("&key")) key.remove_prefix(std::min<size_t>(5, key.size()));
    if (key.empty() || _showsKeys) return std::string(key);
    return LocaleConfigManager::Instance().GetLocalString(key, locale);
}

// Each stretch between two %s is filled by itself, so that what looks like a place for a value within a value is none.
static std::string Fill(std::string_view text, const std::vector<FormatArg>& values) {
    std::string filled;
    size_t next = 0, from = 0;
    for (size_t at = text.find('%'); at < text.size() - 1 && next < values.size(); at = text.find('%', at + 2)) {
        if (text[at + 1] != 's' && text[at + 1] != 'S') continue;
        filled += FormatWith(text.substr(from, at - from), values.data(), values.size());
        filled += values[next++].Print();
        from = at + 2;
    }
    return filled + FormatWith(text.substr(from), values.data(), values.size());
}

std::string LocalizationManager::GetLocalizedStringWithFormats(std::string_view key,
                                                               const std::vector<FormatArg>& values) const {
    std::string text = GetLocalizedString(key);
    return text.empty() || text == key ? text : Fill(text, values);
}

std::string LocalizationManager::GetRandomTip() const {
    constexpr int count = 12;
    return GetLocalizedString(Format("UI_tips_text{0}", Random::Instance().Range(1, count + 1)));
}

std::string Localized(std::string_view key) { return LocalizationManager::Instance().GetLocalizedString(key); }

bool IsTextKey(std::string_view text) {
    if (text.starts_with("&key.")) return true;
    bool isName = std::ranges::all_of(text, [](unsigned char c) { return c == '_' || std::isalnum(c); });
    return isName && text.find('_') != text.npos;
}
