/*
 * Offers a room node for its unlock cost and reports the answer through two callbacks. SetData
 * stores them, compares the cost with what the player holds and shows one of two buttons. Leaving
 * calls only _onClose, while unlocking calls _onBuy and then _onClose as well.
 */
#include "meta/decoration/windows/UIDecorationNodeUnlockController.h"

#include "app/core/DebugUtil.h"
#include "config/home_tables/HomeTables.h"
#include "meta/decoration/UIBubble.h"
#include "player/wallet/UserData.h"

WINDOW_CLASS(UIDecorationNodeUnlockController)

void UIDecorationNodeUnlockController::PrivateAwake() {
    BindClick("Root/Exit", {this, &UIDecorationNodeUnlockController::CloseSelf});
    BindClick("Root/Unlock", {this, &UIDecorationNodeUnlockController::UnLockNode});
}

void UIDecorationNodeUnlockController::SetData(const TableRoom_Node& node, Action onClose, Action onBuy) {
    _onClose = std::move(onClose);
    _onBuy = std::move(onBuy);
    ItemData price = ItemData::Parse(node.Unlock_Cost);
    int held = Gameplay::UserData::GetRes(price.Id);
    // Holding exactly the price is enough: 5 held for a price of 5 shows Unlock, 4 shows the other
    // button.
    FindObj("Root/Unlock")->SetActive(held >= price.Count);
    FindObj("Root/UnlockNotEnoghResource")->SetActive(held < price.Count);
    ShowSelf(price.Count, held);
}

void UIDecorationNodeUnlockController::ShowSelf(int spend, int own) {
    Host().SetActive(true);
    // The cost stands first: a price of 5 with 12 held reads 5/12.
    GetItem<Label>("Root/ItemCell/TitleText")->SetText(std::to_string(spend) + "/" + std::to_string(own));
}

void UIDecorationNodeUnlockController::SetBuyCallback(Ref<UIBubble> bubble, Delegate<void(UIBubble&)> callback) {
    BindClick("Root/Unlock", {bubble.Get(), [bubble, callback](Node&) { callback(*bubble); }});
}

void UIDecorationNodeUnlockController::CloseSelf() {
    CloseWindowWithinUIMgr();
    _onClose();
}

void UIDecorationNodeUnlockController::UnLockNode() {
    Ferrunkit::DebugUtil::LogTagged("unlock", "UnLockNode");
    // Buying comes before closing, so _onClose already finds the purchase handled.
    _onBuy();
    CloseSelf();
}
