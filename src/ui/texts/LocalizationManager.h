#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Singleton.h"
#include "engine/data/Format.h"
#include "engine/data/List.h"

// The player's language, and every text that the player sees, by its key. Most of the game just asks for
// Localized(...).
class LocalizationManager : public Singleton<LocalizationManager> {
public:
    // The languages that the game may show, by codes of its own such as "en", "jp" and "zht".
    List<std::string> SupportedLocale() const;
    bool IsSupported(std::string_view locale) const;

    void MatchLanguage();  // at the start: the stored one, else that of the device
    const std::string& GetCurrentLocale() const { return _locale; }
    bool SetCurrentLocale(const std::string& locale);  // false when nothing changes; what is on screen stays as it is
    std::string GetSystemLanguage() const;

    // The key may begin with "&key.". What no table knows comes back as it is, so a finished text can be given as well.
    std::string GetLocalizedString(std::string_view key) const { return GetLocalizedString(key, _locale); }
    std::string GetLocalizedString(std::string_view key, std::string_view locale) const;
    // The values stand for {0}, {1} and so on, and for one %s after the other.
    std::string GetLocalizedStringWithFormats(std::string_view key, const std::vector<FormatArg>& values) const;

    std::string GetRandomTip() const;  // for those who wait for the game to load

    void ForceShowKey() { _showsKeys = true; }

private:
    std::string _locale = "en";
    bool _showsKeys = false;
};

// The text of a key in the player's language: Localized("UI_level_level", 12).
std::string Localized(std::string_view key);
template <class... A>
std::string Localized(std::string_view key, const A&... values) {
    return LocalizationManager::Instance().GetLocalizedStringWithFormats(key, {FormatArg(values)...});
}

// Whether a text in a template or table is meant as a key.
bool IsTextKey(std::string_view text);
