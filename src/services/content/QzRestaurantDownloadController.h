#pragma once
#include "ui/window/UIWindow.h"

// Downloads a hotel and shows how far it is. Closing it ends the download.
class QzRestaurantDownloadController : public UIWindow {
public:
    static void ShowLackRes(int mapId);  // asks the player first

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    Routine Download(int mapId);
    void OnDownloading(float part) { _slider->SetValue(part); }
    void ShowComplete(bool isComplete);
    void ClickClose();

    Ref<Node> _downloading, _downloaded;
    Ref<Slider> _slider;
    bool _isDownloading = false;
};
