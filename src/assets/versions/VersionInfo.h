#pragma once
#include <memory>

#include "engine/data/Fields.h"

namespace Ferrunkit::Asset {

// A state of a library of bundles that several games share, on a server of its own.
struct ResPublicLibraryCommit {
    NullableText CustomName, Res_Server_URL_Release, Res_Server_URL_Beta, Commit;
    FIELDS(ResPublicLibraryCommit, CustomName, Res_Server_URL_Release, Res_Server_URL_Beta, Commit)

    std::string GetResServerURL() const;    // the folder of its bundles
    std::string GetVersionFileUrl() const;  // the list of them
};

enum class AssetState { NotExist, ExistInDownLoad };

// What a version file says of one bundle.
struct AssetBundleInfo {
    NullableText AssetBundleName;
    List<std::string> DependenciesBundleNames;
    NullableText HashString, Md5;  // of the content, by which versions are compared; of the file, to check a download
    uint32_t Crc = 0;
    AssetState State = AssetState::NotExist;
    bool FromOutside = false;  // from a shared library: the commit's CustomName, the group and the path there
    NullableText AssetBundleNameOutside, AssetBundleGroupOutside, AssetBundlePathOutside;
    FIELDS(AssetBundleInfo, AssetBundleName, DependenciesBundleNames, HashString, Md5, Crc, State, FromOutside,
           AssetBundleNameOutside, AssetBundleGroupOutside, AssetBundlePathOutside)
};

// A group of bundles.
struct VersionItemInfo {
    OrderedMap<std::string, AssetBundleInfo> AssetBundles;
    NullableText Version;
    bool UpdateWholeGroup = false;  // all of it is kept up to date, not only what is asked for
    FIELDS(VersionItemInfo, AssetBundles, Version, UpdateWholeGroup)
};

// The list of all bundles with what they should be: of those that come with the game, of those on this machine, and of
// those on the content server. A bundle stands in one or more groups; the first that has it answers for it.
struct VersionInfo {
    NullableText Version;  // on the content server the bundles lie in a folder of this name
    OrderedMap<std::string, Row<VersionItemInfo>> ResGroups;
    NullableText UniqueID;       // another one: another build of the content
    NullableText KestleVersion;  // of the form of the bundles, "2024.1.0f1"
    Rows<ResPublicLibraryCommit> ResPublicLibraryCommits = std::initializer_list<Row<ResPublicLibraryCommit>>();
    FIELDS(VersionInfo, Version, ResGroups, UniqueID, KestleVersion, ResPublicLibraryCommits)

    static std::shared_ptr<VersionInfo> Parse(std::string_view text);  // none when it is no version file
    std::shared_ptr<VersionInfo> Copy() const;                         // with groups of its own

    Row<VersionItemInfo> GetVersionItemInfo(std::string_view group) const { return ResGroups.Get(group); }
    std::vector<std::string> GetAssetBundlesByKey(std::string_view group) const;
    // "" for what isn't listed.
    std::string GetAssetBundleByKeyAndName(std::string_view group, std::string_view bundle) const;
    std::string GetAssetBundleHash(std::string_view group, std::string_view bundle) const;
    std::string GetAssetBundleMd5(std::string_view group, std::string_view bundle) const;

    const AssetBundleInfo* Find(std::string_view bundle) const;  // in any group; null when none has it
    bool GetAssetBundleFromOutside(std::string_view bundle) const;
    std::string GetAssetBundleNameOutside(std::string_view bundle) const;

    void Refresh(const std::string& name, const Row<VersionItemInfo>& group);  // a new group, or news for a known one
};

}  // namespace Ferrunkit::Asset
