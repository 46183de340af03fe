#pragma once
#include <list>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "assets/download/DownloadInfo.h"
#include "events/common/frame/ModelBase.h"

namespace Activity {

// What a run must have on this machine.
struct ActivityDownInfo {
    std::string ActivityId;
    std::vector<std::string> ActivityRes;  // by the server's names
    Ref<EventModel> Listener;              // which also knows of other files
};

// Knows which runs have all their files, and fetches those of a few at a time. An empty marker beside a file says that
// it has come. What has failed is tried again when somebody asks.
class ResHotUpdate {
public:
    static constexpr size_t MaxDownCount = 3;

    void AddDownloadRes(const ActivityDownInfo& info);
    void RemoveDownloadRes(const std::string& activityId) { _jobs.erase(activityId); }
    void CheckActivityResState();  // of all, with a new look at the disk
    void CheckActivityResState(const std::string& activityId);
    bool IsActivityResourcesDownloaded(const std::string& activityId) const;  // at the last check
    static bool IsActivityBGMResourcesDownloaded(const std::string& activityType);

    void TryPullActivityRes();  // starts the next that waits
    void TryPullActivityRes(const std::string& activityId);
    bool IsDownloading() const { return !_running.empty(); }

    bool IsFileNeedDownload(const std::string& fileName);
    static void DownLoadPost(const std::string& fileName);

protected:
    explicit ResHotUpdate(Component& host) : _host(host) {}

private:
    enum class Outcome { Finished, Failed, NoVersionFile };
    using Downloads = std::vector<Ferrunkit::Asset::DownloadPtr>;

    bool HasAllFiles(const ActivityDownInfo& info);
    Routine Download(ActivityDownInfo info);
    Downloads RequestFiles(const ActivityDownInfo& info);
    void Finish(const ActivityDownInfo& info, Outcome outcome);

    Component& _host;
    std::map<std::string, ActivityDownInfo> _jobs;  // these by activity id
    std::map<std::string, bool> _isDownloaded;
    std::set<std::string> _running;
    std::list<ActivityDownInfo> _waiting;
    std::set<std::string> _filesFound;  // events ask in every frame
};

}  // namespace Activity
