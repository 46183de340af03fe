#pragma once
#include "meta/levelui/LevelDialog.h"
#include "player/analytics/ItemChangeReason.h"

// A dialog that sells one pack of an item for diamonds. A level that waits for it goes on when it is closed.
class PurchaseDialog : public LevelDialog {
public:
    void OnPurchaseClick();
    void OnCloseClick();

protected:
    void PrivateAwake() override;
    bool Offer(int itemId);       // false when there is no such item
    void FlyToWallet(int count);  // what the player has got already
    void CloseAndResume();
    static ItemChangeReasonArgs ReasonArgs(ItemChangeReason reason);

    int _itemId = 0;

private:
    ItemChangeReason PurchaseReason() const;

    int _packSize = 0, _price = 0;
};
