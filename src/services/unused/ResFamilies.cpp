/*
 * Builds the entries of a bundle family from folder settings, gives their download addresses and
 * takes hashes over from version files. MakeInfo makes an entry under the current ResVersionCode,
 * RefreshMd5 fills in its hash, and the URL methods read its download path. Local and remote paths
 * keep their case in an entry and are lowered only where they are compared or put into an address.
 */
#include "services/unused/ResFamilies.h"

#include "app/platform/Settings.h"
#include "assets/resources/FilePathTools.h"
#include "engine/data/Text.h"

namespace Ferrunkit::Asset {

const std::string& ResFamily::ResServerURL() const {
    return ConfigurationController::Instance().IsRelease() ? Res_Server_URL_Release : Res_Server_URL_Beta;
}

// Nothing is put between server and TargetName, and the server part keeps its case. A
// DownloadABPath of "12/Rooms/R1/Item.ab" ends the address as "/12/rooms/r1/item.ab".
static std::string UrlOf(const std::string& server, const ResFakeInfo& info) {
    return server + FilePathTools::TargetName + '/' + LowerCase(info.DownloadABPath);
}
std::string ResFamily::GetDownLoadUrl(const ResFakeInfo& info) const { return UrlOf(ResServerURL(), info); }
std::string ResFamily::GetDownLoadUrlForInitial(const ResFakeInfo& info) const {
    return UrlOf(Res_Server_URL_Beta, info);
}

Row<ResFakeInfo> ResFamily::GetRoomResInfoByABPath(std::string_view path) const {
    return FakeVersionInfos.First([&](auto& info) { return LowerCase(info.LocalABPath) == LowerCase(path); });
}

void ResFamily::RefreshMd5(const OrderedMap<std::string, VersionFileItem>& items, bool isIos) {
    for (auto& info : FakeVersionInfos) {
        for (auto& [key, item] : items) {
            // Both version and path must agree, and the first such item wins. An entry without one
            // keeps the hash it had.
            if (item.versionCode != info->VersionCode) continue;
            if (LowerCase(item.targetPath) != LowerCase(info->TargetPath)) continue;
            (isIos ? info->Md5Ios : info->Md5) = item.md5;
            break;
        }
    }
}

ResFakeInfo ResFamily::MakeInfo(bool inInitialPacket, const std::string& localPath,
                                const std::string& remotePath) const {
    ResFakeInfo info{.LocalABPath = localPath + ".ab", .InInitialPacket = inInitialPacket};
    info.VersionCode = ResVersionCode;
    // The version goes in front of the remote path only; LocalABPath stays without it.
    info.DownloadABPath = info.TargetPath = std::to_string(ResVersionCode) + "/" + remotePath + ".ab";
    return info;
}

ResFakeInfo HomeRoomConfigController::MakeInfo(const RoomFolderInfo& folder, const std::string& childFolder) const {
    std::string path = folder.Path + '/' + childFolder, child = LowerCase(childFolder);
    // The qualifier is needed because this MakeInfo hides the one of the base. For the folder
    // "Home/R1" and the child "Room" the result depends on "dummymaterial.ab" and
    // "home/r1/item.ab"; "2DRes" gets no dependencies.
    ResFakeInfo info = ResFamily::MakeInfo(folder.InInitialPacket, path, path);
    if (child == "item" || child == "room") info.DependenciesBundleNames.push_back("dummymaterial.ab");
    if (child == "room") info.DependenciesBundleNames.push_back(LowerCase(folder.Path + "/item.ab"));
    return info;
}

}  // namespace Ferrunkit::Asset
