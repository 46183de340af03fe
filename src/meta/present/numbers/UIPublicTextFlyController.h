#pragma once
#include "ui/window/UIWindow.h"

// Short texts that float up the screen. The window closes itself after the last one.
class UIPublicTextFlyController : public UIWindowController {
public:
    static void Popup(const std::string& /*msg*/) {}  // players see no such hints
    void ShowText(const std::string& msg);            // at most 10 in one window

private:
    void PrivateAwake() override;
    Ref<Node> _template;
    RoutineHandle _lateClose;
    int _count = 0;
};
