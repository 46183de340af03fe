#pragma once
#include "ui/window/UIWindow.h"

// Explains what helps in a level, and how many fragments of each the player has.
class UIPropsDescriptionController : public UIWindow {
public:
    static void Open(const std::string& from);  // "level" or "level_help", for analytics

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
};
