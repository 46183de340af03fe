#pragma once
#include "ui/window/UIWindow.h"

// Shows styles of furniture of the current room that are on their way.
class UIDeliveryPanelController : public UIWindow {
public:
    static void Show(std::vector<std::string> styleIds, Action onClose = nullptr);  // such as "300101_2"

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void Scroll(float direction);

    Action _onClose;
};
