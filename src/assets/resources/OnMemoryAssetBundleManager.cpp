/*
 * Keeps open bundles in a map by name, each with a count that starts at 0 when it is added and
 * that only GetAssetBundle raises.
 */
#include "assets/resources/OnMemoryAssetBundleManager.h"

namespace Ferrunkit::Asset {

void OnMemoryAssetBundleManager::AddAssetBundle(const std::string& name, ArchivePtr bundle) {
    // A null bundle leaves no entry, so a failed opening can be tried again.
    if (bundle) _bundles.try_emplace(name, OnMemoryAssetBundle{std::move(bundle)});
}

ArchivePtr OnMemoryAssetBundleManager::GetAssetBundle(const std::string& name) {
    auto open = _bundles.find(name);
    if (open == _bundles.end()) return nullptr;
    ++open->second.RefCount;
    return open->second.AssetBundle;
}

ArchivePtr OnMemoryAssetBundleManager::Look(const std::string& name) const {
    auto open = _bundles.find(name);
    return open == _bundles.end() ? nullptr : open->second.AssetBundle;
}

std::vector<std::string> OnMemoryAssetBundleManager::GetNoOnMemoryNames(std::vector<std::string> names) const {
    std::erase_if(names, [this](const std::string& name) { return CheckAssetBundleExists(name); });
    return names;
}

void OnMemoryAssetBundleManager::Unload(const std::string& name, bool force) {
    auto open = _bundles.find(name);
    // From 2 to 1 the bundle stays; from 1 to 0, or from 0 to -1 when nobody asked again, it goes.
    if (open != _bundles.end() && (--open->second.RefCount < 1 || force)) _bundles.erase(open);
}

}  // namespace Ferrunkit::Asset
