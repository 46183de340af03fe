#pragma once
#include <string>
#include <vector>

struct Language {
    std::string LKey;    // the code
    std::string DisStr;  // its name in that language
    bool IsEnabled = false;
};

// The player's choice of language, which the save keeps.
class LanguageModel {
public:
    static std::string GetLocale();      // English for somebody who never chose
    static std::string GetOrigLocale();  // the first that this installation had
    static void SetLocale(const std::string& locale);
    static std::vector<Language> GetCfg();  // all that the game can show
};
