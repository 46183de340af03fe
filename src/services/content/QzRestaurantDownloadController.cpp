#include "services/content/QzRestaurantDownloadController.h"

#include "services/content/ContentUpdates.h"
#include "services/content/LevelResVisiter.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIManager.h"

using Gameplay::SubSystems::LevelResVisiter;
using Progress = ContentUpdates::Progress;

WINDOW_CLASS(QzRestaurantDownloadController)

void QzRestaurantDownloadController::ShowLackRes(int mapId) {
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
    StartRoutine(Download(args.Get<int>(0)));
}

Routine QzRestaurantDownloadController::Download(int mapId) {
    _isDownloading = true;
    auto content = ContentUpdates::Instance().LoadMap(mapId);
    while (content->State == Progress::Checking || content->State == Progress::Loading) {
        OnDownloading(content->Part);
        co_await NextFrame();
    }
    _isDownloading = false;
    if (LevelResVisiter::Instance().IsMapResReady(mapId)) co_return ShowComplete(true);
    ClickClose();
    LevelResVisiter::Instance().TipDownLoadError();
}

void QzRestaurantDownloadController::ShowComplete(bool isComplete) {
    OnDownloading(isComplete);
    _downloading->SetActive(!isComplete);
    _downloaded->SetActive(isComplete);
}

void QzRestaurantDownloadController::ClickClose() {
    if (_isDownloading) ContentUpdates::Instance().Abort();
    CloseWindowWithinUIMgr(true);
}
