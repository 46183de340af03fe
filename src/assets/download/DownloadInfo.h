#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Delegate.h"

namespace Ferrunkit::Asset {

enum class DownloadResult {
    Unknown = -1,
    Success,
    Failed,  // refused by the server, or not to be written here
    TimeOut,
    ServerUnreachable,
    Md5Error,
    ForceAbort  // the game wanted it no longer
};

enum class ActivityResType { Non = -1, Activity, Bundle };  // which folder of the server a live event's file is in

// One wanted file. Whoever wants it keeps the record and can look how far it has come.
struct DownloadInfo {
    using Callback = Delegate<void(const DownloadInfo&)>;

    std::string FileName;  // below the folder for downloads
    std::string FileMd5, Url;
    Callback OnComplete;                                                 // once, however it ends
    Delegate<void(int64_t downloaded, int64_t total)> OnProgressChange;  // bytes

    int64_t DownloadSize = 0, DownloadedSize = 0;
    float CurrProgress = 0;
    int Retry = 3;  // how many times more it may be tried
    bool IsFinished = false;
    DownloadResult Result = DownloadResult::Unknown;

    std::string TempName() const { return FileName + ".temp"; }  // where it grows until it is whole

    // A live event's file by the name that the server gives: "ui_easter_v3_0123.ab" is "ui/easter.ab" with the MD5
    // 0123; the version before that doesn't matter.
    static DownloadInfo ByServerName(const std::string& directory, const std::string& serverName, ActivityResType type);
};
using DownloadPtr = std::shared_ptr<DownloadInfo>;

}  // namespace Ferrunkit::Asset
