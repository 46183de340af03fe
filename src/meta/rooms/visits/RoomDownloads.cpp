/*
 * Runs room downloads as routines and passes their progress and their end on to delegates. A
 * RoomDownload is itself the listener that DownloadUtils reports to. Single rooms keep one per
 * room id, so a window opened later can take over the reports of a download that still runs. The
 * rooms of an event are joined into one list of files, and their model checks that the rooms are
 * ready before it tells its own listener.
 */
#include "meta/rooms/visits/RoomDownloads.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"

using Gameplay::SubSystems::LevelResVisiter;

void RoomDownload::TellTo(OnProgress onDownloading, OnFinish onFinish) {
    _onDownloading = std::move(onDownloading);
    _onFinish = std::move(onFinish);
}

void RoomDownload::Start(Routine routine) {
    Stop();
    // Set before the routine starts: one that ends at once calls End within the start, and setting
    // the flag afterwards would leave it marked as running.
    _isRunning = true;
    RoutineHandle started = Routines::Start(std::move(routine));
    // A routine that has already ended isn't kept. Its onFinish may have started another download
    // on this object, whose handle must not be overwritten.
    if (started.Running()) _routine = started;
}

// Tells nobody: a stopped download doesn't call onFinish.
void RoomDownload::Stop() {
    _routine.Stop();
    _isRunning = false;
}

void RoomDownload::OnDownloading(float rate) {
    Guarded("showing a room's download", [&] { _onDownloading(rate); });
}

void RoomDownload::End(bool success) {
    // Cleared first, so that a listener that asks or starts anew from within onFinish finds this
    // download over.
    _isRunning = false;
    // Called through a copy, since the listener may call TellTo, which replaces _onFinish in the
    // middle of its own call.
    OnFinish onFinish = _onFinish;
    onFinish(success);
}

// --- Single rooms ---------------------------------------------------------------------------------------------------

void RoomResDownloadUtil::StartDownload(int roomId, RoomDownload::OnProgress onDownloading,
                                        RoomDownload::OnFinish onFinish) {
    // Made on first use. The routine holds its address, which a std::map keeps valid while other
    // rooms are added.
    RoomDownload& download = _downloads[roomId];
    download.TellTo(std::move(onDownloading), std::move(onFinish));
    download.Start(DownloadUtils::DownloadRoomRes(&download, roomId));
}

bool RoomResDownloadUtil::IsRoomDownloading(int roomId, RoomDownload::OnProgress onDownloading,
                                            RoomDownload::OnFinish onFinish) {
    RoomDownload& download = _downloads[roomId];
    // The delegates are taken only if a download runs. On false they are dropped, and the caller
    // has to pass them to StartDownload.
    if (download.IsRunning()) download.TellTo(std::move(onDownloading), std::move(onFinish));
    return download.IsRunning();
}

bool RoomResDownloadUtil::IsRoomResReady(int roomId) { return LevelResVisiter::Instance().IsRoomResReady(roomId); }

void RoomResDownloadUtil::RemoveDownloadTask(int roomId) { _downloads[roomId].Stop(); }

// --- The rooms of an event ------------------------------------------------------------------------------------------

void ActivityRoomModel::Init(std::vector<int> roomIds, RoomDownload::OnProgress onDownloading,
                             RoomDownload::OnFinish onFinish) {
    _roomList = std::move(roomIds);
    _onFinish = std::move(onFinish);
    _download.TellTo(std::move(onDownloading), {this, &ActivityRoomModel::OnFinished});
    _isInited = true;
}

void ActivityRoomModel::ResetAction() {
    _onFinish = nullptr;
    // OnFinished stays attached, so a download that still runs goes on to update _isRoomResReady
    // and to dispatch ACTIVITY_UPDATE.
    _download.TellTo(nullptr, {this, &ActivityRoomModel::OnFinished});
}

DownloadUtils::FileList ActivityRoomModel::GetResAll(const std::vector<int>& roomIds) {
    DownloadUtils::FileList files;
    for (int roomId : roomIds) {
        auto missing = LevelResVisiter::Instance().GetRoomNeedDownloadRes(roomId);
        if (missing) files.insert(files.end(), missing->begin(), missing->end());
    }
    return files;
}

void ActivityRoomModel::TryDownloadRoomRes() {
    if (_isInited && !_isRoomResReady) _download.Start(Fetch());
}

Routine ActivityRoomModel::Fetch() {
    // Without this wait, a list with no missing files would reach End while TryDownloadRoomRes is
    // still on the stack.
    co_await NextFrame();
    DownloadUtils::FileList files = GetResAll(_roomList);
    std::string rooms;
    for (int roomId : _roomList) rooms += Format(" {0}", roomId);
    Ferrunkit::DebugUtil::Log("尝试下载room资源{0}: 是否需要下载{1}", rooms, !files.empty());
    if (files.empty()) co_return _download.End(true);
    co_await DownloadUtils::DownloadRes(&_download, std::move(files));
}

// A room that the tables don't know lacks no file, and still isn't there.
void ActivityRoomModel::OnFinished(bool success) {
    // With two of three rooms ready the result is false even after a good download, and a later
    // TryDownloadRoomRes fetches again.
    _isRoomResReady = success && std::ranges::all_of(_roomList, &RoomResDownloadUtil::IsRoomResReady);
    Ferrunkit::DebugUtil::Log(_isRoomResReady ? "活动下载房间资源完成" : "活动下载房间资源失败");
    if (_isRoomResReady) CommonEvent::DispatchEvent(EventEnum::ACTIVITY_UPDATE);
    RoomDownload::OnFinish onFinish = _onFinish;
    onFinish(_isRoomResReady);
}
