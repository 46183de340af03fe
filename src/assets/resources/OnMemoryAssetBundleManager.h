#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/data/Archive.h"

namespace Ferrunkit::Asset {

// The bundles that are open. Each counts who has asked for it since it was opened; a release that finds nobody left
// closes it. What was loaded from a bundle stays.
class OnMemoryAssetBundleManager {
public:
    void AddAssetBundle(const std::string& name, ArchivePtr bundle);  // of one that is open already, the first stays
    ArchivePtr GetAssetBundle(const std::string& name);               // counts; none when it isn't open
    ArchivePtr Look(const std::string& name) const;                   // doesn't count
    bool CheckAssetBundleExists(const std::string& name) const { return _bundles.contains(name); }
    std::vector<std::string> GetNoOnMemoryNames(std::vector<std::string> names) const;  // those that aren't open
    void Unload(const std::string& name, bool force = false);
    void Clear() { _bundles.clear(); }

private:
    struct OnMemoryAssetBundle {
        ArchivePtr AssetBundle;
        int RefCount = 0;
    };
    std::unordered_map<std::string, OnMemoryAssetBundle> _bundles;
};

}  // namespace Ferrunkit::Asset
