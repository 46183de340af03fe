/*
 * Reads a version file into groups of bundles and answers questions about them. Parse accepts a
 * list only when all its groups are there, so code that walks a parsed list can use them without a
 * check. Lookups by group and bundle share one helper, while those by bundle alone go through the
 * groups in order. What isn't listed gives an empty or false answer, in some cases with an error
 * in the log.
 */
#include "assets/versions/VersionInfo.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/FilePathTools.h"

namespace Ferrunkit::Asset {

// Libraries are numbered by versions of their own; the games take the first.
std::string ResPublicLibraryCommit::GetResServerURL() const {
    return Res_Server_URL_Release + '/' + FilePathTools::TargetName + '/' + Commit + "/v10000_0_1";
}

// The list lies beside the folder of bundles, not in it; both hang on the same target and Commit.
std::string ResPublicLibraryCommit::GetVersionFileUrl() const {
    return Res_Server_URL_Release + '/' + FilePathTools::TargetName + '/' + Commit + "/Version.10000.txt";
}

std::shared_ptr<VersionInfo> VersionInfo::Parse(std::string_view text) {
    auto version = std::make_shared<VersionInfo>();
    std::string error;
    // The text must begin with the brace itself; even a space before it makes this fail, and error
    // then stays empty.
    bool isRead = text.starts_with('{') && ReadFields(text, *version, {.ExactNames = true, .Error = &error});
    // A group given as null makes the whole file invalid.
    for (auto& [name, group] : version->ResGroups) isRead &= bool(group);
    if (isRead) return version;
    DebugUtil::LogError("not a version file: {0}", error);
    return nullptr;
}

// A plain copy would hold the same group objects, and a bundle set in one list would show up in
// the other. Each group is therefore built anew.
std::shared_ptr<VersionInfo> VersionInfo::Copy() const {
    auto copy = std::make_shared<VersionInfo>(*this);
    for (auto& [name, group] : copy->ResGroups) group = Row(VersionItemInfo(*group));
    return copy;
}

std::vector<std::string> VersionInfo::GetAssetBundlesByKey(std::string_view group) const {
    std::vector<std::string> names;
    if (auto info = GetVersionItemInfo(group)) {
        for (auto& [name, bundle] : info->AssetBundles) names.push_back(name);
    }
    return names;
}

// What the bundle says in one of its fields.
static std::string FieldOf(const VersionInfo& version, std::string_view group, std::string_view bundle,
                           NullableText AssetBundleInfo::* field, const char* what) {
    // A null what means that a missing entry is no error. Otherwise the log tells the cases apart:
    // "error2" when the group is known but not the bundle, "error" when the group is unknown or no
    // bundle was named.
    auto info = version.GetVersionItemInfo(group);
    const AssetBundleInfo* found = info && !bundle.empty() ? info->AssetBundles.Find(bundle) : nullptr;
    if (found) return found->*field;
    if (!what) return "";
    DebugUtil::LogError(info && !bundle.empty() ? "{0} error2:{1}->{2}" : "{0} error:{1}->{2}", what, group, bundle);
    return "";
}

std::string VersionInfo::GetAssetBundleByKeyAndName(std::string_view group, std::string_view bundle) const {
    return FieldOf(*this, group, bundle, &AssetBundleInfo::AssetBundleName, nullptr);
}

std::string VersionInfo::GetAssetBundleHash(std::string_view group, std::string_view bundle) const {
    return FieldOf(*this, group, bundle, &AssetBundleInfo::HashString, "GetAssetBundleHash");
}

std::string VersionInfo::GetAssetBundleMd5(std::string_view group, std::string_view bundle) const {
    return FieldOf(*this, group, bundle, &AssetBundleInfo::Md5, "GetAssetBundleMd5");
}

const AssetBundleInfo* VersionInfo::Find(std::string_view bundle) const {
    for (auto& [name, group] : ResGroups) {
        if (const AssetBundleInfo* found = group ? group->AssetBundles.Find(bundle) : nullptr) return found;
    }
    return nullptr;
}

bool VersionInfo::GetAssetBundleFromOutside(std::string_view bundle) const {
    const AssetBundleInfo* info = Find(bundle);
    return info && info->FromOutside;
}

std::string VersionInfo::GetAssetBundleNameOutside(std::string_view bundle) const {
    if (const AssetBundleInfo* info = Find(bundle)) return info->AssetBundleNameOutside;
    DebugUtil::LogError("can not find : {0} in GetAssetBundleNameOutside", bundle);
    return "";
}

// For a known group, bundles of the same name are replaced and new ones added; those that the news
// doesn't mention stay, as do the group's own Version and UpdateWholeGroup.
void VersionInfo::Refresh(const std::string& name, const Row<VersionItemInfo>& group) {
    Row<VersionItemInfo> known = GetVersionItemInfo(name);
    if (!known) return ResGroups.Set(name, group);
    for (auto& [bundle, info] : group->AssetBundles) known->AssetBundles.Set(bundle, info);
}

}  // namespace Ferrunkit::Asset
