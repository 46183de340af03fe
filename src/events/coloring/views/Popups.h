#pragma once
#include "events/common/views/EventWindow.h"

namespace EventColor {

// The daily invitation. It stays until the screen is covered, so that no other popup of home comes in between.
class UINotice : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventColor/UIEnterPanel";
    static void Open();
    UINotice();

private:
    void Bind() override;
    void Show(const Args&) override;
    void OnClickOk();
};

// Offers to fetch the pictures that are missing.
class UIDownload : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventColor/UIDownload";
    // The first call comes when the player closes it, the second when the download has ended.
    static void Open(Action closeCall = nullptr, Delegate<void(bool)> finishCall = nullptr);
    UIDownload();

private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnClose() override;
    void OnCloseWindow(bool destroy) override;
    void OnClickDownload();
    void OnDownload(float rate);
    void OnDownloadFinish(bool haveCome);
    void Say(const char* text);

    Action _closeCall;
    Delegate<void(bool)> _finishCall;
};

// Sells pigment for a video or for diamonds.
class UIWatchAd : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventColor/UIWatchAd";
    static void Open();
    UIWatchAd();

private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void Tick(float) override { ShowVideo(); }
    void ShowOwned();
    void ShowVideo();
    void Watch();
    void OnWatched();
    void Tell(const char* text);
    void Buy();
};

}  // namespace EventColor
