/*
 * Answers questions about the bundles in a group and builds the groups of the settings from
 * patterns. Modify expands each pattern of the prototype into real folders by way of Matching,
 * collects the bundles by path and writes the sorted list over the settings' group at the same
 * index. The queries only read such lists. Paths keep their case there, and lookups by bundle name
 * lower it and add the ending.
 */
#include "assets/versions/AssetConfigController.h"

#include <algorithm>
#include <map>
#include <regex>
#include <set>
#include "engine/data/Text.h"

namespace Ferrunkit::Asset {

// "UI/Map/A" gives "UI/Map"; a path without a slash gives an empty text.
static std::string FolderOf(const std::string& path) {
    size_t slash = path.rfind('/');
    return slash == path.npos ? "" : path.substr(0, slash);
}

std::vector<std::string> BundleGroup::GetBundlePaths(bool inside) const {
    std::vector<std::string> paths;
    for (const BundleState& bundle : Paths) {
        // The flags are opposites: asking for inside takes the bundles that aren't FromOutside.
        if (bundle.FromOutside != inside) paths.push_back(bundle.Path);
    }
    return paths;
}

std::vector<std::string> BundleGroup::GetInInitialPacketPaths(bool inside) const {
    std::vector<std::string> paths;
    for (const BundleState& bundle : Paths) {
        if (bundle.InInitialPacket && bundle.FromOutside != inside) paths.push_back(LowerCase(bundle.Path));
    }
    return paths;
}

std::vector<BundleState> BundleGroup::GetOutsideBundles() const {
    std::vector<BundleState> bundles;
    std::ranges::copy_if(Paths, std::back_inserter(bundles), &BundleState::FromOutside);
    return bundles;
}

std::vector<BundleState> BundleGroup::GetInInitialPacketOutsideBundles() const {
    std::vector<BundleState> bundles = GetOutsideBundles();
    std::erase_if(bundles, [](const BundleState& bundle) { return !bundle.InInitialPacket; });
    return bundles;
}

bool BundleGroup::IsInInitialPacket(std::string_view bundle) const {
    // Only the stored path is lowered, so the name must come in lower case: "UI/Home" is found by
    // "ui/home.ab", not by "UI/Home.ab".
    auto found = std::ranges::find_if(Paths, [&](auto& one) { return LowerCase(one.Path) + ".ab" == bundle; });
    return found != Paths.end() && found->InInitialPacket;
}

std::optional<BundleState> BundleGroup::GetBundleByPathOutside(std::string_view bundle) const {
    // Compares the path in the shared library, which may differ from the bundle's path in the
    // game.
    auto found = std::ranges::find_if(Paths, [&](auto& one) { return LowerCase(one.PathOutside) + ".ab" == bundle; });
    return found == Paths.end() ? std::nullopt : std::optional(*found);
}

bool AssetConfigController::IsPathsNoRepetition() const {
    std::set<std::string> known;
    for (const BundleGroup& group : Groups) {
        for (const BundleState& bundle : group.Paths) {
            // Compared across all groups and with case, so "UI/Home" and "ui/home" count as two
            // paths.
            if (!known.insert(bundle.Path).second) return false;
        }
    }
    return true;
}

static std::string WithoutMarks(std::string pattern) {
    // Takes out the backslash and the slash together: "A/UI\/.+" becomes "A/UI.+", whose folder is
    // "A".
    for (size_t at; (at = pattern.find("\\/")) != pattern.npos;) pattern.erase(at, 2);
    return pattern;
}

static std::vector<std::string> Matching(const std::string& pattern, const std::vector<std::string>& folders) {
    size_t mark = pattern.find("\\/");
    // The escaped slash marks a pattern for the whole path; without it only the last part is a
    // pattern and the folder above is plain text.
    bool atAnyDepth = mark != pattern.npos && mark > 0;
    std::string above = atAnyDepth ? "" : FolderOf(pattern);
    // "UI/Map\d+" splits into the folder "UI" and the expression "Map\d+". The expression ignores
    // case, but the folder above must match exactly.
    std::regex names(atAnyDepth ? pattern : pattern.substr(above.empty() ? 0 : above.size() + 1), std::regex::icase);
    std::vector<std::string> matching;
    for (const std::string& folder : folders) {
        if (!atAnyDepth && FolderOf(folder) != above) continue;
        std::string name = atAnyDepth ? folder : folder.substr(folder.rfind('/') + 1);
        // The whole name has to match: "Map\d+" takes "Map12" but not "Map12b".
        if (std::regex_match(name, names)) matching.push_back(folder);
    }
    return matching;
}

void AssetConfigPrototype::Modify(AssetConfigController& settings, const std::vector<std::string>& folders,
                                  bool includeOutside) const {
    // Groups are paired by index, not by name. Settings groups beyond the prototype's last stay as
    // they are.
    for (size_t i = 0; i < std::min(Groups.size(), settings.Groups.size()); ++i) {
        std::map<std::string, BundleState> bundles;
        auto byPath = [&](const BundleState& bundle) { bundles[bundle.Path] = bundle; };
        if (!includeOutside) {
            for (const BundleState& bundle : settings.Groups[i].Paths) {
                // Put in first, so a pattern that names the same path replaces it.
                if (bundle.FromOutside) byPath(bundle);
            }
        }
        // What ships comes last, so that it decides where two patterns name the same folder.
        std::vector<BundleState> patterns(Groups[i].Paths.begin(), Groups[i].Paths.end());
        // False sorts before true, and later entries overwrite earlier ones in the map. The stable
        // sort keeps the authored order among equals, so there the later pattern wins.
        std::ranges::stable_sort(patterns, {}, &BundleState::InInitialPacket);
        for (const BundleState& pattern : patterns) {
            if (pattern.FromOutside && !includeOutside) continue;
            std::string above = FolderOf(WithoutMarks(pattern.Path));
            for (const std::string& folder : Matching(pattern.Path, folders)) {
                if (std::ranges::count(settings.ActivityResPaths, folder)) continue;
                BundleState bundle = pattern;
                bundle.Path = folder;
                if (size_t at = bundle.PathOutside.find("{0}"); at != std::string::npos) {
                    // Fills in what follows the pattern's fixed folder: for "UI/Map\d+" and the
                    // folder "UI/Map12", "lib/{0}" becomes "lib/map12". Only the first {0} is
                    // replaced.
                    bundle.PathOutside.replace(at, 3, LowerCase(folder.substr(above.empty() ? 0 : above.size() + 1)));
                }
                byPath(bundle);
            }
        }
        // Name, version and the other fields come from the prototype and replace those in the
        // settings; only the paths are worked out here.
        BundleGroup group = Groups[i];
        group.Paths = List<BundleState>(std::vector<BundleState>());
        for (auto& [path, bundle] : bundles) group.Paths.push_back(bundle);
        // The map is ordered with case, capitals first; this puts the list in an order that
        // ignores it.
        std::ranges::stable_sort(group.Paths, {}, [](const BundleState& bundle) { return LowerCase(bundle.Path); });
        settings.Groups[i] = std::move(group);
    }
}

}  // namespace Ferrunkit::Asset
