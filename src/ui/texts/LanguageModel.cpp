#include "ui/texts/LanguageModel.h"

#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"
#include "ui/texts/LocalizationManager.h"

static StorageCommon& Common() {
    auto* common = StorageManager::Instance().GetStorage<StorageCommon>();
    return common ? *common : throw MissingObject();
}

std::string LanguageModel::GetLocale() {
    if (Common().Locale->empty()) Common().Locale = Common().OrigLocale = "en";
    return Common().Locale;
}

std::string LanguageModel::GetOrigLocale() {
    if (Common().OrigLocale->empty()) Common().OrigLocale = "en";
    return Common().OrigLocale;
}

void LanguageModel::SetLocale(const std::string& locale) { Common().Locale = locale; }

std::vector<Language> LanguageModel::GetCfg() {
    std::vector<Language> languages = {
        {"en", "English"},   {"fr", "Français"}, {"de", "Deutsch"},    {"pt", "Português"},        {"es", "Español"},
        {"ru", "Русский"},   {"it", "Italiano"}, {"nl", "Nederlands"}, {"id", "Bahasa Indonesia"}, {"vi", "Tiếng Việt"},
        {"tr", "Türkçe"},    {"th", "ภาษาไทย"},  {"jp", "日本語"},     {"kr", "한국어"},           {"zh", "简体中文"},
        {"zht", "繁體中文"}, {"hi", "हिन्दी"}};
    for (Language& language : languages) {
        language.IsEnabled = LocalizationManager::Instance().IsSupported(language.LKey);
    }
    return languages;
}
