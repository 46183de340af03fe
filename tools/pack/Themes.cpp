#include "Themes.h"

#include <stdexcept>
#include <vector>

#include "engine/data/Json.h"
#include "pictures/Picture.h"

namespace fs = std::filesystem;

static std::vector<std::string> TemplatesIn(const std::string& folder, const std::map<std::string, fs::path>& sources) {
    std::vector<std::string> names;
    for (auto& [name, path] : sources) {
        if (path.extension() == ".xml" && fs::path(name).parent_path() == folder) names.push_back(path.stem());
    }
    if (names.empty()) throw std::runtime_error("a theme asks for " + folder + ", which has no templates");
    return names;
}

static std::string DressedPath(const fs::path& folder, const std::string& name) {
    if (name == "UIEntrance") return "UI/EventButton/" + folder.filename().string() + "_UIEntrance.xml";
    return (folder / (name + ".xml")).generic_string();
}

std::map<std::string, fs::path> WriteThemes(const std::map<std::string, fs::path>& sources, const fs::path& to) {
    std::map<std::string, fs::path> dressed;
    for (auto& [themeName, themeFile] : sources) {
        if (themeFile.filename() != "theme.json") continue;
        std::string error;
        Json theme = Json::Parse(ReadWhole(themeFile), &error);
        if (!error.empty()) throw std::runtime_error(themeName + ": " + error);
        std::map<std::string, std::string> lookOf;  // of two with one name, the later folder's
        for (const Json& looks : theme["Looks"]) {
            for (auto& name : TemplatesIn(looks.Text(), sources)) lookOf[name] = looks.Text() + '/' + name;
        }
        for (auto& [name, look] : lookOf) {
            std::string path = DressedPath(fs::path(themeName).parent_path(), name);
            if (sources.contains(path)) continue;
            std::string text = '<' + name + " style='" + look + "' dress='" + theme["Dress"].Text() + "'/>";
            fs::path file = dressed[path] = to / path;
            if (!fs::exists(file) || ReadWhole(file) != text) WriteWhole(file, text);
        }
    }
    return dressed;
}
