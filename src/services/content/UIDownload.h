#pragma once
#include "services/content/DownloadUtils.h"
#include "ui/window/UIWindow.h"

// Downloads a list of files before the player's eyes, and offers another try after a failure.
class UIDownload : public UIWindow, DownloadingListener {
public:
    static constexpr const char* Path = "HotelUI/UIDownload";

    // The callback hears true when all have come; false when the player gives up, or when there are no files.
    static void Open(DownloadUtils::FileList files, Delegate<void(bool)> callback, bool autoStart = true);

private:
    enum class Status { NeedDownload, Downloading, Finished };

    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void OnClickDownload();
    void OnClickClose();
    void SetStatus(Status status);

    void OnDownloadVersionFileFailed() override;
    void OnDownloadResFailed() override;
    void OnDownloadFinished() override;
    void OnDownloading(float rate) override;

    Ref<Label> _textDesc, _textProgress;
    Ref<Node> _downloadButton;
    Ref<Slider> _slider;
    DownloadUtils::FileList _files;
    Delegate<void(bool)> _callback;
};
