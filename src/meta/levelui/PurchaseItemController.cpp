/*
 * Opens the dialog for the item id in its first argument and keeps IsBuyingItem set from opening
 * to closing.
 */
#include "meta/levelui/PurchaseItemController.h"

#include <cstdlib>

#include "engine/data/Text.h"
#include "level/ClientMgr.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(PurchaseItemController)

Ref<PurchaseItemController> PurchaseItemController::Open(int itemId) {
    return UIManager::Instance().OpenWindow<PurchaseItemController>(UINameConst::PurchaseItemUI, UIWindowType::PopupTip,
                                                                    {itemId});
}

void PurchaseItemController::OnOpenWindow(const Args& args) {
    ClientMgr::Instance().IsBuyingItem = true;
    // Text that is no number counts as id 0. When Offer refuses the id, a paused level is resumed
    // and the window goes at once.
    if (Offer(ToNumber<int>(args[0].ToText()).value_or(0))) return;
    CloseAndResume();
    DismissNow();
}

void PurchaseItemController::OnCloseWindow(bool) { ClientMgr::Instance().IsBuyingItem = false; }
