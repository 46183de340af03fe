#pragma once
#include "app/platform/SettingsAsset.h"

namespace Ferrunkit::Asset {

// Where an atlas lies, finely and coarsely drawn. Today both are the same.
struct AtlasPathNode {
    std::string AtlasName, HdPath, SdPath;  // paths without ending
    FIELDS(AtlasPathNode, AtlasName, HdPath, SdPath)
};

// All atlases by name. The packer writes it.
struct AtlasConfigController : SettingsAsset<AtlasConfigController> {
    static constexpr const char* Path = "Settings/AtlasConfigController";

    Rows<AtlasPathNode> AtlasPathNodeList;
    FIELDS(AtlasConfigController, AtlasPathNodeList)

    Row<AtlasPathNode> GetAtlasPath(std::string_view atlasName) const {  // folders before the name don't matter
        return AtlasPathNodeList.First(&AtlasPathNode::AtlasName,
                                       std::string(atlasName.substr(atlasName.rfind('/') + 1)));
    }
};

}  // namespace Ferrunkit::Asset
