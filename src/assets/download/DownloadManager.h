#pragma once
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "app/core/Manager.h"
#include "assets/download/DownloadInfo.h"
#include "engine/data/OrderedMap.h"

namespace Ferrunkit::Asset {

class BreakPointDownloader;

// Fetches files from the content server into the folder for downloads, a few at a time, and tries again what fails.
class DownloadManager : public Manager<DownloadManager> {
public:
    static constexpr const char* TypeName = "Ferrunkit.Asset.DownloadManager";

    void SetMaxDownloadsCount(int count);

    // A bundle by its name in the server's list; a live event's file by the name that the server gives; any file of a
    // folder on the server. The download begins with the next frame.
    using Callback = DownloadInfo::Callback;
    DownloadPtr DownloadInSeconds(const std::string& fileName, const std::string& md5, Callback onComplete);
    DownloadPtr DownloadInSeconds(const std::string& directory, const std::string& serverName, ActivityResType type,
                                  Callback onComplete);
    DownloadPtr DownloadInSeconds(const std::string& directory, const std::string& fileName, const std::string& md5,
                                  Callback onComplete, Delegate<void(int64_t, int64_t)> onProgress);

    // Ends all with ForceAbort, which they hear in the next frame. What has come of them is used another time.
    void AbortAllDownloadTask();
    void AbortDownload(const DownloadPtr& record);        // others who want the same file go on
    void AbortDownloadTask(const std::string& fileName);  // for all who want it
    void StopAllDownloadTask() { AbortAllDownloadTask(); }

    // Those whose file isn't there yet with this MD5.
    static OrderedMap<std::string, std::string> FiterUpdateFiles(const OrderedMap<std::string, std::string>& files);

private:
    struct DownloadingTask {
        std::shared_ptr<BreakPointDownloader> Downloader;
        std::vector<DownloadPtr> Records;  // the first is the downloader's; the others want the same file
    };

    void OnFrame() override;
    DownloadPtr Queue(DownloadInfo info);
    void StartTask(const DownloadPtr& record);
    void EndTask(const std::string& fileName, bool mayTryAgain);

    int _maxDownloads = 4;
    std::deque<DownloadPtr> _pendingDownloads;
    std::map<std::string, DownloadingTask> _downloadingTasks;  // by file name
    std::vector<DownloadPtr> _aborted;                         // who don't know it yet
};

}  // namespace Ferrunkit::Asset
