/*
 * Downloads the missing files of requested pictures, one request at a time. Init queues a request,
 * and TryDownloadRoomRes starts the first that lacks something. The downloader's callbacks end in
 * Finish, which tells the requester and moves on to the next. Success and failure alike free the
 * queue, so one failed request doesn't hold up those behind it.
 */
#include "events/coloring/ActivityColorModel.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "events/coloring/Model.h"

using Ferrunkit::DebugUtil;

namespace EventColor {

DownloadUtils::FileList ActivityColorModel::GetResAll(const std::vector<std::string>& pictures) {
    DownloadUtils::FileList files;
    for (const std::string& picture : pictures) {
        auto lacking = Gameplay::SubSystems::LevelResVisiter::Instance().GetColorNeedDownloadRes(picture);
        if (lacking) std::ranges::move(*lacking, std::back_inserter(files));
    }
    return files;
}

void ActivityColorModel::Init(DownColorData request) {
    _downList.push_back(std::move(request));
    TryDownloadRoomRes();
}

bool ActivityColorModel::IsColorResReady() const {
    return _isColorResReady &&
           !std::ranges::count(_downList, Model::Instance().CurrentGroupId, &DownColorData::groupId);
}

void ActivityColorModel::TryDownloadRoomRes() {
    // Finish calls again after each download, so a request that arrives meanwhile just waits in
    // the list.
    if (_isDownloading) return;
    while (!_downList.empty()) {
        _running = std::move(_downList.front());
        _downList.pop_front();
        DownloadUtils::FileList files = GetResAll(_running.colorLevels);
        if (files.empty()) continue;

        std::string names;
        for (const auto& file : files) names += " " + file.Key;
        DebugUtil::LogError("尝试下载Color资源{0}: 是否需要下载{1}", names, !_isColorResReady);
        _isDownloading = true;
        StartRoutine(DownloadUtils::DownloadRes(this, std::move(files)));
        return;
    }
    _isColorResReady = true;
}

void ActivityColorModel::OnDownloading(float rate) {
    DebugUtil::Log("下载Color资源中:{0}", rate);
    _running.onDownloading(rate);
}

void ActivityColorModel::OnDownloadFinished() {
    DebugUtil::Log("活动下载Color资源完成");
    Finish(true);
    CommonEvent::DispatchEvent(EventEnum::ACTIVITY_UPDATE);
}

void ActivityColorModel::OnDownloadResFailed() {
    DebugUtil::Log("活动下载color资源失败");
    Finish(false);
}

void ActivityColorModel::Finish(bool hasCome) {
    _isDownloading = false;
    // _running is emptied and the flag lowered before the callback runs, so the callback may call
    // Init itself. If that starts a download, the call below finds the flag up and returns.
    std::exchange(_running, {}).onFinish(hasCome);
    TryDownloadRoomRes();
}

}  // namespace EventColor
