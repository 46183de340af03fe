/*
 * Keeps lists of region ids by level number and by name, reading both from the preferences when
 * the manager is made. Changes to the maps stay in memory until Save() writes them as two JSON
 * objects, each with an array of ids per key.
 */
#include "events/coloring/paint/ColorFillHistoryManager.h"

#include "engine/data/Json.h"
#include "engine/data/Preferences.h"

namespace ColorSubMoudle {

static constexpr const char* HistoryKey = "ColorFillHistoryManager";
static constexpr const char* HistoryByNameKey = "ColorFillHistoryManagerByName";

static std::map<std::string, std::vector<int>> ReadLists(const char* key) {
    std::map<std::string, std::vector<int>> lists;
    Json stored = Json::Parse(Preferences::Instance().GetText(key));
    for (const auto& [name, ids] : stored.Members()) {
        // The entry is made before its ids are read, so a name with an empty list is kept too.
        std::vector<int>& list = lists[name];
        for (const Json& id : ids) list.push_back(id.Int());
    }
    return lists;
}

static Json ToArray(const std::vector<int>& ids) {
    Json array = Json::Array();
    for (int id : ids) array.Add(id);
    return array;
}

ColorFillHistoryManager::ColorFillHistoryManager() : dicHistoryByName(ReadLists(HistoryByNameKey)) {
    // JSON member names are text, so the level is parsed back into a number: "12" becomes 12.
    for (auto& [level, ids] : ReadLists(HistoryKey)) dicHistory[Json::Parse(level).Int()] = std::move(ids);
}

void ColorFillHistoryManager::Save() const {
    Json byName = Json::Object(), byLevel = Json::Object();
    for (const auto& [name, ids] : dicHistoryByName) byName.Set(name, ToArray(ids));
    for (const auto& [level, ids] : dicHistory) byLevel.Set(std::to_string(level), ToArray(ids));
    Preferences& preferences = Preferences::Instance();
    preferences.SetText(HistoryByNameKey, byName.Write());
    preferences.SetText(HistoryKey, byLevel.Write());
    // Both texts are set before the one flush, so they are written out together.
    preferences.Flush();
}

void ColorFillHistoryManager::Clear() {
    dicHistory.clear();
    dicHistoryByName.clear();
    Preferences::Instance().SetText(HistoryKey, "");
    Preferences::Instance().SetText(HistoryByNameKey, "");
}

}  // namespace ColorSubMoudle
