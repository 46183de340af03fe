#include "ui/window/UIWindow.h"

namespace {

// Stands in for what the game doesn't have yet.
class UIInDevelopingController : public UIWindowController {
    void PrivateAwake() override {
        BindClick("BtnClose", {this, [this](Node&) { CloseWindowWithinUIMgr(true); }});
    }
};
WINDOW_CLASS(UIInDevelopingController)

}  // namespace
