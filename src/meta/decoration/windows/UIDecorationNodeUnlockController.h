#pragma once
#include "ui/window/UIWindow.h"

class UIBubble;
struct TableRoom_Node;

// Asks before a place of the room is bought, and shows its price against what the player has.
class UIDecorationNodeUnlockController : public UIWindow {
public:
    void SetData(const TableRoom_Node& node, Action onClose, Action onBuy);
    void ShowSelf(int spend, int own);
    void SetBuyCallback(Ref<UIBubble> bubble, Delegate<void(UIBubble&)> callback);  // the button does nothing else then
    void CloseSelf();
    void UnLockNode();

private:
    void PrivateAwake() override;

    Action _onClose, _onBuy;
};
