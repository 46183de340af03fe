/*
 * Takes apart the name that the server gives a live event's file, to get the local name, the MD5
 * and the address.
 */
#include "assets/download/DownloadInfo.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/FilePathTools.h"

namespace Ferrunkit::Asset {

DownloadInfo DownloadInfo::ByServerName(const std::string& directory, const std::string& serverName,
                                        ActivityResType type) {
    DownloadInfo info;
    // The last three characters go unchecked, as the ending; min keeps shorter names from wrapping
    // below 0.
    std::string path = serverName.substr(0, serverName.size() - std::min<size_t>(serverName.size(), 3));
    auto takeLast = [&] {
        // Without a "_" npos + 1 is 0, so the whole rest is returned and path becomes empty.
        size_t mark = path.rfind('_');
        std::string last = path.substr(mark + 1);
        path.resize(mark == path.npos ? 0 : mark);
        return last;
    };
    info.FileMd5 = takeLast();
    takeLast();
    // Every "_" left is a folder's border: "ui_main_home" becomes "ui/main/home".
    for (char& c : path) c = c == '_' ? '/' : c;
    info.FileName = path + ".ab";

    const char* folder = type == ActivityResType::Bundle ? "bundles" : "activities";
    // Url stays empty here, and BreakPointDownloader ends such a record at once, without retries.
    if (type == ActivityResType::Non) {
        DebugUtil::LogError("DownloadInfo Error:{0}", "Non");
    } else {
        info.Url = FilePathTools::AssetBundleDownloadPath() + '/' + folder + '/' + directory + '/' + serverName;
    }
    return info;
}

}  // namespace Ferrunkit::Asset
