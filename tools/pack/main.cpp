// Turns content/ as we write it into what the game reads: drawings become atlases, texts a table for each language; all
// else is copied, with names in lower case. It does only what has changed since the last time.
#include <algorithm>
#include <cstdio>
#include <map>
#include <set>

#include "Atlas.h"
#include "Texts.h"

namespace fs = std::filesystem;

static std::string Lower(std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    return text;
}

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

static void PackArt(const std::vector<fs::path>& drawings, const fs::path& to, const fs::path& cache,
                    std::set<fs::path>& wanted) {
    std::map<std::string, std::vector<Picture>> atlases;
    std::vector<Picture> pictures;
    for (const fs::path& drawing : drawings) {
        bool background = drawing.parent_path().filename() == "Backgrounds";
        pictures.push_back(DescribePicture(drawing, background ? 1.5f : 2));
    }
    RenderPictures(pictures, cache);
    std::set<fs::path> used;
    for (Picture& picture : pictures) {
        used.insert(picture.File);
        atlases[Lower(picture.Source.parent_path().filename().string())].push_back(std::move(picture));
    }
    for (auto& [name, members] : atlases) {
        for (const fs::path& file : WriteAtlas(name, std::move(members), to, name == "backgrounds")) {
            wanted.insert(file);
        }
    }
    for (auto& entry : fs::directory_iterator(cache)) {
        if (!used.contains(entry.path())) fs::remove(entry.path());
    }
}

static void Pack(const fs::path& content, const fs::path& to) {
    fs::path cache = to;
    cache += ".cache";
    std::string state = "2\n";  // changes with this code
    auto sources = FindSources(content, state);
    if (fs::exists(cache / "state") && ReadWhole(cache / "state") == state) return;

    std::vector<fs::path> drawings, texts;
    std::set<fs::path> wanted;
    for (auto& [name, path] : sources) {
        if (name.starts_with("art/")) {
            if (path.extension() == ".svg") drawings.push_back(path);
            continue;
        }
        if (name.starts_with("texts/")) {
            texts.push_back(path);
            continue;
        }
        fs::path copy = to / Lower(name);
        if (!wanted.insert(copy).second) throw std::runtime_error(name + " and another file differ only in case");
        if (fs::exists(copy) && fs::file_size(copy) == fs::file_size(path) &&
            fs::last_write_time(copy) >= fs::last_write_time(path)) {
            continue;
        }
        WriteWhole(copy, ReadWhole(path));
    }
    WriteTexts(texts, to, wanted);
    PackArt(drawings, to / "art", cache / "drawings", wanted);
    std::vector<fs::path> old;
    for (auto& entry : fs::recursive_directory_iterator(to)) {
        if (entry.is_regular_file() && !wanted.contains(entry.path())) old.push_back(entry.path());
    }
    for (const fs::path& file : old) fs::remove(file);
    WriteWhole(cache / "state", state);
    std::printf("packed %zu files and %zu drawings\n", sources.size() - drawings.size(), drawings.size());
}

int main(int count, char** arguments) {
    if (count != 3) {
        std::fprintf(stderr, "usage: pack CONTENT-FOLDER OUTPUT-FOLDER\n");
        return 2;
    }
    try {
        Pack(arguments[1], arguments[2]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "pack: %s\n", error.what());
        return 1;
    }
}
