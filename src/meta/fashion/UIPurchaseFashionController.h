#pragma once
#include "ui/window/UIWindow.h"

// Presents an outfit or a portrait that the player has just got. It is opened with the item's id, and with what is
// called when it closes.
class UIPurchaseFashionController : public UIWindow {
public:
    static bool IsOpen();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    Routine Settle();
    void SetClosable(bool closable);
    void OnClickClose();

    Action _callback;
};
