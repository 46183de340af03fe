#pragma once
#include "app/platform/SettingsAsset.h"
#include "assets/versions/VersionInfo.h"

namespace Ferrunkit::Asset {

// The shared libraries that this build takes bundles from, for each kind of device. The packer puts them into the list
// of all content.
struct ResPublicLibraryController : SettingsAsset<ResPublicLibraryController> {
    static constexpr const char* Path = "Settings/ResPublicLibraryController";

    Rows<ResPublicLibraryCommit> Commit_Android, Commit_iOS, Commit_Mac, Commit_Win;
    FIELDS(ResPublicLibraryController, Commit_Android, Commit_iOS, Commit_Mac, Commit_Win)
};

}  // namespace Ferrunkit::Asset
