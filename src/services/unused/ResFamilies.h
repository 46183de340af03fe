#pragma once
#include "app/platform/SettingsAsset.h"

// Two families of bundles that lie on servers of their own, under one version number each: rooms of the home and
// cooking games. Their settings list them the way version files do. For a game with such servers.
namespace Ferrunkit::Asset {

struct ResFakeInfo {
    std::string DownloadABPath, LocalABPath;  // on the server, with the version in front; on this machine
    bool InInitialPacket = false;
    int VersionCode = 0;
    std::string Md5, Md5Ios, TargetPath;
    List<std::string> DependenciesBundleNames;
    FIELDS(ResFakeInfo, DownloadABPath, LocalABPath, InInitialPacket, VersionCode, Md5, Md5Ios, TargetPath,
           DependenciesBundleNames)

    const std::string& GetPlatformMd5() const { return Md5; }
};

// A bundle in a family's own version file.
struct VersionFileItem {
    std::string batchName, sourcePath, targetPath, md5;
    int versionCode = 0;
    FIELDS(VersionFileItem, batchName, sourcePath, targetPath, md5, versionCode)
};

struct ResFamily {
    std::string VersionFileName, Res_Server_URL_Release, Res_Server_URL_Beta;
    int ResVersionCode = 0;
    Rows<ResFakeInfo> FakeVersionInfos;

    const std::string& ResServerURL() const;  // of this kind of build
    std::string GetDownLoadUrl(const ResFakeInfo& info) const;
    std::string GetDownLoadUrlForInitial(const ResFakeInfo& info) const;  // always the beta server's
    Row<ResFakeInfo> GetRoomResInfoByABPath(std::string_view path) const;
    void RefreshMd5(const OrderedMap<std::string, VersionFileItem>& items, bool isIos);

protected:
    ResFakeInfo MakeInfo(bool inInitialPacket, const std::string& localPath, const std::string& remotePath) const;
};

struct RoomFolderInfo {
    std::string Path;
    bool InInitialPacket = false;
    FIELDS(RoomFolderInfo, Path, InInitialPacket)
};

struct HomeRoomConfigController : ResFamily, SettingsAsset<HomeRoomConfigController> {
    static constexpr const char* Path = "Settings/HomeRoomConfigController";

    List<RoomFolderInfo> RoomFolderInfos;
    List<std::string> RoomChildFolders{"2DRes", "Item", "Room"};
    bool UseCommonAnimator = false;
    HomeRoomConfigController() { VersionFileName = "pathfile/pathfile_scene.json"; }
    FIELDS(HomeRoomConfigController, VersionFileName, Res_Server_URL_Release, Res_Server_URL_Beta, ResVersionCode,
           FakeVersionInfos, RoomFolderInfos, RoomChildFolders, UseCommonAnimator)

    ResFakeInfo MakeInfo(const RoomFolderInfo& folder, const std::string& childFolder) const;
};

struct CookingFolderInfo {
    std::string LocalPath, RemotePath;
    FIELDS(CookingFolderInfo, LocalPath, RemotePath)
};
struct CookingMapInfo {
    int LocalId = 0, RemoteId = 0;
    bool InInitialPacket = false;
    FIELDS(CookingMapInfo, LocalId, RemoteId, InInitialPacket)
};

struct CookingGameConfigController : ResFamily, SettingsAsset<CookingGameConfigController> {
    static constexpr const char* Path = "Settings/CookingGameConfigController";

    List<CookingFolderInfo> FolderPaths;
    List<CookingMapInfo> MapInfos;
    CookingGameConfigController() { VersionFileName = "pathfile/pathfile_cooking.json"; }
    FIELDS(CookingGameConfigController, VersionFileName, Res_Server_URL_Release, Res_Server_URL_Beta, ResVersionCode,
           FakeVersionInfos, FolderPaths, MapInfos)

    using ResFamily::MakeInfo;
};

}  // namespace Ferrunkit::Asset
