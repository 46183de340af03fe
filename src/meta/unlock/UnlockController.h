#pragma once
#include "ui/window/UIWindow.h"

// Shows a hotel, and how many of the keys that open it the player has. Opened with those held, those needed, the map.
class UnlockController : public UIWindow {
public:
    static constexpr const char* AssetPath = "Common/Unlock";

    static Ref<UnlockController> Open(const Args& args, Action onClosed = nullptr);

    Action CloseAction;

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void CloseButtonClick();
    void CloseAndShowHome();
    void OnFaded();
};
