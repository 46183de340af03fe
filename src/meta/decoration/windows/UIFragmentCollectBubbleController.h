#pragma once
#include "ui/window/UIWindow.h"

// How many fragments of each booster the player has, of those that make a whole one.
class UIFragmentCollectBubbleController : public UIWindowController {
public:
    void SetRootPosition(Vec3 world) { GetItem("Root")->SetPosition(world); }

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
};
