/*
 * Downloads resource files one after another and feeds the queue with what the player's room
 * needs. AutoResDownloader looks at the current room every five seconds and hands its files to a
 * SingleResDownloader, whose own routine starts the front file when none is under way.
 * OnDownloadComplete then takes that file out of the queue, or puts it at the end for another try.
 */
#include "services/unused/ResDownloaders.h"

#include "app/core/DebugUtil.h"
#include "assets/download/DownloadManager.h"
#include "assets/download/DownloadRecorder.h"
#include "assets/versions/VersionManager.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "save/Save.h"
#include "services/content/NetworkSubSystem.h"

using namespace Ferrunkit::Asset;
using Ferrunkit::DebugUtil;

namespace Gameplay::SubSystems {

static constexpr float UpdateInterval = 5;  // seconds

// A second call while the routine runs replaces the callback and sets the count back, but keeps
// the queue and the file under way.
void SingleResDownloader::StartWork(Callback onComplete) {
    DebugUtil::Log("{0}, StartWork.", "SingleResDownloader");
    _finishedCount = 0;
    _onComplete = std::move(onComplete);
    if (!_worker.Running()) _worker = Routines::Start(Work(), nullptr, *this);
}

void SingleResDownloader::EndWork() {
    DebugUtil::Log("{0}, EndWork.", "SingleResDownloader");
    _worker.Stop();
    _waitingQueue.clear();
    _downloadInfo = nullptr;
    _onComplete = nullptr;
    _finishedCount = 0;
}

// The file under way still stands in the queue and is counted there: with 2 finished, 2 queued and
// the front one at 0.5, the result is 2.5 / 4 = 0.625.
float SingleResDownloader::GetProcess() const {
    float all = float(_finishedCount) + float(_waitingQueue.size());
    float running = _downloadInfo && !_downloadInfo->IsFinished ? _downloadInfo->CurrProgress : 0;
    return all == 0 ? 1 : (float(_finishedCount) + running) / all;
}

Routine SingleResDownloader::Work() {
    // The wait stands in the loop's head so that continue passes through it too; otherwise an
    // empty queue would spin within one frame.
    for (;; co_await NextFrame()) {
        if (_waitingQueue.empty() || (_downloadInfo && !_downloadInfo->IsFinished)) continue;
        FileInfo file = _waitingQueue.front().File;
        DebugUtil::Log("{0}, start download file, name = {1}, md5 = {2}", "SingleResDownloader", file.Key, file.Md5);
        DownloadRecorder::Instance().Start(file.Key);
        auto onComplete = [this, file](const DownloadInfo& info) { OnDownloadComplete(file, info); };
        _downloadInfo = DownloadManager::Instance().DownloadInSeconds(file.Key, file.Md5, {this, onComplete});
    }
}

void SingleResDownloader::OnDownloadComplete(const FileInfo& file, const DownloadInfo& info) {
    bool isThere = info.Result == DownloadResult::Success;
    if (isThere) {
        DebugUtil::Log("{0}, download file success, name = {1}, save path = {1}", "SingleResDownloader", info.FileName);
    } else {
        DebugUtil::Log("{0} download file fail, name = {1}, result = {2}", "SingleResDownloader", info.FileName,
                       int(info.Result));
    }
    // EndWork may have emptied the queue during the download, so the front is matched by its MD5
    // before it is removed.
    if (!_waitingQueue.empty() && _waitingQueue.front().File.Md5 == info.FileMd5) {
        Info done = std::move(_waitingQueue.front());
        _waitingQueue.pop_front();
        // TryTimes counts further tries: with 1, the first failure leaves 0 and the file goes to
        // the end, the second leaves -1 and it is given up. Files given up count as finished, so
        // they don't hold back the progress. A failure that is tried again returns before
        // _onComplete.
        if (!isThere && --done.TryTimes >= 0) {
            DebugUtil::Log("{0} download file fail, name = {1}, try again", "SingleResDownloader", info.FileName);
            return _waitingQueue.push_back(std::move(done));
        }
        ++_finishedCount;
    }
    _onComplete(info);
    if (isThere) VersionManager::Instance().RefreshRemoteToLocal(file.Group, file.Key);
}

// --- In the background -----------------------------------------------------------------------------------------------

void AutoResDownloader::StartWork() {
    if (StopAutoDownload) return;
    _downloader.StartWork();
    if (!_worker.Running()) _worker = Routines::Start(UpdateQueue(), nullptr, *this);
}

void AutoResDownloader::EndWork() {
    if (StopAutoDownload) return;
    _downloader.EndWork();
    _worker.Stop();
    _rooms.clear();
}

Routine AutoResDownloader::UpdateQueue() {
    for (;; co_await Seconds(UpdateInterval)) {
        Ref<Room> shown = RoomManager::HasInstance() ? RoomManager::Instance().CurrentInRoom() : nullptr;
        int room = shown ? shown->Id() : int(Save::Home().CurrentRoom);
        // The insertion stands last, so a room is noted as seen only when the network may be used;
        // until then it is looked at again in the next round.
        if (!NetworkSubSystem::Instance().UseNetwork() || room <= 0 || !_rooms.insert(room).second) continue;
        DebugUtil::Log("{0}._TryRoomEnterQueue, room id = {1}", "AutoResDownloader", room);
        auto files = LevelResVisiter::Instance().GetRoomNeedDownloadRes(room);
        for (auto& file : files.value_or(LevelResVisiter::FileList())) {
            DebugUtil::Log("{0}, waiting queue enter: file name = {1}, md5 = {2}", "AutoResDownloader", file.Key,
                           file.Md5);
            _downloader.AddDownloadRes(file);
        }
    }
}

}  // namespace Gameplay::SubSystems
