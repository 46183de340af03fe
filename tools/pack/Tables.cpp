#include "Tables.h"

#include <stdexcept>

#include "Picture.h"
#include "engine/data/Json.h"

namespace fs = std::filesystem;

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
