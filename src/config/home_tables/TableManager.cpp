/*
 * Finds the JSON text for a table by the name of its row class and parses it into the rows that
 * the caller bound to it. In CHECKED builds a text of the developer's own is tried first;
 * otherwise the shipped text is the only source.
 */
#include "config/home_tables/TableManager.h"

#include "app/core/DebugUtil.h"
#include "config/ConfigText.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"

using Ferrunkit::DebugUtil;

// In place of the shipped tables developers can put their own into this folder beside the save.
static NullableText OwnText(const std::string& table) {
#ifdef CHECKED
    std::string text;
    if (Files::Read(Folder::Player, "TestConfig/" + table + ".json", text) == FileResult::Done) return text;
#else
    (void)table;
#endif
    return nullptr;
}

void TableManager::Read(const ConfigTable& table) {
    std::string name = LowerCase(table.Record().Name);
    for (size_t at; (at = name.find("table")) != name.npos;) name.erase(at, 5);
    std::string path = _folder.empty() ? name : _folder + '/' + name;

    auto load = [&](std::string text, std::string_view shippedAs) {
        // GetTable binds its rows to the key "v", so a bare array is wrapped to match: [1,2]
        // becomes {"v":[1,2]}.
        if (!text.starts_with('{')) text = "{\"v\":" + text + '}';
        std::string error;
        bool isRead = LoadTables(text, {table}, {.ShippedAs = shippedAs, .ExactNames = true, .Error = &error});
        if (!isRead) DebugUtil::LogError("Load {0} error! {1}", path, error);
        return isRead;
    };
    NullableText text = OwnText(name);
    // An own text that fails to load is logged, and the shipped one is then read in its place.
    if (!text.IsNull() && load(text, "")) return;
    text = LoadText(path);
    if (!text.IsNull()) load(text, path);
}
