#pragma once
#include "ui/window/UIWindow.h"

// Follows the download of a feature's room, and goes in when that is complete. A feature derives its own and opens it:
//   UIManager::Instance().OpenWindow<UIDownload>(RoomDownloadWindow::Path, UIWindowType::PopupTip);
class RoomDownloadWindow : public UIWindow {
public:
    static constexpr const char* Path = "TarvikUI/ChallengeCup/UIDownload";
    enum class State { NeedDownload, Downloading, Downloaded };

protected:
    // It goes in at a change to Downloaded: one that starts from there stays open over a room that lacks nothing.
    explicit RoomDownloadWindow(State start) : _status(start) {}

    virtual State CurrentState() const = 0;
    virtual float Progress() const = 0;  // 0 to 1
    virtual void TryDownload() = 0;
    virtual void EnterRoom() = 0;

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void Tick(float seconds) override;
    void Show(State state);
    void OnClickClose();

    State _status;  // in the frame before
    bool _isClosing = false;
};
