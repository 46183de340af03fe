#pragma once
#include "ui/window/UIWindow.h"

// Covers the screen while one scene makes way for another. Until it has opened again nothing can be touched.
class UITransitionController : public UIWindowController {
public:
    static void Show();

private:
    void PrivateAwake() override {}
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    Routine OpenLater();
};
