#pragma once
#include "meta/levelui/LevelDialog.h"

// Offers the coins that the player lacks for something, in exchange for diamonds.
class ResourcesNotEnoughUIController : public LevelDialog {
public:
    static Ref<ResourcesNotEnoughUIController> OpenWindow(int needCoin, int needDiamond);
    void SetData(int needCoin, int needDiamond);
    void OnPurchaseButtonClick();
    void OnCloseButtonClick();

    int Coin = 0, Diamond = 0;  // the whole price of what the player wants

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;

    int _costDiamond = 0, _buyCoin = 0;
};

// Sends this event if the player stands where new ones meet their first upgrade.
void ReportFirstUpgrade(std::string_view event);
