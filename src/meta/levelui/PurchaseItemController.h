#pragma once
#include "meta/levelui/PurchaseDialog.h"

// Sells a booster, or any item, that the player lacks. Its argument is the item's id.
class PurchaseItemController : public PurchaseDialog {
public:
    static Ref<PurchaseItemController> Open(int itemId);

private:
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
};
