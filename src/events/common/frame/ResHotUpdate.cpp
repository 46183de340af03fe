/*
 * Brings a run's missing files to this machine and judges from the disk whether they are complete.
 * A run that is added gets a job and a flag; if something is missing, a copy of the job joins the
 * waiting list and a routine downloads it as soon as a place is free. Each routine ends in Finish,
 * which checks all flags anew, tells the listener and starts the next waiting run. Success is
 * never taken from the download's outcome: the flags follow the markers and the listener's own
 * list of missing files.
 */
#include "events/common/frame/ResHotUpdate.h"

#include <algorithm>
#include <memory>
#include <optional>

#include "assets/download/BundleDownloads.h"
#include "assets/download/DownloadManager.h"
#include "assets/versions/VersionManager.h"
#include "engine/data/Files.h"
#include "events/common/frame/ActivityMusic.h"
#include "events/common/frame/Utils.h"

namespace Asset = Ferrunkit::Asset;

namespace Activity {

// --- Markers --------------------------------------------------------------------------------------------------------

static bool IsBelowDownloads(const std::string& path) { return !Files::Path(Folder::Downloads, path).empty(); }

// "ui_easter_0123_x.ab" has the marker "ui/easter.ab.0123". "" for a name that is none, or leads out of the folder.
static std::string MarkerOf(const std::string& fileName) {
    // For the example, the steps give "ui_easter_0123_x", "ui_easter_0123", "ui_easter.ab.0123"
    // and "ui/easter.ab.0123". The minimum keeps the subtraction from wrapping round when a name
    // has fewer than three characters.
    std::string path = fileName.substr(0, fileName.size() - std::min<size_t>(fileName.size(), 3));
    // Both searches below need an underscore to find; with fewer than two, one would return npos
    // and the string call would throw.
    if (std::ranges::count(path, '_') < 2) return "";
    path.resize(path.rfind('_'));
    path.replace(path.rfind('_'), 1, ".ab.");
    std::ranges::replace(path, '_', '/');
    return IsBelowDownloads(path) ? path : "";
}

// Only a file that is there is remembered, so a missing one is looked up again at each call and
// noticed once its marker exists. A name without a marker counts as missing for good, which keeps
// its run incomplete.
bool ResHotUpdate::IsFileNeedDownload(const std::string& fileName) {
    if (_filesFound.contains(fileName)) return false;
    std::string marker = MarkerOf(fileName);
    if (marker.empty() || !Files::Has(Folder::Downloads, marker)) return true;
    _filesFound.insert(fileName);
    return false;
}

void ResHotUpdate::DownLoadPost(const std::string& fileName) {
    std::string marker = MarkerOf(fileName);
    if (marker.empty() || Files::Has(Folder::Downloads, marker)) return;
    Files::Write(Folder::Downloads, marker, "");
    Utils::L("ActivityResHotUpdate DownLoadPost : {0}", marker);
}

// --- Who has what ---------------------------------------------------------------------------------------------------

void ResHotUpdate::AddDownloadRes(const ActivityDownInfo& info) {
    // The job must be stored before the pull, which looks it up by id. Adding the same id again
    // replaces the job.
    _jobs[info.ActivityId] = info;
    _isDownloaded[info.ActivityId] = HasAllFiles(info);
    if (!_isDownloaded[info.ActivityId]) TryPullActivityRes(info.ActivityId);
}

// The listener's list holds what is still missing, so it has to be empty. A run without any names
// depends on that list alone.
bool ResHotUpdate::HasAllFiles(const ActivityDownInfo& info) {
    return std::ranges::none_of(info.ActivityRes, [this](auto& name) { return IsFileNeedDownload(name); }) &&
           info.Listener->GetOtherResFiles().empty();
}

void ResHotUpdate::CheckActivityResState() {
    // Without this, files found earlier would still count as present after their markers had gone.
    _filesFound.clear();
    for (auto& [id, isDownloaded] : _isDownloaded) CheckActivityResState(id);
}

void ResHotUpdate::CheckActivityResState(const std::string& activityId) {
    auto flag = _isDownloaded.find(activityId);
    if (flag == _isDownloaded.end()) return;
    auto job = _jobs.find(activityId);
    // RemoveDownloadRes erases the job but leaves the flag, so a removed run turns false here at
    // the next check. The warning comes only on the change from true to false, not at each later
    // check.
    bool hasJob = job != _jobs.end(), hasAll = hasJob && HasAllFiles(job->second);
    if (flag->second && !hasAll) {
        Utils::W(hasJob ? "活动资源变更警告: 发现活动资源发生变更,{0}" : "活动资源变更警告: 活动已关闭或结束{0}",
                 activityId);
    }
    flag->second = hasAll;
}

bool ResHotUpdate::IsActivityResourcesDownloaded(const std::string& activityId) const {
    auto flag = _isDownloaded.find(activityId);
    return !activityId.empty() && flag != _isDownloaded.end() && flag->second;
}

bool ResHotUpdate::IsActivityBGMResourcesDownloaded(const std::string& activityType) {
    return !ActivityBGMDownLoad::Model::HasMusic(activityType) || ActivityBGMDownLoad::Model::IsResReady();
}

// --- The queue ------------------------------------------------------------------------------------------------------

void ResHotUpdate::TryPullActivityRes(const std::string& activityId) {
    // The same run may be queued more than once. A second entry is passed over while the first is
    // running, and dropped once the flag is true.
    auto job = _jobs.find(activityId);
    if (job == _jobs.end()) return;
    _waiting.push_back(job->second);
    TryPullActivityRes();
}

void ResHotUpdate::TryPullActivityRes() {
    // One call starts one run at most. With three running, a fourth waits until Finish has taken
    // one out and calls this again.
    if (_running.size() >= MaxDownCount) return;
    _waiting.remove_if([this](auto& info) { return IsActivityResourcesDownloaded(info.ActivityId); });
    auto next = std::ranges::find_if(_waiting, [this](auto& info) { return !_running.contains(info.ActivityId); });
    if (next == _waiting.end()) return;
    ActivityDownInfo info = std::move(*next);
    _waiting.erase(next);
    // Entered before the routine starts, so that another call can't start the same run twice.
    _running.insert(info.ActivityId);
    _host.StartRoutine(Download(std::move(info)));
}

// Names and ids come from a server, and become paths here and there.
static bool HasSoundNames(const ActivityDownInfo& info) {
    // One bad name fails the whole run before anything is requested.
    for (const std::string& name : info.ActivityRes) {
        if (!MarkerOf(name).empty() && IsBelowDownloads(info.ActivityId + '/' + name)) continue;
        Utils::E("can not download : {0}/{1}", info.ActivityId, name);
        return false;
    }
    return true;
}

// The job is taken by value because the routine lives on after its caller has returned.
Routine ResHotUpdate::Download(ActivityDownInfo info) {
    // Even a refused name is reported only after this wait, not from inside the call that queued
    // the run.
    co_await EndOfFrame();
    if (!HasSoundNames(info)) co_return Finish(info, Outcome::Failed);

    // Empty means no answer yet, otherwise it holds the result. It is shared, so the callback can
    // still write to it if the routine has gone.
    auto hasLists = std::make_shared<std::optional<bool>>();
    Asset::VersionManager::Instance().LoadVersionFile([hasLists](bool isLoaded) { *hasLists = isLoaded; });
    while (!hasLists->has_value()) co_await EndOfFrame();
    if (!**hasLists) co_return Finish(info, Outcome::NoVersionFile);

    Asset::BundleDownloads downloads(RequestFiles(info));
    while (downloads.IsRunning()) {
        info.Listener->OnDownloading(downloads.Rate());
        co_await EndOfFrame();
    }
    Finish(info, downloads.HasFailed() ? Outcome::Failed : Outcome::Finished);
}

static bool HasCome(const Asset::DownloadInfo& file) {
    if (file.Result == Asset::DownloadResult::Success) return true;
    if (file.Result != Asset::DownloadResult::ForceAbort) Utils::E("can not download : {0}", file.Url);
    return false;
}

static void KeepOtherFile(const Asset::DownloadInfo& file) {
    if (HasCome(file)) Asset::VersionManager::Instance().RefreshRemoteToLocal({file.FileName});
}

// Files already here are skipped, so a repeated attempt asks only for the rest.
ResHotUpdate::Downloads ResHotUpdate::RequestFiles(const ActivityDownInfo& info) {
    auto& manager = Asset::DownloadManager::Instance();
    Downloads downloads;
    for (const std::string& name : info.ActivityRes) {
        if (!IsFileNeedDownload(name)) continue;
        // The name is copied, since the callback may run after the loop has moved on.
        auto mark = [name](const Asset::DownloadInfo& file) {
            if (HasCome(file)) DownLoadPost(name);
        };
        downloads.push_back(manager.DownloadInSeconds(info.ActivityId, name, Asset::ActivityResType::Activity, mark));
    }
    for (const auto& file : info.Listener->GetOtherResFiles()) {
        downloads.push_back(manager.DownloadInSeconds(file.Key, file.Md5, &KeepOtherFile));
    }
    return downloads;
}

void ResHotUpdate::Finish(const ActivityDownInfo& info, Outcome outcome) {
    // The order matters: the place is freed first, then the flags are renewed, so the listener
    // already sees the new state when it is called. The next run starts last.
    _running.erase(info.ActivityId);
    CheckActivityResState();
    Guarded("the end of an event's download", [&] {
        if (outcome == Outcome::Finished) info.Listener->OnDownloadFinished();
        if (outcome == Outcome::Failed) info.Listener->OnDownloadResFailed();
        if (outcome == Outcome::NoVersionFile) info.Listener->OnDownloadVersionFileFailed();
    });
    TryPullActivityRes();
}

}  // namespace Activity
