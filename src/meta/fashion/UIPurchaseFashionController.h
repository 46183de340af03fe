#pragma once
#include <deque>

#include "ui/window/UIWindow.h"

// Presents an outfit or a portrait that the player has just got. It is opened with the item's id, and with what is
// called when it closes. What comes while another one is shown is shown after that.
class UIPurchaseFashionController : public UIWindow {
public:
    static bool IsOpen();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void ShowFirst();
    Routine Settle();
    void SetClosable(bool closable);
    void OnClickClose();

    std::deque<int> _items;  // that are still to be seen, beginning with the one that is shown
    Action _callback;
};
