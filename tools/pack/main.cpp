// Turns content/ as we write it into what the game reads: drawings become atlases and pictures, scores sounds, texts a
// table for each language, and all of it bundles. It does only what has changed since the last time.
#include <algorithm>
#include <cstdio>

#include "Bundles.h"
#include "Listen.h"
#include "Rooms.h"
#include "Score.h"
#include "Tables.h"
#include "Texts.h"
#include "Themes.h"
#include "Vorbis.h"
#include "engine/data/Codec.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "pictures/Atlas.h"
#include "pictures/Paintings.h"

namespace fs = std::filesystem;

// All files of the content, by their path below it, and a line for each that tells when it changes.
static std::map<std::string, fs::path> FindSources(const fs::path& content, std::string& state) {
    std::map<std::string, fs::path> sources;
    for (auto& entry : fs::recursive_directory_iterator(content)) {
        if (!entry.is_regular_file() || entry.path().filename().string().starts_with('.')) continue;
        if (entry.path().extension() == ".md") continue;
        sources[entry.path().lexically_relative(content).generic_string()] = entry.path();
    }
    for (auto& [name, path] : sources) {
        state += name + ' ' + std::to_string(fs::file_size(path)) + ' ' +
                 std::to_string(fs::last_write_time(path).time_since_epoch().count()) + '\n';
    }
    return sources;
}

static void RemoveOthers(const fs::path& folder, const std::set<fs::path>& wanted) {
    if (!fs::exists(folder)) return;
    std::vector<fs::path> old;
    for (auto& entry : fs::recursive_directory_iterator(folder)) {
        if (entry.is_regular_file() && !wanted.contains(entry.path())) old.push_back(entry.path());
    }
    for (const fs::path& file : old) fs::remove(file);
}

static void Add(PackedFiles& files, const std::string& name, const fs::path& bytes) {
    if (files.emplace(LowerCase(name), PackedFile{name, bytes}).second) return;
    throw std::runtime_error(name + " is there twice, perhaps in another case");
}

// The keys of outside services don't lie about in the clear.
static fs::path EncipherPlugins(const fs::path& plain, const fs::path& content, const fs::path& cache) {
    std::string key = Json::Parse(ReadWhole(content / "Settings/CipherSettings.json"))["TextKey"].Text();
    auto bytes = Codec::EncryptAes128Ecb(ReadWhole(plain), key);
    if (!bytes) throw std::runtime_error("the settings of the plug-ins can't be enciphered");
    fs::create_directories(cache);
    WriteWhole(cache / "plugins.txt", Codec::Base64(*bytes));
    return cache / "plugins.txt";
}

// What fills the screen has a page for itself.
static bool ShowsBackgrounds(const std::string& folder) {
    return folder == "backgrounds" || folder.ends_with("bgatlas");
}

// A page is in memory as a whole when anything on it is shown: small ones take less. But going from one to another
// takes time, so the many parts of figures and hotels lie on large ones.
static int PageSizeOf(const std::string& folder) {
    if (ShowsBackgrounds(folder)) return OneEach;
    return folder == "guests" || folder.starts_with("hotelmap") ? 2048 : 512;
}

// Pixels to a unit of the canvas: fewer for what fills the screen.
static float FinenessOf(const std::string& name, const std::string& folder) {
    if (name.starts_with("art/") && IsRoom(folder)) return RoomFineness;
    return !name.starts_with("art/") || ShowsBackgrounds(LowerCase(folder)) ? 1.5f : 2;
}

// The drawings below art/ become an atlas for each folder; all others a picture each.
static void PackDrawings(const std::vector<std::string>& names, const std::map<std::string, fs::path>& sources,
                         const fs::path& cache, PackedFiles& files) {
    std::vector<Picture> pictures;
    for (const std::string& name : names) {
        const fs::path& source = sources.at(name);
        pictures.push_back(DescribePicture(source, FinenessOf(name, source.parent_path().filename().string())));
    }
    RenderPictures(pictures, cache / "drawings");
    std::map<std::string, std::pair<std::string, std::vector<Picture>>> atlases;
    std::set<fs::path> used;
    for (size_t i = 0; i < names.size(); ++i) {
        used.insert(pictures[i].File);
        if (names[i].starts_with("art/")) {
            std::string folder = pictures[i].Source.parent_path().filename().string();
            auto& [name, members] = atlases[LowerCase(folder)];
            name = folder;
            members.push_back(std::move(pictures[i]));
        } else {
            Add(files, names[i].substr(0, names[i].size() - 4) + ".png", pictures[i].File);
        }
    }
    for (auto& [lower, atlas] : atlases) {
        auto& [name, members] = atlas;
        for (const fs::path& file : WriteAtlas(lower, members, cache / "atlases" / lower, PageSizeOf(lower))) {
            used.insert(file);
            bool isIndex = file.extension() == ".atlas";
            Add(files, "SpriteAtlas/" + name + '/' + (isIndex ? name + ".atlas" : file.filename().string()), file);
        }
    }
    RemoveOthers(cache / "drawings", used);
    RemoveOthers(cache / "atlases", used);
}

static void RenderSound(const std::string& name, const fs::path& score, const fs::path& sound) try {
    WriteWhole(sound, CompressWave(RenderScore(ReadWhole(score))));
} catch (const std::exception& error) {
    throw std::runtime_error(name + ": " + error.what());
}

// Scores become sounds; what was rendered before is kept.
static void PackScores(const std::vector<std::string>& names, const std::map<std::string, fs::path>& sources,
                       const fs::path& cache, PackedFiles& files) {
    std::set<fs::path> used;
    std::vector<std::pair<std::string, fs::path>> due;
    for (const std::string& name : names) {
        std::string hash = HashOf("4" + ReadWhole(sources.at(name)));  // the number changes with the renderer
        fs::path sound = cache / "sounds" / (hash + ".ogg");
        if (used.insert(sound).second && !fs::exists(sound)) due.emplace_back(name, sound);
        Add(files, fs::path(name).replace_extension(".ogg").generic_string(), sound);
    }
    DoAll(due.size(), [&](size_t i) { RenderSound(due[i].first, sources.at(due[i].first), due[i].second); });
    RemoveOthers(cache / "sounds", used);
}

static void Pack(const fs::path& content, const fs::path& to) {
    fs::path cache = to, server = to;
    cache += ".cache";
    server += ".server";
    std::string state = "15\n";  // changes with this code
    auto sources = FindSources(content, state);
    if (fs::exists(to) && fs::exists(cache / "state") && ReadWhole(cache / "state") == state) return;

    PackedFiles files;
    std::vector<std::string> drawings, scores;
    std::vector<fs::path> texts;
    for (auto& [name, path] : WritePaintings(sources, cache / "paintings")) Add(files, name, path);
    for (auto& [name, path] : WriteTables(sources, cache / "tables")) sources[name] = path;
    for (auto& [name, path] : WriteRooms(sources, cache)) sources[name] = path;
    for (auto& [name, path] : WriteThemes(sources, cache / "themes")) sources[name] = path;
    for (auto& [name, path] : sources) {
        if (path.extension() == ".svg") {
            drawings.push_back(name);
        } else if (path.extension() == ".score") {
            scores.push_back(name);
        } else if (name.starts_with("texts/")) {
            texts.push_back(path);
        } else if (name == "Settings/PluginsConfig.json") {
            Add(files, "Settings/PluginsConfig.txt", EncipherPlugins(path, content, cache));
        } else if (!name.starts_with("art/")) {
            Add(files, name, path);
        }
    }
    for (auto& [name, path] : WriteTexts(texts, cache / "texts")) Add(files, name, path);
    PackDrawings(drawings, sources, cache, files);
    PackScores(scores, sources, cache, files);
    std::set<fs::path> wanted;
    WriteBundles(files, to, server, cache, wanted);
    RemoveOthers(to, wanted);
    RemoveOthers(server, wanted);
    WriteWhole(cache / "state", state);
    std::printf("packed %zu files and %zu drawings\n", sources.size() - drawings.size(), drawings.size());
}

int main(int count, char** arguments) {
    bool isScore = count > 1 && fs::path(arguments[1]).extension() == ".score";
    if (count != 3 && !(isScore && count == 2)) {
        std::fprintf(stderr, "usage: pack CONTENT-FOLDER OUTPUT-FOLDER\n       pack SCORE [SOUND.wav]\n");
        return 2;
    }
    try {
        if (isScore) {
            std::string text = ReadWhole(arguments[1]), wave = RenderScore(text);
            if (count == 3) WriteWhole(arguments[2], wave);
            std::printf("%s\n%s", Listen(wave).c_str(), FindRubs(text).c_str());
        } else {
            Pack(arguments[1], arguments[2]);
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "pack: %s\n", error.what());
        return 1;
    }
}
