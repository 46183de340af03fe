#pragma once
#include "meta/levelui/LevelDialog.h"

// The player has too few stars for a piece of decoration, and is shown the way to more. Its argument, if any, is the
// ClickAction of its Play button. In the challenge cup both windows speak of the cup's coins.
class UILackOfStarController : public LevelDialog {
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void DefaultCloseEvent();
};

// What stars are for, and where they come from.
class UILackOfStarHelpController : public LevelDialog {
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
};
