#pragma once
#include "player/wallet/ItemData.h"
#include "ui/nodes/UIScenodeWrapper.h"

struct TableRoom;

// The broom over a dirty room. Like a bubble, it shows its price at the first tap.
class CleanButton : public UIScenodeWrapper {
public:
    using UIScenodeWrapper::UIScenodeWrapper;

    void ShowFor(const TableRoom& room);
    void Hide();
    bool IsBoardShowing() const { return _isBoardShowing; }
    void ShowBoard();
    void HideBoard();
    Ref<Node> Star() const { return GetItem("PlaceBg/BorderBG/Star/StarOn"); }
    void PlayHitEffect() const;

private:
    void ShowCupCoins() const;

    bool _isBoardShowing = false;
};
