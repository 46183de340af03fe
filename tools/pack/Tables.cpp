#include "Tables.h"

#include <stdexcept>

#include "engine/data/Json.h"
#include "pictures/Picture.h"

namespace fs = std::filesystem;

static Json WithChanges(const Json& rows, const Json& changes, const std::string& table) {
    Json changed = Json::Array();
    size_t found = 0;
    for (Json row : rows) {
        for (const Json& change : changes) {
            if (change["Id"] != row["Id"]) continue;
            for (auto& [field, value] : change.Members()) row.Set(field, value);
            ++found;
        }
        changed.Add(std::move(row));
    }
    if (found != changes.Size()) throw std::runtime_error(table + " has no row for one of its changes");
    return changed;
}

static Json ReadTables(const std::string& name, const std::map<std::string, fs::path>& sources, int depth = 0) {
    if (depth > 9) throw std::runtime_error(name + " is like itself");
    auto source = sources.find(name);
    if (source == sources.end()) throw std::runtime_error("there is no " + name + " to be like");
    std::string error;
    Json tables = Json::Parse(ReadWhole(source->second), &error);
    if (!error.empty()) throw std::runtime_error(name + ": " + error);
    if (!tables.Has("like")) return tables;
    Json other = ReadTables(tables["like"].Text(), sources, depth + 1);
    tables.Remove("like");
    for (auto& [table, rows] : other.Members()) {
        if (!tables.Has(table)) tables.Set(table, rows);
    }
    const Json but = tables["but"];
    tables.Remove("but");
    for (auto& [table, changes] : but.Members()) {
        tables.Set(table, WithChanges(tables[table], changes, name + ": " + table));
    }
    return tables;
}

std::map<std::string, fs::path> WriteTables(const std::map<std::string, fs::path>& sources, const fs::path& to) {
    std::map<std::string, fs::path> complete;
    for (auto& [name, path] : sources) {
        if (!name.starts_with("Configs/") || path.extension() != ".json") continue;
        if (ReadWhole(path).find("\"like\":") == std::string::npos) continue;
        fs::path file = complete[name] = to / name;
        std::string text = ReadTables(name, sources).Write();
        if (!fs::exists(file) || ReadWhole(file) != text) WriteWhole(file, text);
    }
    return complete;
}
