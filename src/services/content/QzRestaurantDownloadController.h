#pragma once
#include "services/content/DownloadUtils.h"
#include "ui/window/UIWindow.h"

// Downloads a hotel and shows how far it is. Closing it ends the download.
class QzRestaurantDownloadController : public UIWindow, DownloadingListener {
public:
    static void ShowLackRes(int mapId);  // asks the player first

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnDownloadResFailed() override;
    void OnDownloadFinished() override;
    void OnDownloading(float part) override { _slider->SetValue(part); }
    void ShowComplete(bool isComplete);
    void ClickClose();

    Ref<Node> _downloading, _downloaded;
    Ref<Slider> _slider;
    int _mapId = 0;
    bool _isDownloading = false;
};
