#include "Bundles.h"

#include <zlib.h>

#include <algorithm>
#include <sstream>

#include "assets/resources/AtlasConfigController.h"
#include "assets/versions/AssetConfigController.h"
#include "assets/versions/ResPublicLibraryController.h"
#include "engine/data/Archive.h"
#include "engine/data/Codec.h"
#include "engine/data/Text.h"
#include "pictures/Picture.h"

namespace fs = std::filesystem;
using namespace Ferrunkit::Asset;

// The form of the bundles. With another first number the game throws away all that it has downloaded before.
static constexpr const char* BundleForm = "2024.1.0f1";

namespace {
struct Bundle {
    std::string Group;
    bool Ships = false;
    std::vector<std::pair<std::string, fs::path>> Files;  // by their names in it
    std::string Md5;
    uint32_t Crc = 0;
    std::set<std::string> Needs;
};

class Writer {
public:
    Writer(const PackedFiles& files, const fs::path& to, const fs::path& server, const fs::path& cache,
           std::set<fs::path>& wanted)
        : _files(files), _to(to), _server(server), _cache(cache), _wanted(wanted) {}

    void Write() {
        _prototype = ReadSettings<AssetConfigPrototype>();
        _settings = ReadSettings<AssetConfigController>();
        SortIntoBundles();
        WriteArchives();
        WriteLists();
        for (auto& [name, file] : _files) {
            if (IsBuiltIn(name) && !_wanted.contains(_to / name)) WriteBuiltIn(name, file);
        }
        // A new player presses the first buttons before there are any bundles.
        for (const char* name : {"cancel", "clickbutton", "openwindow"}) {
            auto sound = _files.find(std::string("audios/sound/sfx_ui_common_") + name + ".ogg");
            if (sound != _files.end()) Link(sound->second.Bytes, _to / sound->first);
        }
    }

private:
    template <class T>
    T ReadSettings() {
        T settings;
        auto file = _files.find(LowerCase(T::Path) + ".json");
        std::string error;
        if (file != _files.end() && !ReadFields(ReadWhole(file->second.Bytes), settings, {.Error = &error})) {
            throw std::runtime_error(file->second.Bytes.string() + ": " + error);
        }
        return settings;
    }

    static bool IsBuiltIn(const std::string& name) {
        static const std::set<std::string> folders{"settings", "export", "fonts", "server"};
        size_t slash = name.find('/');
        return slash == name.npos || folders.contains(name.substr(0, slash));
    }

    void SortIntoBundles() {
        std::map<std::string, std::string> folders;  // by their names in lower case
        for (auto& [name, file] : _files) {
            if (!IsBuiltIn(name)) folders[name.substr(0, name.rfind('/'))] = file.Name.substr(0, file.Name.rfind('/'));
        }
        if (_prototype.Groups.empty()) _prototype.Groups.push_back({.GroupName = "CommonRes", .UpdateWholeAB = true});
        _settings.Groups = List<BundleGroup>(std::vector<BundleGroup>(_prototype.Groups.size()));
        std::vector<std::string> names;
        for (auto& [lower, name] : folders) names.push_back(name);
        _prototype.Modify(_settings, names, true);
        if (!_settings.IsPathsNoRepetition()) throw std::runtime_error("two groups of bundles take the same folder");
        for (const BundleGroup& group : _settings.Groups) {
            for (const BundleState& state : group.Paths) {
                _bundles[LowerCase(state.Path)] = {.Group = group.GroupName, .Ships = state.InInitialPacket};
            }
        }
        for (auto& [name, file] : _files) {
            if (IsBuiltIn(name)) continue;
            std::string folder = BundleOf(name);
            if (folder.empty()) {
                folder = name.substr(0, name.rfind('/'));
                BundleGroup& group = _settings.Groups[0];
                _bundles[folder] = {.Group = group.GroupName, .Ships = true};
                group.Paths.push_back({.Path = folders[folder], .InInitialPacket = true});
            }
            _bundles[folder].Files.emplace_back(name.substr(folder.size() + 1), file.Bytes);
        }
    }

    // The folder whose bundle has the file: its own or the next one above that is a bundle.
    std::string BundleOf(const std::string& name) const {
        for (size_t end = name.rfind('/'); end != name.npos && end > 0; end = name.rfind('/', end - 1)) {
            if (_bundles.contains(name.substr(0, end))) return name.substr(0, end);
        }
        return "";
    }

    // The bundles that hold what a text speaks of: sprites and other files, by their paths.
    std::set<std::string> NeedsOf(const std::string& text) const {
        std::set<std::string> needs;
        for (size_t start = 0; start < text.size();) {
            size_t end = std::min(text.find_first_of("\"' \t\r\n<>=,;", start), text.size());
            std::string word = LowerCase(text.substr(start, end - start));
            start = end + 1;
            size_t slash = word.rfind('/');
            if (slash == word.npos) continue;
            std::string atlas = "spriteatlas/" + word.substr(0, slash);
            if (_bundles.contains(atlas)) needs.insert(atlas);
            for (const char* ending : {".xml", ".clips", ".figure"}) {
                if (_files.contains(word + ending)) needs.insert(BundleOf(word + ending));
            }
        }
        return needs;
    }

    void WriteBuiltIn(const std::string& name, const PackedFile& file) {
        Copy(file.Bytes, _to / name);
        if (!name.ends_with(".xml")) return;
        // Its pictures too have to be there before any bundle is.
        for (const std::string& folder : NeedsOf(ReadWhole(file.Bytes))) {
            if (!folder.starts_with("spriteatlas/")) continue;
            for (auto& [part, bytes] : _bundles[folder].Files) Link(bytes, _to / folder / part);
        }
    }

    void WriteArchives() {
        // What is known of the bundles written before: of which files, digest, checksum, name.
        std::map<std::string, std::string> known;
        if (fs::exists(_cache / "bundles")) {
            std::istringstream lines(ReadWhole(_cache / "bundles"));
            for (std::string line; std::getline(lines, line);) known[line.substr(line.rfind(' ') + 1)] = line;
        }
        std::string now;
        for (auto& [folder, bundle] : _bundles) {
            fs::path path = _to / (bundle.Ships ? "assetpack" : "online") / (folder + ".ab");
            std::string state = "2\n";  // changes with the form of bundles
            for (auto& [name, file] : bundle.Files) {
                state += name + ' ' + std::to_string(fs::file_size(file)) + ' ' +
                         std::to_string(fs::last_write_time(file).time_since_epoch().count()) + '\n';
                bool speaksOfOthers = name.ends_with(".xml") || name.ends_with(".clips") || name.ends_with(".atlas");
                if (speaksOfOthers) bundle.Needs.merge(NeedsOf(ReadWhole(file)));
            }
            bundle.Needs.erase(folder);
            std::string madeOf = HashOf(state), wasMadeOf;
            std::istringstream line(known[folder]);
            line >> wasMadeOf >> bundle.Md5 >> bundle.Crc;
            if (wasMadeOf != madeOf || !fs::exists(path)) WriteArchive(bundle, path);
            now += madeOf + ' ' + bundle.Md5 + ' ' + std::to_string(bundle.Crc) + ' ' + folder + '\n';
            _wanted.insert(path);
            Link(path, _server / "android" / _settings.RootVersion / (folder + ".ab"));
        }
        WriteWhole(_cache / "bundles", now);
    }

    static void WriteArchive(Bundle& bundle, const fs::path& path) {
        std::vector<std::pair<std::string, std::string>> files;
        for (auto& [name, file] : bundle.Files) files.emplace_back(name, ReadWhole(file));
        std::string bytes = Archive::Pack(files);
        bundle.Md5 = Codec::Hex(Codec::Md5(bytes));
        bundle.Crc = uint32_t(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
        WriteWhole(path, bytes);
    }

    void WriteLists() {
        VersionInfo all{.Version = _settings.RootVersion, .KestleVersion = BundleForm};
        for (auto& commit : ReadSettings<ResPublicLibraryController>().Commit_Android) {
            all.ResPublicLibraryCommits.push_back(commit);
        }
        VersionInfo first = all;
        std::string identity = BundleForm;
        for (const BundleGroup& group : _settings.Groups) {
            VersionItemInfo everything{.Version = group.Version, .UpdateWholeGroup = group.UpdateWholeAB};
            VersionItemInfo known = everything;
            for (const BundleState& state : group.Paths) {
                std::string folder = LowerCase(state.Path), name = folder + ".ab";
                const Bundle& bundle = _bundles[folder];
                AssetBundleInfo info{.AssetBundleName = name, .HashString = bundle.Md5, .Md5 = bundle.Md5};
                info.Crc = bundle.Crc;
                for (const std::string& need : bundle.Needs) info.DependenciesBundleNames.push_back(need + ".ab");
                everything.AssetBundles.Set(name, info);
                // A group that is updated as a whole would be fetched at the first start if it weren't all there.
                if (bundle.Ships || !group.UpdateWholeAB) known.AssetBundles.Set(name, info);
                identity += name + bundle.Md5;
            }
            all.ResGroups.Set(group.GroupName, Row(std::move(everything)));
            first.ResGroups.Set(group.GroupName, Row(std::move(known)));
        }
        all.UniqueID = first.UniqueID = HashOf(identity);

        AtlasConfigController atlases;
        for (auto& [name, file] : _files) {
            if (!name.ends_with(".atlas")) continue;
            std::string path = file.Name.substr(0, file.Name.rfind('.')), atlas = path.substr(path.rfind('/') + 1);
            atlases.AtlasPathNodeList.push_back(Row(AtlasPathNode{atlas, path, path}));
        }
        Update(_to / "versionfile/version.txt", WriteFields(first) + '\n');
        Update(_to / "online/version.txt", WriteFields(all) + '\n');
        Link(_to / "online/version.txt", _server / "android" / ("Version." + _settings.VersionCode + ".txt"));
        Update(_to / (LowerCase(AssetConfigController::Path) + ".json"), WriteFields(_settings));
        Update(_to / (LowerCase(AtlasConfigController::Path) + ".json"), WriteFields(atlases));
    }

    void Copy(const fs::path& from, const fs::path& to) {
        _wanted.insert(to);
        if (fs::exists(to) && fs::file_size(to) == fs::file_size(from) &&
            fs::last_write_time(to) >= fs::last_write_time(from)) {
            return;
        }
        WriteWhole(to, ReadWhole(from));
    }

    void Link(const fs::path& from, const fs::path& to) {
        _wanted.insert(to);
        std::error_code error;
        if (fs::equivalent(from, to, error)) return;
        fs::create_directories(to.parent_path());
        fs::remove(to);
        fs::create_hard_link(from, to, error);
        if (error) fs::copy_file(from, to);
    }

    void Update(const fs::path& file, const std::string& text) {
        _wanted.insert(file);
        if (!fs::exists(file) || ReadWhole(file) != text) WriteWhole(file, text);
    }

    const PackedFiles& _files;
    fs::path _to, _server, _cache;
    std::set<fs::path>& _wanted;
    AssetConfigPrototype _prototype;
    AssetConfigController _settings;
    std::map<std::string, Bundle> _bundles;  // by folder, in lower case
};
}  // namespace

void WriteBundles(const PackedFiles& files, const fs::path& to, const fs::path& server, const fs::path& cache,
                  std::set<fs::path>& wanted) {
    Writer(files, to, server, cache, wanted).Write();
}
