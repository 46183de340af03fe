#include "ui/texts/LocaleConfigManager.h"

#include <algorithm>
#include <sstream>

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "config/ConfigText.h"
#include "engine/data/Files.h"
#include "engine/draw/Screen.h"
#include "net/remoteconfig/ChangeableConfig.h"
#include "ui/texts/LocalizationManager.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Asset::ChangeableConfig;

static const Registered<StartStep> NAMELESS{
    {"Tamberlo.Config.LocaleConfigManager", [] { LocaleConfigManager::Instance().InitConfigs(); }}};

// Not yet while the very first start loads.
static bool HasMainTables() {
    return !Files::HasFolder(Folder::Downloads) || Files::Has(Folder::Downloads, "configs/localeconfig.ab");
}

namespace {
struct LocaleItemConfig {
    std::string Key, Value;
    FIELDS(LocaleItemConfig, Key, Value)
};
}  // namespace

const std::string& AddedI18nConfig::GetI18nString(std::string_view locale) const {
    const FieldInfo* column = locale == "key" ? nullptr : Fields().Find(locale, false);
    return column ? *reinterpret_cast<const std::string*>(reinterpret_cast<const char*>(this) + column->Offset) : En;
}

void LocaleConfigManager::InitConfigs() { _main.clear(); }

void LocaleConfigManager::AddedI18nConfigs(const Rows<AddedI18nConfig>& rows) {
    auto locales = LocalizationManager::Instance().SupportedLocale();
    for (auto& row : rows) {
        for (auto& locale : locales) {
            const std::string& text = row->GetI18nString(locale);
            if (text.empty()) {
                DebugUtil::LogError("新增多语言 错误: {0},{1}", locale, row->Key);
            } else {
                DebugUtil::Log("新增多语言: {0},{1},{2}", locale, row->Key, text);
                _added[locale][row->Key] = text;
            }
        }
    }
}

LocaleConfigManager::Table LocaleConfigManager::ReadTable(const std::string& path, const std::string& remoteKey) {
    std::string shipped = LoadText(path), error;
    std::string text =
        remoteKey.empty() ? shipped : ChangeableConfig::Instance().AddChangeableConfig(remoteKey, shipped);
    Rows<LocaleItemConfig> rows;
    if (!text.empty() && !ReadFields(text, rows, {.Error = &error})) {
        DebugUtil::LogError("{0}: {1}", path, error);
        rows = nullptr;
        if (text != shipped) ReadFields(shipped, rows);
    }
    Table table;
    for (auto& row : rows) {
        if (row->Key.empty()) {
            DebugUtil::LogError("key is {0}  value is {1}", row->Key, row->Value);
        } else {
            table[row->Key] = row->Value;
        }
    }
    return table;
}

const std::string* LocaleConfigManager::Find(const std::string& key, const std::string& locale) {
    if (!_main.contains(locale) && HasMainTables()) {
        _main[locale] = ReadTable("Configs/LocaleConfig/locale_" + locale, "locale_" + locale);
    }
    if (!_loading.contains(locale)) {
        _loading[locale] = ReadTable("Export/Configs/LocaleConfig/locale_loading_" + locale, "");
    }
    for (const Tables* tables : {&_added, &_main, &_loading}) {
        auto table = tables->find(locale);
        if (table == tables->end()) continue;
        auto text = table->second.find(key);
        if (text != table->second.end()) return &text->second;
    }
    return nullptr;
}

// "Click=Tap click=tap": each word gives way to its other.
static void Exchange(std::string& text, std::istringstream words) {
    auto isLetter = [&](size_t at) {
        return at < text.size() && (std::isalpha(uint8_t(text[at])) || uint8_t(text[at]) >= 0x80);
    };
    for (std::string pair; words >> pair;) {
        std::string word = pair.substr(0, pair.find('=')), other = pair.substr(word.size() + 1);
        for (size_t at = text.find(word); at != text.npos; at = text.find(word, at + 1)) {
            if (!isLetter(at - 1) && !isLetter(at + word.size())) text.replace(at, word.size(), other);
        }
    }
}

std::string LocaleConfigManager::GetLocalString(std::string_view key, std::string_view locale) {
    std::vector<std::string_view> above;
    std::string text = Resolve(key, std::string(locale), above);
    const std::string* words = Screen::Instance().HasTouch ? Find("UI_touch_words", std::string(locale)) : nullptr;
    if (words) Exchange(text, std::istringstream(*words));
    return text;
}

// A text that is part of itself, by whatever way, has its key in that place.
std::string LocaleConfigManager::Resolve(std::string_view key, const std::string& locale,
                                         std::vector<std::string_view>& above) {
    const std::string* found = nullptr;
    if (std::ranges::find(above, key) == above.end()) found = Find(std::string(key), locale);
    if (!found) return std::string(key);
    std::string_view text = *found;
    std::string resolved;
    above.push_back(key);
    while (true) {
        size_t start = text.find("%{");
        size_t end = start == text.npos ? text.npos : text.find('}', start + 3);
        if (end == text.npos) break;
        std::string_view name = text.substr(start + 2, end - start - 2);
        if (name.find('\n') == name.npos) {
            resolved.append(text.substr(0, start)).append(Resolve(name, locale, above));
            text.remove_prefix(end + 1);
        } else {
            resolved.append(text.substr(0, start + 2));
            text.remove_prefix(start + 2);
        }
    }
    above.pop_back();
    return resolved.append(text);
}
