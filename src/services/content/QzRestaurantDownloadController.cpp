/*
 * A window that downloads the files of one map. ShowLackRes asks the player and opens it with the
 * map id; OnOpenWindow starts the download routine, which reports back through the listener
 * methods. The flag _isDownloading tells ClickClose whether there is still work to stop.
 */
#include "services/content/QzRestaurantDownloadController.h"

#include "app/core/DebugUtil.h"
#include "assets/download/DownloadManager.h"
#include "services/content/LevelResVisiter.h"
#include "services/content/MapDownloadMgr.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIManager.h"

using Gameplay::SubSystems::LevelResVisiter;

WINDOW_CLASS(QzRestaurantDownloadController)

void QzRestaurantDownloadController::ShowLackRes(int mapId) {
    // Takes the id by value, as the player answers after ShowLackRes has returned.
    auto open = [mapId] {
        UIManager::Instance().OpenWindow("Common/QzRestaurantDownload", UIWindowType::PopupTip, {mapId});
    };
    CommonUtils::OpenCommonConfirmWindow({.DescString = "UI_download_resources_tip", .OKCallback = open});
}

void QzRestaurantDownloadController::PrivateAwake() {
    isPlayDefaultOpenAudio = isPlayDefaultCloseAudio = false;
    _downloading = FindObj("BaseBoard/Downloading");
    _downloaded = FindObj("BaseBoard/DownloadComplete");
    _slider = GetItem<Slider>("BaseBoard/Downloading/Slider");
    for (const char* button : {"CloseButton", "DownloadComplete/ButtonGroup/ConfirmButton"}) {
        BindClick(std::string("BaseBoard/") + button, {this, [this](Node&) { ClickClose(); }});
    }
}

void QzRestaurantDownloadController::OnOpenWindow(const Args& args) {
    CommonUtils::TweenOpen(FindObj("BaseBoard"));
    ShowComplete(false);
    _mapId = args.Get<int>(0);
    Ferrunkit::DebugUtil::Log("mapid = {0}", _mapId);
    // Set before the routine starts, so that a failure reported at once could still clear it.
    _isDownloading = true;
    StartRoutine(DownloadUtils::DownloadRes(this, _mapId));
}

void QzRestaurantDownloadController::OnDownloadResFailed() {
    // Cleared first, so that ClickClose merely closes the window and aborts nothing.
    _isDownloading = false;
    ClickClose();
    LevelResVisiter::Instance().TipDownLoadError();
}

void QzRestaurantDownloadController::OnDownloadFinished() {
    if (!LevelResVisiter::Instance().IsMapResReady(_mapId)) return OnDownloadResFailed();  // there is no such hotel
    _isDownloading = false;
    ShowComplete(true);
}

void QzRestaurantDownloadController::ShowComplete(bool isComplete) {
    // The bool becomes the bar's value: 0 is empty, 1 is full.
    OnDownloading(isComplete);
    _downloading->SetActive(!isComplete);
    _downloaded->SetActive(isComplete);
}

void QzRestaurantDownloadController::ClickClose() {
    if (_isDownloading) {
        // The routine is stopped before the downloads are aborted, so that it can't go on to
        // report the abort as a failure.
        StopRoutines();
        MapDownloadMgr::Instance().RemoveTask(std::to_string(_mapId));
        Ferrunkit::Asset::DownloadManager::Instance().AbortAllDownloadTask();
    }
    CloseWindowWithinUIMgr(true);
}
