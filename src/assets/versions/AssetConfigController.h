#pragma once
#include <optional>
#include "app/platform/SettingsAsset.h"
#include "engine/core/Delegate.h"

namespace Ferrunkit::Asset {

// One bundle of a group. In a prototype the path is a pattern.
struct BundleState {
    std::string Path;  // as authored: without ending, in any case
    bool InInitialPacket = false;
    bool FromOutside = false;  // of a shared library: the commit's name, the group and the path there
    std::string NameOutside, GroupOutside, PathOutside;
    FIELDS(BundleState, Path, InInitialPacket, FromOutside, NameOutside, GroupOutside, PathOutside)
};

struct BundleGroup {
    std::string GroupName, Version;
    int GroupIndex = 0;
    List<BundleState> Paths;
    bool UpdateWholeAB = false;
    FIELDS(BundleGroup, GroupName, Version, GroupIndex, Paths, UpdateWholeAB)

    // Inside: the game's own bundles; else those of shared libraries.
    std::vector<std::string> GetBundlePaths(bool inside) const;
    std::vector<std::string> GetInInitialPacketPaths(bool inside) const;  // in lower case, without ending
    std::vector<BundleState> GetOutsideBundles() const;
    std::vector<BundleState> GetInInitialPacketOutsideBundles() const;

    // By a bundle's name: "ui/home.ab".
    bool IsInInitialPacket(std::string_view bundle) const;
    std::optional<BundleState> GetBundleByPathOutside(std::string_view bundle) const;
};

// What the game knows of its content before it has read any list of it. The packer fills in the groups.
struct AssetConfigController : SettingsAsset<AssetConfigController> {
    static constexpr const char* Path = "Settings/AssetConfigController";

    std::string RootVersion = "v1_0_0", VersionCode = "1";
    bool UseAssetBundle = false, CopyBundleToDownloadPath = false;
    bool ResPubLibraryUseAssetBundle = true;  // else rooms and colouring pictures count as there
    List<BundleGroup> Groups;
    List<std::string> ActivityResPaths;  // folders that no group takes
    std::string EnhancedEncryptionSecret;
    Action ProjectPretreatmentDelegate;  // what a project does to its content before it is used; none by itself
    FIELDS(AssetConfigController, RootVersion, VersionCode, UseAssetBundle, CopyBundleToDownloadPath,
           ResPubLibraryUseAssetBundle, Groups, ActivityResPaths, EnhancedEncryptionSecret)

    bool LocalMode() const { return CopyBundleToDownloadPath; }
    bool BundleMode() const { return !CopyBundleToDownloadPath || UseAssetBundle; }
    bool IsPathsNoRepetition() const;
};

// Which folders make up which group, by patterns.
struct AssetConfigPrototype : SettingsAsset<AssetConfigPrototype> {
    static constexpr const char* Path = "Settings/AssetConfigPrototype";

    List<BundleGroup> Groups;
    FIELDS(AssetConfigPrototype, Groups)

    // Gives the settings these groups with those of the folders that a pattern names: "UI/Map\d+" is a folder right
    // below UI, "UI\/.+" one at any depth. Bundles of shared libraries stay as they are unless they are included.
    void Modify(AssetConfigController& settings, const std::vector<std::string>& folders, bool includeOutside) const;
};

}  // namespace Ferrunkit::Asset
