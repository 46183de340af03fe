/*
 * Downloads lists of files, or all that a hotel or room lacks, and reports to a listener. The
 * public functions only describe a job; Run carries each one out, from loading the version lists
 * through the download to one of the final calls. Jobs for a hotel or a room first end the protect
 * mode. A registered MapKeeper uses the same path, without a listener, to fetch a hotel ahead of
 * need.
 */
#include "services/content/DownloadUtils.h"

#include <functional>
#include <memory>
#include <optional>

#include "app/core/DebugUtil.h"
#include "assets/download/BundleDownloads.h"
#include "assets/versions/VersionManager.h"
#include "net/APIManager.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/HotelMapModel.h"
#include "services/content/MapDownloadMgr.h"

using Ferrunkit::Asset::BundleDownloads;
using Ferrunkit::Asset::VersionManager;
using Ferrunkit::Network::API::APIManager;
using Gameplay::SubSystems::LevelResVisiter;

namespace DownloadUtils {

namespace {

// What sets one download apart from another. Listener may be null, and a MapId of 0 means that the
// job isn't for a whole hotel.
struct Job {
    DownloadingListener* Listener;
    std::function<std::optional<FileList>()> FindFiles;  // once the server's list is there
    int MapId = 0;                                       // of a job for a whole hotel
    bool AbortsWhenStopped = false;
};

// Takes the place of a null listener, so that Run can report without checking each time.
struct NoListener final : DownloadingListener {
    void OnDownloadResFailed() override {}
    void OnDownloadFinished() override {}
    void OnDownloading(float) override {}
};

Routine Run(Job job) {
    NoListener nobody;
    DownloadingListener& listener = job.Listener ? *job.Listener : nobody;
    auto hasLists = std::make_shared<std::optional<bool>>();  // the answer may come when nobody waits any more
    VersionManager::Instance().LoadVersionFile([hasLists](bool isLoaded) { *hasLists = isLoaded; });
    while (!hasLists->has_value()) co_await EndOfFrame();
    if (!**hasLists) co_return listener.OnDownloadVersionFileFailed();

    OrderedMap<std::string, std::string> md5s;
    // FindFiles is called only now, with the lists loaded. An empty answer counts as nothing
    // missing.
    for (auto& file : job.FindFiles().value_or(FileList())) md5s.Set(file.Key, file.Md5);
    // The network is asked for only if there is something to fetch, so a complete place finishes
    // offline too.
    if (!md5s.empty() && !APIManager::Instance().HasNetwork()) co_return listener.OnDownloadResFailed();
    BundleDownloads downloads(md5s);
    // Declared after downloads and so destroyed before it, which lets it still abort them when the
    // routine is stopped midway. After an ordinary end nothing is running and it does nothing.
    Hold wanted([&] {
        if (job.AbortsWhenStopped && downloads.IsRunning()) downloads.Abort();
    });
    while (downloads.IsRunning()) {
        listener.OnDownloading(downloads.Rate());
        co_await EndOfFrame();
    }
    if (downloads.HasFailed()) co_return listener.OnDownloadResFailed();

    // Also reached when the hotel lacked nothing, so its task is removed in that case too.
    if (job.MapId > 0) {
        MapDownloadMgr::Instance().RemoveTask(std::to_string(job.MapId));
        ZovuzAD::SendGameEvent("GAME_EVENT_MAPDOWNLOAD_SUCCEED", std::to_string(job.MapId));
    }
    listener.OnDownloadFinished();
}

// A new player's list is the one that came with the game, and only the server's knows all that a place lacks.
Routine RunByServersList(Job job) {
    // Has to happen before Run loads the lists, or the job would be worked out from the list that
    // came with the game.
    if (VersionManager::Instance().ProtectMode()) VersionManager::Instance().EndProtect();
    return Run(std::move(job));
}

bool FetchAhead(int mapId) {
    // True is returned only when a download was started, not when the hotel is ready or the
    // network is missing.
    if (LevelResVisiter::Instance().IsMapResReady(mapId) || !APIManager::Instance().HasNetwork()) return false;
    Ferrunkit::DebugUtil::Log("map {0} is fetched before it is needed", mapId);
    Routines::Start(DownloadRes(nullptr, mapId));
    return true;
}
const Registered<MapKeeper> NAMELESS{{.Fetch = &FetchAhead}};

}  // namespace

Routine DownloadRes(DownloadingListener* listener, FileList files) {
    // The files are given, so protect mode is left as it is. Stopping this routine doesn't abort
    // the downloads.
    return Run({listener, [files = std::move(files)] { return files; }});
}

Routine DownloadResUntilStopped(DownloadingListener* listener, FileList files) {
    return Run(
        {.Listener = listener, .FindFiles = [files = std::move(files)] { return files; }, .AbortsWhenStopped = true});
}

Routine DownloadRes(DownloadingListener* listener, int mapId) {
    // The id is captured by value, because the function runs long after this one has returned. It
    // is also passed as MapId, for the steps that end a hotel's job.
    return RunByServersList(
        {listener, [=] { return LevelResVisiter::Instance().GetMapNeedDownloadRes(mapId); }, mapId});
}

Routine DownloadRoomRes(DownloadingListener* listener, int roomId) {
    // MapId stays 0, so a room's download neither removes a map's task nor sends the map event.
    return RunByServersList({listener, [=] { return LevelResVisiter::Instance().GetRoomNeedDownloadRes(roomId); }});
}

}  // namespace DownloadUtils
