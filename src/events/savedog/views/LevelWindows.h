#pragma once
#include "ui/window/UIWindow.h"

// The windows before, over and after a level. Each is opened with the level's id.
namespace SaveDog {

// Lies over the level: what to do, then the countdown.
class UISaveDogMain : public UIWindowController {
public:
    static constexpr const char* Path = "TarvikUI/SaveDog/SaveDogMain";
    static void Open(int levelId);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void Tick(float seconds) override;
    void OnBackClick();
    void OnRetryClick();
    void OnGameRetry() { ShowCountdown(false); }
    void ShowCountdown(bool isShown);

    int _level = 0;
    Ref<Node> _goClose, _goText;
    Ref<Label> _textTime;
};

// The dog has lasted.
class UISaveDogVictory : public UIWindowController {
public:
    static constexpr const char* Path = "TarvikUI/SaveDog/SaveDogVictory";
    static void Open(int levelId);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void Close();

    float _time = 0;
    Ref<Node> _itemGroup;
};

// It hasn't.
class UISaveDogFailed : public UIWindowController {
public:
    static constexpr const char* Path = "TarvikUI/SaveDog/SaveDogFailed";
    static void Open(int levelId);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void Retry();
    void Exit();

    int _level = 0;
    Ref<Node> _goSkip;
};

// The card of a level that has been cleared.
class UISaveDogCleared : public UIWindowController {
public:
    static constexpr const char* Path = "TarvikUI/SaveDog/SaveDogCleared";
    static void Open(int levelId);

protected:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;

private:
    void OnPlayClick();

    int _id = 0;
    Ref<Label> _textTitle;
};

// The same with what the first clear pays.
class UISaveDogNotCleared : public UISaveDogCleared {
public:
    static constexpr const char* Path = "TarvikUI/SaveDog/SaveDogNotCleared";
    static void Open(int levelId);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;

    Ref<Node> _rewards;
};

}  // namespace SaveDog
