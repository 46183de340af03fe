#pragma once
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/Singleton.h"
#include "engine/data/Fields.h"

// A text that a live event brings along, in all languages.
struct AddedI18nConfig {
    std::string Key, En, De, Fr, Kr, Jp, Pt, Es, It, Id, Ru, Vi, Tr, Th, Nl, Zh, Zht;
    FIELDS(AddedI18nConfig, Key, En, De, Fr, Kr, Jp, Pt, Es, It, Id, Ru, Vi, Tr, Th, Nl, Zh, Zht)

    const std::string& GetI18nString(std::string_view locale) const;  // English for a language without a column
};

// The tables of texts by language, each read when it is first asked for. Texts that live events bring go before the
// main tables, and these before the few texts that are there while the game still loads.
class LocaleConfigManager : public Singleton<LocaleConfigManager> {
public:
    void InitConfigs();  // the main tables are read anew: others may have been downloaded by now
    void AddedI18nConfigs(const Rows<AddedI18nConfig>& rows);

    // With the texts that it refers to as %{KEY} put in; the key itself when no table has it.
    std::string GetLocalString(std::string_view key, std::string_view locale);

private:
    using Table = std::unordered_map<std::string, std::string>;
    using Tables = std::map<std::string, Table, std::less<>>;
    static Table ReadTable(const std::string& path, const std::string& remoteKey);
    const std::string* Find(const std::string& key, const std::string& locale);
    std::string Resolve(std::string_view key, const std::string& locale, std::vector<std::string_view>& above);

    Tables _added, _main, _loading;
};
